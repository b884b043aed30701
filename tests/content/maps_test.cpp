// What must hold on every map of the story.
#include <cstdio>
#include <functional>

#include "content/story_maps.h"
#include "data/world.h"
#include "interact/words/words.h"

using namespace content;

namespace {
// The most persons that these entries put on one cell, whatever has happened in the story.
std::set<std::string> mostAtOnce(const std::vector<json::value>& entries) {
  // Each condition counts as a switch that may be on or off by itself, so combinations that
  // exclude each other in play are tried as well. The answer is thus an upper bound, not a state
  // that the story must be able to reach.
  std::set<std::string> flags, most;
  for (const json::value& row : entries)
    for (const char* when : {"ShowCondiK", "UnShowCondiK"})
      for (const std::string& flag : texts(row, when)) flags.insert(flag);
  // The bits of past say which flags have happened. With two flags past runs from 0 to 3, and 2
  // (binary 10) means that only the second one in set order has. The work doubles with each flag
  // on the cell, and the shift needs fewer flags than size_t has bits.
  for (size_t past = 0; past < size_t(1) << flags.size(); ++past) {
    std::set<std::string> names, happened;
    size_t bit = 0;
    for (const std::string& flag : flags)
      if (past >> bit++ & 1) happened.insert(flag);
    auto holds = [&](const std::string& flag) { return happened.count(flag) > 0; };
    for (const json::value& row : entries) {
      // An entry shows when all its ShowCondiK hold and not all its UnShowCondiK do. all_of is
      // true for an empty list: that is right for shown, but would hide every entry without
      // UnShowCondiK, so hidden.empty() is asked first.
      std::vector<std::string> shown = texts(row, "ShowCondiK"),
                               hidden = texts(row, "UnShowCondiK");
      if (std::all_of(shown.begin(), shown.end(), holds) &&
          (hidden.empty() || !std::all_of(hidden.begin(), hidden.end(), holds)))
        names.insert(text(row, "name"));
    }
    // names is a set, so a person with two entries that show together counts once. Among equally
    // large crowds the first one found stays.
    if (names.size() > most.size()) most = names;
  }
  return most;
}

// The entries that can stand on each cell on that day. A later entry of a person replaces his
// earlier ones, unless it has conditions and so may fail.
std::map<Cell, std::vector<json::value>> entriesOn(const StoryMap& map, int day) {
  // An entry with isPassDayRemove counts on its own day only, any other from its day on. One with
  // uDay 3 counts on day 5 without the flag, but not with it.
  const auto counts = [day](const json::value& row) {
    const double from = number(row, "uDay", 1);
    return flag(row, "isPassDayRemove") ? from == day : from <= day;
  };
  // For each person, the latest day of an entry that is sure to apply. Entries without a pos are
  // included here, so such an entry can take a person off the map by outdating his earlier ones.
  std::map<std::string, double> latest;
  for (const auto& [id, row] : map.positions)
    if (counts(row) && list(row, "ShowCondiK").empty() && !flag(row, "isRunShow")) {
      double& from = latest[text(row, "name")];
      from = std::max(from, number(row, "uDay", 1));
    }
  std::map<Cell, std::vector<json::value>> cells;
  // Asking latest for a person without a sure entry yields 0, so his entries pass. With sure
  // entries of days 1 and 3, on day 4 the one of day 1 falls out, and so does a conditional one of
  // day 2; a conditional one of day 4 stays beside that of day 3.
  for (const auto& [id, row] : map.positions)
    if (counts(row) && !list(row, "pos").empty() &&
        number(row, "uDay", 1) >= latest[text(row, "name")])
      cells[cellOf(row, "pos")].push_back(row);
  return cells;
}

// Joins the conditions that show an entry with those that hide it, for checks to which the
// difference doesn't matter. Only the K lists are read, not the values in the V lists.
std::vector<std::string> conditionsOf(const json::value& entry) {
  std::vector<std::string> all = texts(entry, "ShowCondiK");
  for (const std::string& one : texts(entry, "UnShowCondiK")) all.push_back(one);
  return all;
}

// The callers ask isTable about each of these names before they read its rows.
std::vector<std::string> fateFiles() {
  return {"1/config_epilogue.json", "2/config_epilogue_2.json", "3/config_epilogue_3.json"};
}

// The flag of a word like "副本添加_X" or a condition like "副本_X".
std::string flagOf(const std::string& word) { return word.substr(word.find('_') + 1); }

// What is wrong with a condition of a node or an entry; empty when nothing is.
std::string faultOfCondition(const StoryMap& map, const std::string& condition) {
  // The catalogue is read at the first call and kept, since this runs for every condition of every
  // map.
  static const auto goods = items();
  if (startsWith(condition, "拥有物品_") || startsWith(condition, "拥有武功_"))
    return goods.count(flagOf(condition)) ? "" : "no such thing";
  int x = 0, y = 0;
  // sscanf returns 2 only if both numbers were read: "pos_3_4" asks for the place {3, 4} of this
  // map, while "pos_3" falls through to the tests below.
  if (std::sscanf(condition.c_str(), "pos_%d_%d", &x, &y) == 2)
    return map.places.count({x, y}) ? "" : "no such place";
  if (std::sscanf(condition.c_str(), "Day%d", &x) == 1) {
    const std::vector<int> days = map.days();
    return std::count(days.begin(), days.end(), x) ? "" : "no day of this chapter";
  }
  // The prefixes take any ending, so a flag that nothing sets passes here;
  // EveryFlagIsSetAndNoticed looks after those. The words in the list must match whole.
  const bool isKnown =
      startsWith(condition, "副本_") || startsWith(condition, "立场_") ||
      has({"好友度", "成亲", "奖励已领取", "当天已谈话", "己方据点", "可进入", "压制叶知秋"},
          condition);
  return isKnown ? "" : "no condition";
}

// Whether each "前往_2_x_0_y_1" in a word names a place of the chapter.
bool leadsToPlaces(const StoryMap& map, const std::string& word) {
  // A word may hold several ways, divided by "~", and one bad piece fails the whole word.
  std::istringstream pieces(word);
  for (std::string piece; std::getline(pieces, piece, '~');) {
    int part = 0, x = 0, y = 0;
    // flagOf cuts up to the first "_", so "前往_2_x_0_y_1" becomes "2_x_0_y_1" and gives part 2, x
    // 0, y 1. Only the part is in the word; the chapter is that of the map where the word stands.
    if (std::sscanf(flagOf(piece).c_str(), "%d_x_%d_y_%d", &part, &x, &y) != 3) return false;
    const StoryMap* to = storyMap(map.chapter, part);
    if (!to || !to->places.count({x, y})) return false;
  }
  return true;
}
}  // namespace

// Walks each map from its start and then holds every place against what the walk has seen. Names,
// links and forwards are compared within one map only, so two maps may use the same place name.
TEST(Maps, EveryPlaceCanBeReached) {
  Faults faults;
  for (const StoryMap& map : storyMaps()) {
    std::set<Cell> seen;
    // The walk is a std::function because it calls itself. A cell goes into seen before its
    // neighbours are visited, which ends the recursion on maps with circles.
    std::function<void(Cell)> walk = [&](Cell c) {
      if (!map.places.count(c) || !seen.insert(c).second) return;
      for (Cell n : neighbours(c))
        if (isJoined(map.places, c, n)) walk(n);
    };
    walk(map.start());
    std::set<std::string> names;
    for (const auto& [cell, place] : map.places) {
      // The key and the name are copied by name into the lambda, since C++17 doesn't let a lambda
      // capture the structured bindings cell and place themselves.
      const auto add = [&, at = keyOf(cell), name = place.name](const std::string& fault) {
        faults.add(map.placeFile, at, name + " " + fault);
      };
      if (!seen.count(cell)) add("can't be reached from the start");
      if (!names.insert(place.name).second) add("is there twice");
      if (place.text.empty()) add("has no description");
      // The two lines above the map show it whole.
      if (Text(place.text).length() > 54) add("has too long a description");
      // Links are written as cell keys, so the neighbours that really are places are turned into
      // keys too. A link to a place further off is a fault even though that place exists.
      std::set<std::string> around;
      for (Cell n : neighbours(cell))
        if (map.places.count(n)) around.insert(keyOf(n));
      for (const std::string& link : place.links)
        if (!around.count(link)) add("links to " + link + ", no neighbour");
      // An empty forward is fine. Otherwise it must be the key of some place on this same map.
      bool isThere = place.forward.empty();
      for (const auto& [other, p] : map.places) isThere |= keyOf(other) == place.forward;
      if (!isThere) add("sends on to " + place.forward + ", no place");
    }
  }
}

TEST(Maps, EveryPersonStandsOnAPlaceAndHasSomethingToSay) {
  Faults faults;
  for (const StoryMap& map : storyMaps()) {
    // For each person, the friendship values at which a node without conditions speaks for him.
    // Being a set, it counts overlapping ranges once.
    std::map<std::string, std::set<int>> friendships;
    std::set<std::string> always = {"秦天"};  // his entries are walks that a talk starts
    for (const auto& [id, row] : map.nodes) {
      // A node without the priorityName key speaks within its friendship range, both ends
      // included. One with an empty list speaks at any friendship. One with conditions counts for
      // neither, because they may all fail.
      if (!row.as_object().contains("priorityName"))
        for (int f = int(number(row, "minFriend")); f <= number(row, "maxFriend"); ++f)
          friendships[text(row, "name")].insert(f);
      else if (list(row, "priorityName").empty()) always.insert(text(row, "name"));
    }
    const std::vector<int> days = map.days();
    for (const auto& [id, row] : map.positions) {
      const std::string name = text(row, "name");
      const auto add = [&, at = id](const std::string& fault) {
        faults.add(map.positionFile, at, name + " " + fault);
      };
      if (!map.people.count(name)) add("has no record");
      // 101 values are what 0 to 100 gives. Ranges of 0 to 49 and 51 to 100 make only 100, so the
      // gap at 50 is reported.
      if (friendships[name].size() < 101 && !always.count(name))
        add("has nothing to say at some friendship");
      // The K list names the conditions and the V list runs beside it, so both need the same
      // length.
      for (const std::string when : {"ShowCondi", "UnShowCondi"})
        if (list(row, when + "K").size() != list(row, when + "V").size())
          add("has " + when + " lists of two lengths");
      // Day 1 is what an entry without uDay gets, so it is allowed in every chapter, even if the
      // chapter begins later.
      const int from = int(number(row, "uDay", 1));
      if (from != 1 && !std::count(days.begin(), days.end(), from))
        add("comes on no day of this chapter");
      // An entry without a pos puts nobody on a cell, so the checks of its place don't apply.
      if (list(row, "pos").empty()) continue;
      const Cell cell = cellOf(row, "pos");
      if (!map.places.count(cell)) add("stands at no place");
      if (!list(row, "stopToPos").empty() && !isJoined(map.places, cell, cellOf(row, "stopToPos")))
        add("blocks a way that isn't there");
    }
  }
}

// Checks every day of every map with the largest crowd that mostAtOnce finds for each cell. Four
// persons may stand together in the country and six elsewhere; one more is a fault.
TEST(Maps, NoPlaceIsTooCrowded) {
  Faults faults;
  for (const StoryMap& map : storyMaps())
    for (int day : map.days())
      for (const auto& [cell, entries] : entriesOn(map, day)) {
        std::set<std::string> names = mostAtOnce(entries), seals;
        const std::string row = keyOf(cell) + " on day " + std::to_string(day);
        // In the country the city's own button and an attacker need room as well.
        if (names.size() > (map.isCountry() ? 4u : 6u))
          faults.add(map.positionFile, row, "too many persons");
        // The first three bytes of a name are its first Chinese character in UTF-8. Two names that
        // both begin with 秦 would therefore get the same seal.
        for (const std::string& name : names)
          if (!seals.insert(name.substr(0, 3)).second)
            faults.add(map.positionFile, row, name + " has the same seal as somebody else there");
      }
}

// Checks the records of persons against the fighters in both directions: a record marked isRole
// needs a fighter, and a fighter needs a record.
TEST(Maps, EveryRecordIsComplete) {
  Faults faults;
  const std::set<std::string> fighters = fighterNames();
  std::set<std::string> recorded;
  for (const StoryMap& map : storyMaps()) {
    // Starts afresh for each map: a person may have a record on several maps, but not two on one.
    // recorded, in contrast, gathers the names of all maps.
    std::set<std::string> names;
    for (const auto& [id, row] : rows(map.peopleFile)) {
      const std::string name = text(row, "name");
      recorded.insert(name);
      if (!names.insert(name).second) faults.add(map.peopleFile, id, name + " is there twice");
      if (flag(row, "isRole") && !fighters.count(name))
        faults.add(map.peopleFile, id, name + " is missing in the person file");
      if (std::abs(number(row, "LiChang")) > 1)
        faults.add(map.peopleFile, id, "leans too far to one side");
      if (text(row, "explain").empty()) faults.add(map.peopleFile, id, "has no description");
    }
  }
  // This must wait until all maps are read, since a record on any of them will do. It relies on
  // the first part of chapter 1 being there, as storyMap can return null.
  for (const std::string& name : fighters)
    if (!storyMap(1, 1)->people.count(name) && !recorded.count(name))
      faults.add(kBasePeople, name, "missing");
}

TEST(Maps, EveryButtonLeadsSomewhereAndEveryNodeCanBeReached) {
  Faults faults;
  const std::set<std::string> fighters = fighterNames();
  for (const StoryMap& map : storyMaps()) {
    for (const auto& [id, row] : map.nodes) {
      // map.nodes holds the general nodes besides the map's own. The general ones are checked only
      // in chapter 1, and their faults are booked on kGeneralNodes instead of the talk file.
      const bool isOwn = map.own.contains(id);
      if (!isOwn && map.chapter > 1) continue;
      const auto add = [&, at = id](const std::string& fault) {
        faults.add(isOwn ? map.talkFile : kGeneralNodes, at, fault);
      };
      const std::string name = text(row, "name");
      if (isOwn && !map.owners.count(std::string(id))) add("can't be reached");
      // The bag makes the record of the rename card's popup.
      if (!name.empty() && name != "改名" && name != "历练验证" && !map.people.count(name))
        add(name + " has no record");
      for (const std::string& to : StoryMap::next(row))
        if (!map.nodes.contains(to)) add("leads to " + to + ", which isn't there");
      // The refusal need not be a node, but if it is one, it has to have a showText.
      const std::string refusal = StoryMap::refusal(row);
      if (map.nodes.contains(refusal) && text(map.nodes.at(refusal), "showText").empty())
        add("says nothing to whoever can't pay: " + refusal + " has no showText");
      for (const std::string& pos : texts(row, "posTo"))
        if (pos != "-1" && !map.positions.contains(pos)) add("runs the unknown position " + pos);
      for (const char* who : {"roleNames", "joinNames"})
        for (const std::string& fighter : texts(row, who))
          if (!fighters.count(fighter) || !map.people.count(fighter)) add(fighter + " can't fight");
      // These lists are read in pairs by index, button with target and goods with amount, so each
      // pair must have equal lengths.
      for (auto [a, b] : std::vector<std::pair<const char*, const char*>>{
               {"actionText", "resultTo"}, {"rewardName", "rewardNum"}, {"costName", "costNum"}})
        if (list(row, a).size() != list(row, b).size())
          add(std::string(a) + " and " + b + " differ in length");
      const std::vector<std::string> outcome = texts(row, "rewardName");
      // A node with 战斗 must have exactly two ends. For any other, ends is the list's own size, so
      // the first test can't fail and the second decides: ends are allowed only beside 进攻据点. One
      // end with 战斗 gives 2 against 1, a fault.
      const size_t ends = has(outcome, "战斗") ? 2 : list(row, "battleEndTo").size();
      if (ends != list(row, "battleEndTo").size() ||
          (ends && !has(outcome, "战斗") && !has(outcome, "进攻据点")))
        add("a fight needs an end for the winner and one for the loser");
      // A sub-window opens before costs are taken and rewards are given.
      if (has(outcome, "子窗口") && (outcome.size() > 1 || !list(row, "costName").empty()))
        add("a sub-window takes and gives nothing");
      // Only a map's own nodes are held to this; general nodes may use these buttons. 进入 is
      // allowed in a node named 查看此地.
      for (const std::string& button : texts(row, "actionText"))
        if (isOwn &&
            (has({"快速战斗", "给予", "派遣"}, button) || (button == "进入" && name != "查看此地")))
          add(button + " means something else");
    }
  }
}

using MapWords = World;

// Checks rewards, costs and conditions of a map's own nodes, and the conditions of its positions,
// against the catalogue, the known words and faultOfCondition.
TEST_F(MapWords, WhatIsGivenTakenAndAskedForExists) {
  Faults faults;
  const auto goods = items();
  for (const StoryMap& map : storyMaps()) {
    const auto ask = [&](const std::string& file, std::string_view id, const std::string& what) {
      const std::string fault = faultOfCondition(map, what);
      if (!fault.empty()) faults.add(file, id, what + ": " + fault);
    };
    for (const auto& [id, row] : map.own) {
      for (const std::string& word : texts(row, "rewardName")) {
        if (!isKnownWord(word))
          faults.add(map.talkFile, id, "gives " + word + ", which is no thing and no outcome");
        if (word.find("前往") != word.npos && !leadsToPlaces(map, word))
          faults.add(map.talkFile, id, word + " leads to no place");
        if (has({"围攻据点", "历练验证确定", "fs_主角改名", "副本-领取奖励", "验证验证码"}, word))
          faults.add(map.talkFile, id, word + " doesn't work in the story");
      }
      // A cost is either one of these words or the name of a thing in the catalogue.
      for (const std::string& cost : texts(row, "costName"))
        if (!has({"铜钱", "是青竹帮帮众", "帮派准备就绪", "渡劫没开始", "free_洛阳铲"}, cost) &&
            !goods.count(cost))
          faults.add(map.talkFile, id, "asks for " + cost + ", which is no thing");
      for (const std::string& condition : texts(row, "priorityName"))
        ask(map.talkFile, id, condition);
    }
    for (const auto& [id, row] : map.positions)
      for (const std::string& condition : conditionsOf(row)) ask(map.positionFile, id, condition);
  }
}

// Gathers flags over the whole story before it compares them, because a flag may be set on one map
// and asked for on another. What is asked for or deleted must be set somewhere, and what is set
// must be asked for or deleted somewhere.
TEST(Maps, EveryFlagIsSetAndNoticed) {
  Faults faults;
  std::set<std::string> set, asked, deleted, people;
  // Other conditions, such as days and places, are passed over; flagOf turns "副本_X" into X, the
  // same form in which set and deleted keep their flags.
  const auto ask = [&](const std::vector<std::string>& conditions) {
    for (const std::string& one : conditions)
      if (startsWith(one, "副本_")) asked.insert(flagOf(one));
  };
  for (const StoryMap& map : storyMaps()) {
    people.insert(map.people.begin(), map.people.end());
    for (const auto& [id, row] : map.nodes) {
      ask(texts(row, "priorityName"));
      for (const std::string& word : texts(row, "rewardName")) {
        if (startsWith(word, "副本添加_")) set.insert(flagOf(word));
        if (startsWith(word, "副本删除_")) deleted.insert(flagOf(word));
      }
    }
    for (const auto& [id, row] : map.positions) ask(conditionsOf(row));
  }
  // This comes after the maps because people must be complete by then. Flags that only an epilogue
  // asks for count as noticed.
  for (const std::string& file : fateFiles()) {
    if (!isTable(file)) continue;
    for (const auto& [id, row] : rows(file)) {
      if (!people.count(text(row, "name"))) faults.add(file, id, "tells of nobody");
      ask(texts(row, "flags"));
    }
  }
  for (const std::string& name : asked)
    if (!set.count(name)) faults.add("the story", name, "is asked for, but nothing sets it");
  for (const std::string& name : deleted)
    if (!set.count(name)) faults.add("the story", name, "is deleted, but nothing sets it");
  for (const std::string& name : set)
    if (!asked.count(name) && !deleted.count(name))
      faults.add("the story", name, "is set, but nobody ever notices");
}

// Something must hold back whoever would press a rewarding button all day long: the round, an
// action point, a fight, what he has to bring, or a flag that changes what the person offers.
TEST(Maps, NothingIsGivenWithoutEnd) {
  const std::set<std::string> gains = {"立场", "好友度", "炼体增加", "修真增加", "铜钱"};
  Faults faults;
  for (const StoryMap& map : storyMaps()) {
    std::map<std::string, std::set<std::string>> noticed;  // the conditions that a person asks for
    for (const auto& [id, row] : map.own)
      for (const std::string& one : texts(row, "priorityName"))
        noticed[text(row, "name")].insert(one);
    for (const auto& [id, row] : map.positions)
      for (const std::string& one : conditionsOf(row)) noticed[text(row, "name")].insert(one);
    // A node in which a fight ends can't be had without that fight, so its gifts count as limited.
    // The set must be full before the next loop, as the fight may stand in a later node.
    std::set<std::string> ends;  // of fights
    for (const auto& [id, row] : map.own)
      for (const std::string& end : texts(row, "battleEndTo")) ends.insert(end);
    for (const auto& [id, row] : map.own) {
      bool isGiven = false, isLimited = flag(row, "isUnRepeatReward") || ends.count(id);
      // amounts is read with the index of words, so rewardNum must be as long as rewardName, which
      // EveryButtonLeadsSomewhereAndEveryNodeCanBeReached checks.
      const std::vector<json::value> amounts = list(row, "rewardNum");
      const std::vector<std::string> words = texts(row, "rewardName");
      for (size_t i = 0; i < words.size(); ++i) {
        // An amount of zero or less is no gain, so taking 好友度 away needs no limit.
        isGiven |= gains.count(words[i]) && amounts[i].to_number<double>() > 0;
        isLimited |= words[i] == "行动力" || words[i] == "战斗";
        // "副本添加_X" becomes "副本_X" here. If an owner of the node has that condition on a node or a
        // position, pressing the button changes what he offers, and that is a limit. owners.at
        // needs an entry for every node that has rewards.
        for (const std::string& person : map.owners.at(id))
          isLimited |= noticed[person].count("副本_" + flagOf(words[i])) > 0;
      }
      // Paying 铜钱 alone is no limit, but any other cost is. Running a position other than "-1"
      // counts as one too.
      for (const std::string& cost : texts(row, "costName")) isLimited |= cost != "铜钱";
      for (const std::string& entry : texts(row, "posTo")) isLimited |= entry != "-1";
      if (isGiven && !isLimited) faults.add(map.talkFile, id, "gives as often as one presses");
    }
  }
}

// Shops and digging places take their goods from the catalogue, by the name of the person.
TEST(Maps, ShopsAndDiggingPlacesHaveGoods) {
  Faults faults;
  std::set<std::string> shops, digs, sellers, finds, placed;
  for (const StoryMap& map : storyMaps()) {
    for (const auto& [id, row] : map.positions) placed.insert(text(row, "name"));
    // A node belongs to every person in its owners entry, so one shop node shared by three persons
    // makes three shops, and each of them needs goods.
    for (const auto& [id, persons] : map.owners) {
      const std::vector<std::string> outcome = texts(map.nodes.at(id), "rewardName");
      if (has(outcome, "铁匠交易")) shops.insert(persons.begin(), persons.end());
      if (has(outcome, "城北深挖")) digs.insert(persons.begin(), persons.end());
    }
  }
  for (const auto& [name, row] : items()) {
    for (const std::string& seller : texts(row, "sellName")) sellers.insert(seller);
    for (const std::string& place : texts(row, "placeFrom")) finds.insert(place);
    if (flag(row, "ZhongZhi")) sellers.insert("罗老板");  // the catalogue gives him the seeds
  }
  for (const std::string& name : shops)
    if (!sellers.count(name)) faults.add("the story", name, "keeps a shop without goods");
  // The catalogue may name sellers who have no position on any map; only those who have one must
  // keep a shop.
  for (const std::string& name : sellers)
    if (placed.count(name) && !shops.count(name))
      faults.add("the story", name, "has goods, but no shop");
  for (const std::string& name : digs)
    if (!finds.count(name)) faults.add("the story", name, "hides nothing");
}

TEST(Maps, FriendsAreGreetedInOtherWordsThanStrangers) {
  Faults faults;
  for (const StoryMap& map : storyMaps()) {
    std::set<std::string> greetings;
    for (const auto& [id, row] : map.own) {
      // The key starts with the name, so two persons may say the same. Nodes without a name,
      // without speech or without minFriend are left out, as they are no greetings that depend on
      // friendship.
      std::string words = text(row, "name");
      if (words.empty() || list(row, "speakText").empty() || !row.as_object().contains("minFriend"))
        continue;
      for (const std::string& line : texts(row, "speakText")) words += line;
      if (!greetings.insert(words).second)
        faults.add(map.talkFile, id, text(row, "name") + " says the same at another friendship");
    }
  }
}

// Persons are placed anew at night, and when an outcome runs a position ("-1" for none of its own).
TEST(Maps, WhoeverLeavesOrComesDoesSoAtOnce) {
  Faults faults;
  for (const StoryMap& map : storyMaps()) {
    // All conditions on which somebody's place depends. A node that sets or deletes "X" while
    // "副本_X" is among them needs a posTo; "-1" is enough, since the list is then no longer empty.
    std::set<std::string> moving;
    for (const auto& [id, row] : map.positions)
      for (const std::string& condition : conditionsOf(row)) moving.insert(condition);
    for (const auto& [id, row] : map.own)
      for (const std::string& word : texts(row, "rewardName"))
        if ((startsWith(word, "副本添加_") || startsWith(word, "副本删除_")) &&
            moving.count("副本_" + flagOf(word)) && list(row, "posTo").empty())
          faults.add(map.talkFile, id, word + " moves somebody, but only the next morning");
  }
}

// Texts are Chinese: no half-width marks, quotes in pairs, no stray blanks, an end to every line.
TEST(Maps, TextsArePunctuated) {
  Faults faults;
  auto check = [&](const std::string& file, std::string_view id, const std::string& words) {
    int open = 0;
    // Goes byte by byte with a window of three, the length of these quotes in UTF-8; no match can
    // begin inside another character. A second opening quote stops at 2, a closing one without a
    // partner at -1, and an unclosed one leaves 1, so open is 0 only if all pairs match.
    for (size_t i = 0; i < words.size(); ++i) {
      std::string_view c = std::string_view(words).substr(i, 3);
      if (c == "“" && ++open > 1) break;
      if (c == "”" && --open < 0) break;
    }
    if (open) faults.add(file, id, "quotes don't match: " + words);
    // Searching for single bytes works in Chinese text, because ASCII bytes never occur within a
    // longer UTF-8 character.
    if (words.find_first_of(",.!?;:()\"' \t") != words.npos)
      faults.add(file, id, "half-width marks or blanks: " + words);
    static const std::set<std::string> kEnds = {"。", "！", "？", "…", "”", "—", "）"};
    // Each mark in kEnds takes three bytes, so the last three are compared. The size is tested
    // first, as the subtraction would wrap around for a shorter text. An empty text fails here, so
    // callers skip texts that may be missing.
    if (words.size() < 3 || !kEnds.count(words.substr(words.size() - 3)))
      faults.add(file, id, "has no end: " + words);
  };
  for (const StoryMap& map : storyMaps()) {
    // Chapter 1 checks the general nodes together with its own, later chapters only their own.
    for (const auto& [id, row] : map.chapter == 1 ? map.nodes : map.own) {
      for (const std::string& line : texts(row, "speakText")) check(map.talkFile, id, line);
      if (!text(row, "showText").empty()) check(map.talkFile, id, text(row, "showText"));
    }
    // explain is passed on even when empty, since every record must have one.
    for (const auto& [id, row] : rows(map.peopleFile))
      check(map.peopleFile, id, text(row, "explain"));
    for (const auto& [cell, place] : map.places)
      if (!place.text.empty()) check(map.placeFile, keyOf(cell), place.text);
  }
  for (const auto& [id, row] : rows(kDayEvents))
    for (const char* field : {"text", "dayEndV"})
      if (!text(row, field).empty()) check(kDayEvents, id, text(row, field));
  for (const std::string& file : fateFiles()) {
    if (!isTable(file)) continue;
    for (const auto& [id, row] : rows(file))
      for (const char* end : {"won", "lost"})
        if (!text(row, end).empty()) check(file, id, text(row, end));
  }
}
