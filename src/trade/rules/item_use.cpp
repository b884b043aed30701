#include "trade/rules/item_use.h"

#include <algorithm>
#include <utility>

#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "data/save_data.h"
#include "progression/rules/wu_xing_data.h"
#include "progression/rules/xiu_lian_wu_gong.h"

namespace itemUse {
namespace {

std::optional<Conversion> ifInCatalogue(Conversion conversion) {
  if (!ME::ManageExplains::GI()->getExplainByName(conversion.to)) return std::nullopt;
  return conversion;
}

}  // namespace

List<SWBPOneClickType> actionsFor(const explainsData& e, const Holding& how) {
  using enum SWBPOneClickType;
  List<SWBPOneClickType> kinds = New;
  const Text& type = e.type;
  auto add = [&](bool offered, SWBPOneClickType kind) {
    if (offered && !kinds.has(kind)) kinds.add(kind);
  };
  if (explainsData::isArt(type, true)) {
    const bool fragment = type == "碎片";
    add(!how.isOwn, 赠送);
    add(how.isOwn && !fragment, 学习);
    const Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(e.name);
    add(how.isOnline && !(art && art->br_lv == 2), 参悟);
    add(how.isOnline && !fragment, 分解);
  } else if (explainsData::isEquipment(type)) {
    add(how.isOwn, how.isWorn ? 卸下 : 装备);
    add(how.isOwn && how.isOnline, 修复);
    add(!how.isOwn, 赠送);
  }
  add(type == "道具" || type == "商城", 使用);
  add(type == "种子", 种植);
  add(e.name == "疗伤丹" || type == "食物" || ME::ManageExplains::GI()->isTeShuDanYao(e.name),
      使用);
  add(e.name.has("半本书籍") || type == "五行", 合成);
  add(type == "天赋", 学习);
  add(type == "五行" || type == "天赋", 分解);
  add(type == "精魄", 升级);
  add(!e.dui_huan_list.empty(), 兑换);
  return kinds;
}

Text objectionToMoreGoods(const M_PData& pd) {
  return pd.getBagNum() > kMostBagKinds ? "背包已超出上限" : nullptr;
}

Text objectionToLearning(const M_PData& pd, const Text& art) {
  if (art == "五行诀") return "此心法对你来说太过于深奥。";
  return pd.getWGData(art) ? "你已经学会该技能。" : nullptr;
}

Text objectionToParting(const M_PData& pd, const Text& key) {
  return pd.isUseEquip(key) ? "该装备在使用中。" : nullptr;
}

void learnArt(M_PData& pd, const explainsData& book) {
  const auto art = ManageWuGong::GI()->getBRByName(book.name);
  pd.learnNewWG(!art || !art->IsNG(), book.name, {.isAddBag = true, .isFlushW = true});
}

bool learnTalent(LearnSkill& talents, const Text& name) {
  if (talents.m_oHaveDic.has(name)) return false;
  Text slot = "-1";
  for (const char* free : {"3", "2", "1"}) {
    if (!talents.m_oIdxDic.has(free)) slot = free;
  }
  talents.LearnOne4LV(slot, name, 1);
  return true;
}

int practise(int& lv, int& exp, int most) {
  int spent = 0;
  for (; spent < most && lv < kHighestPractised; ++spent) {
    exp += kPracticePerPiece;
    const Ptr<WuGongOneData> level = XiuLianWuGong::GI()->getDByLV(std::max(lv, 1), false);
    if (exp <= level->needExp) continue;
    exp -= level->needExp;
    ++lv;
  }
  return spent;
}

int piecesToComprehend(const explainsData& e) { return e.type == "碎片" ? 20 : 1; }

bool fullHP_PD(int rate, const Ptr<M_PData>& pd) {
  const auto fighter = Calculate::getBRD_ByPData(pd, true);
  const auto heal = [rate](int& now, int max) {
    if (now == -1) return false;  // full
    const int before = std::exchange(now, std::min(now + max / rate, max));
    return now > before;
  };
  const bool hp = heal(pd->m_uPD_NowHP, fighter->max_hp);
  return heal(pd->m_uPD_NowMP, fighter->max_mp) || hp;
}

Text healAll(const Ptr<M_PData>& player, SaveData& save) {
  bool isBetter = fullHP_PD(3, player);
  for (const auto& member : player->getAryDW()) {
    if (const Ptr<M_PData> pd = member->getPD()) isBetter |= fullHP_PD(3, pd);
  }
  for (const auto& [name, saved] : save.m_dicPD_SD) {
    if (saved->nowSD_HP == -1) continue;
    const Ptr<M_PData> pd = saved->toPD();
    isBetter |= fullHP_PD(3, pd);
    saved->nowSD_HP = pd->m_uPD_NowHP;
    saved->nowSD_MP = pd->m_uPD_NowMP;
  }
  return isBetter ? nullptr : "你的状态已是最佳";
}

int raiseAptitude(M_PData& pd, const explainsData& pill, int lv) {
  int* aptitude = pill.AddKey == "修真资质"   ? &pd.m_uX_ZhiZi
                  : pill.AddKey == "炼体资质" ? &pd.m_uB_ZhiZi
                  : pill.AddKey == "炼器资质" ? &pd.m_oLS->lq_zz
                  : pill.AddKey == "炼丹资质" ? &pd.m_oLS->ld_zz
                                              : nullptr;
  if (!aptitude || *aptitude >= pill.AddRange) return 0;
  const int gain = std::min(pill.getYaoAddV(lv), pill.AddRange - *aptitude);
  *aptitude += gain;
  return gain;
}

std::optional<Conversion> composing(const explainsData& e) {
  if (e.type != "五行") return std::nullopt;
  return ifInCatalogue({ME::ManageExplains::getWH_LS_Name(e.wh_type, e.JJ_Idx + 1), 2, 1});
}

std::optional<Conversion> splitting(const explainsData& e) {
  if (e.type == "天赋") return ifInCatalogue({e.name + "精魄", 1, 10});
  if (explainsData::isArt(e.type)) return ifInCatalogue({e.name + "碎片", 1, 20});
  if (e.type != "五行") return std::nullopt;
  return ifInCatalogue({ME::ManageExplains::getWH_LS_Name(e.wh_type, e.JJ_Idx - 1), 1, 1.5});
}

bool isHeavenlyBook(const Text& name) { return name.has("无字天书"); }

List<List<Text>> elementGroups(const M_PData& reader, const Text& book) {
  // `getBigJJ` answers by chance for 0, and client and server must agree.
  const int realm =
      reader.m_uJJ_Idx <= 1 ? 1 : ME::ManageExplains::getBigJJ(reader.m_uJJ_Idx, false);
  int highest = std::min(ME::ManageExplains::GI()->getMaxJJ(true), realm + 2);
  int size = 3;
  if (book == "无字天书2" || book == "无字天书3") {
    size = 4;
    if (realm < 4) highest = 3;
    else if (highest <= 6) highest = realm;
  }
  List<Text> elements = New;
  for (const Text& element : WuXingData::GI()->getWH_List()) {
    const auto mixed = WuXingData::GI()->getDByName(element);
    if (!mixed || mixed->minJJ <= highest) elements.add(element);
  }
  List<List<Text>> groups = New;
  for (int first = 0; first + size <= elements.count(); ++first) {
    List<Text> group = New;
    for (int i = first; i < first + size; ++i) group.add(elements[i]);
    groups.add(group);
  }
  return groups;
}

}  // namespace itemUse
