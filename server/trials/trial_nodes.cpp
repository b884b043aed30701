// What the persons and places of a trial offer besides plain nodes: errands, 灵玉 in place of a
// gift, digging, and the ways between generated maps.
#include "base/number.h"
#include "base/type_of.h"
#include "core/random.h"
#include "core/tools.h"
#include "data/manage_explains.h"
#include "interact/rules/character_registry.h"
#include "net/protocol/trial_messages.h"
#include "server/goods/auction.h"
#include "server/sects/sect_errands.h"
#include "server/trials/trial_progress.h"
#include "server/world/nodes.h"
#include "world/rules/finds.h"

namespace server::trials {

struct TrialErrands : Record {
  Dic<Text, Ptr<FB_CostN>> byNode = New;  // by part and id of the node that lists the choices
  FIELDS(TrialErrands, byNode)
};

namespace {

// The node behind a button that the player can press now.
NodePath openPathTo(Call& c, const Text& id) {
  const ManageCharacterAction& nodes = *c.map().m_oMCA;
  for (const NodePath& path : openPaths(nodes, *ExplorePosDataManage::GI()->m_oData)) {
    if (path.to->id == id) return path;
  }
  refuse("现在不能这么做。");
}

// The node with this id, if the server draws its cost and it is no errand of a sect.
Ptr<MC_ActionOne_D> errandNode(Seat& seat, int id) {
  if (id == 0) return nullptr;
  const Ptr<MC_ActionOne_D> node = seat.map().m_oMCA->getActionByID(toText(id), true);
  return node && node->isCostNet && !node->costName.empty() && !node->special_type ? node : nullptr;
}

// An errand asks for one of the node's costs.
void drawErrand(FB_CostN& errand, const MC_ActionOne_D& node) {
  const int i = chance::next(0, node.costName.count());
  errand.costName = {node.costName[i]};
  errand.costNum = List<int>{std::max(1, node.costNum.get(i))};
  errand.special_type = node.special_type;
  errand.create_t = now();
}

Ptr<FB_CostN> errandOf(Seat& seat, const MC_ActionOne_D& node) {
  auto& errands = seat.record<TrialErrands>().byNode;
  const Text key = format("{0} {1}", seat.position().part, node.id);
  if (errands.tryAdd(key, make<FB_CostN>())) drawErrand(*errands[key], node);
  return errands[key];
}

Limit errandsDoneToday(Seat& seat, const MC_ActionOne_D& node) {
  return seat.dailyOfSave("errands " + node.id);
}

WS_FreeFB_GetCostN_RC tellErrand(Call& c, const WS_FreeFB_GetCostN_C& ask) {
  const Ptr<MC_ActionOne_D> node = openPathTo(c, ask.id).to;
  if (!node->isCostNet || node->costName.empty()) refuse(kBadRequest);
  WS_FreeFB_GetCostN_RC reply;
  reply.fb_n = node->special_type ? sects::openErrand(c, *node) : errandOf(c, *node);
  auction::noteWantedGoods(c, reply.fb_n->costName.get(0));
  return reply;
}

void giveUpErrand(Call& c, const WS_FreeFB_FangQiC& ask) {
  const Ptr<MC_ActionOne_D> button = openPathTo(c, ask.id).to;
  if (!button->isFangQi) refuse(kBadRequest);
  const int most = button->fq_num != 0 ? button->fq_num : trialNumbers().giveUps;
  if (button->special_type) return sects::giveUpErrand(c, *button, most);
  const Ptr<MC_ActionOne_D> node = errandNode(c, toInt(button->rewardNum.get(0)));
  if (!node) refuse(kBadRequest);
  c.dailyOfSave(format("give up {0} {1}", c.position().part, node->id))
      .use(most, "今天放弃的次数已经用完。");
  drawErrand(*errandOf(c, *node), *node);
}

void chargeErrand(NodeRun& run) {
  const Ptr<MC_ActionOne_D> node = errandNode(run.c, run.path.to->DiaoLuoID);
  if (!node) return;
  // Who pays in stones pays more than the goods cost.
  if (node->rewardName.has("灵石") &&
      errandsDoneToday(run.c, *node).left(trialNumbers().errandsADay) == 0) {
    refuse("今天收得够多了，改日再来吧。");
  }
  const Ptr<FB_CostN> errand = errandOf(run.c, *node);
  MC_ActionOne_D priced;
  priced.costName = errand->costName;
  priced.costNum = errand->costNum;
  run.costs = costsOf(priced);
}

void finishErrand(Seat& seat, const MC_ActionOne_D& gift) {
  const Ptr<MC_ActionOne_D> node = errandNode(seat, gift.DiaoLuoID);
  if (!node) return;
  const Ptr<FB_CostN> errand = errandOf(seat, *node);
  ++errand->times;
  errandsDoneToday(seat, *node).add();
  drawErrand(*errand, *node);
}

// The 灵玉 of the highest realm among the goods stands for all of them.
void offerJadeForGift(NodeRun& run) {
  if (!run.path.to->rewardName.has("好友给予") || run.costs.goods.empty()) return;
  if (!runOf(run.c) || canAfford(run.c.player(), run.costs)) return;
  const auto catalogue = ME::ManageExplains::GI();
  int realm = 1, goods = 0;
  for (const auto& [name, count] : run.costs.goods) {
    realm = std::max(realm, catalogue->getExplainByName(name)->JJ_Idx);
    goods += count;
  }
  const Ptr<explainsData> jade = catalogue->getTypeList("灵玉").find(
      [realm](const Ptr<explainsData>& one) { return one->JJ_Idx == realm; });
  if (!jade) return;
  const int price = (goods - 1) / trialNumbers().goodsPerJade + 1;
  if (run.ask.is_tb) {
    run.costs.goods = New;
    run.costs.goods.set(jade->name, price);
    return;
  }
  WS_FreeFB_RunOneRC offer;
  offer.tb->tb_idx = realm;
  offer.tb->tb_num = price;
  run.c.refusalCarries(offer);
}

// The client books the broken shovel and the find by itself.
WS_FreeFB_GrubRC digOnce(Call& c, const WS_FreeFB_GrubC& ask) {
  const NodePath path = openPathTo(c, ask.action_id);
  if (!path.to->rewardName.has("城北深挖")) refuse(kBadRequest);
  if (const Text why = objectionToDigging(c.player())) refuse(why);
  WS_FreeFB_GrubRC reply;
  reply.is_d = G_Fun::getIsRandIn(trialNumbers().breakPercent);
  if (reply.is_d) c.player().subGoods4Bags("洛阳铲", 1, true);
  if (const Ptr<explainsData> find = drawFind(path.person)) {
    bookFind(c.player(), *find);
    reply.e_id = find->id;
  }
  return reply;
}

// A link is filed under its node, and names the cell at which the player arrives.
WS_F_Rand_Enter_LeftRC followMapLink(Call& c, const WS_F_Rand_Enter_LeftC& ask) {
  const Run* run = runOf(c);
  const Ptr<GenMapSaveGo> map = run ? run->maps.get(toText(c.position().part)) : nullptr;
  if (!map) refuse("你不在这场历练中。");
  const Ptr<GenMapLinkOne> link = map->map_link->dic.get(openPathTo(c, ask.a_id).to->id);
  if (!link) refuse("这里没有路。");
  moveToEntrance(c, link->to_fb_id);
  c.moveTo({c.position().part, link->x, link->y});
  WS_F_Rand_Enter_LeftRC reply;
  reply.isEnter = true;
  reply.fb_id = link->to_fb_id;
  reply.fb_c = sceneOf(c);
  return reply;
}

const Feature kTrialNodes("trial nodes", [] {
  on(kFreeFB_GetCostN, tellErrand);
  on(kFreeFB_FangQi, giveUpErrand);
  on(kFreeFB_Grub, digOnce);
  on(kF_Rand_Enter_Left, followMapLink);
  hooks::beforeNode.add(chargeErrand);
  hooks::beforeNode.add(offerJadeForGift);
  hooks::afterNode.add(finishErrand);
});

}  // namespace
}  // namespace server::trials
