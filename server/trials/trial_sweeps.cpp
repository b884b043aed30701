// Sweeps, reward targets, and the training that goes on while the player is away.
#include <algorithm>
#include <cmath>

#include "activities/rules/trial_rules.h"
#include "base/number.h"
#include "core/random.h"
#include "core/tools.h"
#include "net/protocol/trial_messages.h"
#include "server/goods/bag.h"
#include "server/trials/trial_progress.h"

namespace server::trials {
namespace {

// Pays a cleared trial's rewards without a run, either for sweeps asked for at once or for hours
// of training. Both come in through sweepTrial and share the check in sweepableRow and the payout
// in paySweeps. They differ in what bounds the count: sweeps use up the day's free ones and then
// cost something, while training is measured by the clock kept in TrialProgress. The target set
// here lies in the same record, and dropFor reads it at each payout.
Limit sweepsOfToday(Seat& seat) { return seat.dailyOfSave("free sweeps"); }

// Guards sweeps, the start of training and the claim of its hours alike, so a player who is inside
// a run can't collect training either.
const FuBenOne_D& sweepableRow(Call& c, const Text& id) {
  const FuBenOne_D& row = rowOf(id);
  if (runOf(c)) refuse("请先离开历练。");
  if (!row.loop || row.isDayOne || row.isUnShow || row.isPD_FB() || row.rewardS.empty()) {
    refuse("这里不能扫荡。");
  }
  if (!isCleared(c, id)) refuse("要先自己通关一次。");
  return row;
}

// A shown amount is an average: its fraction is the chance of one more.
double drawShownAmount(const FuBenOne_D& row, int i) {
  const int percent = row.rewardRand.get(i);  // 0: certain
  if (percent != 0 && !G_Fun::getIsRandIn(percent)) return 0;
  const float amount = row.rewardAmount(i);
  const float whole = std::floor(amount);
  // An amount of 2.3 gives a whole of 2 and a fraction of 0.3: three draws in ten pay 3, the
  // others 2. An amount below 1 can therefore come out as 0, which paySweeps skips.
  return whole + (chance::next(0.f, 1.f) < amount - whole ? 1 : 0);
}

// Sums the drops by name over all sweeps, so that giveReward runs once for each name.
void paySweeps(Seat& seat, const FuBenOne_D& row, int times) {
  Dic<Text, double> drops = New;
  for (int sweep = 0; sweep < times; ++sweep) {
    for (int i = 0; i < row.rewardS.count(); ++i) {
      const double count = drawShownAmount(row, i);
      if (count <= 0) continue;
      // Asked for each drop and not once for the batch, because dropFor marks a once-only book as
      // taken: a second one in the same batch gets no name and is left out. A target changes the
      // name but keeps the count drawn for the row's own reward.
      if (const Text name = dropFor(seat, row.id, row.rewardS[i])) drops.need(name) += count;
    }
  }
  for (const auto& [name, count] : drops) giveReward(seat, name, count);
  seat.report("扫荡", times, row.name);
}

// With 5 sweeps asked and 3 free ones left, 3 are counted as used and 2 are charged. A row without
// costs of its own takes one action point for each of those.
void chargeSweeps(Call& c, const FuBenOne_D& row, int times) {
  Limit used = sweepsOfToday(c);
  const int free = std::min(times, used.left(trialNumbers().freeSweeps));
  used.add(free);
  if (times == free) return;
  if (row.costName.empty()) c.takeActionPoints(times - free);
  else takeCosts(c, row, times - free);
}

// Returns the hours that are paid, and restarts the clock.
int claimTrainingHours(Call& c, const FuBenOne_D& row) {
  TrialProgress& progress = progressOf(c);
  if (progress.training != row.id) refuse("你没有在此历练。");
  const int hours = toInt((now() - progress.trainingSince) / kHour);
  if (hours < 1) refuse("至少历练一个小时才有奖励。");
  // The clock restarts from now, so hours above the cap aren't carried over. A claim that is
  // refused above leaves it running.
  progress.trainingSince = now();
  return std::min(hours, trialRules::kMostTrainingHours);
}

void describeTraining(Seat& seat, WoShiBaseRC& home) {
  const TrialProgress& progress = progressOf(seat);
  home.jiyu_pd_n = progress.person;
  home.auto_fb_id = progress.training;
  home.fb_t = progress.trainingSince;
}

// Sweeps that follow each other show different things.
void tellSight(Call& c, const FuBenOne_D& row) {
  const List<Text> sights = trialNumbers().sights.get(row.id);
  if (sights.empty()) return;
  Limit told = c.daily("sights told");
  // On day 10 with 4 sights, the first request shows index 2, the next 3, then 0. The count is
  // shared by all trials and rises once a request, however many sweeps it holds.
  c.log(sights[(today() + told.used()) % sights.count()]);
  told.add();
}

WS_FreeFB_SaoDangRC sweepTrial(Call& c, const WS_FreeFB_SaoDangC& ask) {
  const FuBenOne_D& row = sweepableRow(c, toText(ask.id));
  WS_FreeFB_SaoDangRC reply;
  reply.fb_id = ask.id;
  if (ask.type == trialRules::kTrainingClaim) {
    // Each hour pays like one sweep, but uses no free sweep and takes no costs.
    paySweeps(c, row, claimTrainingHours(c, row));
    reply.type = ask.type;
    reply.ws_d = New;
    describeTraining(c, *reply.ws_d);
  } else {
    // The window offers as many as there are points. Who has fewer reads what is missing.
    const int most = std::max(trialNumbers().mostSweeps, c.player().getXingDongLi());
    const int times = bag::checkedCount(ask.sd_times, most);
    chargeSweeps(c, row, times);
    paySweeps(c, row, times);
    tellSight(c, row);
  }
  return reply;
}

WS_TA_AutoLiLianRC startTraining(Call& c, const WS_TA_AutoLiLianC& ask) {
  if (!sweepableRow(c, ask.id).isSetTarget) refuse("这里不能自动历练。");
  TrialProgress& progress = progressOf(c);
  // Replaces the training that was going on. Hours not claimed by then are no longer paid, even if
  // the trial is the same.
  progress.training = ask.id;
  progress.trainingSince = now();
  WS_TA_AutoLiLianRC reply;
  reply.nowT = now();
  reply.ws_d = New;
  describeTraining(c, *reply.ws_d);
  return reply;
}

WS_TA_SetTargetRC setTrialTarget(Call& c, const WS_TA_SetTargetC& ask) {
  const FuBenOne_D& row = rowOf(ask.id);
  // 灵石 can't be a target, just as dropFor never replaces it by one.
  if (!row.isSetTarget || !row.rewardS.has(ask.gid_name) || ask.gid_name == "灵石") {
    refuse("不能设定这个奖励。");
  }
  progressOf(c).of(row.id).target = ask.gid_name;
  WS_TA_SetTargetRC reply;
  reply.fb_ws_d = progressOf(c).trials;
  return reply;
}

const Feature kTrialSweeps("trial sweeps", [] {
  on(kFreeFB_FB_Info, [](Call& c) {
    WS_FreeFB_FB_InfoRC reply;
    reply.sdNum = sweepsOfToday(c).left(trialNumbers().freeSweeps);
    return reply;
  });
  on(kFreeFB_SaoDang, sweepTrial);
  on(kTA_AutoLiLian, startTraining);
  on(kTA_SetTarget, setTrialTarget);
});

}  // namespace

// The caller must have set `baseC`, which is written through here.
void describeHome(Seat& seat, WS_TA_WoShiBaseRC& reply) {
  describeTraining(seat, *reply.baseC);
  reply.fb_ws_d = progressOf(seat).trials;
}

}  // namespace server::trials
