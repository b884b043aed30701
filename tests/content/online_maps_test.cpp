// The maps of chapter 100, as the game and the server read them: with their templates grown.
#include <regex>

#include "activities/rules/illusion.h"
#include "content/content.h"
#include "content/online_map.h"
#include "core/cell_key.h"
#include "core/online_parts.h"
#include "data/world.h"
#include "interact/rules/node_costs.h"
#include "interact/rules/node_paths.h"
#include "interact/rules/node_rewards.h"
#include "interact/words/words.h"
#include "net/protocol/instance_records.h"
#include "progression/rules/tribulation.h"
#include "world/rules/fu_ben.h"
#include "world/rules/manage_explore_data.h"

namespace {

using content::OnlineMap;
namespace fs = std::filesystem;
using onlinePart::kFamilySeat, onlinePart::kUpperWorld;

fs::path tablesFolder() { return fs::path(platform::assetsFolder().str()) / "tables"; }

// Whether running the node alters what is saved, through its rewards or through the positions it
// runs.
bool changesSave(const MC_ActionOne_D& node) {
  for (const Text& word : node.rewardName) {
    // On a DiaoLuo node the names don't count as gains, except for 好友度. So booked words there
    // don't make the node a change by themselves, while the same words on a node of another kind
    // do.
    const bool isListOnly = node.m_oMCA_E == MCA_E::DiaoLuo && word != "好友度";
    if (!isListOnly && (isBookedWord(word) || word == "休息")) return true;
  }
  // The id "-1" stands for no position, so a list that holds nothing else changes nothing.
  return bool(node.posTo.find([](const Text& id) { return id != "-1"; }));
}

// These change the save on the device alone, and no rule lets the server follow.
bool isForStoryOnly(const Text& word) {
  static const List<Text> words = {"请教",     "炼体",       "修真",       "下回合",
                                   "拉拢",     "帮忙_铜钱",  "缴纳保护费", "保护费失败",
                                   "妹妹加入", "赌馆老板赌", "验证验证码", "帮派准备就绪"};
  // 强化 is matched as a beginning, whatever follows it, while the listed words must match as a
  // whole.
  return words.has(word) || word.indexOf("强化") == 0;
}

// Judged by the type in the catalogue alone. A name that the catalogue doesn't have gives false
// here, and `checkWords` reports it by other means if it is no known word.
bool vanishesOnLoad(const Text& name) {
  const Ptr<explainsData> item = ME::ManageExplains::GI()->getExplainByName(name);
  return item && item->type == "道具";
}

class OnlineMaps : public content::OnlineMapTest {
 protected:
  // The parts that have a table of nodes.
  static std::set<int> parts() {
    // The part is read from the file's name, and the set gives the parts in rising order with no
    // part twice, even if several files share one.
    std::set<int> found;
    for (const auto& entry : fs::directory_iterator(tablesFolder() / "100")) {
      const Text name = entry.path().filename().string();
      if (name.has("config_character_action_100_")) found.insert(CellKey::getMapNumber(name));
    }
    return found;
  }

  void fault(const OnlineMap& map, const Text& row, const Text& words) {
    faults_.add("part " + std::to_string(map.part), row.str(), words.str());
  }

  // Checks that the ids of a node exist and that its parallel lists fit together. It needs the map
  // the node came from, because the ids are looked up there.
  void checkShape(const OnlineMap& map, const MC_ActionOne_D& node) {
    // This takes in the ends of a fight and the node for whoever can't pay, besides the buttons.
    // "-1" leads nowhere on purpose and is no fault.
    for (const Text& to : OnlineMap::followers(node)) {
      if (to != "-1" && !map.node(to)) fault(map, node.id, "leads to " + to + ", which is missing");
    }
    for (const Text& id : node.posTo) {
      if (id != "-1" && !map.positions->data.has(id)) fault(map, node.id, "runs no position " + id);
    }
    // The one number of a node that gives up an errand is that errand's id.
    const int rewards = node.isFangQi ? 1 : node.rewardName.count();
    // The lists are read by a common index. Two reward names with one number are a fault, for
    // example, but a node with isFangQi needs exactly one number however many names it has. Absent
    // numbers or chances aren't compared.
    if (node.actionText.count() != node.resultTo.count() ||
        (node.rewardNum && node.rewardNum.count() != rewards) ||
        (node.rewardRand && node.rewardRand.count() != rewards)) {
      fault(map, node.id, "has lists that differ in length");
    }
    if (node.rewardName.has("战斗") && node.battleEndTo.count() != 2) {
      fault(map, node.id, "a fight needs an end for the winner and one for the loser");
    }
  }

  void checkWords(const OnlineMap& map, const MC_ActionOne_D& node) {
    // `i` keeps step with `rewardName`, so it has to advance for each word, including those that
    // turn out to be faulty.
    int i = 0;
    for (const Text& word : node.rewardName) {
      // A `rewardType` gives a name its meaning on the server.
      const bool isTyped = node.rewardType.get(i++) != 0;
      if (!isTyped && !isKnownWord(word)) fault(map, node.id, word + " is no item and no word");
      // In a companion's trial the server lets the turn pass.
      const bool isTurn = word == "下回合" && FuBenD_Ma::GI()->isPD_FB();
      // The exception holds for 下回合 alone, and only while the map just entered counts as a
      // companion's trial, so this check depends on the session that `OnlineMap` has set.
      if (isForStoryOnly(word) && !isTurn)
        fault(map, node.id, word + " isn't booked by the server");
      if (vanishesOnLoad(word)) fault(map, node.id, word + " vanishes at the next load");
      // Four things must come together for this fault: the server draws the node's rewards, the
      // word is booked, it is no flag, and its gain is of no more special kind than `Gain::Other`.
      // A flag word on such a node therefore passes.
      if (isDrawnByServer(node) && isBookedWord(word) && !isFlagWord(word) &&
          gainOf(word) == Gain::Other) {
        fault(map, node.id, word + " can't be pushed: give it in a node without rewardRand");
      }
      if (map.part == kUpperWorld && word.has("副本添加_")) {
        fault(map, node.id, "sets a trial's flag");
      }
    }
    // Costs have their own list of known words, so a name that is fine as a reward can still be a
    // fault here.
    for (const Text& cost : node.costName) {
      if (!isCostWord(cost)) fault(map, node.id, "asks for " + cost + ", which is no cost");
      if (vanishesOnLoad(cost)) fault(map, node.id, cost + " vanishes at the next load");
    }
    if (node.priorityName.has("当天已谈话")) fault(map, node.id, "the server knows of no talk");
  }

 private:
  content::Faults faults_;
};

TEST_F(OnlineMaps, NodesLeadSomewhereAndUseKnownWords) {
  // Without this, a set of parts that came out empty would let the loop below pass with nothing
  // checked.
  ASSERT_TRUE(parts().count(kUpperWorld));
  for (const int part : parts()) {
    OnlineMap map(part);
    map.walk();
    for (const auto& [id, node] : map.reached) {
      checkShape(map, *node);
      checkWords(map, *node);
    }
  }
}

// A free node with sure rewards sends nothing by itself, and its gains would be lost at the next
// entry. A fight's nodes are booked with the fight.
TEST_F(OnlineMaps, WhatChangesTheSaveGoesToTheServer) {
  for (const int part : parts()) {
    OnlineMap map(part);
    map.walk();
    for (const auto& [id, node] : map.reached) {
      // Only nodes behind a button are judged. One that is reached solely as the end of a fight or
      // as a refusal isn't in `pressed`, and those that open a popup or have a callback type are
      // left out as well.
      if (!map.pressed.count(id.str()) || opensPopup(*node) || node->a_cb_type) continue;
      if (changesSave(*node) && !goesToServer(*node) && !startsFight(*node)) {
        fault(map, id, "changes the save, and needs isNet");
      }
    }
  }
}

TEST_F(OnlineMaps, EverybodyStandsOnACellAndCanBeDealtWith) {
  for (const int part : parts()) {
    OnlineMap map(part);
    // The cells come from the map's own table of places, so a position can be compared with them
    // by its key.
    const auto cells = ManageExploreData::loadPlaceData(map.file("config_place_pos"));
    for (const auto& [id, entry] : map.positions->data) {
      // An entry without a position isn't on the map yet, so it can't be on a wrong cell.
      if (entry->pos && !cells->pos_data.has(CellKey::getPosS(entry->m_vPos))) {
        fault(map, id, entry->name + " stands on no cell");
      }
      // Entries with a tag and the player himself need neither a record nor a node, so the checks
      // below don't apply to them.
      if (entry->cp_tag || entry->name == Session::m_sNickName) continue;
      const Ptr<CharacterOne_D> record = map.persons.getDByName(entry->name);
      if (!record) fault(map, id, entry->name + " has no record");
      // Realms are shown for a role unless its record hides them, and showing them needs an entry
      // in the person file. Things and hidden roles may lack one.
      if (record && record->isRole && !record->isUnShowXiuWei &&
          !ManagePerson::GI()->getPDByName(entry->name, false)) {
        fault(map, id, entry->name + " shows his realms, but is missing in the person file");
      }
      if (!map.persons.m_oMCA->getNowD()->name_data.has(entry->name)) {
        fault(map, id, entry->name + " has no node");
      }
    }
    for (const NodePath& path : openPaths(*map.persons.m_oMCA, *map.positions)) {
      if (!path.to->rewardName.has("战斗")) continue;
      // Those who fight are named by the node that holds the button, not by the fight node behind
      // it. So the list is the person himself plus both name lists of `path.from`.
      List<Text> fighters = {path.person};
      fighters.addAll(path.from->roleNames);
      fighters.addAll(path.from->joinNames);
      for (const Text& name : fighters) {
        if (!ManagePerson::GI()->getPDByName(name, false)) {
          fault(map, path.to->id, name + " is missing in the person file");
        }
      }
    }
  }
}

// Only a button runs this word, and the outcome skips the other on a node with drawn rewards.
TEST_F(OnlineMaps, TheLightningIsFoughtOnceAndRaisesTheCap) {
  const OnlineMap map(tribulation::kTemplatePart);
  // The first button of the lightning's node has to be the fight. A button put in front of it
  // would make this test look at the wrong node.
  const Ptr<MC_ActionOne_D> fight = map.node(map.node(tribulation::kLightningId)->resultTo[0]);
  EXPECT_TRUE(startsFight(*fight) && fight->rewardName.has("渡劫结束"));
  EXPECT_TRUE(fight->costName.has("渡劫没开始"));
  EXPECT_EQ(fight->battleEndTo[0], tribulation::kWonId);
  // The winner's node must not have its rewards drawn by the server, because a draw would skip the
  // word that raises the cap.
  EXPECT_FALSE(isDrawnByServer(*map.node(tribulation::kWonId)));
}

TEST_F(OnlineMaps, EveryWordOfTheTrialsCanBeReached) {
  std::set<Text> words;
  // The words for entering a trial carry a target after 副本-进入_, so they are cut to that beginning
  // and one entry in the list below stands for them all.
  const auto collect = [&](const OnlineMap& map) {
    for (const auto& [id, node] : map.reached) {
      for (const Text& word : node->rewardName)
        words.insert(word.has("副本-进入_") ? "副本-进入_" : word);
    }
  };
  for (const int part : parts()) {
    OnlineMap map(part);
    map.walk();
    // The popups start from fixed nodes that no person needs to lead to, so `walk` alone could
    // miss them. Reaching them by hand adds their words to the same map.
    for (const CW_TypeEnum mode : {CW_TypeEnum::挂机, CW_TypeEnum::挂机奖励, CW_TypeEnum::人物副本,
                                   CW_TypeEnum::人物副本_提升}) {
      map.reach(CharacterWin::fixedStep(*map.persons.m_oMCA, mode)->id);
    }
    collect(map);
  }

  // An illusion realm with every kind of place.
  F_HuanJing::Init();
  const Ptr<WS_HJ_D> visit = New;
  visit->fb_pos_d = New;
  visit->fb_pocC_D = New;
  // Each key gets a cell of its own in column 0. The row is the number of cells placed so far, so
  // the first key lies at {0, 0} with the id "0" and the next at {0, 1} with the id "1".
  for (const Text& key : F_HuanJing::m_oData->data.keys()) {
    const Ptr<ExplorePosC_One_D> cell = New;
    cell->pos = {0, visit->fb_pos_d->dic.count()};
    cell->id = cell->name = cell->dt_id = toText(cell->pos[1]);
    cell->yq_num = 1;
    visit->fb_pocC_D->data.set(cell->id, cell);
    // This has to come after the cell's row was read above, since adding the entry raises the
    // count that gives the next row. The same id in both tables ties the cell to its kind of
    // place.
    visit->fb_pos_d->dic.set(cell->id, make<F_HJ_PosOne>());
    visit->fb_pos_d->dic[cell->id]->setX(0, key);
  }
  // The visit has to be in place before the map is built, because entering is what grows the nodes
  // for its cells.
  F_HuanJing::setHJ_D(visit);
  OnlineMap realm(F_HuanJing::kPart);
  realm.walk();
  for (const auto& [id, node] : realm.reached) {
    checkShape(realm, *node);
    checkWords(realm, *node);
    // A cell's button is told by its first reward word. It must stay on the device, so the usual
    // path to the server is a fault here.
    const bool isCellsButton = node->rewardName.get(0).has("fs_幻境");
    if (isCellsButton && goesToServer(*node)) fault(realm, id, "would send 654");
  }
  collect(realm);

  for (const char* word :
       {"副本挂机",        "副本设定",        "副本-扫荡",     "副本-修真",         "副本-炼体",
        "副本-休息",       "副本-退出",       "副本-通过",     "副本-领取通关奖励", "副本-重置",
        "副本-失败",       "副本-提升状态",   "副本-给予物品", "副本-给予灵玉",     "副本-进入_",
        "副本-离开",       "副本-领取奖励",   "fs_幻境放弃",   "fs_幻境答题",       "fs_幻境给予",
        "fs_幻境打开木箱", "fs_幻境时间修炼", "free_传送",     "查看渡劫丹",        "fs_历练",
        "fs_五行之境",     "fs_天道",         "Free_历练"}) {
    EXPECT_TRUE(words.count(word)) << word;
  }
}

TEST_F(OnlineMaps, EveryWordOfTheFreeMapsCanBeReached) {
  for (const PD_SD_E e : {PD_SD_E::PD_Wife, PD_SD_E::PD_Son}) {
    const Ptr<PD_SD> member = New;
    member->n = nameOf(e);
    member->e = e;
    // The wife and the child are saved before any map is entered, so that the nodes that depend on
    // them can appear.
    ManageSave::GI()->SavePD_SD(member);
  }
  List<Text> words = New;
  for (const int part : parts()) {
    OnlineMap map(part);
    if (part == kFamilySeat) {
      // The constructor has already started the persons without this name, so they are started
      // again once it is added. Both have to happen before the modes are reached and the map is
      // walked.
      map.persons.m_oMCA->AddToMap4DW({"牛二斤"});
      map.persons.start(100, part);
      for (const CW_TypeEnum mode :
           {CW_TypeEnum::改名, CW_TypeEnum::隐居, CW_TypeEnum::副本, CW_TypeEnum::举报,
            CW_TypeEnum::种植, CW_TypeEnum::free_赠送物品}) {
        map.reach(CharacterWin::fixedStep(*map.persons.m_oMCA, mode)->id);
      }
    }
    map.walk();
    for (const auto& [id, node] : map.reached) words.addAll(node->rewardName);
  }
  // Each row needs at least one word that its key matches, taken over all the maps together. A row
  // that nothing matches is a rule that no node can trigger. The row's place in the table is
  // printed, worked out from its address.
  for (const Word& row : kWords4Free) {
    EXPECT_TRUE(words.find([&](const Text& word) { return row.key.matches(word); }))
        << "row " << &row - kWords4Free.data();
  }
  // These are looked for by their exact text, apart from the rows above.
  for (const char* word : {"异界_立场独立", "进入城市", "进攻据点", "围攻据点"}) {
    EXPECT_TRUE(words.has(word)) << word;
  }
}

// A gift is sold, mined, grown from a seed or paid by a node of the same map.
TEST_F(OnlineMaps, EveryWantedGiftCanBeHad) {
  const ME::ManageExplains& catalogue = *ME::ManageExplains::GI();
  for (const int part : parts()) {
    OnlineMap map(part);
    map.walk();
    List<Text> paid = New;
    // The payments of the whole map are gathered before the first gift is judged, because the node
    // that pays may come after the one that asks.
    for (const auto& [id, node] : map.reached) paid.addAll(node->rewardName);
    for (const auto& [id, node] : map.reached) {
      const Ptr<MCA_XG_OneD> gift = node->xg_id ? node->getXG_One("赠送物品") : nullptr;
      if (!gift) continue;
      const Ptr<explainsData> item = catalogue.getExplainByName(gift->key);
      // One source is enough. A gift called X passes, for instance, when the catalogue has X种子,
      // even if X itself isn't sold, mined or paid. A gift that the catalogue doesn't have fails,
      // even when a node pays it.
      const bool isYielded =
          item && (!item->sellName.empty() || item->type == "矿石" || paid.has(gift->key) ||
                   catalogue.getExplainByName(gift->key + "种子"));
      if (!isYielded) fault(map, id, "wants " + gift->key + ", which nothing yields");
    }
  }
}

// Friends, wives and children get nodes whose buttons lead to fixed ids.
TEST_F(OnlineMaps, TheHouseholdHasItsNodes) {
  ManageSave& saves = *ManageSave::GI();
  for (const auto& [word, e] :
       {std::pair{"同房", PD_SD_E::PD_Wife}, std::pair{"儿子对话", PD_SD_E::PD_Son}}) {
    Ptr<PD_SD> member = New;
    member->n = word;
    member->e = e;
    // The members are filed under the very words used as their names, and before the map is built,
    // so that they are there when its persons start.
    saves.SD->m_dicPD_SD.set(word, member);
  }
  // A button that leads nowhere logs an error, which fails the test.
  OnlineMap home(kUpperWorld);
  home.persons.m_oMCA->AddToMap4DW({"道友"});
  // The friend is added after the first start, so a second one is needed to give him his nodes.
  home.persons.start(100, kUpperWorld);
}

// The modes of the popup that a source file asks for, besides the popup's own files.
std::set<std::string> openedPopupModes() {
  // A mode's name ends at a blank or at one of , ; : ) and }. From "{CW_TypeEnum::改名,
  // CW_TypeEnum::隐居}" this takes 改名 and 隐居.
  const std::regex mode(R"(CW_TypeEnum::([^\s,;:)}]+))");
  std::set<std::string> modes;
  for (const auto& entry : fs::recursive_directory_iterator(tablesFolder() / "../../src")) {
    const std::string name = entry.path().filename().string();
    if (entry.path().extension() != ".cpp" || name.starts_with("character_win")) continue;
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      // The plain search spares most lines the slower expression.
      if (line.find("CW_TypeEnum::") == line.npos) continue;
      // A line can name several modes, so all the matches are taken and not just the first.
      for (std::sregex_iterator it(line.begin(), line.end(), mode), end; it != end; ++it) {
        modes.insert((*it)[1]);
      }
    }
  }
  return modes;
}

using FixedNodes = World;

// A fixed node may stand in the general table or in that of the map where it is needed.
TEST_F(FixedNodes, ExistForEveryModeThatTheGameOpens) {
  ManageCharacterAction all;
  // Starts from an empty table, so that the general nodes and those of all maps can be laid
  // together.
  all.m_oData = New;
  for (const auto& entry : fs::recursive_directory_iterator(tablesFolder())) {
    if (!entry.path().filename().string().starts_with("config_character_action")) continue;
    for (const auto& [id, row] : content::rows(fs::relative(entry.path(), tablesFolder()))) {
      // Only the id matters for finding a node, so an empty one stands in for the row. Equal ids
      // in several tables simply replace each other.
      all.m_oData->data.set(std::string(id), make<MC_ActionOne_D>());
    }
  }
  const std::set<std::string> opened = openedPopupModes();
  // The sources are found by their place relative to the tables. If that place were wrong, no mode
  // would count as opened and the loop would pass without a check.
  ASSERT_TRUE(opened.count("仅遣散")) << "the sources weren't found";
  // Relies on the modes being numbered from 0 without a gap up to this last one. A mode added
  // behind it is checked only when the bound moves too.
  for (int i = 0; i <= int(CW_TypeEnum::战斗信息_战斗中); ++i) {
    const Text mode = nameOf(CW_TypeEnum(i));
    if (!opened.count(mode.str())) continue;
    // A missing node shows itself by a logged error, so the count is taken anew for each mode and
    // a failure points to the right one.
    const int errors = errorCount();
    CharacterWin::fixedStep(all, CW_TypeEnum(i));
    EXPECT_EQ(errorCount(), errors) << "no table has the node of the mode " << mode.str();
  }
}

}  // namespace
