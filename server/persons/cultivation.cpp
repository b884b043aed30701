#include "server/persons/cultivation.h"

#include <cmath>

#include "base/number.h"
#include "base/type_of.h"
#include "data/mirror.h"
#include "progression/rules/cultivation.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/accounts/privileges.h"
#include "server/community/chat.h"

namespace server {
namespace {

struct CultivationNumbers : Record {
  int secondsPerPoint = 0;
  int mostPoints = 0;             // growth stops here; gifts may pass it
  Dic<Text, double> rateOfRealm;  // slows an ancestor's cultivation; 1 where it says nothing
  FIELDS(CultivationNumbers, secondsPerPoint, mostPoints, rateOfRealm)
};

struct Growth : Record {
  int settledAt = 0;          // cultivation is booked up to this time; 0 before the first time
  int pointsAt = 0;           // the next action point grows from this time
  int wakeAt = 0;             // when the job that settles both for a watching player is due
  int pushedAt = 0;           // when the experience was last pushed
  double body = 0, mind = 0;  // gained since the last report
  FIELDS(Growth, settledAt, pointsAt, wakeAt, pushedAt, body, mind)
};

constexpr const char* kSettleJob = "settle growth";
constexpr int kMostPointsAtOnce = 99;
constexpr int kBetweenPushes = 5 * kMinute;

const CultivationNumbers& pace() { return numbers<CultivationNumbers>("cultivation"); }

// A trial's own save has rounds instead of a clock. Residents stay as strong as their table says.
bool growsWithTime(const Seat& seat) {
  return seat.kind() != SaveDataE::Free_JuQing && !seat.isResident();
}

// The world's rate, and that of the realm whose stage the player is filling.
double placeRateOf(Seat& seat) {
  const double world = worldRateOf(seat);
  if (seat.kind() != SaveDataE::YueKa_FS) return world;
  const auto stage = XiuLianJingJie::GI()->getCanToJJ(seat.player().m_uJJ_Idx, false, true);
  const Text realm = toText(stage->JJ_Idx);
  return pace().rateOfRealm.has(realm) ? world * pace().rateOfRealm[realm] : world;
}

// So many turns at the save's rates, up to its cap.
cultivation::Effort effortOf(Seat& seat, const Text& kind, double turns) {
  const M_PData& pd = seat.player();
  return {.turns = turns,
          .rate = idleRateOf(seat),
          .most = std::max(0.0, cultivation::capOf(pd) - cultivation::experienceOf(pd, kind))};
}

bool isAtCap(const M_PData& pd, const Text& kind) {
  return cultivation::experienceOf(pd, kind) >= cultivation::capOf(pd);
}

// The experience is pushed now and then, without a message; 406 reports the gain.
void settleCultivation(Seat& seat, Growth& growth) {
  const double turns = double(now() - growth.settledAt) / cultivation::kSecondsOfATurn;
  growth.settledAt = now();
  if (turns <= 0) return;
  const Text kind = seat.player().m_sLastXiuLian;
  const cultivation::Yield yield =
      cultivation::yieldOf(seat.player(), kind, effortOf(seat, kind, turns));
  for (const cultivation::Pills& used : yield.pills) {
    seat.take(used.key, used.count, {.tell = Tell::Quiet});
  }
  const bool isPushed = now() - growth.pushedAt >= kBetweenPushes;
  if (isPushed) growth.pushedAt = now();
  const JJEnum track = cultivation::trackOf(kind);
  (track == JJEnum::炼体 ? growth.body : growth.mind) +=
      seat.giveExperience(track, yield.gain, isPushed ? Tell::Quiet : Tell::Silent);
}

int roomForPoints(Seat& seat) {
  const int most = toInt(std::round(pace().mostPoints * privileges::rateOf(seat, kPointCapRate)));
  return most - seat.player().getXingDongLi();
}

int secondsPerPoint(Seat& seat) {
  return toInt(std::round(pace().secondsPerPoint / privileges::rateOf(seat, kPointGrowthRate)));
}

void settlePoints(Seat& seat, Growth& growth) {
  const int interval = secondsPerPoint(seat);
  const int grown = (now() - growth.pointsAt) / interval;
  const int room = std::max(0, roomForPoints(seat));
  growth.pointsAt = grown >= room ? now() : growth.pointsAt + grown * interval;
  seat.giveActionPoints(std::min(grown, room));
}

void settleGrowth(Seat& seat) {
  if (!growsWithTime(seat)) return;
  Growth& growth = seat.record<Growth>();
  if (growth.settledAt == 0) growth.settledAt = growth.pointsAt = now();
  settleCultivation(seat, growth);
  settlePoints(seat, growth);
}

// A player who only watches sends nothing, and still sees himself grow, a point come and a pill go.
void scheduleSettling(Seat& seat) {
  if (!growsWithTime(seat) || seat.currentSave() != seat.kind()) return;
  const M_PData& pd = seat.player();
  Growth& growth = seat.record<Growth>();
  constexpr int kNever = std::numeric_limits<int>::max();
  int due = roomForPoints(seat) > 0 ? growth.pointsAt + secondsPerPoint(seat) : kNever;
  if (!isAtCap(pd, pd.m_sLastXiuLian)) {
    const bool usesPills = !cultivation::speedPills(pd, pd.m_sLastXiuLian).empty();
    const int interval = usesPills ? cultivation::kSecondsOfATurn : kHour;
    due = std::min(due, (now() / interval + 1) * interval);
  }
  if (due == kNever || std::exchange(growth.wakeAt, due) == due) return;
  // One for each save: what is due in one must not move the other's.
  schedule(due, {kSettleJob, seat.id(), toText(int(seat.kind()))});
}

void settleIfPlaying(const Job& job) {
  const std::optional<SaveDataE> kind = Account(job.account).currentSave();
  if (!kind) return;
  Seat settled(job.account, *kind);
  scheduleSettling(settled);
}

// The client may have counted none or all of what has grown since the last report, and the hour
// that is running.
void allowForGrowth(Seat& seat, Mirror& mirror) {
  const Growth& growth = seat.record<Growth>();
  if (growth.settledAt == 0) return;
  const Text kind = seat.player().m_sLastXiuLian;
  const double turns = double(now() - growth.settledAt + 5) / cultivation::kSecondsOfATurn;
  const double open = cultivation::yieldOf(seat.player(), kind, effortOf(seat, kind, turns)).gain;
  const bool isBody = cultivation::trackOf(kind) == JJEnum::炼体;
  mirror.slack.need(Mirror::kBodyExp) += growth.body + (isBody ? open : 0);
  mirror.slack.need(Mirror::kCultivationExp) += growth.mind + (isBody ? 0 : open);
}

// A refusal would open the client's reconnect dialog. The track that the request names is ignored:
// after 407 it is still the old one.
WS_FreeGetPD_BaseRC reportGrowth(Call& c) {
  Growth& growth = c.record<Growth>();
  const M_PData& pd = c.player();
  WS_FreeGetPD_BaseRC reply;
  reply.start = worldStart();
  reply.now = now();
  reply.ChatTime = chat::worldLinesLeft(c);
  reply.b = pd.m_uBodyExp;
  reply.x = pd.m_uXiuZhenExp;
  reply.yj_rate = placeRateOf(c);
  reply.vip_rate = privileges::rateOf(c, kCultivationRate);
  reply.m_sFengShui = fengShuiOfToday();
  reply.add = std::max(growth.body, growth.mind);
  // Without a track the client writes no line of gains.
  if (reply.add >= 0.005) reply.m_sLast = growth.body > growth.mind ? "内功" : "心法";
  if (isAtCap(pd, pd.m_sLastXiuLian)) {
    reply.fullJJ = 1;
    reply.m_sLast = pd.m_sLastXiuLian;
  }
  growth.body = growth.mind = 0;
  scheduleSettling(c);
  hooks::describeGrowth(c, reply);
  hooks::afterCultivation(c);
  return reply;
}

void requireArt(const M_PData& pd, const Text& kind) {
  if (!cultivation::isKind(kind)) refuse(kBadRequest);
  if (const Text why = cultivation::objectionToTraining(pd, kind)) refuse(why);
}

WS_FreeChangeLastRC chooseTrack(Call& c, const WS_FreeChangeLastC& ask) {
  requireArt(c.player(), ask.m_sLast);
  WS_FreeChangeLastRC reply;
  reply.m_sLast = c.player().m_sLastXiuLian = ask.m_sLast;
  c.report("选功", 1, ask.m_sLast);
  return reply;
}

// A point is a turn without pills, so that the preview holds for every one of them.
WS_FreeXL4XDL_RC speedUp(Call& c, const WS_FreeXL4XDL_C& ask) {
  const M_PData& pd = c.player();
  requireArt(pd, ask.type);
  if (!growsWithTime(c)) refuse("此地无法加速修炼。");
  if (worldRateOf(c) == 0) refuse("你游戏已经结束。");
  if (isAtCap(pd, ask.type)) refuse("你已经到达瓶颈。");
  cultivation::Effort effort = effortOf(c, ask.type, 1);
  effort.usesPills = false;
  WS_FreeXL4XDL_RC reply;
  reply.add_num = cultivation::yieldOf(pd, ask.type, effort).gain;
  if (ask.isPre) return reply;

  if (ask.num < 1 || ask.num > kMostPointsAtOnce) refuse(kBadRequest);
  effort.turns = ask.num;
  const cultivation::Yield yield = cultivation::yieldOf(pd, ask.type, effort);
  // Points that the cap leaves no room for aren't spent.
  const int points = toInt(std::ceil(yield.turns));
  c.takeActionPoints(points);
  c.giveExperience(cultivation::trackOf(ask.type), yield.gain);
  c.report("加速修炼", points);
  return reply;
}

const Feature kCultivation("cultivation", [] {
  hooks::afterSaveLoaded.add(settleGrowth);
  hooks::afterSaveWritten.add(scheduleSettling);
  hooks::describeMirror.add(allowForGrowth);
  onJob(kSettleJob, settleIfPlaying);
  on(kFreeGetPD_Base, reportGrowth);
  on(kFreeChangeLastXL, chooseTrack);
  on(kFreeXL4XDL, speedUp);
});

}  // namespace

double worldRateOf(Seat& seat) {
  double rate = 1;
  hooks::multiplyWorldRate(seat, rate);
  return rate;
}

double idleRateOf(Seat& seat) {
  return placeRateOf(seat) * privileges::rateOf(seat, kCultivationRate);
}

Text fengShuiOfToday() {
  static const List<Text> elements = {"金", "水", "木", "火", "土"};
  return elements[today() % elements.count()];
}

}  // namespace server
