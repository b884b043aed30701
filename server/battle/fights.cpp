// A fight lies in the table `fights` as line-up, seed and choices. Whatever concerns it runs it
// again up to the last action that went out; one stored job for each fight takes it a step further.
#include "server/battle/fights.h"

#include <cstdlib>
#include <map>

#include "base/log.h"
#include "base/type_of.h"
#include "battle/rules/battles.h"
#include "battle/rules/fight.h"
#include "battle/rules/fight_step.h"
#include "battle/rules/trial_wounds.h"
#include "core/json.h"
#include "net/protocol/duel_messages.h"
#include "server/community/chat.h"
#include "server/persons/cultivation.h"

namespace server::fights {

struct FightNumbers : Record {
  int maxStep = 0;
  double turnSeconds = 0;   // for a choice
  double graceSeconds = 0;  // beyond that, for the ring and the line
  double joinSeconds = 0;   // for a client to show the fight, while another player waits
  FIELDS(FightNumbers, maxStep, turnSeconds, graceSeconds, joinSeconds)
};

// All that is stored of a fight besides its line-up.
struct FightState : Record {
  int left = 0, right = 0;  // accounts
  SaveDataE leftSave{}, rightSave{};
  Text outcome, data;
  int seed = 0;
  List<Ptr<FightChoice>> choices = New;
  int steps = 0;        // actions that have gone out
  double turnEnds = 0;  // when the open turn runs out; 0 while none is open
  // The accounts whose clients have got the record but don't show it yet, with its step.
  Dic<Text, int> joining = New;
  bool isHeld = false;  // waits for those
  int holds = 0;        // how often it has
  bool isBooked = false, isOver = false;
  FIELDS(FightState, left, right, leftSave, rightSave, outcome, data, seed, choices, steps,
         turnEnds, joining, isHeld, holds, isBooked, isOver)
};

namespace {

constexpr const char* kFightJob = "fight";
constexpr const char* kFightPrefix = "fight";  // of a record's name; its id follows
constexpr int kLongestKey = 64;                // of a fighter, in characters
constexpr int kMostHolds = 6;                  // reconnects can't stall an opponent for ever

const FightNumbers& fightNumbers() { return numbers<FightNumbers>("fights"); }

std::map<Text, std::function<void(const Ending&)>>& fightOutcomes() {
  static std::map<Text, std::function<void(const Ending&)>> all;
  return all;
}

void addSide(MB_RecData& rec, const Side& side, bool isLeft, bool canBeSteered) {
  int slot = 0;
  for (const Ptr<BattleRoleData>& d : side.fighters) {
    d->m_bIsLeft = isLeft;
    d->m_uIdx = slot++;
    d->m_bIsPlayerC = canBeSteered && side.account != 0 && side.isSteered;
    rec.m_aryRunRoleD.add(d);
  }
  (isLeft ? rec.L_ID : rec.r_ID) = side.account;
  (isLeft ? rec.m_oLeftAI : rec.m_oRightAI) = side.rules;
  if (side.shield <= 0) return;
  rec.addTeamBuff("聚灵阵法", isLeft, side.shield, true);
  (isLeft ? rec.bIsJT_Left : rec.bisJT_Right) = side.isShieldOfDisciples;
}

Ptr<MB_RecData> lineUpOf(const Setup& setup) {
  Ptr<MB_RecData> rec = New;
  rec->BattleVersion = Battles::BattleVersion;
  rec->maxStep = fightNumbers().maxStep;
  rec->m_oRecType = setup.type;
  rec->m_sFengShui = fengShuiOfToday();
  rec->startT = now();
  rec->sFuBenFromID = setup.fromNode;
  rec->sFuBenToID = setup.toNode;
  rec->bIsFastBattle = setup.isFast;
  addSide(*rec, setup.left, true, !setup.isBookedAtOnce);
  addSide(*rec, setup.right, false, !setup.isBookedAtOnce);
  if (setup.left.account != 0) {
    rec->l_s_e = int(setup.left.save);
    rec->sFuBenID = toText(Seat(setup.left.account, setup.left.save).position().part);
  }
  if (const Text fault = rec->fault(); !fault.empty()) throw GameError("no fight: " + fault.str());
  return rec;
}

Ptr<FightState> firstStateOf(const Setup& setup) {
  if (setup.outcome && !fightOutcomes().contains(setup.outcome)) {
    throw GameError("no feature books the fights " + setup.outcome.str());
  }
  Ptr<FightState> state = New;
  state->left = setup.left.account;
  state->right = setup.right.account;
  state->leftSave = setup.left.save;
  state->rightSave = setup.right.save;
  state->outcome = setup.outcome;
  state->data = setup.data;
  state->seed = chance::next(0, INT32_MAX);
  return state;
}

struct FightPlayer {
  int account;
  SaveDataE save;
  bool isLeft;
  bool isPresent() const { return Account(account).currentSave() == save; }
};

std::vector<FightPlayer> playersOf(const FightState& state) {
  std::vector<FightPlayer> all;
  if (state.left != 0) all.push_back({state.left, state.leftSave, true});
  if (state.right != 0) all.push_back({state.right, state.rightSave, false});
  return all;
}

// For a player whose fight has gone on without him.
void tellEndLater(const FightPlayer& one, const MB_RecData& rec) {
  const auto rival = rec.m_aryRunRoleD.find(
      [&](const Ptr<BattleRoleData>& fighter) { return fighter->m_bIsLeft != one.isLeft; });
  chat::tell(Account(one.account),
             format("你不在的时候，和【{0}】的那一场打完了，你{1}了。", rival->getNickName(),
                    rec.isLeftWin == one.isLeft ? "赢" : "输"));
}

void bookEnd(FightState& state, const Fight& fight) {
  if (std::exchange(state.isBooked, true)) return;
  const MB_RecData& rec = fight.record();
  if (state.left != 0 && Account(state.left).hasSave(state.leftSave)) {
    bookTrialWounds(Seat(state.left, state.leftSave).save(), rec);
  }
  if (state.outcome) {
    fightOutcomes().at(state.outcome)({rec, fight.recording(), state.left, state.right,
                                       state.leftSave, state.rightSave, state.data});
  }
  for (const FightPlayer& one : playersOf(state)) {
    if (!Account(one.account).hasSave(one.save)) continue;
    Seat seat(one.account, one.save);
    hooks::afterFight(seat, rec, rec.isLeftWin == one.isLeft);
    if (!one.isPresent()) tellEndLater(one, rec);
  }
}

Ptr<MB_RecData> fightOutAndBook(FightState& state, const Text& lineUp) {
  Fight fight(G_Fun::getObFromJosn<MB_RecData>(lineUp), uint64_t(state.seed));
  fight.finish();
  bookEnd(state, fight);
  return fight.recording();
}

// The ring is played on the client. Its word counts up to half more critical hits than the
// fighter's rate gives, and two for luck.
bool mayBeCritical(const MB_RecData& rec, const BattleRoleData& own) {
  const int rate = std::max(own.m_uBaoJiRate, own.m_uMoFaBaoJiRate);
  int turns = 0, critical = 0;
  for (const Ptr<BR_BaseAction>& step : rec.m_arySequenceAction) {
    if (step->m_sRoleD_Name != own.getD_Name()) continue;
    ++turns;
    critical += step->isBR_BaoJi;
  }
  return rate > 0 && critical < 2 + 1.5 * turns * rate / 100;
}

// A stored fight, within one transaction.
class StoredFight {
 public:
  explicit StoredFight(int id) : id_(id) {
    const Row row = sqlRow("SELECT line_up, state FROM fights WHERE id = ?", id).value();
    lineUp_ = row.text(0);
    state_ = G_Fun::getObFromJosn<FightState>(row.text(1));
    runTo(state_->steps);
  }

  bool isShownOn(Seat& seat) const {
    return seat.kind() == (seat.id() == state_->left ? state_->leftSave : state_->rightSave);
  }

  bool isBooked() const { return state_->isBooked; }

  // The record for a player's client. He gets no pushes until he asks for the state.
  Ptr<MB_RecData> join(int account) {
    state_->joining.set(toText(account), state_->steps);
    if (isSolo() || state_->holds++ < kMostHolds) {
      state_->isHeld = true;
      wakeIn(fightNumbers().joinSeconds);
    }
    store();
    return fight_->snapshot();
  }

  // A player's client shows the fight, and asks whose turn it is.
  WS_GetBattleStateRC askState(int account) {
    if (state_->joining.has(toText(account))) {
      pushMissedSteps(account);
      state_->joining.remove(toText(account));
      if (state_->joining.empty() && std::exchange(state_->isHeld, false)) goOn();
      store();
    } else if (state_->isOver) {
      return endState();
    }
    return turnState();
  }

  void choose(int account, const WS_BattleRoleChooseC& ask) {
    if (state_->isOver) refuse("战斗已经结束");
    const BattleRoleData* own = chooser();
    if (!own || own->getD_Name() != ask.roleName ||
        account != (own->m_bIsLeft ? state_->left : state_->right)) {
      refuse("还没有轮到你出手");
    }
    Ptr<FightChoice> choice = New;
    choice->action = ask.ActionName;
    choice->target = ask.targetName;
    choice->isCritical = ask.isBR_BaoJi && mayBeCritical(fight_->record(), *own);
    if (choice->action.empty() || choice->target.length() > kLongestKey) refuse(kBadRequest);
    if (const Text why = fight_->refusalOf(*choice); !why.empty()) refuse(why);
    state_->choices.add(choice);
    state_->isHeld = false;
    act();
  }

  // Its job is due.
  void wake() {
    if (state_->isOver) return forget();
    // Alone he may take his time.
    if (state_->isHeld && isSolo() && playersOf(*state_).front().isPresent()) {
      return wakeIn(fightNumbers().joinSeconds);
    }
    state_->isHeld = false;
    fight_->advance();
    if (fight_->chooser() && state_->turnEnds == 0) {
      openTurn();
      pushToPlayers(kBattleStateAnswer, turnState());
      return store();
    }
    if (fight_->chooser()) state_->choices.add(New);
    act();
  }

 private:
  bool isSolo() const { return state_->left == 0 || state_->right == 0; }
  Job job() const { return {kFightJob, 0, toText(id_)}; }
  void wakeIn(double seconds) const { schedule(exactNow() + seconds, job()); }

  void store() const {
    sql("UPDATE fights SET state = ?, is_over = ? WHERE id = ?", G_Fun::getObToJosn(state_),
        state_->isOver, id_);
  }
  void forget() const {
    sql("DELETE FROM fights WHERE id = ?", id_);
    cancel(job());
  }

  // Runs the fight anew, until so many actions are done.
  void runTo(int steps) {
    fight_.emplace(G_Fun::getObFromJosn<MB_RecData>(lineUp_), uint64_t(state_->seed));
    choicesUsed_ = 0;
    while (fight_->steps() < steps && !fight_->isOver()) runStep();
  }
  void runStep() {
    fight_->advance();
    if (fight_->chooser()) makeStoredChoice();
  }
  // After an update of the tables a stored choice may be impossible; it counts as missed then.
  void makeStoredChoice() {
    const Ptr<FightChoice> choice = state_->choices.get(choicesUsed_++);
    fight_->choose(choice && fight_->refusalOf(*choice).empty() ? *choice : FightChoice());
  }

  // The fighter whose turn is open, or none.
  const BattleRoleData* chooser() {
    if (state_->turnEnds == 0) return nullptr;
    fight_->advance();
    return fight_->chooser();
  }

  void openTurn() {
    state_->turnEnds = exactNow() + fightNumbers().turnSeconds;
    wakeIn(fightNumbers().turnSeconds + fightNumbers().graceSeconds);
  }

  // After a hold an open turn begins anew.
  void goOn() {
    if (state_->turnEnds != 0) return openTurn();
    wakeIn(Battles::kActionSeconds);
  }

  WS_GetBattleStateRC turnState() {
    WS_GetBattleStateRC reply;
    reply.recName = fight_->record().sRecBattleName;
    reply.nowStep = state_->steps;
    reply.maxStep = fight_->record().maxStep;
    if (const BattleRoleData* own = chooser()) {
      reply.roleName = own->getD_Name();
      reply.time = std::max(1, roundToInt(float(state_->turnEnds - exactNow())));
    }
    return reply;
  }

  // For a client that has missed the last action: there is no turn, and this is how it ended.
  WS_GetBattleStateRC endState() {
    WS_GetBattleStateRC reply = turnState();
    reply.isError = true;
    reply.m_oDebugRec = fight_->snapshot();
    return reply;
  }

  // Completes the step that the fight has reached, sends it out, and books the end after the last.
  void act() {
    if (fight_->chooser()) makeStoredChoice();
    if (fight_->steps() > state_->steps) pushToPlayers(kBattleAction, lastStepOf(*fight_));
    state_->steps = fight_->steps();
    state_->turnEnds = 0;
    state_->isOver = fight_->isOver();
    if (state_->isOver) bookEnd(*state_, *fight_);
    // A client that is still joining, or misses this action, asks for the end a little later.
    wakeIn(state_->isOver ? kHour : Battles::kActionSeconds);
    store();
  }

  template <class Body>
  void pushToPlayers(const Push<Body>& push, const Body& body) const {
    for (const FightPlayer& one : playersOf(*state_)) {
      if (!one.isPresent() || state_->joining.has(toText(one.account))) continue;
      Account(one.account).pushToAccount(push, body);
    }
  }

  void pushMissedSteps(int account) {
    const int seen = state_->joining[toText(account)];
    if (seen == state_->steps) return;
    runTo(seen);
    while (fight_->steps() < state_->steps && !fight_->isOver()) {
      runStep();
      Account(account).pushToAccount(kBattleAction, lastStepOf(*fight_));
    }
  }

  int id_;
  Text lineUp_;
  Ptr<FightState> state_;
  std::optional<Fight> fight_;
  int choicesUsed_ = 0;
};

// The id of the fight that a player is in; 0 for none.
int runningFightOf(int account) {
  return sqlNumber("SELECT id FROM fights WHERE (left_id = ?1 OR right_id = ?1) AND NOT is_over",
                   account);
}

// The id of the player's fight whose record has this name; 0 for none.
int ownFightNamed(int account, const Text& name) {
  return sqlNumber("SELECT id FROM fights WHERE (left_id = ?1 OR right_id = ?1) AND ?2 || id = ?3",
                   account, kFightPrefix, name);
}

const Feature kFights("fights", [] {
  schema("fights", {"CREATE TABLE fights (id INTEGER PRIMARY KEY AUTOINCREMENT, left_id INTEGER, "
                    "right_id INTEGER, is_over INTEGER DEFAULT 0, state TEXT, line_up TEXT)",
                    "CREATE INDEX fights_of_left ON fights (left_id)",
                    "CREATE INDEX fights_of_right ON fights (right_id)"});
  onJob(kFightJob, [](const Job& job) { StoredFight(std::atoi(job.key.c_str())).wake(); });

  on(kGetBattleState, {.needs = Needs::Account}, [](Call& c, const WS_GetBattleStateC& ask) {
    if (const int id = ownFightNamed(c.id(), ask.m_sRecName)) {
      return StoredFight(id).askState(c.id());
    }
    WS_GetBattleStateRC none;
    none.isError = true;
    return none;
  });
  on(kBattleRoleChoose, {.needs = Needs::Account}, [](Call& c, const WS_BattleRoleChooseC& ask) {
    const int id = ownFightNamed(c.id(), ask.m_sRecName);
    if (!id) refuse("战斗已经结束");
    StoredFight(id).choose(c.id(), ask);
  });
});

}  // namespace

Ptr<MB_RecData> start(Setup setup) {
  if (setup.left.account == setup.right.account)
    throw GameError("a fight needs one or two players");
  for (const int account : {setup.left.account, setup.right.account}) {
    if (account != 0 && runningFightOf(account)) refuse("战斗还没有结束。");
  }
  hooks::beforeFight(setup);
  const Ptr<FightState> state = firstStateOf(setup);
  const Ptr<MB_RecData> rec = lineUpOf(setup);
  const int id = sqlNumber("INSERT INTO fights (left_id, right_id) VALUES (?, ?) RETURNING id",
                           state->left, state->right);
  rec->sRecBattleName = kFightPrefix + toText(id);
  const Text lineUp = G_Fun::getObToJosn(rec);
  if (setup.isBookedAtOnce) fightOutAndBook(*state, lineUp);
  sql("UPDATE fights SET line_up = ?, state = ? WHERE id = ?", lineUp, G_Fun::getObToJosn(state),
      id);
  StoredFight stored(id);
  Ptr<MB_RecData> shown;
  for (const FightPlayer& one : playersOf(*state)) shown = stored.join(one.account);
  return shown;
}

void startByPush(Setup setup, const Text& pk_c) {
  WS_FreeHD_StartPK_RC push;
  push.pk_c = pk_c;
  push.rec_data = G_Fun::getObToJosn(start(setup));
  for (const Side* side : {&setup.left, &setup.right}) {
    if (side->account == 0) continue;
    push.s_e = side->save;
    Account(side->account).pushToAccount(kFreeHD_StartPK, push);
  }
}

Ptr<MB_RecData> decide(Setup setup) {
  setup.isBookedAtOnce = true;
  hooks::beforeFight(setup);
  return fightOutAndBook(*firstStateOf(setup), G_Fun::getObToJosn(lineUpOf(setup)));
}

void onEnd(const char* outcome, std::function<void(const Ending&)> book) {
  if (!fightOutcomes().try_emplace(outcome, std::move(book)).second) {
    throw GameError(std::string("two features book the fights ") + outcome);
  }
}

bool isFighting(const Account& account) { return runningFightOf(account.id()) != 0; }

bool awaitsOutcome(Seat& seat) {
  const int id = runningFightOf(seat.id());
  if (!id) return false;
  const StoredFight stored(id);
  return stored.isShownOn(seat) && !stored.isBooked();
}

Ptr<MB_RecData> runningRecord(Seat& seat) {
  const int id = runningFightOf(seat.id());
  if (!id) return nullptr;
  StoredFight stored(id);
  return stored.isShownOn(seat) ? stored.join(seat.id()) : nullptr;
}

}  // namespace server::fights
