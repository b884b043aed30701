// The faction in the other world: its reach, its posts, and places that change hands.
#include "core/kv.h"
#include "core/online_parts.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"
#include "faction/rules/strongholds.h"
#include "faction/shi_li_ma.h"
#include "net/protocol/city_messages.h"
#include "net/protocol/companion_messages.h"
#include "net/pushes/pushes.h"
#include "persons/rules/manage_person.h"
#include "ui/chat_window.h"
#include "world/explore_manage.h"

namespace {

Ptr<ShiLiData> onlineFaction() { return ManageSave::GI()->getSLD_ByName(Manage::m_sNickName); }

// A line of the log with the date that lies so many seconds ahead.
void logWithDate(const Text& before, int seconds, const Text& after) {
  const int64_t stamp = int64_t(TimeManage::GI().getTimeD()->getNumStamp()) + seconds;
  const Text date = TimeManage::getTimeS_ByIntNum(toInt(double(stamp)));
  const Colour plain = ChatWindow::getDefaltCol();
  ChatWindow::addText(UI_Fun::getUILabelString(plain, before) +
                      UI_Fun::getUILabelString(UI_Fun::magenta, " " + date) +
                      UI_Fun::getUILabelString(plain, after));
}

void noteEndOfOwnGame(const ShiLiData& faction, const WS_FreeChangeCityC& change) {
  const bool isOwnSeat = change.pos == faction.BaseCampPosS && change.slei &&
                         toText(change.slei->sl_id) == Manage::m_sID;
  if (!isOwnSeat || !change.slei->isEnd || std::exchange(Manage::isGameOver, true)) return;
  ShiLiMa::tellLastFight();
}

const PushHandler kOnChangeCity =
    onGamePush(kFreeChangeCity, [](M_PData&, const WS_FreeChangeCityC& change) {
      if (Manage::m_uZY != 0) ShiLiMa::changeHolder(change);
    });

}  // namespace

bool ShiLiMa::GetCanAtkCity(int x, int y) {
  if (Manage::isStory() || KV::GI().isTest) return true;
  const Ptr<ShiLiData> faction = onlineFaction();
  if (!faction || !faction->BaseCampPosS) return true;  // the server decides
  const auto isOwnSide = [](const Text& cell) {
    const Ptr<ExploreCityPosD_One> city = cityAt(cell, onlinePart::kWorldMap);
    return city && city->isPlayerShiLi();
  };
  return strongholdRules::cellsInReach(faction->BaseCampPosS, isOwnSide)
      .contains(CellKey::getPosS(x, y));
}

void ShiLiMa::tellLastFight() {
  const Ptr<ShiLiData> faction = onlineFaction();
  const auto seat = faction ? cityAt(faction->BaseCampPosS, onlinePart::kWorldMap) : nullptr;
  const List<Text> owners = seat ? seat->getApperatain() : List<Text>();
  if (owners && cityOwnerID(owners[0]) == Manage::m_sID) return;
  ChatWindow::addText(UI_Fun::cyan, "你游戏已经结束，最后一次战斗可以观看家族消息的回放。");
}

void ShiLiMa::changeHolder(const WS_FreeChangeCityC& change) {
  const Ref<ExploreManage> map = ExploreManage::GI();
  const Ptr<ShiLiData> faction = onlineFaction();
  if (!map || !faction || !Manage::m_sCityFreeS || !change.pos) return;
  const Ptr<ExploreCityPosD_One> city = cityAt(change.pos, onlinePart::kWorldMap);
  if (!city) return;

  city->slei = change.slei;
  if (change.name) {
    city->appertain = {change.name};
    city->defend = nullptr;  // only the server knows them
    ManageSave::GI()->AddCityAppertain(change.pos, change.name);
  } else {
    city->appertain = nullptr;
    city->defend = strongholdRules::localDefendersOf(city->name);
    ManageSave::GI()->SD->m_dicCityAppertain.remove(change.pos);
  }
  if (!change.name || cityOwnerID(change.name) != Manage::m_sID) {
    strongholdRules::recallFrom(*faction, change.pos);
  }
  map->ChangeECD();
  map->initPlacePersonNum();
  map->initPlaceNameCol();
  noteEndOfOwnGame(*faction, change);
}

void ShiLiMa::WS_FreeB_PaiQian(const Text& name, const Text& to) {
  WS_FreeB_PaiQianC ask;
  ask.n = name;
  ask.to = to;
  request(kFreeB_PaiQian, ask, [](const WS_FreeB_PaiQianRC& reply) {
    const Ptr<ShiLiData> faction = onlinePlayer() ? onlineFaction() : nullptr;
    if (!faction || !reply.n || !faction->dicPD_Name.has(reply.n)) return;
    if (!reply.to || !cityAt(reply.to, onlinePart::kWorldMap)) return;
    const Ref<ShiLiMa> window = GI();
    if (window && window->getPaiQ_CityS()) window->OnClickPaiQiang(reply.n, reply.to);
    else postMember(*faction, reply.n, reply.to);
  });
}

void ShiLiMa::YouLiPD(const Text& name) {
  request(kFreeGetDW_JieJiaoT, [name](const WS_FreeGetDW_JieJiaoT_RC& reply) {
    if (onlinePlayer()) logWithDate("【" + name + "】将于", reply.t, " 离开此地。");
  });
}

void ShiLiMa::JieJiaoPD(const WS_FreeGetDW_JieJiaoRC& rc) {
  ManageSave::GI()->SaveFriend(rc.n, rc.f);
  logWithDate("你开始结交【" + rc.n + "】，预计到", rc.t, "，才可邀请。");
}

void ShiLiMa::YaoQingHuaFei(const Text& name) {
  const Ptr<M_PData> guest = ManagePerson::GI()->getPDByName(name);
  if (!guest) return;
  const int price = guest->getYaoQingNum(player().GetMeiLi());
  ChatWindow::addText(
      ChatWindow::getRoleSayS(name, format("你若赠送我 {0} 铜钱，我就加入你们！", price)));
}
