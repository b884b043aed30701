// Who stands on the sides of a fight, and the fight that a node starts (650).
#include "base/type_of.h"
#include "battle/rules/calculate.h"
#include "core/json.h"
#include "net/protocol/battle_messages.h"
#include "persons/rules/manage_person.h"
#include "persons/rules/party_rules.h"
#include "server/battle/fights.h"
#include "server/world/nodes.h"
#include "world/rules/fu_ben.h"

namespace server::fights {

// What the end of a node's fight has to know.
struct FoughtNode : Record {
  Text id, person;
  int part = 0;
  FIELDS(FoughtNode, id, person, part)
};

namespace {

constexpr int kSidePlaces = 5;

void addFighter(Side& side, const Ptr<M_PData>& person, bool withWounds) {
  if (!person || side.fighters.count() == kSidePlaces) return;
  const Ptr<BattleRoleData> d = Calculate::getOnlineFighter(person);
  d->hp = withWounds ? std::clamp(d->hp, 1, d->max_hp) : d->max_hp;
  d->mp = withWounds ? std::clamp(d->mp, 0, d->max_mp) : d->max_mp;
  side.fighters.add(d);
}

WS_FreeFB_StartBattleRC startNodeFight(Call& c, const WS_FreeFB_StartBattleC& ask) {
  WS_FreeFB_StartBattleRC reply;
  // He asks again when the answer was lost: he gets the fight that he has paid for.
  if (const Ptr<MB_RecData> running = runningRecord(c)) {
    reply.recData = G_Fun::getObToJosn(running);
    reply.to_id = running->sFuBenToID;
    return reply;
  }
  const NodeFight node = beginNodeFight(c, ask.f_id, ask.to_id);
  FoughtNode fought;
  fought.id = node.nodeId;
  fought.person = node.person;
  fought.part = c.position().part;
  const bool isTrial = node.isOffMap || FuBenD_Ma::GI()->getD4ID(toText(fought.part));
  Side left = partyOf(c, isTrial);
  const Side allies = personsOf(c, node.allies);
  for (const Ptr<BattleRoleData>& ally : allies.fighters) {
    if (left.fighters.count() < partyRules::kPlaces) left.fighters.add(ally);
  }
  reply.to_id = node.nodeId;
  reply.recData =
      G_Fun::getObToJosn(start({.left = left,
                                .right = personsOf(c, node.opponents),
                                .type = isTrial ? MB_RecTypeE::Fuben : MB_RecTypeE::Default,
                                .outcome = "node",
                                .data = G_Fun::getObToJosn(fought),
                                .fromNode = ask.f_id,
                                .toNode = node.nodeId,
                                .isFast = ask.isFastBattle,
                                .usesPill = ask.isUseDJD}));
  return reply;
}

void bookNodeFight(const Ending& end) {
  if (!Account(end.left).hasSave(end.leftSave)) return;
  const auto fought = G_Fun::getObFromJosn<FoughtNode>(end.data);
  Seat seat(end.left, end.leftSave);
  // On another map the same id would be another node.
  if (seat.position().part != fought->part) return;
  endNodeFight(seat, fought->id, fought->person, end.record.isLeftWin);
}

const Feature kNodeFights("node fights", [] {
  on(kFreeFB_StartBattle, startNodeFight);
  onEnd("node", bookNodeFight);
  // Else a guard could be bribed while he is being fought, and both ways would pay.
  hooks::beforeNode.add([](NodeRun& run) {
    if (awaitsOutcome(run.c)) refuse("战斗还没有结束。");
  });

  // `server fight 赵快 赵快` starts a fight against these persons, `server duel 乙` one against a
  // player.
  onTestOrder("fight", [](Account& account, const Text& names) {
    Seat seat(account.id(), account.currentSave().value_or(SaveDataE::YueKa_FS));
    startByPush({.left = partyOf(seat), .right = personsOf(seat, split(names, " "))});
    return Text();
  });
  onTestOrder("duel", [](Account& account, const Text& nick) {
    const std::optional<Account> rival = Account::named(nick);
    if (!rival) refuse(kBadRequest);
    Seat left(account.id()), right(rival->id());
    startByPush({.left = partyOf(left), .right = partyOf(right), .type = MB_RecTypeE::YueZhanPK});
    return Text();
  });
});

}  // namespace

Side partyOf(Seat& seat, bool withWounds) {
  const Seat own(seat.id(), seat.kind());
  Side side{.account = seat.id(), .save = seat.kind()};
  if (const Ptr<Battle_AI>& rules = seat.save().m_oB_AI) side.rules = rules->Clone();
  addFighter(side, seat.save().m_oPlayer, withWounds);
  for (const Ptr<PDDuiWuData>& member : seat.player().getAryDW()) {
    addFighter(side, member->getPD(), withWounds);
  }
  return side;
}

Side storedTeamOf(Seat& seat) {
  Side side = partyOf(seat);
  side.account = 0;
  return side;
}

Side personsOf(Seat& seat, const List<Text>& names) {
  const Seat own(seat.id(), seat.kind());
  Side side;
  for (const Text& name : names) {
    addFighter(side, ManagePerson::GI()->getPDByName(name, true, true, true), false);
  }
  return side;
}

}  // namespace server::fights
