#include "community/chat_lines.h"

#include <algorithm>
#include <cctype>

#include "core/json.h"
#include "core/kv.h"
#include "core/session.h"
#include "core/tools.h"
#include "data/ui_fun.h"
#include "faction/shi_li_ma.h"
#include "interact/character_manage.h"
#include "net/protocol/sever_info.h"
#include "persons/rules/manage_person.h"
#include "world/explore_manage.h"

namespace {

using UI_Fun::getUILabelString;

constexpr Colour kChatGoodsColour{121 / 255.f, 197 / 255.f, 114 / 255.f, 178 / 255.f};

bool isAllHex(std::string_view text) {
  return std::all_of(text.begin(), text.end(), [](unsigned char c) { return std::isxdigit(c); });
}

bool startsWithColourTag(std::string_view text) {
  const size_t end = text.find(']');
  return text.starts_with('[') && (end == 7 || end == 9) && isAllHex(text.substr(1, end - 1));
}

// Text from a player: it has no links, and closes exactly the tags that it opens.
Text chatSafe(const Text& typed) {
  const Text text = UI_Fun::withoutLinks(typed), lower = text.lower();
  std::string safe;
  int openColours = 0;
  for (std::string_view rest = text; !rest.empty(); rest.remove_prefix(1)) {
    safe += rest.front();
    if (startsWithColourTag(rest)) ++openColours;
    if (!rest.starts_with("[-]")) continue;
    if (openColours > 0) --openColours;
    else safe += ' ';  // it would end a colour of the line
  }
  for (; openColours > 0; --openColours) safe += "[-]";
  if (lower.has("[b]")) safe += "[/b]";
  if (lower.has("[u]")) safe += "[/u]";
  return safe;
}

Text inChatColour(const Text& s) { return getUILabelString(ChatLines::getDefaultCol(), s); }

Text chatLink(const ChatClickContent& target, const Text& shown) {
  return "[url=" + G_Fun::getObToJosn(make<ChatClickContent>(target)) + "]" + shown + "[/url]";
}

// Throws when the text holds no such record.
template <class Payload>
Ptr<Payload> chatPayload(const Text& json) {
  const Ptr<Payload> payload = G_Fun::getObFromJosn<Payload>(json);
  if (!payload) throw GameError("a chat line has no payload");
  return payload;
}

Text cityReplayLink(const Text& battleId) {
  ChatClickContent target;
  target.battleID = battleId;
  return chatLink(target, "[u]查看回放[/u]");
}

Text cityCoordinates(const Text& pos) {
  const Vec2 cell = CellKey::getVecFromS(pos);
  return format("({0},{1})", cell.x, cell.y);
}

Text cityAndCoordinates(const Text& pos) {
  const Text coordinates = cityCoordinates(pos);
  Ref<ExploreManage> map = ExploreManage::GI();
  const Ptr<ExploreCityPosD_One> city = map ? map->getCityD_ByPos(pos, 2) : nullptr;
  return city ? chatSafe(city->name) + coordinates : coordinates;
}

Text nameInCampColour(const Text& name, int camp) {
  return getUILabelString(ShiLiMa::getShiLiColor(camp), "【" + chatSafe(name) + "】");
}

// The older form: "ATTACKER攻陷了CELL。[id:RECORD]".
Text cityLineFromText(const Text& s, int camp) {
  const Text taken = "攻陷了", idMark = "。[id:";
  const int verb = s.indexOf(taken), mark = s.indexOf(idMark), end = s.indexOf("]");
  if (verb < 0 || mark < verb || end < mark) throw GameError("a chat line names no attack");
  const int cell = verb + taken.length(), id = mark + idMark.length();
  return nameInCampColour(s.sub(0, verb), camp) + taken +
         cityAndCoordinates(s.sub(cell, mark - cell)) + "。" + cityReplayLink(s.sub(id, end - id));
}

Text auctionTime(int t) {
  const std::tm time = G_Fun::getDT_ByInt(t);
  return inChatColour(format("{0:D2}点{1:D2}分， ", time.tm_hour, time.tm_min));
}

Text auctionBid(const Text& nick, int stones) {
  return getUILabelString(UI_Fun::yellow, chatSafe(nick)) + inChatColour(" 以 ") +
         getUILabelString(UI_Fun::red, format(" {0} ", stones));
}

Text auctionGoods(const Text& name) { return getUILabelString(kChatGoodsColour, chatSafe(name)); }

Text auctionLink(int lot) {
  ChatClickContent target;
  target.pm_id = lot;
  return inChatColour(chatLink(target, "[u]点击查看[/u]"));
}

Text getPaiMaiS(const Text& s) {
  const auto bid = chatPayload<ChatRC_One4PaiMaiJP>(s);
  return auctionTime(bid->t) + auctionBid(bid->nick, bid->ls) + inChatColour("灵石为最高价竞拍了") +
         auctionGoods(bid->gid_n) + inChatColour("，你竞拍的灵石已返回。") +
         auctionLink(bid->pm_id);
}

Text getPaiMaiEndS(const Text& s) {
  const auto lot = chatPayload<ChatRC_One4PaiMaiEnd>(s);
  Text line = auctionTime(lot->t);
  if (lot->pm_count == 0) {
    line += inChatColour("很遗憾无道友来竞拍 ") + auctionGoods(lot->gid_n) +
            inChatColour("，该物品已返回。");
  } else {
    line += inChatColour(format("经过{0}轮竞拍，", lot->pm_count));
    if (lot->isAddSave) line += inChatColour("所获灵石暂存于会长灵石仓库处。");
    line += auctionBid(ChatLines::getPM_Nick(lot->p_id, lot->nick), lot->ls) +
            inChatColour("灵石最高价竞拍 ") + auctionGoods(lot->gid_n + "。");
  }
  return line + auctionLink(lot->pm_id);
}

Text getYJ_DL_S(const Text& s) {
  const auto hero = chatPayload<ChatRC_One4YJ_DL>(s);
  return nameInCampColour(hero->n, hero->o_zy) +
         inChatColour(
             "已经挑战【法尊】成功！接下来他将成为独立阵营，不在区分敌我，此人将是此修真界的天命之人吗？");
}

}  // namespace

Text ChatLines::getLine(const Text& name, const Text& s) {
  static constexpr std::pair<const char*, const char*> kWordColours[] = {
      {"魅力", "ff00ff"},     {"炼器资质", "ff0000"}, {"炼丹资质", "00ffff"},
      {"炼体资质", "ff0000"}, {"修真资质", "00ffff"},
  };
  Text text = s;
  for (const auto& [word, colour] : kWordColours) {
    text = text.replace(word, format("[{0}]{1}[-]", colour, word));
  }
  return getUILabelString(UI_Fun::yellow, name) + "：" + text;
}

Colour ChatLines::getDefaultCol() { return rgb(KV::GI().isNewUI ? 0xCAC8B6 : 0x646464); }

Text ChatLines::getPM_Nick(int id, const Text& nick) {
  return toText(id) == Session::m_sID ? player().getName() : nick;
}

Text ChatLines::getSenderS(const WS_FreeGetChatListRC_One& line) const {
  Text name = channel == ChatMode::SystemE ? Text("系统") : line.n;
  if (!isUpperWorld) return chatSafe(name);
  name = name ? name.replace(" ", "X") : Text("违规昵称");
  if (isAllHex(name)) name = "_" + name;  // in brackets it could read as a colour
  if (line.pd_id == 0) return chatSafe(name);

  Text sender = "[";
  if (const auto region = line.fs_dq ? SeverInfo::GI().getDByID(line.fs_dq) : nullptr) {
    sender += region->showName.replace("区", "") + "-";
  }
  if (line.chenghao) {
    ChatClickContent title;
    title.chenghao = line.chenghao;
    sender += chatLink(title, chatSafe(line.chenghao)) + "-";
  }
  ChatClickContent card;
  card.jb_id = line.pd_id;
  return sender + chatLink(card, chatSafe(name + "]"));
}

Text ChatLines::getMsgS(const WS_FreeGetChatListRC_One& line) const {
  using Kind = ChatRC_OneEnum;
  const bool isAttack = line.e == Kind::AtkCity;
  try {
    if (channel == ChatMode::SystemE && (isAttack || line.c.has("攻陷了"))) {
      return inChatColour(getAtkCityS(line, false));
    }
    if (channel == ChatMode::JiaZu && isAttack) return inChatColour(getAtkCityS(line, true));
    if (isUpperWorld && line.e == Kind::YueZhan) return getYueZhanS(line);
    if (isUpperWorld && line.e == Kind::PaiMai) return getPaiMaiS(line.c);
    if (isUpperWorld && line.e == Kind::PaiMaiEnd) return getPaiMaiEndS(line.c);
    if (!isUpperWorld && line.e == Kind::YJ_DL) return getYJ_DL_S(line.c);
  } catch (const std::exception& error) {
    logWarning(format("chat line {0} shows as plain text: {1}", line.c_id, error.what()));
  }
  return inChatColour(chatSafe(line.c));
}

Text ChatLines::getAtkCityS(const WS_FreeGetChatListRC_One& line, bool isJZ) const {
  if (line.e == ChatRC_OneEnum::Default) return cityLineFromText(line.c, line.ZY);
  if (isUpperWorld && line.e != ChatRC_OneEnum::AtkCity) return "";
  const auto attack = chatPayload<ChatRC_One4AtkCity>(line.c);
  const auto side = [this](const Text& name, int id) {
    CharacterRegistry* persons = CharacterRegistry::current;
    const Text colour = persons ? persons->getSLColorByName(isUpperWorld ? name : toText(id)) : "";
    const Text shown = "【" + chatSafe(name) + "】";
    return colour ? format("[{0}]{1}[-]", colour, shown) : shown;
  };
  const Text took = side(attack->n, attack->pd_id) + "攻陷了";
  const Text defender = attack->o_n ? side(attack->o_n, attack->def_pd_id) : Text("");
  const Text replay = cityReplayLink(attack->b_id);
  if (attack->isPreEnd) {
    return took + cityAndCoordinates(attack->pos) + "。" + replay +
           inChatColour(format("。该据点为{0}的家族据点，再次围攻该玩家将游戏结束。", defender));
  }
  if (attack->isEnd && isJZ) {
    return took + "我们最后的据点" + cityCoordinates(attack->pos) + "。" + replay +
           inChatColour(
               "。帮主你的这盘游戏已经结束，请在设置菜单中返回开始界面，选择修真界退出该游戏。");
  }
  if (attack->isEnd) {
    return took + defender + "最后的据点" + cityCoordinates(attack->pos) +
           "，该玩家游戏已经结束。" + replay;
  }
  return took + (defender ? defender + "的" : defender) + cityAndCoordinates(attack->pos) + "。" +
         replay;
}

Text ChatLines::getYueZhanS(const WS_FreeGetChatListRC_One& line) const {
  const auto duel = chatPayload<ChatRC_One4YueZhan>(line.c);
  const bool isFought = listBattleEnd && listBattleEnd.has(line.c_id);
  ChatClickContent target;
  target.ls = duel->ls;
  if (isFought) target.yz_msg_id = line.c_id;
  else target.yz_id = duel->id;
  return inChatColour(chatSafe(duel->preS) + "欢迎道友前来挑战！" +
                      (duel->is_ld ? "（论道）" : "") +
                      chatLink(target, isFought ? "[u]查看回放[/u]" : "[u]点击挑战[/u]"));
}
