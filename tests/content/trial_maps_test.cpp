// The written trials: their rows, every way through their maps, and the strength of their foes.
#include <algorithm>
#include <map>
#include <set>
#include <tuple>
#include <vector>

#include "battle/arena.h"
#include "community/rules/sect_records.h"
#include "content/content.h"
#include "content/online_map.h"
#include "core/time_manage.h"
#include "interact/rules/node_costs.h"
#include "interact/rules/node_paths.h"
#include "interact/rules/node_rewards.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "world/rules/fu_ben.h"
#include "world/rules/manage_explore_data.h"
#include "world/rules/placement.h"

namespace {

// Without a cap on the days, a node with 下回合 that can be run again would make new visits forever,
// and the walk would not end.
constexpr int kLongestTrial = 30;  // turns

// How far a visit has come.
struct Visit {
  std::set<std::string> flags;
  std::set<std::string> goods;  // won for sure on this visit, and not yet spent
  int day = 1;
  bool isCleared = false;
  bool operator<(const Visit& o) const {
    // Visits are the keys of `steps_`, so all four fields have to take part: if one were left out,
    // two different states would be taken for the same and the second never explored.
    return std::tie(flags, goods, day, isCleared) < std::tie(o.flags, o.goods, o.day, o.isCleared);
  }
};

// A fight that a visit can come to.
struct TrialFight {
  // `foes[0]` is the person whom the player addressed; the strength test knows a fight by him.
  std::vector<Text> foes, allies;
};

// Every visit of a trial by a player who brings nothing and wins his fights.
class TrialWalk {
 public:
  // `cells` is loaded through `map`, so `map` must stay declared before it. The row is kept by
  // reference and has to outlive the walk.
  explicit TrialWalk(const FuBenOne_D& row)
      : map(row.CPart),
        cells(ManageExploreData::loadPlaceData(map.file("config_place_pos"))),
        row_(row) {
    explore({});
  }

  // The visits from which no way leads to the end.
  std::vector<Visit> deadEnds() const {
    std::set<Visit> good;
    // Goodness spreads backwards from the cleared visits until a pass adds nothing. `before`
    // starts as the largest `size_t`, so the first pass always runs. If A leads to B and B to a
    // cleared C, then C is good first, B after it and A last. Visits that only lead round in a
    // circle never become good.
    for (size_t before = -1; before != good.size();) {
      before = good.size();
      for (const auto& [visit, next] : steps_) {
        const auto isGood = [&](const Visit& one) { return good.count(one) > 0; };
        if (visit.isCleared || std::any_of(next.begin(), next.end(), isGood)) good.insert(visit);
      }
    }
    std::vector<Visit> dead;
    for (const auto& step : steps_) {
      if (!good.count(step.first)) dead.push_back(step.first);
    }
    return dead;
  }

  content::OnlineMap map;
  Ptr<ExplorePlacePos_D> cells;
  // Gathered over all visits, since a cell may open only after some flag or day.
  std::set<std::string> cellsSeen;
  std::set<std::string> paidAgain;  // free nodes that pay and can be run once more
  // For a fight this holds the node that follows the victory, not the one that starts it.
  Dic<Text, Ptr<MC_ActionOne_D>> outcomes = New;
  // Keyed by the node that offers the fight. The ids are sorted as text, so 10 comes before 9, and
  // the companion test relies on this order for its first and last fight.
  std::map<std::string, TrialFight> fights;

 private:
  static void enter(const Visit& visit) {
    SaveData& save = *ManageSave::GI()->SD;
    // The rules of the map take no visit as an argument; they look at the shared save and clock.
    // The flags are cleared first, or those of another branch of the walk would leak into this
    // one.
    save.ResetFuBenCondi();
    for (const std::string& flag : visit.flags) save.AddFuBenCondi(flag);
    *TimeManage::GI().getTimeD() = *TimeManage::NumToTD(visit.day);
  }

  // Two cells without any links are joined freely; otherwise one of them must name the other. If A
  // names only C and B names nothing, A and B are not linked. `a` must be a cell of the map,
  // because it is looked up unchecked.
  bool areLinked(const Text& a, const Text& b) const {
    if (!cells->pos_data.has(b)) return false;
    const List<Text> ofA = cells->pos_data.get(a)->m_oEOD_To->list;
    const List<Text> ofB = cells->pos_data.get(b)->m_oEOD_To->list;
    return (ofA.empty() && ofB.empty()) || ofA.has(b) || ofB.has(a);
  }

  // The cells that he can walk to from the entrance, past nobody who holds him or bars the way.
  std::set<std::string> openCells() const {
    const List<Ptr<ExplorePosC_One_D>> placed = entriesPlacedToday(*map.positions);
    std::vector<Vec2> todo = {{float(row_.pos[0]), float(row_.pos[1])}};
    std::set<std::string> open = {CellKey::getPosS(todo[0]).str()};
    while (!todo.empty()) {
      const Vec2 at = todo.back();
      todo.pop_back();
      for (const Vec2 to : {Vec2{at.x + 1, at.y}, Vec2{at.x - 1, at.y}, Vec2{at.x, at.y + 1},
                            Vec2{at.x, at.y - 1}}) {
        const auto bars = [&](const Ptr<ExplorePosC_One_D>& one) {
          // A person who stops the player closes every step from his cell, and one with
          // `m_vStopToPos` closes just the step to that cell. The cell itself stays open, so he
          // can still be spoken to.
          return one->m_vPos == at && (one->isStopAction || one->m_vStopToPos == to);
        };
        if (placed.find(bars) || !areLinked(CellKey::getPosS(at), CellKey::getPosS(to))) continue;
        // `insert` tells whether the cell is new; queuing only new ones lets the loop end.
        if (open.insert(CellKey::getPosS(to).str()).second) todo.push_back(to);
      }
    }
    return open;
  }

  std::vector<NodePath> buttons(const Visit& visit) {
    // This has to come first: both the open cells and the paths depend on the flags and the day
    // that it sets.
    enter(visit);
    const std::set<std::string> open = openCells();
    cellsSeen.insert(open.begin(), open.end());
    std::vector<NodePath> paths = openPaths(*map.persons.m_oMCA, *map.positions);
    std::erase_if(paths, [&](const NodePath& path) {
      return !open.count(CellKey::getPosS(path.entry->m_vPos).str());
    });
    return paths;
  }

  // Whether he has what the node asks for; it is taken.
  static bool pay(Visit& visit, const MC_ActionOne_D& node) {
    // A cost that isn't among the goods won on this visit can't be paid. The goods are a set, so a
    // node that asks for the same one twice fails at the second. Earlier costs are already gone by
    // then, which is why `explore` hands in a copy.
    for (const Text& cost : node.costName) {
      // 洛阳铲 must be in hand for this cost, but isn't used up.
      const bool isKept = cost == "free_洛阳铲";
      if (!(isKept ? visit.goods.count("洛阳铲") : visit.goods.erase(cost.str()))) return false;
    }
    return true;
  }

  // Whether the node paid anything.
  static bool apply(Visit& visit, const MC_ActionOne_D& node) {
    bool hasPaid = false;
    for (int i = 0; i < node.rewardName.count(); ++i) {
      const Text word = node.rewardName[i];
      // Both words shorten to the same flag: 副本添加_甲 sets 副本_甲, and 副本删除_甲 removes it.
      if (word.has("副本添加_")) visit.flags.insert(word.replace("添加", "").str());
      if (word.has("副本删除_")) visit.flags.erase(word.replace("删除", "").str());
      if (word == "副本结束" || word == "副本-通过") visit.isCleared = true;
      if (word == "下回合" && visit.day < kLongestTrial) ++visit.day;
      // Only certain goods may pay a later cost: a chance of 100 or 0 leaves no remainder and
      // counts, 50 doesn't.
      if (isItemWord(word) && node.rewardRand.get(i) % 100 == 0) visit.goods.insert(word.str());
      hasPaid |= gainOf(word) != Gain::Other;
    }
    return hasPaid;
  }

  void noteFight(const NodePath& path) {
    TrialFight fight{{path.person}, {}};
    for (const Text& name : path.from->roleNames) fight.foes.push_back(name);
    for (const Text& name : path.from->joinNames) fight.allies.push_back(name);
    fights[path.from->id.str()] = fight;
  }

  void explore(const Visit& visit) {
    // A visit is expanded once. Coming back to a known one ends here, which stops the recursion on
    // maps that lead in circles.
    if (!steps_.try_emplace(visit).second) return;
    if (visit.isCleared && row_.isPD_FB()) return;
    for (const NodePath& path : buttons(visit)) {
      Visit next = visit;
      if (path.to->m_oMCA_E == MCA_E::DiaoLuo || !pay(next, *path.to)) continue;
      const bool isFight = startsFight(*path.to);
      if (isFight) noteFight(path);
      // Fights are taken as won, so the walk goes on with the first of the nodes that follow the
      // battle. `wins` looks at their strength separately.
      const Ptr<MC_ActionOne_D> outcome = isFight ? map.node(path.to->battleEndTo[0]) : path.to;
      outcomes.set(outcome->id, outcome);
      if (apply(next, *outcome) && !path.to->costName) {
        // `buttons` moves the shared save on to `next`. That doesn't disturb the outer loop, whose
        // paths were listed beforehand, and `explore` enters its own visit again.
        for (const NodePath& later : buttons(next)) {
          if (later.to == path.to) paidAgain.insert(path.to->id.str());
        }
      }
      steps_[visit].push_back(next);
      explore(next);
    }
  }

  const FuBenOne_D& row_;
  std::map<Visit, std::vector<Visit>> steps_;
};

class WrittenTrials : public Arena {
 protected:
  // The walks leave their own map and day behind in shared state, so both are put back before the
  // next test.
  void TearDown() override {
    content::leaveOnlineMap();
    *TimeManage::GI().getTimeD() = *TimeManage::NumToTD(1);
    Arena::TearDown();
  }

  // The rows whose map lies in the tables, without the sect's ground, which is no trial.
  static std::vector<Ptr<FuBenOne_D>> rows() {
    std::vector<Ptr<FuBenOne_D>> written;
    for (const auto& [id, row] : FuBenD_Ma::GI()->getD()) {
      if (id == kSectGroundId) continue;
      const Text file = CellKey::getChapterS("config_place_pos", 100, row->CPart);
      // Rows without a map file are left out silently; the count in the first test notices if none
      // are found.
      if (std::filesystem::exists(platform::assetsFolder().str() + "/tables/" + file.str())) {
        written.push_back(row);
      }
    }
    return written;
  }

  void fault(const FuBenOne_D& row, const Text& words) {
    faults_.add("100/config_fuben.json", row.id.str(), words.str());
  }

  // What the row shows as certain is paid by every ending; the rest drops somewhere.
  void checkPromises(const FuBenOne_D& row, const TrialWalk& walk) {
    for (int i = 0; i < row.rewardS.count(); ++i) {
      const Text name = row.rewardS[i];
      if (!isItemWord(name)) fault(row, name + " is no item");
      if (row.isPD_FB()) continue;  // claimed where the trial is entered
      bool isPaid = false;
      for (const auto& [id, node] : walk.outcomes) {
        bool pays = false;
        for (const NodeReward& one : listRewards(*node, nullptr)) {
          // A single reward has to match in word and amount; two smaller ones aren't added up.
          pays |= one.word == name && toText(one.amount) == row.rewardNum[i];
        }
        isPaid |= pays;
        // A chance of 100 binds every outcome with 副本结束. For a lower chance it is enough that some
        // outcome pays it.
        if (!pays && row.rewardRand[i] == 100 && node->rewardName.has("副本结束")) {
          fault(row, "the ending " + id + " doesn't pay " + name);
        }
      }
      if (!isPaid) fault(row, "nothing pays " + name);
    }
  }

  static Ptr<BattleRoleData> ready(const Ptr<M_PData>& pd) {
    pd->m_uPD_NowHP = pd->m_uPD_NowMP = -1;
    Ptr<BattleRoleData> d = Calculate::getBRD_ByPData(pd, true);
    d->m_bIsPlayerC = false;
    return d;
  }

  // How many of ten fights he wins.
  int wins(const Ptr<M_PData>& player, const TrialFight& against) {
    int count = 0;
    for (int seed = 1; seed <= 10; ++seed) {
      // Fixed seeds make the count the same from run to run. The fighters are built anew for each
      // seed, so no fight starts with the wounds of the one before.
      chance::seed(seed);
      std::vector<Ptr<BattleRoleData>> own = {ready(player)}, other;
      for (const Text& name : against.allies) own.push_back(ready(person(name)));
      for (const Text& name : against.foes) other.push_back(ready(person(name)));
      count += fight(record(own, other)).isLeftWin;
    }
    return count;
  }

  // Without equipment; from the second realm on he has bought two plain arts.
  static Ptr<M_PData> playerWith(double experience) {
    Ptr<M_PData> pd = New;
    pd->setName("试剑人");
    pd->m_uBodyExp = pd->m_uXiuZhenExp = experience;
    for (const auto& [index, cap] : XiuLianJingJie::GI()->getJJ_YaZhi()) {
      // A realm's range excludes its lower bound and includes its upper: with bounds of 100 and
      // 200, 200 still belongs to it and 100 to the one below.
      if (index >= 0 && cap->from < experience && experience <= cap->to) pd->m_uJJ_Idx = index;
    }
    if (experience < 2700) {
      pd->learnFirstArts();
    } else {
      pd->m_sWaiGong1 = "劈柴刀法-3";
      pd->m_sWaiGong2 = "指尖火-3";
      // The arts are named first, since this call sets them up from the names.
      pd->initWG();
    }
    return pd;
  }

 private:
  content::Faults faults_;
};

TEST_F(WrittenTrials, RowsKeepToTheirIdsAndTheirPages) {
  // If the folder moved, `rows()` would be empty and the loops of these tests would pass without
  // checking anything.
  ASSERT_GE(rows().size(), 20u);
  for (const Ptr<FuBenOne_D>& row : rows()) {
    const int part = row->CPart;
    // Parts 1100 to 1299 and those from 4000 up are refused along with the single ones, so 1300 is
    // free and 4000 is not.
    const bool isTaken = std::set{1, 2, 4, 40, 1000, 1001, 1002}.count(part) ||
                         (part >= 1100 && part < 1300) || part >= 4000;
    if (row->id != toText(part) || isTaken) fault(*row, "can't be played on this part");
    if (ManagePerson::GI()->getPDByName(row->name, false)) fault(*row, "bears a person's name");
    if (row->pre_id && !FuBenD_Ma::GI()->getD4ID(toText(row->pre_id))) fault(*row, "follows none");
    if (row->isSetTarget && (!row->loop || !row->rewardS.has("灵石"))) {
      fault(*row, "can't be trained in");
    }
    if (row->is_pd_mini && !row->isUnShow) fault(*row, "is a small map, and listed");
  }
}

TEST_F(WrittenTrials, EveryWayLeadsToTheEndAndPaysOnce) {
  for (const Ptr<FuBenOne_D>& row : rows()) {
    const TrialWalk walk(*row);
    const int places = walk.cells->pos_data.count();
    if (int(walk.cellsSeen.size()) != places) fault(*row, "has a place that nobody reaches");
    for (const std::string& id : walk.paidAgain) fault(*row, "pays again and again at " + id);
    if (row->is_pd_mini) {
      const auto leaves = [](const auto& node) { return node->rewardName.has("副本-离开"); };
      // A small map needs only a way out; its size, dead ends and promises are not checked.
      if (!walk.outcomes.values().find(leaves)) fault(*row, "has no way back");
      continue;
    }
    if (places < 8 || places > 15) fault(*row, "needs 8 to 15 places");
    // The fault names a dead end by its flags alone; the goods and the day belong to the visit
    // too, but aren't printed.
    for (const Visit& visit : walk.deadEnds()) {
      std::string flags;
      for (const std::string& flag : visit.flags) flags += " " + flag;
      fault(*row, "can't be ended after" + flags);
    }
    checkPromises(*row, walk);
  }
}

// The outcome skips these words on a node whose rewards the server draws.
TEST_F(WrittenTrials, EndingsStandOnPlainNodes) {
  for (const Ptr<FuBenOne_D>& row : rows()) {
    content::OnlineMap map(row->CPart);
    map.walk();
    for (const auto& [id, node] : map.reached) {
      for (const char* word : {"副本结束", "副本-通过", "副本-失败", "突破瓶颈"}) {
        if (node->rewardName.has(word) && isDrawnByServer(*node))
          fault(*row, id + " skips " + word);
      }
      if (node->a_cb_type && node->rewardName) fault(*row, id + " has a callback and rewards");
    }
  }
}

TEST_F(WrittenTrials, TheRecommendedStrengthWins) {
  // These are what a player meets who has missed the trial's trick.
  const List<Text> tooStrong = {"掌勺灶神", "整个的心魔"};
  for (const Ptr<FuBenOne_D>& row : rows()) {
    if (row->isPD_FB()) continue;
    // `fights` is a data member, so the temporary walk lives as long as the loop. Behind a
    // function that returns a reference, it could be gone before the first step.
    for (const auto& [id, one] : TrialWalk(*row).fights) {
      const int won = wins(playerWith(row->jingjie), one);
      // An ordinary foe must fall at least 7 times in ten; one of the too strong may fall at most
      // 5 times, so 5 passes and 6 doesn't.
      if (tooStrong.has(one.foes[0]) ? won > 5 : won < 7) {
        fault(*row, format("{0} is beaten {1} times in ten", one.foes[0], won));
      }
    }
  }
}

// He loses the last fight as he comes, and wins it with what the map has taught him.
TEST_F(WrittenTrials, ACompanionNeedsHisDays) {
  for (const Ptr<FuBenOne_D>& row : rows()) {
    if (!row->isPD_FB() || row->is_pd_mini) continue;
    const TrialWalk walk(*row);
    const Ptr<M_PData> pd = person(row->pd_fb_n);
    // This must be measured before the loop below, which adds the gains to the same `pd`. The walk
    // needs at least one fight, or `begin()` has nothing to point to.
    const int idle = wins(pd, walk.fights.begin()->second);
    // The rows are in order, so his second trial begins with the gains of the first.
    for (const auto& [id, node] : walk.outcomes) {
      // Each outcome counts once, however many visits run through it, because `outcomes` is keyed
      // by node id.
      for (const NodeReward& one : listRewards(*node, nullptr)) {
        if (gainOf(one.word) == Gain::Body) pd->m_uBodyExp += one.amount;
        if (gainOf(one.word) == Gain::Mind) pd->m_uXiuZhenExp += one.amount;
      }
    }
    const int diligent = wins(pd, walk.fights.rbegin()->second);
    if (idle > 3 || diligent < 7) {
      fault(*row, format("is won {0} times in ten idle, {1} times diligent", idle, diligent));
    }
  }
}

}  // namespace
