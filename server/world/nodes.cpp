#include "server/world/nodes.h"

#include "base/number.h"
#include "interact/rules/character_registry.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/cultivation.h"
#include "world/rules/placement.h"

namespace server {
namespace {

struct ServerWord {
  WordKey key;
  std::function<void(Seat&, const NodeReward&)> book;
};

std::vector<ServerWord>& serverWords() {
  static std::vector<ServerWord> all;
  return all;
}

bool bookServerWord(Seat& seat, const NodeReward& reward) {
  bool isBooked = false;
  for (const ServerWord& row : serverWords()) {
    if (!row.key.matches(reward.word)) continue;
    row.book(seat, reward);
    isBooked = true;
  }
  return isBooked;
}

void pushFriendships(Seat& seat) {
  WS_FreeFlushCharacterSaveD_RC friendships;
  friendships.dic = seat.save().m_dicD;
  seat.push(kFreeFlushCharacterSaveD, friendships);
}

void pushStance(Seat& seat, int change) {
  WS_FreeFlushLC_RC stance;
  stance.add_lc = change;
  seat.push(kFreeFlushLC, stance);
}

// Books a reward that the client doesn't apply by itself, and tells it.
void giveDrawnReward(Seat& seat, const NodeReward& reward) {
  if (bookServerWord(seat, reward)) return;
  const double amount = std::max(0.f, reward.amount);
  switch (gainOf(reward.word)) {
    case Gain::Goods: {
      Text item = reward.word;
      hooks::beforeDrop(seat, item);
      if (item) seat.give(item, std::max(1.0, amount));
      return;
    }
    case Gain::Copper: return seat.giveCopper(amount);
    case Gain::ActionPoints: return seat.giveActionPoints(toInt(amount));
    case Gain::Body: return void(seat.giveExperience(JJEnum::炼体, amount));
    case Gain::Mind: return void(seat.giveExperience(JJEnum::修真, amount));
    case Gain::Stance:
      bookReward(seat.player(), reward);
      return pushStance(seat, toInt(reward.amount));
    case Gain::Friendship:
      if (reward.node.rewardRand) return;  // sure on both sides: see `bookSureFriendship`
      bookReward(seat.player(), reward);
      return pushFriendships(seat);
    case Gain::Other: return;
  }
}

void bookSureReward(Seat& seat, const NodeReward& reward) {
  if (bookServerWord(seat, reward)) return;
  if (!bookReward(seat.player(), reward).isFriend) return;
  for (const NodeReward& gift : drawReturnGift(reward)) giveDrawnReward(seat, gift);
}

// Several persons may share a node: the one on the cell that the client names is meant.
std::optional<NodePath> findButton(Call& c, const WS_FreeFB_RunOneC& ask) {
  const ManageCharacterAction& nodes = *c.map().m_oMCA;
  std::optional<NodePath> found;
  for (const NodePath& path : openPaths(nodes, *ExplorePosDataManage::GI()->m_oData)) {
    if (path.to->id != ask.id) continue;
    if (path.from->id != ask.f_id && !(ask.f_id == kLineUpNode && startsFight(*path.to))) continue;
    if (!found || path.entry->m_vPos == Vec2{float(ask.x), float(ask.y)}) found = path;
  }
  return found;
}

NodeRun reachNode(Call& c, const WS_FreeFB_RunOneC& ask) {
  std::optional<NodePath> path = findButton(c, ask);
  // These send requests of their own.
  if (path && (path->to->isCostNet || path->to->isFangQi || path->to->a_cb_type)) path.reset();
  if (!path) hooks::findNode(c, ask, path);
  if (!path) refuse("现在不能这么做。");
  forgetYesterdaysMarks();
  NodeRun run{c, ask, *path, costsOf(*path->to), nullptr};
  hooks::beforeNode(run);
  return run;
}

// The marks of the save end with every round of a trial, so a home map counts its days apart.
Limit runsToday(Call& c, const MC_ActionOne_D& node) {
  return c.dailyOfSave(format("node {0} {1}", c.position().part, node.id));
}

void checkNode(const NodeRun& run) {
  const MC_ActionOne_D& node = *run.path.to;
  const M_PData& pd = run.c.player();
  if (node.isUnRepeatReward && isHomeMap()) {
    if (runsToday(run.c, node).used() > 0) refuse("今天已经做过，零点以后再来。");
  } else if (const Text why = objectionToRepeating(node)) {
    refuse(why);
  }
  if (const Text why = objectionToFighting(pd); why && startsFight(node)) refuse(why);
  const List<Text> objections = unmetConditions(pd, run.costs, run.path.person);
  if (!objections.empty()) refuse(join(objections, "\n"));
  const List<Text> vain = objectionsToGains(run.c.player(), node, run.path.person);
  if (!vain.empty()) refuse(join(vain, "\n"));
  if (canAfford(pd, run.costs)) return;
  const Text own = ownRefusalText(node, run.path.person);
  refuse(own ? own : Text("你没有我需要的所有物品。"));
}

void payAndBook(const NodeRun& run) {
  Call& c = run.c;
  const MC_ActionOne_D& node = *run.path.to;
  if (const Ptr<ExplorePosC_One_D>& at = run.path.entry) {
    c.moveTo({c.position().part, toInt(at->m_vPos.x), toInt(at->m_vPos.y)});
  }
  if (run.costs.copper > 0) payCopperTo(c.player(), run.path.person, run.costs.copper);
  for (const auto& [key, count] : stacksThatPay(c.player(), run.costs)) c.take(key, count);
  if (node.isUnRepeatReward && isHomeMap()) runsToday(c, node).add();
  markRewardTaken(node);
  // The popup applies an outcome with its first reward word.
  if (!node.rewardName.empty()) bookNode(c, node, run.path.person);
}

Ptr<WS_FreeFB_RunOneRC> runNode(Call& c, const WS_FreeFB_RunOneC& ask) {
  const NodeRun run = reachNode(c, ask);
  if (run.question) return run.question;
  if (opensPopup(*run.path.to)) return New;
  checkNode(run);
  // A fight is paid for when it starts: the player may still turn back at its line-up.
  if (!startsFight(*run.path.to)) payAndBook(run);
  return New;
}

const Feature kNodes("nodes", [] {
  on(kFreeFB_RunOne, runNode);
  onNodeWord("休息", [](Seat& seat, const NodeReward&) {
    if (!cultivation::objectionToRest(seat.player())) cultivation::healEverybody(seat.player());
  });
});

}  // namespace

void onNodeWord(WordKey key, std::function<void(Seat&, const NodeReward&)> book) {
  serverWords().push_back({key, std::move(book)});
}

void bookNode(Seat& seat, const MC_ActionOne_D& node, const Text& person) {
  seat.map();
  bookFlags(node);
  for (const Text& id : node.posTo) {
    if (const auto entry = ExplorePosDataManage::GI()->getDById(id)) markEntryRun(*entry);
  }
  if (node.rewardRand) bookSureFriendship(node, person);
  if (!isDrawnByServer(node)) {
    for (const NodeReward& reward : listRewards(node, person)) bookSureReward(seat, reward);
  } else if (node.m_oMCA_E != MCA_E::DiaoLuo) {  // that one only lists what he carries
    for (const NodeReward& reward : drawRewards(node, person)) giveDrawnReward(seat, reward);
  }
  hooks::afterNode(seat, node);
}

NodeFight beginNodeFight(Call& c, const Text& fromId, const Text& toId) {
  WS_FreeFB_RunOneC ask;
  ask.id = toId;
  ask.f_id = fromId;
  ask.x = c.position().x;
  ask.y = c.position().y;
  const bool isOffMap = !c.map().m_oMCA->getActionByID(toId, true);
  const NodeRun run = reachNode(c, ask);
  const NodePath& path = run.path;
  if (run.question || !path.from || !path.to->rewardName.has("战斗")) refuse(kBadRequest);
  checkNode(run);
  payAndBook(run);
  NodeFight fight{toId, path.person, "战斗", {path.person}, New, isOffMap};
  fight.opponents.addAll(path.from->roleNames);
  fight.allies.addAll(path.from->joinNames);
  return fight;
}

void endNodeFight(Seat& seat, const Text& nodeId, const Text& person, bool isWon) {
  const ManageCharacterAction& nodes = *seat.map().m_oMCA;
  if (!nodes.getActionByID(nodeId, true)) hooks::completeMap(seat);
  const Ptr<MC_ActionOne_D> fight = nodes.getActionByID(nodeId, true);
  if (isWon) seat.report("战胜", 1, person);
  const Text endId = fight ? fight->battleEndTo.get(isWon ? 0 : 1) : Text();
  if (const Ptr<MC_ActionOne_D> end = endId ? nodes.getActionByID(endId) : nullptr) {
    bookNode(seat, *end, end->name ? end->name : person);
  }
}

}  // namespace server
