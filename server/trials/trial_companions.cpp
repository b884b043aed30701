// A companion's trials: the player lives a part of his past, turn by turn, on a save of its own.
#include "activities/rules/trial_rules.h"
#include "base/number.h"
#include "base/type_of.h"
#include "core/json.h"
#include "core/time_manage.h"
#include "core/tools.h"
#include "net/protocol/duel_messages.h"
#include "net/protocol/trial_messages.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/cultivation.h"
#include "server/accounts/entry.h"
#include "server/battle/fights.h"
#include "server/goods/bag.h"
#include "server/trials/trial_progress.h"
#include "server/world/nodes.h"

namespace server::trials {

// Beside the trial's save.
struct CompanionTurns : Record {
  // Turns ended so far. The date isn't stored with it: setCalendarOfPast works the date out from
  // this count, so the two can't drift apart.
  int passed = 0;
  bool isOver = false;       // passed or failed: only the way out is left
  int doorX = 0, doorY = 0;  // where he has entered a small map
  FIELDS(CompanionTurns, passed, isOver, doorX, doorY)
};

// Beside the ancestor's save.
struct CompanionPasts : Record {
  Dic<Text, double> body = New, mind = New;  // by person: the experience of his last passed trial
  Dic<Text, bool> claimed = New;             // by trial; a reset leaves it
  FIELDS(CompanionPasts, body, mind, claimed)
};

namespace {

constexpr const char* kCompanionRun = "companion";
constexpr const char* kPastFightJob = "fight of a past";
// There is one such save per account, so beginning a past deletes one that is still there.
constexpr SaveDataE kPastSave = SaveDataE::Free_JuQing;

void needInParty(Seat& seat, const Text& person) {
  for (const Ptr<PDDuiWuData>& member : seat.player().getAryDW()) {
    if (member->n == person) return;
  }
  refuse("只有人物在自己队伍中才可以。");
}

// Admits only the main map of a companion's trial. The small maps inside it have rows too, but
// can't be begun, claimed or raised by themselves.
const FuBenOne_D& companionRow(Call& c, const Text& id) {
  bag::needAncestor(c);
  const FuBenOne_D& row = rowOf(id);
  if (!row.isPD_FB() || row.is_pd_mini) refuse(kBadRequest);
  return row;
}

// This row follows the player into a small map, while the id of his run stays that of the whole
// trial.
const FuBenOne_D& presentRow(Seat& seat) { return rowOf(toText(seat.position().part)); }

// The gate for whatever needs a past still being lived. It returns the stored record itself, so
// what a caller changes in it is kept.
CompanionTurns& runningTurns(Call& c) {
  needRun(c, kCompanionRun);
  auto& turns = c.record<CompanionTurns>();
  if (turns.isOver) refuse("这段往事已经结束。");
  return turns;
}

// Counts from the first day every time instead of adding to the present date, so a repeated call
// gives the same day. With passed = 3 the date is three days after 1/1/1.
void setCalendarOfPast(Seat& seat) {
  if (seat.kind() != kPastSave) return;
  TimeManage::GI().SetTime(1, 1, 1);
  for (int i = seat.record<CompanionTurns>().passed; i > 0; --i) TimeManage::GI().AddDay(false, 1);
}

// A person written for this very trial comes before the general one of that name. If neither
// exists the game's data is at fault, not the player, hence an error and no refusal.
Ptr<SaveData> saveOfPast(Call& c, const FuBenOne_D& row) {
  Ptr<M_PData> scripted = ManagePerson::GI()->getPD4FuBen(row.pd_fb_n, row.id);
  if (!scripted) scripted = ManagePerson::GI()->getPDByName(row.pd_fb_n, false, false, false);
  if (!scripted) throw GameError("the trial " + row.id.str() + " lacks its person");
  Ptr<SaveData> save = newSaveFrom(scripted, row.pd_fb_n);
  M_PData& person = *save->m_oPlayer;
  person.m_uXingDongLi = row.init_xdl;
  const auto& pasts = c.record<CompanionPasts>();
  // What he gained in his last passed trial carries over, but never lowers the scripted value: 500
  // scripted and 800 recorded give 800, while 300 recorded leaves 500.
  person.m_uBodyExp = std::max(person.m_uBodyExp, pasts.body.get(row.pd_fb_n));
  person.m_uXiuZhenExp = std::max(person.m_uXiuZhenExp, pasts.mind.get(row.pd_fb_n));
  return save;
}

void beginPast(Call& c, Run& run) {
  const FuBenOne_D& row = companionRow(c, run.id);
  needInParty(c, row.pd_fb_n);
  admitByRow(c, row);
  // Must come before enterTrialSave, because the recorded experience lies beside the ancestor's
  // save. It also precedes the deletion, so an error over a missing person leaves the old save in
  // place.
  const Ptr<SaveData> save = saveOfPast(c, row);
  if (c.hasSave(kPastSave)) c.deleteSave(kPastSave);
  c.createSave(kPastSave, *save, row.CPart);
  c.enterTrialSave();
}

WS_F_PDFB_PassRoundRC passTurn(Call& c) {
  CompanionTurns& turns = runningTurns(c);
  if (fights::isFighting(c)) refuse("战斗还没有结束。");
  // The count rises before the comparison, so with mostTurns = 30 the 29th call still passes a
  // turn and the 30th is refused.
  if (++turns.passed >= trialNumbers().mostTurns) refuse("时日已尽，请离开历练。");
  // The date moves first, so that DayEnd already runs on the new day.
  setCalendarOfPast(c);
  ManageSave::GI()->DayEnd();
  cultivation::healEverybody(c.player());
  // Read from where he stands: in a small map he gets that map's points and wakes at its entrance.
  const FuBenOne_D& row = presentRow(c);
  c.player().setXingDongLi(row.init_xdl);
  moveToEntrance(c, row.id);
  WS_F_PDFB_PassRoundRC reply;
  reply.dicFB_Run = nodesRunHere(c);
  return reply;
}

// The client books the same on the reply.
WS_F_PDFB_XiuLianRC trainInPast(Call& c, const WS_F_PDFB_XiuLianC& ask) {
  runningTurns(c);
  M_PData& person = c.player();
  // Asked before the point is spent. Rest and training both cost one point, but only training goes
  // on to the checks of kind and pills.
  if (const Text why = ask.isFullHP ? cultivation::objectionToRest(person) : Text()) refuse(why);
  if (!person.subXingDongLi()) refuse("行动力不足。");
  WS_F_PDFB_XiuLianRC reply;
  reply.isFullHP = ask.isFullHP;
  if (ask.isFullHP) {
    cultivation::healEverybody(person);
    return reply;
  }
  if (!cultivation::isKind(ask.type)) refuse(kBadRequest);
  if (const Text why = cultivation::objectionToTraining(person, ask.type)) refuse(why);
  // Worked out once, while the pills are still in the bag; both the pills taken and the experience
  // given come from this result.
  const cultivation::Yield yield = cultivation::yieldOf(person, ask.type, {});
  for (const cultivation::Pills& used : yield.pills) {
    person.subGoods4Bags(used.key, used.count, true);
  }
  cultivation::addExperience(person, ask.type, yield.gain);
  return reply;
}

WS_F_PDFB_Enter_LeftRC changeMapOfPast(Call& c, const WS_F_PDFB_Enter_LeftC& ask) {
  CompanionTurns& turns = runningTurns(c);
  if (fights::isFighting(c)) refuse("战斗还没有结束。");
  const FuBenOne_D& here = presentRow(c);
  // Only a small map can be left this way, since its row names the map to go back to.
  if (!ask.isEnter && !here.is_pd_mini) refuse(kBadRequest);
  const FuBenOne_D& there = rowOf(ask.isEnter ? ask.fb_id : toText(here.pre_id));
  // The client names the map to enter, so it must belong to the trial of this run.
  if (FuBenD_Ma::GI()->getBaseP(there.id) != runOf(c)->id) refuse(kBadRequest);
  // Going from one small map to another keeps the first door. Who enters at (3, -1) comes back to
  // (3, -1), however many small maps lie between.
  if (!here.is_pd_mini) {
    turns.doorX = c.position().x;
    turns.doorY = c.position().y;
  }
  if (there.is_pd_mini) moveToEntrance(c, there.id);
  else c.moveTo({there.CPart, turns.doorX, turns.doorY});
  WS_F_PDFB_Enter_LeftRC reply;
  reply.isEnter = ask.isEnter;
  reply.fb_id = there.id;
  reply.fb_c = sceneOf(c);
  return reply;
}

// Both verdicts of a trial's nodes end here. The save stays, marked as over, until the player
// leaves or resumes.
void endPast(Seat& seat, bool isPassed) {
  if (seat.kind() != kPastSave) return;
  // The exchange marks the past as over and tells whether it already was, so a second verdict
  // changes nothing. A failure is marked too, but records no experience.
  if (std::exchange(seat.record<CompanionTurns>().isOver, true) || !isPassed) return;
  markCleared(seat);
  const M_PData& person = seat.player();
  const Text& name = rowOf(runOf(seat)->id).pd_fb_n;
  // The seat at hand is on the trial's save, so a second one is opened to reach the record beside
  // the ancestor's.
  auto& pasts = Seat(seat.id()).record<CompanionPasts>();
  pasts.body.set(name, person.m_uBodyExp);
  pasts.mind.set(name, person.m_uXiuZhenExp);
}

// Runs before every fight and leaves alone those whose left side isn't on the save of a past. Only
// the two attack values of the first fighter shrink: at a rate of 60, an attack of 250 becomes
// 150.
void weakenByRate(fights::Setup& setup) {
  if (setup.left.account == 0 || setup.left.save != kPastSave) return;
  Seat seat(setup.left.account, kPastSave);
  const FuBenOne_D& row = rowOf(runOf(seat)->id);
  if (!row.isFT_RateFB()) return;
  // A rate below leastRate counts as leastRate, so a neglected trial weakens him only so far.
  const int rate = std::max(trialNumbers().leastRate, progressOf(seat).of(row.id).ft_rate);
  BattleRoleData& person = *setup.left.fighters[0];
  person.body_atk = toInt(double(person.body_atk) * rate / 100);
  person.mofa_atk = toInt(double(person.mofa_atk) * rate / 100);
}

void claimPast(Call& c, const WS_F_PDFB_GetRewardC& ask) {
  const FuBenOne_D& row = companionRow(c, ask.fb_id);
  if (!isCleared(c, row.id)) refuse("这里还没有通关。");
  // Checks and marks in one step, before anything is given. As a reset keeps the mark, each trial
  // pays once.
  if (!c.record<CompanionPasts>().claimed.tryAdd(row.id, true)) refuse("奖励已经领取过了。");
  for (int i = 0; i < row.rewardS.count(); ++i) {
    const double count = row.rewardAmount(i);
    giveReward(c, row.rewardS[i], count);
  }
}

WS_F_PDFB_ResetRC resetPast(Call& c, const WS_F_PDFB_ResetC& ask) {
  bag::needAncestor(c);
  TrialProgress& progress = progressOf(c);
  bool hasTrials = false;
  // Covers all trials of the person, since they share one record of experience. Without it his
  // next past starts from the scripted values.
  for (const auto& [id, row] : FuBenD_Ma::GI()->getD()) {
    if (!row->isPD_FB() || row->pd_fb_n != ask.n) continue;
    hasTrials = true;
    progress.trials.remove(id);
  }
  if (!hasTrials) refuse(kBadRequest);
  auto& pasts = c.record<CompanionPasts>();
  pasts.body.remove(ask.n);
  pasts.mind.remove(ask.n);
  WS_F_PDFB_ResetRC reply;
  reply.fb_ws_d = progress.trials;
  return reply;
}

WS_F_PDFB_UP_FT_RC raiseRate(Call& c, const WS_F_PDFB_UP_FT_C& ask) {
  const FuBenOne_D& row = companionRow(c, ask.fb_id);
  const trialRules::Upkeep upkeep = trialRules::upkeepOf(row, ask.type);
  if (!row.isFT_RateFB() || upkeep.item.empty()) refuse(kBadRequest);
  // A reference into the progress, so the assignment below stores the new rate. The number of
  // items is checked against the old rate, before it rises.
  int& rate = progressOf(c).of(row.id).ft_rate;
  if (rate >= 100) refuse("状态已是满值。");
  bag::takeFromStacks(c, upkeep.item, bag::checkedCount(ask.num, upkeep.missingAt(rate)));
  rate = upkeep.raised(rate, ask.num);
  WS_F_PDFB_UP_FT_RC reply;
  reply.fb_ws_d = progressOf(c).trials;
  return reply;
}

WS_TA_ChangeJiYuPD_RC listTrialsOfPerson(Call& c, const WS_TA_ChangeJiYuPD_C& ask) {
  bag::needAncestor(c);
  // The hero has trials of his own and needs no place in the party.
  if (ask.n != trialRules::kHero) needInParty(c, ask.n);
  progressOf(c).person = ask.n;
  WS_TA_ChangeJiYuPD_RC reply;
  reply.fb_ws_d = progressOf(c).trials;
  return reply;
}

// An unknown id gives false instead of a refusal, as ids of other kinds of trial are asked about
// too.
bool isCompanionTrial(const Text& id) {
  const Ptr<FuBenOne_D> row = FuBenD_Ma::GI()->getD4ID(id);
  return row && row->isPD_FB();
}

// Only training ends the day by itself, so a node can be asked for when no point is left.
void checkNodeOfPast(NodeRun& run) {
  if (run.c.kind() != kPastSave) return;
  // Called for its refusal alone: after the verdict no further node can run.
  runningTurns(run.c);
  for (const NodeReward& reward : listRewards(*run.path.to, run.path.person)) {
    // An amount of zero or less marks a node that uses up points. One point left is enough,
    // whatever the amount.
    if (reward.word == "行动力" && reward.amount <= 0 && run.c.player().getXingDongLi() < 1) {
      refuse("今天的行动力已经用完，睡到明天吧。");
    }
  }
}

// The reply that resumes such a run has no room for a fight, so a push follows it.
void showFightOfPast(const Job& job) {
  // The job runs later, when the player may have gone to another save or the fight may have ended;
  // then nothing is pushed.
  if (Account(job.account).currentSave() != kPastSave) return;
  Seat seat(job.account, kPastSave);
  const Ptr<MB_RecData> fight = fights::runningRecord(seat);
  if (!fight) return;
  WS_FreeHD_StartPK_RC push;
  push.s_e = kPastSave;
  push.rec_data = G_Fun::getObToJosn(fight);
  seat.pushToAccount(kFreeHD_StartPK, push);
}

const Feature kCompanionTrials("trials of companions", [] {
  addKind({.name = kCompanionRun,
           .owns = isCompanionTrial,
           .begin = beginPast,
           .skipsCheckCode = true});
  on(kF_PDFB_PassRound, passTurn);
  on(kF_PDFB_XiuLian, trainInPast);
  on(kF_PDFB_Enter_Left, changeMapOfPast);
  on(kF_PDFB_GetReward, claimPast);
  on(kF_PDFB_Reset, resetPast);
  on(kF_PDFB_UP_FT, raiseRate);
  on(kTA_ChangeJiYuPD, listTrialsOfPerson);
  onNodeWord("副本-通过", [](Seat& seat, const NodeReward&) { endPast(seat, true); });
  onNodeWord("副本-失败", [](Seat& seat, const NodeReward&) { endPast(seat, false); });
  onJob(kPastFightJob, showFightOfPast);
  hooks::whenSeated.add(setCalendarOfPast);
  hooks::beforeFight.add(weakenByRate);
  hooks::beforeNode.add(checkNodeOfPast);
});

}  // namespace

void leaveCompanionSave(Call& c) {
  // He steps out first, so the save being deleted is no longer the one in use.
  c.leaveTrialSave();
  c.deleteSave(kPastSave);
}

void resumeCompanionRun(Call& c, WS_FreeInitSD_EndRC& reply) {
  if (c.port() != Port::Region || c.kind() != SaveDataE::YueKa_FS || !c.hasSave(kPastSave)) return;
  // A past that is over isn't resumed: its save goes, and the reply stays as it was.
  if (Seat(c.id(), kPastSave).record<CompanionTurns>().isOver) return c.deleteSave(kPastSave);
  // The text and the scene below are those of the current save, so the switch has to come first.
  c.enterTrialSave();
  reply.m_oFB_SD = G_Fun::getObFromJosn<SaveData>(c.saveText());
  reply.fb_c = sceneOf(c);
  // Asking for the record holds the fight until the client shows it.
  if (fights::runningRecord(c)) schedule(exactNow() + 1, {kPastFightJob, c.id()});
}

}  // namespace server::trials
