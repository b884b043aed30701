// The tribulation: a run with one fight, which the player fights alone. A win raises his cap.
#include "progression/rules/tribulation.h"

#include <algorithm>

#include "activities/rules/trial_rules.h"
#include "base/type_of.h"
#include "core/cell_key.h"
#include "core/copy.h"
#include "core/random.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "interact/rules/character_one_d.h"
#include "interact/rules/manage_character_action.h"
#include "persons/rules/manage_person.h"
#include "server/battle/fights.h"
#include "server/battle/stage_fighter.h"
#include "server/goods/bag.h"
#include "server/trials/trials.h"
#include "server/world/nodes.h"
#include "world/rules/manage_explore_data.h"

namespace server {

// assets/server/tribulation.json
struct TribulationNumbers : Record {
  // Of the lightning against an ordinary player at the cap, by the cap's major realm from the
  // second. Each fight draws up to `spreadPercent` more or less.
  List<double> strength;
  int spreadPercent = 0;
  // Action points that an entry takes on a save of kind YueKa_Son.
  int otherWorldPoints = 0;
  // Used in each lightning, next to the inner power of its stage.
  Text art;
  List<Text> innerPowers;  // one after the other, from stage to stage
  FIELDS(TribulationNumbers, strength, spreadPercent, otherWorldPoints, art, innerPowers)
};

// Holds whether the fight of this visit is over. beginTribulation resets it, "渡劫结束" sets it, and
// the hook before a node reads it.
struct TribulationVisit : Record {
  bool hasFought = false;
  FIELDS(TribulationVisit, hasFought)
};

namespace {

constexpr const char* kTribulationRun = "tribulation";
constexpr int kRealmOfFirstCap = 2;

const TribulationNumbers& tribulationNumbers() {
  return numbers<TribulationNumbers>("tribulation");
}

Ptr<JingJieOneData> capRowOf(const M_PData& pd) {
  return XiuLianJingJie::GI()->getCanToJJ(pd.m_uJJ_Idx, false, true);
}

Text innerPowerOfLightning(const JingJieOneData& cap) {
  const List<Text>& powers = tribulationNumbers().innerPowers;
  // With 5 powers, a `sub_jj` of 7 gives index 2. The list must not be empty.
  return powers[cap.sub_jj % powers.count()];
}

// Builds the map from the tables of one template part and fits it to the part asked for. The looks
// and the fighting data of the lightning are stored under the same id, kLightningId, and have the
// same name.
Ptr<GenMapSaveGo> makeTribulationMap(int part, const JingJieOneData& cap) {
  const auto file = [](const char* table) {
    return CellKey::getChapterS(table, 100, tribulation::kTemplatePart);
  };
  const Ptr<GenMapSaveGo> map = New;
  map->fb_id = part;
  map->place_d = ManageExploreData::loadPlaceData4D(file("config_place_pos"));
  map->exp_d = ExplorePosDataManage::loadData4D(file("config_character_pos"));
  // A deep copy, so that changes to this visit's nodes don't reach the table that was loaded.
  map->mca_d = G_Fun::DeepCopy(ManageCharacterAction::loadData4D(file("config_character_action")));
  map->cod = G_Fun::loadTable<Character_D>("/" + file("config_character"));
  const Text name = tribulation::fitMap(*map->mca_d, *map->exp_d, part - tribulation::kPartBase);

  const Ptr<BR_BaseAction> power = ManageWuGong::GI()->getBRByName(innerPowerOfLightning(cap));
  CharacterOne_D& looks = *map->cod->data[tribulation::kLightningId];
  looks.name = name;
  // Tells the player what to expect, from the same innerPowerOfLightning that lineUpTribulation
  // uses. Change the choice there, so that hint and fight stay alike.
  looks.explain += format("这一道雷属{0}。", nameOf(power->getWXType(0)));

  const Ptr<M_PData> lightning = New;
  lightning->setName(name);
  // Puts the lightning at the top of the cap, the same value that beginTribulation asks of the
  // player.
  lightning->m_uBodyExp = lightning->m_uXiuZhenExp = cap.to;
  map->pd_list = New;
  map->pd_list->data.set(tribulation::kLightningId, lightning);
  return map;
}

// Checks only the lower bound. Whether the part is the player's own is left to beginTribulation.
bool isTribulationId(const Text& id) {
  int part = 0;
  return G_Fun::readInt(id, part) && part >= tribulation::kPartBase;
}

void beginTribulation(Call& c, trials::Run& run) {
  const M_PData& pd = c.player();
  if (const Text why = tribulation::objectionTo(pd.m_uJJ_Idx)) refuse(why);
  const Ptr<JingJieOneData> cap = capRowOf(pd);
  const int part = tribulation::partOf(pd.m_uJJ_Idx);
  // Compares the text and not the number, so an id written another way, such as with leading
  // zeros, is refused. The map is stored under this text.
  if (pd.m_uJJ_Idx < 0 || run.id != toText(part)) refuse("这不是你的雷劫。");
  // The higher of the two experiences is enough; the other may lie below the cap.
  if (std::max(pd.m_uBodyExp, pd.m_uXiuZhenExp) < cap->to) {
    refuse(format("修为到了【{0}巅峰】，雷才会来。", cap->name));
  }
  // Taken after all the checks, so a player who is turned away for his realm pays nothing.
  if (c.kind() == SaveDataE::YueKa_Son) c.takeActionPoints(tribulationNumbers().otherWorldPoints);
  c.record<TribulationVisit>().hasFought = false;
  run.maps.set(run.id, makeTribulationMap(part, *cap));
}

// Takes a dose of pills, and returns the part of the lightning that it leaves: the mean of what the
// pills' descriptions say.
double swallowPills(Seat& seat, const JingJieOneData& cap) {
  const Ptr<explainsData> pill = ME::ManageExplains::GI()->getExplainByName(cap.yaoK);
  double left = 1;
  for (const auto& [level, count] : bag::takeFromStacks(seat, cap.yaoK, cap.yaoV)) {
    // Weighs each level by its share of the dose. If a dose of 4 holds one pill of -20 and three
    // of -40, the result is 1 - 0.05 - 0.30 = 0.65.
    left += pill->getYaoAddV(level) / 100.0 * count / cap.yaoV;
  }
  return left;
}

// Runs before fights of every sort, so it first sorts out those without an account, a node or a
// run of this kind. Nothing may be drawn or taken before these checks.
void lineUpTribulation(fights::Setup& setup) {
  if (setup.left.account == 0 || setup.toNode.empty()) return;
  Seat seat(setup.left.account, setup.left.save);
  const trials::Run* run = trials::runOf(seat);
  if (!run || run->kind != kTribulationRun) return;

  const TribulationNumbers& n = tribulationNumbers();
  const Ptr<JingJieOneData> cap = capRowOf(seat.player());
  // The first entry is for major realm 2, so a cap of realm 4 reads index 2. The list has to reach
  // up to the highest cap that can be tried.
  double strength = n.strength[cap->JJ_Idx - kRealmOfFirstCap];
  // The upper end is left out of the draw, hence the + 1: a spread of 10 gives whole percents from
  // -10 to 10, a factor of 0.90 to 1.10.
  strength *= 1 + chance::next(-n.spreadPercent, n.spreadPercent + 1) / 100.0;
  // Multiplies what was drawn, so pills lessen a strong and a weak lightning by the same share.
  // They are used up here, before the fight is decided.
  if (setup.usesPill) strength *= swallowPills(seat, *cap);
  const Ptr<BattleRoleData> lightning =
      makeStageFighter({.name = setup.right.fighters[0]->name,
                        .experience = double(cap->to),
                        .arts = {n.art, innerPowerOfLightning(*cap)}});
  scaleFighter(*lightning, strength);
  // Replaces whoever the map lined up, but keeps the name, which was read from the old fighter
  // above.
  setup.right.fighters = {lightning};
  // Only the first fighter on the left stays, so nobody fights at the player's side.
  setup.left.fighters = {setup.left.fighters[0]};
}

const Feature kTribulation("tribulation", [] {
  trials::addKind({.name = kTribulationRun,
                   .owns = isTribulationId,
                   .begin = beginTribulation,
                   .skipsCheckCode = true});
  hooks::beforeFight.add(lineUpTribulation);
  // The client keeps this mark too, but forgets it with the connection.
  onNodeWord("渡劫结束", [](Seat& seat, const NodeReward&) {
    // Kept in the save's record, so it still holds after a new connection.
    seat.record<TribulationVisit>().hasFought = true;
  });
  hooks::beforeNode.add([](NodeRun& run) {
    // Only nodes that carry the condition "渡劫没开始" are closed after the fight; the others on the
    // map still run.
    if (run.costs.conditions.has("渡劫没开始") && run.c.record<TribulationVisit>().hasFought) {
      refuse("你已经渡劫失败。");
    }
  });
  hooks::afterNode.add([](Seat& seat, const MC_ActionOne_D& node) {
    // Reported once the node has run, and only for one whose rewards name 突破瓶颈.
    if (node.rewardName.has("突破瓶颈")) seat.report("渡劫");
  });
});

}  // namespace
}  // namespace server
