// Stance actions on strangers (854). Costs, rates and rewards are the terms that the popup shows.
#include "base/number.h"
#include "base/type_of.h"
#include "core/json.h"
#include "core/tools.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/game_tools.h"
#include "interact/rules/character_registry.h"
#include "interact/rules/zx_action.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/state_messages.h"
#include "persons/rules/manage_person.h"
#include "server/abode/abode.h"
#include "server/battle/fights.h"
#include "server/goods/bag.h"
#include "server/persons/party.h"
#include "server/world/nodes.h"
#include "world/rules/placement.h"

namespace server {

// What the end of a stance action's fight has to know.
struct StanceFight : Record {
  Text person, action;
  int part = 0;
  FIELDS(StanceFight, person, action, part)
};

namespace {

// The owner of the node, who must stand on the player's map and allow stance actions.
Ptr<M_PData> strangerAt(Call& c, const Text& nodeId) {
  CharacterRegistry& map = c.map();
  const Ptr<MC_ActionOne_D> node = nodeId ? map.m_oMCA->getActionByID(nodeId, true) : nullptr;
  const Ptr<CharacterOne_D> about = node && node->name ? map.getDByName(node->name) : nullptr;
  if (!about || !about->isZX_A) refuse("不能对此人这么做。");
  for (const auto& entry : entriesPlacedToday(*ExplorePosDataManage::GI()->m_oData)) {
    if (entry->name != about->name || !entry->pos) continue;
    if (const Ptr<M_PData> person = ManagePerson::GI()->getPDByName(about->name, false)) {
      return person;
    }
  }
  refuse("此人已经不在这里了。");
}

void useTodaysTry(Call& c, const Text& action, const Text& person) {
  c.daily(action + " " + person).use(1, "今天已经" + action + "过此人，零点以后再来。");
}

bool rollsUnder(const ShowTagExplain& rate) { return G_Fun::getIsRandIn(toInt(rate.num), 100); }

void giveStrangersGoods(Seat& seat, const M_PData& person, const ZX_PD_RewardOne& reward) {
  for (const Ptr<LianQiOne_D>& recipe : ZX_CS::getRewardRecipes(person)) {
    if (recipe->name == reward.n) return seat.givePiece(bag::newPiece(seat, *recipe));
  }
  seat.give(reward.n, reward.num);
}

void giveStanceReward(Seat& seat, M_PData& person, const ZX_PD_RewardOne& reward) {
  if (reward.n == "好友度") {
    ManageSave::GI()->AddFriend(person.getName(), reward.num);
    WS_FreeFlushCharacterSaveD_RC push;
    push.dic = seat.save().m_dicD;
    seat.push(kFreeFlushCharacterSaveD, push);
  } else if (reward.n == "正义值" || reward.n == "邪恶值") {
    WS_FreeFlushLC_RC push;
    push.add_lc = toInt(reward.n == "正义值" ? reward.num : -reward.num);
    shiftStance(seat.player(), push.add_lc);
    seat.push(kFreeFlushLC, push);
  } else if (reward.n.startsWith(ZX_PD_Gen::kTerritory)) {
    abode::addStock(seat, G_Fun::getBehindString(reward.n, ZX_PD_Gen::kTerritory), reward.num);
    seat.toast(format("获得{0} x{1}", reward.n, G_Fun::StringNumToLength1(reward.num)));
  } else {
    giveStrangersGoods(seat, person, reward);
  }
}

// Tells how the action went, and pays a success.
void settleStanceAction(Seat& seat, const Ptr<M_PData>& person, const ZX_ActionOne& action,
                        bool isSuccess) {
  const Text name = nameOf(action.e);
  if (const Text speech = isSuccess ? action.suc_text : action.lose_text) {
    seat.log(ZX_ActionOne::getSayText(person->getName(), speech));
  }
  if (!action.is_battle) seat.toast(name + (isSuccess ? "成功。" : "失败，对方不为所动。"));
  if (!isSuccess) return;
  const Ptr<ZX_PD_Gen> terms = ZX_CS::getTerms(person, ManageSave::GI()->SD);
  for (const Ptr<ZX_PD_RewardOne>& reward : terms->dic_reward[name]) {
    if (G_Fun::getIsRandIn(reward->rate, 100)) giveStanceReward(seat, *person, *reward);
  }
}

// Books the node in the person's name, which takes him off the map. Returns its id, for the client
// to run it too; none when the map has no such node.
Text takeOffMap(Seat& seat, const Text& person) {
  const Ptr<MC_ActionOne_D> node = seat.map().m_oMCA->getActionByID(person, true);
  if (!node) return {};
  bookNode(seat, *node, person);
  return node->id;
}

// Returns the node by which he leaves the map, when he accepts.
Text inviteToTerritory(Call& c, const Ptr<M_PData>& person) {
  const Text name = person->getName();
  abode::needRoom(c);
  if (c.save().m_dicPD_SD.has(name)) refuse("此人已经是你的人了。");
  useTodaysTry(c, ZX_CS::kInvitation, name);
  if (!rollsUnder(*ZX_PD_Gen::getRate4YaoQing(name, person, ManageSave::GI()->SD))) {
    c.toast("邀请失败，交情深些再来吧。");
    return {};
  }
  const Ptr<PD_SD> saved = party::savedFormOf(person);
  saved->preE = PD_SD_E::PD_SL;
  abode::addPerson(c, saved);
  c.toast("邀请成功，" + name + "加入了你的领地。");
  return takeOffMap(c, name);
}

void runStanceAction(Call& c, const Ptr<M_PData>& person, const ZX_ActionOne& action) {
  const Text name = nameOf(action.e);
  if (!action.condi->isIn(c.player().m_uLiChang)) refuse(action.condi->GetShowS());
  if (action.e == ZX_ActionTypeE::拉拢) useTodaysTry(c, name, person->getName());
  const Ptr<ZX_PD_Gen> terms = ZX_CS::getTerms(person, ManageSave::GI()->SD);
  for (const Ptr<ZX_PD_CostOne>& cost : terms->dic_cost[name]) c.take(cost->n, cost->num);
  if (!action.is_battle) {
    return settleStanceAction(c, person, action, rollsUnder(*terms->dic_rate[name]));
  }
  StanceFight fight;
  fight.person = person->getName();
  fight.action = name;
  fight.part = c.position().part;
  fights::startByPush({.left = fights::partyOf(c),
                       .right = fights::personsOf(c, {fight.person}),
                       .outcome = "stance",
                       .data = G_Fun::getObToJosn(fight)});
}

WS_F_Rand_ZX_ActionRC actOnStranger(Call& c, const WS_F_Rand_ZX_ActionC& ask) {
  const Ptr<ZX_ActionOne> action = ZX_CS::getZX_A(ask.type);
  if (!action && ask.type != ZX_CS::kInvitation) refuse(kBadRequest);
  if (fights::isFighting(c)) refuse("先打完这一场。");
  const Ptr<M_PData> person = strangerAt(c, ask.mca_id);
  WS_F_Rand_ZX_ActionRC reply;
  if (action) runStanceAction(c, person, *action);
  else reply.run_mca_id = inviteToTerritory(c, person);
  c.report("立场行动", 1, ask.type);
  return reply;
}

void endStanceFight(const fights::Ending& end) {
  if (!Account(end.left).hasSave(end.leftSave)) return;
  const auto fight = G_Fun::getObFromJosn<StanceFight>(end.data);
  Seat seat(end.left, end.leftSave);
  // On another map the name may be unknown, or somebody else's.
  if (seat.position().part != fight->part) return;
  const Ptr<M_PData> person = ManagePerson::GI()->getPDByName(fight->person, false);
  if (!person) return;
  const Ptr<ZX_ActionOne> action = ZX_CS::getZX_A(fight->action);
  settleStanceAction(seat, person, *action, end.record.isLeftWin);
  if (!end.record.isLeftWin || !action->a_end_over) return;
  WS_FreeFlushRunMCA_RC push;
  push.isSuc = true;
  push.mca_id = takeOffMap(seat, fight->person);
  if (push.mca_id) seat.push(kFreeFlushRunMCA, push);
}

const Feature kStance("stance", [] {
  on(kF_Rand_ZX_Action, actOnStranger);
  fights::onEnd("stance", endStanceFight);
});

}  // namespace
}  // namespace server
