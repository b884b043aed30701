// The demon tower. The floor lasts; a day's climb goes on until a fight is lost.
#include <algorithm>
#include <utility>

#include "base/number.h"
#include "base/type_of.h"
#include "core/json.h"
#include "core/tools.h"
#include "net/protocol/tower_messages.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/accounts/privileges.h"
#include "server/battle/fights.h"
#include "server/battle/stage_fighter.h"
#include "server/frame/reserved_names.h"
#include "server/goods/bag.h"

namespace server {
namespace {

struct TowerNumbers : Record {
  int floorsPerStage = 0, floorsPerLord = 0;
  double strength = 0;  // of a demon against an ordinary player of his stage
  int stagesToFullGear = 0;
  int stonesPerRealm = 0;
  double experienceShare = 0;  // of the span of the floor's stage, on each track
  double lordHealth = 0;       // factors for a lord's floor
  int lordReward = 0;
  List<Text> demons, lords;
  FIELDS(TowerNumbers, floorsPerStage, floorsPerLord, strength, stagesToFullGear, stonesPerRealm,
         experienceShare, lordHealth, lordReward, demons, lords)
};

struct TowerClimb : Record {
  int floorsWon = 0;
  int unpaid = 0;  // a floor won just now
  FIELDS(TowerClimb, floorsWon, unpaid)
};

constexpr const char* kTowerResultJob = "tower result";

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
  bag::needAncestor(c);
  if (!stageOfFloor(towerFloor(c))) refuse("你已登上塔顶，上面只有风了。");
  if (towerLosses(c).used() > 1) refuse("今日的挑战机会已经用完，零点以后再来。");
}

// A floor's demon matches a player of its stage. His equipment grows with the first stages.
Ptr<BattleRoleData> demonOfFloor(int floor) {
  const TowerNumbers& n = towerNumbers();
  const Ptr<JingJieOneData> stage = stageOfFloor(floor);
  const Text name = isLordsFloor(floor) ? n.lords[(floor / n.floorsPerLord - 1) % n.lords.count()]
                                        : n.demons[(floor - 1) % n.demons.count()];
  const double within = double((floor - 1) % n.floorsPerStage + 1) / (n.floorsPerStage + 1);
  const Ptr<BattleRoleData> fighter =
      makeStageFighter({.name = name,
                        .experience = stage->from + (stage->to - stage->from) * within,
                        .gear = std::min(1.0, double(stage->sub_jj - 1) / n.stagesToFullGear)});
  scaleFighter(*fighter, n.strength);
  if (isLordsFloor(floor)) fighter->hp = fighter->max_hp = toInt(fighter->max_hp * n.lordHealth);
  return fighter;
}

void startTowerFight(Call& c) {
  needTowerOpen(c);
  if (towerNeedsAdvert(c)) refuse("你今天已经挑战失败一次，需看广告后才可再次挑战。");
  fights::Setup setup{.left = fights::partyOf(c), .outcome = "tower"};
  setup.right.fighters.add(demonOfFloor(towerFloor(c)));
  fights::startByPush(setup);
}

// Once the client has shown the last blow: the reward would tell the outcome before.
void payTowerFloor(Seat& seat) {
  const int floor = std::exchange(seat.record<TowerClimb>().unpaid, 0);
  if (floor == 0) return;
  const TowerNumbers& n = towerNumbers();
  const Ptr<JingJieOneData> stage = stageOfFloor(floor);
  const int factor = isLordsFloor(floor) ? n.lordReward : 1;
  seat.give("灵石", n.stonesPerRealm * stage->JJ_Idx * factor);
  const int experience = std::max(1, toInt((stage->to - stage->from) * n.experienceShare * factor));
  for (const JJEnum track : {JJEnum::炼体, JJEnum::修真}) seat.giveExperience(track, experience);
  seat.report("锁妖塔");
}

void bookTowerFight(const fights::Ending& end) {
  if (!Account(end.left).hasSave(end.leftSave)) return;
  Seat seat(end.left, end.leftSave);
  payTowerFloor(seat);
  WS_Free_SYT_Play_BattleRC push;
  if (end.record.isLeftWin) {
    auto& climb = seat.record<TowerClimb>();
    climb.unpaid = ++climb.floorsWon;
    push.isSuc = bool(stageOfFloor(towerFloor(seat)));
    if (!push.isSuc) push.tips = "你已登上塔顶，上面只有风了。";
  } else {
    towerLosses(seat).add();
    push.isSuc = false;
    push.tips = format("挑战失败，你止步于第{0}层。", towerFloor(seat));
  }
  push.round = towerFloor(seat);
  schedule(exactNow() + fights::kLastBlowSeconds,
           {.kind = kTowerResultJob, .account = seat.id(), .data = G_Fun::getObToJosn(push)});
}

void pushTowerResult(const Job& job) {
  Seat seat(job.account);
  payTowerFloor(seat);
  seat.push(kFree_SYT_Play_Battle, *G_Fun::getObFromJosn<WS_Free_SYT_Play_BattleRC>(job.data));
}

const Feature kTower("tower", [] {
  hooks::reserveNames.add([](std::set<Text>& names) {
    for (const List<Text>& all : {towerNumbers().demons, towerNumbers().lords}) {
      for (const Text& name : all) names.insert(name);
    }
  });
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
  onJob(kTowerResultJob, pushTowerResult);
  // `server floor 40` puts the player on that floor.
  onTestOrder("floor", [](Account& account, const Text& floor) {
    Seat(account.id()).record<TowerClimb>().floorsWon = G_Fun::String2Int(floor) - 1;
    return Text();
  });
});

}  // namespace
}  // namespace server
