// The demon tower. The floor lasts; a day's climb goes on until a fight is lost.
#include <algorithm>

#include "base/type_of.h"
#include "battle/rules/calculate.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/tower_messages.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/bag.h"
#include "server/entry.h"
#include "server/fights.h"
#include "server/privileges.h"
#include "server/residents.h"

namespace server {
namespace {

struct TowerNumbers : Record {
  int floorsPerStage = 0, floorsPerLord = 0;
  int stonesPerRealm = 0;
  double experienceShare = 0;  // of the span of the floor's stage, on each track
  double lordHealth = 0;       // factors for a lord's floor
  int lordReward = 0;
  List<Text> demons, lords;
  FIELDS(TowerNumbers, floorsPerStage, floorsPerLord, stonesPerRealm, experienceShare, lordHealth,
         lordReward, demons, lords)
};

struct TowerClimb : Record {
  int floorsWon = 0;
  FIELDS(TowerClimb, floorsWon)
};

const TowerNumbers& towerNumbers() { return numbers<TowerNumbers>("tower"); }
Limit towerLosses(Seat& seat) { return seat.dailyOfSave("tower losses"); }
Limit towerAdverts(Seat& seat) { return seat.dailyOfSave("tower adverts"); }
int towerFloor(Seat& seat) { return seat.record<TowerClimb>().floorsWon + 1; }
bool isLordsFloor(int floor) { return floor % towerNumbers().floorsPerLord == 0; }
bool towerNeedsAdvert(Seat& seat) { return towerLosses(seat).used() > towerAdverts(seat).used(); }

// None above the top.
Ptr<JingJieOneData> stageOfFloor(int floor) {
  const int stage = (floor - 1) / towerNumbers().floorsPerStage + 1;
  return XiuLianJingJie::GI()->getD_List()->sub_jj_idx_data.get(stage);
}

void needTowerOpen(Call& c) {
  bag::needUpperWorld(c);
  if (!stageOfFloor(towerFloor(c))) refuse("你已登上塔顶，上面只有风了。");
  if (towerLosses(c).used() > 1) refuse("今日的挑战机会已经用完，明天再来。");
}

// A floor's demon has the experience of its stage, and the arts of a resident of that stage.
Ptr<BattleRoleData> demonOfFloor(int floor) {
  const TowerNumbers& n = towerNumbers();
  const Ptr<JingJieOneData> stage = stageOfFloor(floor);
  const Text name = isLordsFloor(floor) ? n.lords[(floor / n.floorsPerLord - 1) % n.lords.count()]
                                        : n.demons[(floor - 1) % n.demons.count()];
  const Ptr<SaveData> save = newAncestor(name);
  M_PData& demon = *save->m_oPlayer;
  const double within = double((floor - 1) % n.floorsPerStage) / n.floorsPerStage;
  demon.m_uBodyExp = demon.m_uXiuZhenExp = stage->from + (stage->to - stage->from) * within;

  Ptr<Resident> model;
  for (const Ptr<Resident>& row : numbers<ResidentTable>("residents").rows) {
    if (row->stage < stage->sub_jj) model = row;
  }
  if (model) {
    for (const Text& art : model->arts) {
      const bool isOuter = !ManageWuGong::GI()->getBRByName(art)->IsNG();
      demon.learnNewWG(isOuter, art, 0, false, true, model->artLevel, false);
    }
  }

  const Ptr<BattleRoleData> fighter = Calculate::getBRD_ByPData(save->m_oPlayer, true);
  if (isLordsFloor(floor)) fighter->max_hp = toInt(fighter->max_hp * n.lordHealth);
  fighter->hp = fighter->max_hp;
  fighter->mp = fighter->max_mp;
  return fighter;
}

void startTowerFight(Call& c) {
  needTowerOpen(c);
  if (towerNeedsAdvert(c)) refuse("你今天已经挑战失败一次，需看广告后才可再次挑战。");
  fights::Setup setup{.left = fights::partyOf(c), .outcome = "tower"};
  setup.right.fighters.add(demonOfFloor(towerFloor(c)));
  fights::startByPush(setup);
}

void payTowerFloor(Seat& seat, int floor) {
  const TowerNumbers& n = towerNumbers();
  const Ptr<JingJieOneData> stage = stageOfFloor(floor);
  const int factor = isLordsFloor(floor) ? n.lordReward : 1;
  seat.give("灵石", n.stonesPerRealm * stage->JJ_Idx * factor);
  const int experience = std::max(1, toInt((stage->to - stage->from) * n.experienceShare * factor));
  for (const JJEnum track : {JJEnum::炼体, JJEnum::修真}) seat.giveExperience(track, experience);
}

void bookTowerFight(const fights::Ending& end) {
  if (!Account(end.left).hasSave(end.leftSave)) return;
  Seat seat(end.left, end.leftSave);
  WS_Free_SYT_Play_BattleRC push;
  if (end.record.isLeftWin) {
    payTowerFloor(seat, ++seat.record<TowerClimb>().floorsWon);
    seat.report("锁妖塔");
    push.isSuc = bool(stageOfFloor(towerFloor(seat)));
    if (!push.isSuc) push.tips = "你已登上塔顶，上面只有风了。";
  } else {
    towerLosses(seat).add();
    push.isSuc = false;
    push.tips = format("挑战失败，你止步于第{0}层。", towerFloor(seat));
  }
  push.round = towerFloor(seat);
  seat.push(kFree_SYT_Play_Battle, push);
}

const Feature kTower("tower", [] {
  on(kFree_SYT_GetT, [](Call& c) {
    needTowerOpen(c);
    WS_Free_SYT_GetT_RC reply;
    reply.need_ads = towerNeedsAdvert(c);
    reply.r = towerFloor(c);
    return reply;
  });
  on(kFree_SYT_AddAds, [](Call& c) {
    needTowerOpen(c);
    if (!towerNeedsAdvert(c)) refuse("你还有挑战的机会。");
    privileges::countVideo(c);
    towerAdverts(c).add();
  });
  on(kFree_SYT_Play, startTowerFight);
  fights::onEnd("tower", bookTowerFight);
});

}  // namespace
}  // namespace server
