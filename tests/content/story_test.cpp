// What the chapters must have, beyond what holds on every map.
#include "content/story_maps.h"
#include "core/json.h"
#include "data/world.h"
#include "interact/rules/node_rewards.h"

using namespace content;

namespace {
const std::string kPositions = "1/config_character_pos_1.json";
const std::string kTalk = "1/config_character_action.json";
constexpr int kLastDay = 31;

// The nodes of a map that carry this word.
std::vector<std::string> nodesWith(const StoryMap& map, const std::string& word) {
  std::vector<std::string> ids;
  for (const auto& [id, row] : map.own)
    if (has(texts(row, "rewardName"), word)) ids.emplace_back(id);
  return ids;
}

// The flag of the falling-out that a node speaks of; none when it speaks of none, or of a day.
std::string falloutOf(const json::value& node) {
  const std::vector<std::string> when = texts(node, "priorityName");
  if (when.empty() || !when[0].ends_with("翻脸")) return "";
  return when[0].substr(when[0].find('_') + 1);
}

// Whether this node or one that its buttons lead to carries the word.
bool leadsToWord(const StoryMap& map, const std::string& from, const std::string& word) {
  std::vector<std::string> open = {from};
  for (std::set<std::string> seen; !open.empty();) {
    const std::string id = open.back();
    open.pop_back();
    if (!map.nodes.contains(id) || !seen.insert(id).second) continue;
    if (has(texts(map.nodes.at(id), "rewardName"), word)) return true;
    for (const std::string& to : StoryMap::next(map.nodes.at(id))) open.push_back(to);
  }
  return false;
}
}  // namespace

TEST(Story, TheTownHasAGateAndAPlaceThatSendsOn) {
  const auto& places = storyMap(1, 1)->places;
  EXPECT_GE(places.size(), 20u);
  EXPECT_LE(places.size(), 25u);
  int gates = 0, forwards = 0;
  for (const auto& [cell, place] : places) {
    // A place that sends the player on counts as a forward alone, even if it lists links as well.
    // So at least one other place must limit its ways by a list.
    gates += !place.links.empty() && place.forward.empty();
    forwards += !place.forward.empty();
  }
  EXPECT_GT(gates, 0);
  EXPECT_GT(forwards, 0);
}

// Whoever holds the player back has to let him go, whatever he answers.
TEST(Story, EveryHoldEnds) {
  Faults faults;
  // This is a map of its own and not the shared one, because looking up nodes with [] needs an
  // object that isn't const.
  StoryMap talk(1, 1);
  for (const auto& [id, row] : rows(kPositions)) {
    // An entry without a day counts as day 1. The last day is left out, since the game is decided
    // then and nobody has to be let go.
    int day = int(number(row, "uDay", 1));
    if (!flag(row, "isStopAction") || day == kLastDay) continue;
    if (!flag(row, "isPassDayRemove"))
      faults.add(kPositions, id, "holds the player for more than a day");
    // Finds the greeting that wins: the person's node with conditions and the highest priority. Of
    // equal ones the first in the table stays.
    const json::value* first = nullptr;
    for (const auto& [node, words] : talk.nodes)
      if (text(words, "name") == text(row, "name") && words.as_object().contains("priorityName") &&
          (!first || number(words, "priority") > number(*first, "priority")))
        first = &words;
    const Cell at = cellOf(row, "pos");
    // The conditions must be exactly these two and in this order. For day 5 at the door that is
    // "Day5" and then "pos_0_-8", so a further condition is a fault too.
    const std::vector<std::string> then = {
        "Day" + std::to_string(day),
        "pos_" + std::to_string(at.first) + "_" + std::to_string(at.second)};
    if (!first || texts(*first, "priorityName") != then) {
      faults.add(kPositions, id, "doesn't say the same thing then and there, and only there");
      continue;
    }
    // Each answer has to run the position that holds the player, named by its own id. A single
    // answer that doesn't would leave him stuck.
    for (const std::string& to : texts(*first, "resultTo")) {
      std::vector<std::string> ran = texts(talk.nodes[to], "posTo");
      if (!std::count(ran.begin(), ran.end(), id))
        faults.add(kTalk, to, "doesn't let the player go");
    }
  }
}

// The gang leader comes on the last day, to the door, and nowhere else is he beaten.
TEST(Story, TheLastFightWaitsAtTheDoorOnTheLastDay) {
  Faults faults;
  StoryMap talk(1, 1);
  bool isThere = false;
  for (const auto& [id, row] : rows(kPositions))
    isThere |= text(row, "name") == "凌霸" && number(row, "uDay") == kLastDay &&
               flag(row, "isStopAction") && cellOf(row, "pos") == Cell(0, -8);
  if (!isThere) faults.add(kPositions, "凌霸", "doesn't hold the player at home on day 31");
  for (const auto& [id, row] : talk.nodes) {
    // Fights are found by whose buttons lead to them, since the node of a fight needn't carry the
    // person's name itself.
    if (!list(row, "battleEndTo").empty() && talk.owners[std::string(id)].count("凌霸")) {
      // The first end is the winner's and the second the loser's.
      std::vector<std::string> ends = texts(row, "battleEndTo");
      // The nodes are searched as text, so the word may stand in any of their fields. The quotes
      // in the search make sure that a longer word containing it doesn't count.
      std::string won = json::serialize(talk.nodes[ends[0]]),
                  lost = json::serialize(talk.nodes[ends[1]]);
      if (won.find("\"战胜凌霸\"") == won.npos)
        faults.add(kTalk, ends[0], "doesn't open chapter 2");
      if (lost.find("\"游戏失败\"") == lost.npos)
        faults.add(kTalk, ends[1], "doesn't end the game");
      if ((won + lost).find("rewardRand") != won.npos) faults.add(kTalk, id, "pays nothing");
    }
    if (text(row, "name") != "凌霸") continue;
    std::vector<std::string> when = texts(row, "priorityName");
    bool isLast = std::count(when.begin(), when.end(), "Day31") > 0;
    bool canFight = false;
    // Only the nodes directly behind the greeting's buttons are looked at, so the fight must be
    // one press away.
    for (const std::string& to : texts(row, "resultTo"))
      canFight |= !list(talk.nodes[to], "battleEndTo").empty();
    // Works both ways: a greeting of day 31 without a fight is a fault, and so is a fight on any
    // other greeting.
    if (canFight != isLast) faults.add(kTalk, id, "the fight belongs to day 31 and only there");
  }
  // One node of the person must offer all the words at once. Spread over several nodes they don't
  // count, and the fault is added only when no node fits.
  auto has = [&](const std::string& person, std::vector<std::string> words) {
    for (const auto& [id, row] : talk.nodes) {
      std::vector<std::string> buttons = texts(row, "actionText");
      if (text(row, "name") == person && std::all_of(words.begin(), words.end(), [&](auto& w) {
            return std::count(buttons.begin(), buttons.end(), w) > 0;
          }))
        return;
    }
    faults.add(kTalk, person, "lacks " + words[0] + " …");
  };
  has("蒲团", {"炼体", "修真", "休息", "下回合"});
  // The companion's popup comes from the general table, which the story map has merged with its
  // own nodes.
  const std::vector<std::string> offered = texts(talk.nodes["100002"], "actionText");
  for (const char* button : {"加入队伍", "遣散", "查看详情", "资助炼体", "资助修真", "返回"})
    if (!std::count(offered.begin(), offered.end(), button))
      faults.add(kGeneralNodes, "100002", std::string("lacks ") + button);
}

TEST(Story, EveryDayBringsANewRumour) {
  Faults faults;
  std::set<int> days;
  for (const auto& [id, row] : rows(kDayEvents)) {
    // Two rows for one day are a fault even if their texts differ, as only one of them can be
    // told.
    if (!days.insert(int(number(row, "Day"))).second)
      faults.add(kDayEvents, id, "hides another rumour");
    if (text(row, "from").empty() != text(row, "text").empty())
      faults.add(kDayEvents, id, "is half a rumour");
  }
  // Counts different days, so doubled rows don't help to reach twelve.
  if (days.size() < 12) faults.add(kDayEvents, "-", "needs rumours on twelve days");
}

// Who can be taken away in the first chapter, and the news of that day and later that must do
// without him. The first two go with the node that sets the flag, which has to clear their places.
TEST(Story, WhoeverIsGoneStandsNowhereAndIsInNoNewsOrGreeting) {
  // Both days are included. With an empty flag only the news is checked, because no node is known
  // that takes the person away.
  struct Gone {
    std::string person, flag;
    int from, to;
  };
  Faults faults;
  const StoryMap& town = *storyMap(1, 1);
  for (const Gone& gone : std::vector<Gone>{
           {"阿飞", "卖了阿飞", 1, 60}, {"更夫", "更夫卖了", 13, 2000}, {"阿婆", "", 9, 2000}}) {
    for (const auto& [id, event] : rows(kDayEvents)) {
      const double day = number(event, "Day");
      const std::string told = text(event, "from") + text(event, "text");
      // The watchman's span begins on day 13, so news of day 12 may still name him and news of day
      // 13 may not. For 阿飞 it ends with day 60, after which he may be named again.
      if (day >= gone.from && day <= gone.to && told.find(gone.person) != told.npos)
        faults.add(kDayEvents, id, "tells of " + gone.person + ", who may be gone");
    }
    if (gone.flag.empty()) continue;
    // Greetings that everybody hears, whatever he has done.
    std::set<std::string> always;
    // Collects those who stand somewhere without a condition for being shown.
    for (const auto& [id, entry] : town.positions)
      if (!list(entry, "pos").empty() && list(entry, "ShowCondiK").empty())
        always.insert(text(entry, "name"));
    // Whoever is gone can't speak, so what he says of himself is no fault.
    always.erase(gone.person);
    for (const auto& [id, node] : town.own) {
      const std::vector<std::string> when = texts(node, "priorityName");
      // A greeting with any condition other than a day is left out, as it may depend on what the
      // player did. One without conditions stays in, because `all_of` is true for an empty list.
      if (!always.count(text(node, "name")) ||
          !std::all_of(when.begin(), when.end(), [](auto& one) { return startsWith(one, "Day"); }))
        continue;
      // Shown and spoken lines are joined, so that one search covers both.
      std::string said = text(node, "showText");
      for (const std::string& line : texts(node, "speakText")) said += line;
      if (said.find(gone.person) != said.npos)
        faults.add(kTalk, id, "tells of " + gone.person + ", who may be gone");
    }
    // Each node that sets the flag has to clear every position of the person that has a cell. If
    // he has two such entries and only one is listed, the other leaves him standing there.
    for (const std::string& deed : nodesWith(town, "副本添加_" + gone.flag)) {
      const std::vector<std::string> cleared = texts(town.own.at(deed), "posTo");
      for (const auto& [id, entry] : town.positions)
        if (text(entry, "name") == gone.person && !list(entry, "pos").empty() &&
            !has(cleared, std::string(id)))
          faults.add(kPositions, id, gone.person + " stays after " + deed);
    }
  }
}

// Things are sold that only one person wants, so he takes them even after a falling-out, which
// ends with that: on the node that speaks of it, or on one that sees the thing in the bag.
TEST(Story, WhoeverWantsAThingCanBeGivenItAfterAFallingOut) {
  Faults faults;
  const auto goods = items();
  for (const StoryMap& map : storyMaps()) {
    // Gathers those who take a thing of the catalogue as a cost anywhere behind their buttons.
    // Costs that are mere words or money don't make somebody wait for a thing.
    std::set<std::string> wanting;
    for (const auto& [id, persons] : map.owners)
      for (const std::string& cost : texts(map.nodes.at(id), "costName"))
        if (goods.count(cost)) wanting.insert(persons.begin(), persons.end());
    for (const auto& [id, node] : map.own) {
      const std::string person = text(node, "name"), flag = falloutOf(node);
      if (flag.empty() || !wanting.count(person)) continue;
      // The way back may begin at the angry greeting itself or at one that sees a thing in the
      // bag. The second must have the higher priority: against an angry greeting of 50, one of 60
      // is shown and can mend things, while one of 40 stays hidden.
      bool isMended = false;
      for (const auto& [other, one] : map.own) {
        const std::vector<std::string> when = texts(one, "priorityName");
        const bool seesIt = !when.empty() && startsWith(when[0], "拥有物品_") &&
                            number(one, "priority") > number(node, "priority");
        if (text(one, "name") == person && (other == id || seesIt))
          isMended |= leadsToWord(map, std::string(other), "副本删除_" + flag);
      }
      if (!isMended) faults.add(map.talkFile, id, person + " takes nothing any more");
    }
  }
}

// Uses the game's own rules on a prepared player, because whether a gift is refused depends on his
// state and can't be read from the table alone.
class AwaitedThings : public World {
 protected:
  // For the person's best friend, whose stance is at its end; a thing that is sold he has brought
  // before.
  static bool isRefused(const json::value& node, const Text& person, const Text& thing) {
    // The row is turned into the type that the rules take, so the test asks the same function that
    // judges rewards.
    const auto step = G_Fun::getObFromJosn<MC_ActionOne_D>(json::serialize(node));
    begin("");
    ManageSave::GI()->AddFriend(person, 100);
    // Booking the flags beforehand makes the node's own flags old news, which is the hardest case
    // for a thing that can be bought and brought again.
    if (!entry(thing)->sellName.empty()) bookFlags(*step);
    // The stance is tried at both ends, since a reward may push it either way and would find no
    // room at one of them. A refusal at either end is enough.
    for (int stance : {-100, 100}) {
      player()->setLiChang(stance);
      if (!objectionsToGains(*player(), *step, person).empty()) return true;
    }
    return false;
  }
};

// A greeting for a thing in the bag hides the person's others until the thing is gone.
TEST_F(AwaitedThings, AreTakenEvenWhenTheRewardsChangeNothing) {
  Faults faults;
  const std::string inBag = "拥有物品_";
  for (const StoryMap& map : storyMaps()) {
    // Pairs of person and thing: a greeting of 甲 on "拥有物品_药" gives {甲, 药}. Only these matter,
    // because without such a greeting a thing that stays in the bag hides nothing.
    std::set<std::pair<std::string, std::string>> awaited;
    for (const auto& [id, greeting] : map.own)
      for (const std::string& when : texts(greeting, "priorityName"))
        if (startsWith(when, inBag))
          awaited.emplace(text(greeting, "name"), when.substr(inBag.size()));
    for (const auto& [id, persons] : map.owners)
      for (const std::string& thing : texts(map.nodes.at(id), "costName"))
        for (const std::string& person : persons)
          if (awaited.count({person, thing}) && isRefused(map.nodes.at(id), person, thing))
            faults.add(map.talkFile, id, "leaves " + thing + " in the bag");
  }
}

// Who is won over away from home has forgiven; at home his grudge comes before any offer.
TEST(SecondChapter, WhoeverJoinsBearsNoGrudge) {
  Faults faults;
  const StoryMap &town = *storyMap(2, 1), &country = *storyMap(2, 2);
  // The offers are taken from the country and the grudges from the town, and the person joins the
  // two. An offer that no person's buttons lead to makes `at` throw, which fails the test as well.
  for (const std::string& id : nodesWith(country, "拉拢"))
    for (const auto& [grudge, node] : town.own) {
      // A person with several grudges needs each of them cleared by the same node, the one that
      // wins him over.
      const std::string flag = falloutOf(node);
      if (!flag.empty() && country.owners.at(id).count(text(node, "name")) &&
          !has(texts(country.own.at(id), "rewardName"), "副本删除_" + flag))
        faults.add(country.talkFile, id, "leaves " + flag);
    }
}

TEST(SecondChapter, EveryMonthHasARumourAndTheLastAttackComesOnce) {
  std::map<int, json::value> events;
  // Keeps the first row of a day if there were two.
  for (const auto& [id, row] : rows(kDayEvents)) events.emplace(int(number(row, "Day")), row);
  std::vector<int> atTheGate;
  // Runs from day 61 to day 901 in steps of 30, which makes 29 months.
  for (int day : storyMap(2, 1)->days()) {
    // Ends the test at a missing day, since the [] below would otherwise add an empty event and
    // hide the cause.
    ASSERT_TRUE(events.count(day)) << day;
    EXPECT_NE(text(events[day], "text"), "") << day;
    if (text(events[day], "eventKey") == "罗家进攻2") atTheGate.push_back(day);
  }
  // Comparing the whole list catches an attack that is missing, one in a wrong month and one that
  // comes twice.
  EXPECT_EQ(atTheGate, std::vector<int>{901});
}

TEST(SecondChapter, EveryCityCanBeAttackedAndThenManned) {
  Faults faults;
  const StoryMap& country = *storyMap(2, 2);
  const std::set<std::string> fighters = fighterNames();
  // The buttons of the cities hang on the greetings of this one entry, which are looked up by its
  // name further down.
  EXPECT_EQ(text(country.positions.at("1"), "name"), "查看此地");
  for (const auto& [id, city] : rows(kCities)) {
    const Cell cell = cellOf(city, "pos");
    if (!country.places.count(cell) || country.places.at(cell).name != text(city, "name"))
      faults.add(kCities, id, "isn't on the map");
    // A defender needs an entry among the fighters and a record on the country's map, and one
    // without the other isn't enough.
    for (const std::string& name : texts(city, "defend"))
      if (!fighters.count(name) || !country.people.count(name))
        faults.add(kCities, id, name + " can't fight");
    // The words behind the city's own buttons; behind a sub-window they would lack the cell.
    std::vector<std::string> foreign, own;
    // The condition by which a greeting belongs to this city, such as "pos_0_2" for the cell {0,
    // 2}.
    const std::string here =
        "pos_" + std::to_string(cell.first) + "_" + std::to_string(cell.second);
    for (const auto& [key, node] : country.own) {
      const std::vector<std::string> when = texts(node, "priorityName");
      if (text(node, "name") != "查看此地" || !has(when, here)) continue;
      // Looks one press deep, so a word that is hidden behind a further node counts as lacking.
      // The home cell is the player's own from the start, so its words go to `own` even without
      // the condition 己方据点.
      for (const std::string& to : texts(node, "resultTo"))
        for (const std::string& word : texts(country.nodes.at(to), "rewardName"))
          (has(when, "己方据点") || cell == Cell(0, 0) ? own : foreign).push_back(word);
    }
    // At home `foreign` stays empty, and the first half is false as wanted. At any other city a
    // missing attack makes both sides false, and so equal, which is the fault. The second half
    // forbids attacking what is already held.
    if (has(foreign, "进攻据点") == (cell == Cell(0, 0)) || has(own, "进攻据点"))
      faults.add(kCities, id, "must be open to attack while it is foreign, and only then");
    // The city at {0, 2} is the one that needs no way to send people.
    if (cell != Cell(0, 2) && !has(own, "派遣")) faults.add(kCities, id, "can't be manned");
    // A ToPart of -1 means that the city has no map. The way in may hang on either state of the
    // city, but it has to be there exactly when a map is.
    if ((number(city, "ToPart") != -1) != (has(own, "进入城市") || has(foreign, "进入城市")))
      faults.add(kCities, id, "must have a way in when it has a map, and only then");
  }
}

// Taking the rival's seat ends the chapter, so it needs the title, which comes late.
TEST(SecondChapter, TheRivalsSeatWaitsForTheWarCouncil) {
  const StoryMap &town = *storyMap(2, 1), &country = *storyMap(2, 2);
  for (const std::string& id : nodesWith(country, "副本添加_攻城"))
    EXPECT_TRUE(has(texts(country.own.at(id), "costName"), "帮派准备就绪"));
  // One node alone may clear the flag: 110002, one of the two that an attack on the country map
  // leads to.
  EXPECT_EQ(nodesWith(country, "副本删除_攻城"), std::vector<std::string>{"110002"});
  const std::vector<std::string> oaths = nodesWith(town, "帮派准备就绪");
  // Makes sure that there is exactly one such node before its id is used.
  ASSERT_EQ(oaths.size(), 1u);
  for (const auto& [id, entry] : town.positions)
    if (town.owners.at(oaths[0]).count(text(entry, "name"))) {
      // Holds for each entry of the person, so an additional earlier one would break the rule.
      // Without a day an entry counts as day 1 and fails.
      EXPECT_GE(number(entry, "uDay", 1), 601);
    }
}

// The faction window and the attacks find persons in the base file, on whatever map.
TEST(SecondChapter, WhoeverCanBeWonOverIsKnownEverywhere) {
  std::set<std::string> members;
  // Goes through the first three maps of the chapter and takes everyone whose buttons lead to a
  // node with 拉拢.
  for (int part : {1, 2, 3})
    for (const std::string& id : nodesWith(*storyMap(2, part), "拉拢"))
      for (const std::string& name : storyMap(2, part)->owners.at(id)) members.insert(name);
  EXPECT_GE(members.size(), 8u);
  for (const std::string& name : members) {
    // The first chapter's map has only the base file for its people, so its list shows who is
    // known on every map. A member must be able to fight as well.
    EXPECT_TRUE(storyMap(1, 1)->people.count(name) && fighterNames().count(name)) << name;
    EXPECT_FALSE(has({"vod", "薛颜", "罗宇浩"}, name)) << name << " attacks until the last day";
  }
}

TEST(SecondChapter, RemembersEveryFlagOfTheFirstChaptersLastPage) {
  std::vector<std::string> asked;
  // The flags may be asked for by a greeting or by the condition of a position, on any of the
  // three maps.
  for (int part : {1, 2, 3}) {
    for (const auto& [id, node] : storyMap(2, part)->own)
      for (const std::string& one : texts(node, "priorityName")) asked.push_back(one);
    for (const auto& [id, entry] : storyMap(2, part)->positions)
      for (const std::string& one : texts(entry, "ShowCondiK")) asked.push_back(one);
  }
  // The names are compared as they stand, so the epilogue has to write its flags in the same form
  // as the conditions do.
  for (const auto& [id, fate] : rows("1/config_epilogue.json"))
    for (const std::string& name : texts(fate, "flags")) EXPECT_TRUE(has(asked, name)) << name;
}

// No shop pays for these, and somebody of the first chapter waited for them.
TEST(SecondChapter, TakesWhatIsStillInTheBag) {
  std::set<std::string> wanted, taken;
  // Fills one set per chapter, and looks at the first map of each alone. A thing that is taken on
  // another map of chapter 2 doesn't count.
  for (const auto& [chapter, costs] : {std::pair{1, &wanted}, {2, &taken}})
    for (const auto& [id, node] : storyMap(chapter, 1)->own)
      for (const std::string& one : texts(node, "costName")) costs->insert(one);
  // Narrows the things down to quest items without a price that a node of the first chapter had as
  // a cost.
  for (const auto& [name, item] : items())
    if (text(item, "type") == "任务" && number(item, "buyMoney") == 0 && wanted.count(name)) {
      EXPECT_TRUE(taken.count(name)) << name;
    }
}

// Plots are saved by cell, so a later chapter's garden lies where the first one did.
TEST(SecondChapter, TheGardenLiesWhereSeedsAreTaken) {
  const auto soilOf = [](const StoryMap& map) {
    std::set<Cell> cells;
    for (const auto& [id, entry] : map.positions)
      if (text(entry, "cp_tag") == "土壤") cells.insert(cellOf(entry, "pos"));
    return cells;
  };
  const std::set<Cell> garden = soilOf(*storyMap(2, 3));
  EXPECT_GE(garden.size(), 4u);
  // The whole garden has to lie left of column 0, so a plot at {0, 3} would already fail.
  for (const Cell& cell : garden) EXPECT_LT(cell.first, 0);
  // The third chapter may lack this part, and then there is nothing to compare. If it exists, its
  // soil must cover the same cells, neither fewer nor more.
  if (const StoryMap* later = storyMap(3, 3)) {
    EXPECT_EQ(soilOf(*later), garden);
  }
}

TEST(ThirdChapter, MeetsEverybodyOfTheFirstChapterAgain) {
  std::set<std::string> met;
  for (const StoryMap& map : storyMaps())
    for (const auto& [id, entry] : map.positions)
      if (map.chapter == 3 && !list(entry, "pos").empty()) met.insert(text(entry, "name"));
  for (const auto& [id, person] : rows(kBasePeople)) {
    const std::string name = text(person, "name");
    // The gang leader's two other shapes are himself.
    if (!flag(person, "isRole") || name == "秦天" || name.ends_with("凌霸")) continue;
    // Asks only for persons who have an entry in the first chapter's positions, since the base
    // file also lists people who come later.
    for (const auto& [key, entry] : storyMap(1, 1)->positions)
      if (text(entry, "name") == name) {
        EXPECT_TRUE(met.count(name)) << name;
      }
  }
}

TEST(ThirdChapter, NoGrudgeOfTheTownIsForgotten) {
  std::vector<std::string> asked;
  for (const StoryMap& map : storyMaps())
    for (const auto& [id, node] : map.own)
      for (const std::string& one : texts(node, "priorityName"))
        if (map.chapter == 3) asked.push_back(one);
  for (const auto& [id, node] : storyMap(2, 1)->own) {
    // The beginning was cut off by `falloutOf`, so it is put back for the comparison. A node that
    // only clears the flag doesn't help, because just the conditions are gathered.
    const std::string flag = falloutOf(node);
    EXPECT_TRUE(flag.empty() || has(asked, "副本_" + flag)) << flag;
  }
}

// The illusion realm draws its monsters from the persons with an id up to 221.
TEST(ThirdChapter, EveryFightAgainstTheGuestCanEndTheGameAndHeIsNoMonster) {
  const StoryMap& cliff = *storyMap(3, 4);
  const std::vector<std::string> fights = nodesWith(cliff, "战斗");
  // Without a fight on this map the loop below would pass with nothing checked.
  EXPECT_FALSE(fights.empty());
  for (const std::string& id : fights) {
    // The second end is the loser's, and `at` fails the test if it is missing.
    const std::string lost = texts(cliff.own.at(id), "battleEndTo").at(1);
    EXPECT_TRUE(has(texts(cliff.own.at(lost), "rewardName"), "游戏失败-吾幻极")) << id;
  }
  // Names are compared by their ending, so other shapes of the guest with words before the name
  // are held to the same rule.
  for (const auto& [id, person] : rows(kBasePeople))
    if (text(person, "name").ends_with("吾幻极")) {
      EXPECT_GT(std::stoi(std::string(id)), 221);
    }
}

TEST(Story, EveryWordOfTheStoryIsOnANodeThatAPlayerCanReach) {
  std::set<std::string> words;
  for (const StoryMap& map : storyMaps()) {
    // The game itself opens the popups of a member, of a taken city and of a plant.
    std::vector<std::string> open = {"100002", "100008", "18"};
    // On the country map the nodes of an attack are opened by the game too, so they belong to the
    // start.
    if (map.isCountry()) open.insert(open.end(), {"110001", "110002"});
    // Both are made anew for each map, since the same id can be another node elsewhere. The words
    // are gathered over all maps.
    std::set<std::string> placed, seen;
    // On the country map an entry without a cell counts too, while elsewhere such a person can't
    // be spoken to and his greetings open nothing.
    for (const auto& [id, entry] : map.positions)
      if (!list(entry, "pos").empty() || map.isCountry()) placed.insert(text(entry, "name"));
    for (const auto& [id, node] : map.own)
      if (placed.count(text(node, "name"))) open.emplace_back(id);
    while (!open.empty()) {
      const std::string id = open.back();
      open.pop_back();
      if (!seen.insert(id).second) continue;
      // Words with a target are cut at the first underscore when they contain 前往_, so "前往_甲"
      // counts as 前往 and "自动前往_甲" as 自动前往. Others stay whole. A link to an id that the map doesn't
      // have makes `at` throw and fails the test.
      for (const std::string& word : texts(map.nodes.at(id), "rewardName"))
        words.insert(word.substr(0, word.find("前往_") == word.npos ? word.npos : word.find('_')));
      for (const std::string& to : StoryMap::next(map.nodes.at(id))) open.push_back(to);
    }
  }
  for (const char* word :
       {"进入幻境",     "幻境扬善",   "幻境杀戮", "帮派准备就绪", "派遣",         "幻境提示",
        "联合",         "压制",       "降服",     "劫掠",         "查看幻境圆柱", "资助炼体",
        "查看详情",     "资助修真",   "去秦家",   "去村庄",       "自动前往",     "前往",
        "打开幻境宝箱", "移除",       "拉拢",     "下回合",       "进入城市",     "加入队伍",
        "关闭对话框",   "求亲",       "炼体",     "遣散",         "休息",         "修真",
        "战斗",         "请教",       "进攻据点", "被攻击",       "铁匠交易",     "赌馆老板赌",
        "妹妹加入",     "第三章结束", "突破瓶颈"})
    EXPECT_TRUE(words.count(word)) << word;
}
