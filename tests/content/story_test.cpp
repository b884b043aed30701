#include <algorithm>
#include <functional>

#include "content/content.h"
#include "data/world.h"
#include "interact/words/words.h"

using namespace content;

namespace {
const std::string kPlaces = "1/config_place_pos_1.json";
const std::string kPositions = "1/config_character_pos_1.json";
const std::string kTalk = "1/config_character_action.json";
const std::string kGeneral = "General/config_character_action_General.json";
const std::string kPeople = "1/config_character_1.json";
const std::string kEvents = "1/config_day_event.json";
const std::string kFates = "1/config_epilogue.json";
constexpr int kLastDay = 31;

using Cell = std::pair<int, int>;

struct Place {
  std::string name, text, forward;
  std::set<std::string> links;
};

std::string keyOf(Cell c) {
  return "x_" + std::to_string(c.first) + "_y_" + std::to_string(c.second);
}

std::string takeTag(std::string& text, const std::string& tag) {
  size_t start = text.find(tag);
  if (start == text.npos) return "";
  size_t end = text.find('\n', start);
  std::string value = text.substr(start + tag.size(), end - start - tag.size());
  text.erase(start, end == text.npos ? end : end - start + 1);
  return value;
}

std::map<Cell, Place> placesOf(const std::string& file) {
  std::map<Cell, Place> result;
  for (const auto& [id, row] : rows(file))
    for (int x = -5; x <= 5; ++x) {
      std::string column = x < 0 ? "X_" + std::to_string(-x) : "X" + std::to_string(x);
      std::string words = text(row, column);
      if (words.empty()) continue;
      Place place;
      takeTag(words, "icon:");
      place.forward = takeTag(words, "over_to:");
      std::string links = takeTag(words, "to:");
      if (!links.empty())
        for (const std::string& key : texts(json::parse(links), "list")) place.links.insert(key);
      place.name = words.substr(0, words.find('\n'));
      place.text = words.find('\n') == words.npos ? "" : words.substr(words.find('\n') + 1);
      result[{x, std::stoi(std::string(id))}] = place;
    }
  return result;
}

// A pair is joined when neither lists anything, or when one of them names the other.
bool isJoined(const std::map<Cell, Place>& map, Cell a, Cell b) {
  if (!map.count(a) || !map.count(b)) return false;
  const Place &from = map.at(a), &to = map.at(b);
  if (from.links.empty() && to.links.empty()) return true;
  return from.links.count(keyOf(b)) || to.links.count(keyOf(a));
}

std::vector<Cell> neighbours(Cell c) {
  return {{c.first + 1, c.second},
          {c.first - 1, c.second},
          {c.first, c.second + 1},
          {c.first, c.second - 1}};
}

Cell cellOf(const json::value& row, std::string_view field) {
  std::vector<json::value> pos = list(row, field);
  return {int(pos.at(0).to_number<double>()), int(pos.at(1).to_number<double>())};
}

bool startsWith(const std::string& text, const std::string& with) {
  return text.rfind(with, 0) == 0;
}

// Everything that can be said and done in the chapter, with the person that each node belongs to.
struct Talk {
  json::object nodes = rows(kTalk);
  std::map<std::string, std::set<std::string>> owners;  // node → persons whose buttons lead to it

  Talk() {
    for (const auto& [id, row] : rows(kGeneral))
      if (!nodes.contains(id)) nodes[id] = row;
    for (const auto& [id, row] : nodes)
      if (!text(row, "name").empty()) follow(std::string(id), text(row, "name"));
  }

  std::vector<std::string> next(const json::value& row) const {
    std::vector<std::string> result = texts(row, "resultTo");
    for (const std::string& id : texts(row, "battleEndTo")) result.push_back(id);
    std::vector<json::value> refusal = list(row, "costTo");
    if (refusal.size() > 1) result.push_back(std::to_string(refusal[1].to_number<int>()));
    return result;
  }

 private:
  void follow(const std::string& id, const std::string& person) {
    if (!nodes.contains(id) || !owners[id].insert(person).second) return;
    for (const std::string& to : next(nodes.at(id))) follow(to, person);
  }
};

// The most persons that these entries put on one cell, whatever has happened in the story.
std::set<std::string> mostAtOnce(const std::vector<json::value>& entries) {
  std::set<std::string> flags, most;
  for (const json::value& row : entries)
    for (const char* when : {"ShowCondiK", "UnShowCondiK"})
      for (const std::string& flag : texts(row, when)) flags.insert(flag);
  for (size_t past = 0; past < size_t(1) << flags.size(); ++past) {
    std::set<std::string> names, happened;
    size_t bit = 0;
    for (const std::string& flag : flags)
      if (past >> bit++ & 1) happened.insert(flag);
    auto holds = [&](const std::string& flag) { return happened.count(flag) > 0; };
    for (const json::value& row : entries) {
      std::vector<std::string> shown = texts(row, "ShowCondiK"),
                               hidden = texts(row, "UnShowCondiK");
      if (std::all_of(shown.begin(), shown.end(), holds) &&
          (hidden.empty() || !std::all_of(hidden.begin(), hidden.end(), holds)))
        names.insert(text(row, "name"));
    }
    if (names.size() > most.size()) most = names;
  }
  return most;
}

std::set<std::string> personNames() {
  std::set<std::string> result;
  for (const auto& [id, row] : rows(kPeople)) result.insert(text(row, "name"));
  return result;
}

std::set<std::string> fighterNames() {
  std::set<std::string> result;
  for (const auto& [id, row] : rows("Battle/config_persons.json"))
    result.insert(text(row, "SurName") + text(row, "Name"));
  return result;
}

std::map<std::string, json::value> items() {
  std::map<std::string, json::value> result;
  for (const auto& [id, row] : rows("1/config_explain.json"))
    result.emplace(text(row, "name"), row);
  return result;
}
}  // namespace

TEST(Story, EveryPlaceCanBeReached) {
  Faults faults;
  auto map = placesOf(kPlaces);
  if (map.size() < 20 || map.size() > 25) faults.add(kPlaces, "-", "needs 20 to 25 places");
  std::set<Cell> seen;
  std::function<void(Cell)> walk = [&](Cell c) {
    if (!map.count(c) || !seen.insert(c).second) return;
    for (Cell n : neighbours(c))
      if (isJoined(map, c, n)) walk(n);
  };
  walk({0, -8});
  int gates = 0, forwards = 0;
  std::set<std::string> names;
  for (const auto& [cell, place] : map) {
    std::string row = keyOf(cell);
    if (!seen.count(cell)) faults.add(kPlaces, row, place.name + " can't be reached from home");
    if (!names.insert(place.name).second) faults.add(kPlaces, row, place.name + " is there twice");
    if (place.text.empty()) faults.add(kPlaces, row, place.name + " has no description");
    gates += !place.links.empty() && place.forward.empty();
    forwards += !place.forward.empty();
    std::set<std::string> around;
    for (Cell n : neighbours(cell))
      if (map.count(n)) around.insert(keyOf(n));
    for (const std::string& link : place.links)
      if (!around.count(link)) faults.add(kPlaces, row, "links to " + link + ", no neighbour");
    bool isThere = place.forward.empty();
    for (const auto& [other, p] : map) isThere |= keyOf(other) == place.forward;
    if (!isThere) faults.add(kPlaces, row, "sends on to " + place.forward + ", no place");
  }
  if (!gates || !forwards) faults.add(kPlaces, "-", "needs a gate and a place that sends on");
  for (auto [file, start] : std::vector<std::pair<std::string, Cell>>{
           {"2/config_place_pos_2_1.json", {1, -2}}, {"3/config_place_pos_3_1.json", {-1, 2}}})
    if (!placesOf(file).count(start)) faults.add(file, keyOf(start), "the start place is missing");
}

TEST(Story, EveryPersonStandsOnThePlaceAndHasSomethingToSay) {
  Faults faults;
  auto map = placesOf(kPlaces);
  Talk talk;
  std::set<std::string> people = personNames(), fighters = fighterNames();
  std::map<std::string, std::set<int>> friendships;
  std::set<std::string> always;
  for (const auto& [id, row] : talk.nodes) {
    if (!row.as_object().contains("priorityName"))
      for (int f = int(number(row, "minFriend")); f <= number(row, "maxFriend"); ++f)
        friendships[text(row, "name")].insert(f);
    else if (list(row, "priorityName").empty()) always.insert(text(row, "name"));
  }
  std::map<int, std::map<Cell, std::vector<json::value>>> crowd;
  for (const auto& [id, row] : rows(kPositions)) {
    std::string name = text(row, "name");
    if (!people.count(name)) faults.add(kPositions, id, name + " has no record");
    // The player's own entries are walks that a talk starts; nobody meets him there.
    if (friendships[name].size() < 101 && !always.count(name) && name != "秦天")
      faults.add(kPositions, id, name + " has nothing to say at some friendship");
    for (const char* when : {"ShowCondi", "UnShowCondi"})
      if (list(row, when + std::string("K")).size() != list(row, when + std::string("V")).size())
        faults.add(kPositions, id, std::string(when) + " has lists of two lengths");
    if (list(row, "pos").empty()) continue;
    Cell cell = cellOf(row, "pos");
    if (!map.count(cell)) faults.add(kPositions, id, name + " stands at no place");
    if (!list(row, "stopToPos").empty() && !isJoined(map, cell, cellOf(row, "stopToPos")))
      faults.add(kPositions, id, name + " blocks a way that isn't there");
    int from = int(number(row, "uDay", 1)), to = kLastDay;
    for (const auto& [other, later] : rows(kPositions))
      if (text(later, "name") == name && number(later, "uDay", 1) > from &&
          list(later, "ShowCondiK").empty() && !flag(later, "isPassDayRemove"))
        to = std::min(to, int(number(later, "uDay", 1)) - 1);
    if (flag(row, "isPassDayRemove")) to = from;
    for (int day = from; day <= to; ++day) crowd[day][cell].push_back(row);
  }
  for (const auto& [day, cells] : crowd)
    for (const auto& [cell, entries] : cells) {
      std::set<std::string> names = mostAtOnce(entries), seals;
      std::string row = keyOf(cell) + " on day " + std::to_string(day);
      if (names.size() > 6) faults.add(kPositions, row, "more than six persons");
      for (const std::string& name : names)
        if (!seals.insert(name.substr(0, 3)).second)
          faults.add(kPositions, row, name + " has the same seal as somebody else there");
    }
  for (const auto& [id, row] : rows(kPeople)) {
    if (flag(row, "isRole") && !fighters.count(text(row, "name")))
      faults.add(kPeople, id, text(row, "name") + " is missing in the person file");
    if (std::abs(number(row, "LiChang")) > 1) faults.add(kPeople, id, "leans too far to one side");
    if (text(row, "explain").empty()) faults.add(kPeople, id, "has no description");
  }
  for (const std::string& name : fighters)
    if (!people.count(name)) faults.add(kPeople, name, "missing");
}

TEST(Story, EveryButtonLeadsSomewhereAndEveryNodeCanBeReached) {
  Faults faults;
  Talk talk;
  std::set<std::string> people = personNames(), fighters = fighterNames();
  std::set<std::string> positions = {"-1"};
  for (const auto& [id, row] : rows(kPositions)) positions.insert(std::string(id));
  for (const auto& [id, row] : talk.nodes) {
    std::string node(id);
    bool isOwn = rows(kGeneral).count(id) == 0;
    if (isOwn && talk.owners[node].empty()) faults.add(kTalk, id, "can't be reached");
    if (!text(row, "name").empty() && !people.count(text(row, "name")))
      faults.add(kTalk, id, text(row, "name") + " has no record");
    for (const std::string& to : talk.next(row))
      if (!talk.nodes.contains(to)) faults.add(kTalk, id, "leads to " + to + ", which isn't there");
    for (const std::string& pos : texts(row, "posTo"))
      if (!positions.count(pos)) faults.add(kTalk, id, "runs the position " + pos + ", unknown");
    for (const char* who : {"roleNames", "joinNames"})
      for (const std::string& name : texts(row, who))
        if (!fighters.count(name)) faults.add(kTalk, id, name + " can't fight");
    for (auto [a, b] : std::vector<std::pair<const char*, const char*>>{
             {"actionText", "resultTo"}, {"rewardName", "rewardNum"}, {"costName", "costNum"}})
      if (list(row, a).size() != list(row, b).size())
        faults.add(kTalk, id, std::string(a) + " and " + b + " differ in length");
    std::vector<std::string> outcome = texts(row, "rewardName");
    bool isFight = std::count(outcome.begin(), outcome.end(), "战斗") > 0;
    if (isFight != (list(row, "battleEndTo").size() == 2))
      faults.add(kTalk, id, "a fight needs an end for the winner and one for the loser");
    for (const std::string& button : texts(row, "actionText"))
      if (button == "快速战斗" || button == "给予" || button == "进入" || button == "派遣")
        faults.add(kTalk, id, button + " means something else");
  }
}

// The word tables know items from the catalogue, so this check needs the game started.
using StoryWords = World;

TEST_F(StoryWords, WhatIsGivenTakenAndAskedForExists) {
  Faults faults;
  Talk talk;
  auto goods = items();
  std::set<std::string> set, asked, places;
  for (const auto& [cell, place] : placesOf(kPlaces)) places.insert(keyOf(cell));
  auto ask = [&](const std::string& file, std::string_view id, const std::string& condition) {
    if (startsWith(condition, "副本_")) asked.insert(condition.substr(7));
    else if (startsWith(condition, "拥有物品_") || startsWith(condition, "拥有武功_")) {
      if (!goods.count(condition.substr(13))) faults.add(file, id, condition + ": no such thing");
    } else if (startsWith(condition, "pos_")) {
      if (!places.count("x_" + condition.substr(4, condition.rfind('_') - 4) + "_y_" +
                        condition.substr(condition.rfind('_') + 1)))
        faults.add(file, id, condition + ": no such place");
    } else if (condition != "好友度" && condition != "成亲" && !startsWith(condition, "Day") &&
               !startsWith(condition, "立场_")) {
      faults.add(file, id, condition + " is no condition");
    }
  };
  for (const auto& [id, row] : rows(kTalk)) {
    for (const std::string& key : texts(row, "rewardName")) {
      if (startsWith(key, "副本添加_")) set.insert(key.substr(13));
      else if (!isKnownWord(key))
        faults.add(kTalk, id, "gives " + key + ", which is no thing and no outcome");
    }
    for (const std::string& cost : texts(row, "costName"))
      if (cost != "铜钱" && cost != "是青竹帮帮众" && !goods.count(cost))
        faults.add(kTalk, id, "asks for " + cost + ", which is no thing");
    for (const std::string& condition : texts(row, "priorityName")) ask(kTalk, id, condition);
  }
  for (const auto& [id, row] : rows(kPositions))
    for (const char* when : {"ShowCondiK", "UnShowCondiK"})
      for (const std::string& condition : texts(row, when)) ask(kPositions, id, condition);
  const std::set<std::string> people = personNames();
  for (const auto& [id, row] : rows(kFates)) {
    if (!people.count(text(row, "name"))) faults.add(kFates, id, "tells of nobody");
    for (const std::string& condition : texts(row, "flags")) ask(kFates, id, condition);
  }
  for (const std::string& flag : asked)
    if (!set.count(flag)) faults.add(kTalk, flag, "is asked for, but nothing sets it");
  for (const std::string& flag : set)
    if (!asked.count(flag)) faults.add(kTalk, flag, "is set, but nobody ever notices");

  // Shops and digging places take their goods from the catalogue, by the name of the person.
  std::set<std::string> shops, digs, sellers, finds;
  for (const auto& [id, row] : talk.nodes)
    for (const std::string& key : texts(row, "rewardName")) {
      if (key == "铁匠交易")
        shops.insert(talk.owners[std::string(id)].begin(), talk.owners[std::string(id)].end());
      if (key == "城北深挖")
        digs.insert(talk.owners[std::string(id)].begin(), talk.owners[std::string(id)].end());
    }
  for (const auto& [name, row] : goods) {
    for (const std::string& seller : texts(row, "sellName")) sellers.insert(seller);
    for (const std::string& place : texts(row, "placeFrom")) finds.insert(place);
  }
  for (const std::string& name : shops)
    if (!sellers.count(name)) faults.add(kTalk, name, "keeps a shop without goods");
  for (const auto& [id, row] : rows(kPositions))
    if (sellers.count(text(row, "name")) && !shops.count(text(row, "name")))
      faults.add(kTalk, text(row, "name"), "has goods, but no shop");
  for (const std::string& name : digs)
    if (!finds.count(name)) faults.add(kTalk, name, "hides nothing");
}

TEST(Story, FriendsAreGreetedInOtherWordsThanStrangers) {
  Faults faults;
  std::set<std::string> greetings;
  for (const auto& [id, row] : rows(kTalk)) {
    std::string words = text(row, "name");
    if (words.empty() || list(row, "speakText").empty() || !row.as_object().contains("minFriend"))
      continue;
    for (const std::string& line : texts(row, "speakText")) words += line;
    if (!greetings.insert(words).second)
      faults.add(kTalk, id, text(row, "name") + " says the same at another friendship");
  }
}

// Persons are placed anew at night, and when an outcome runs a position ("-1" for none of its own).
TEST(Story, WhoeverLeavesOrComesDoesSoAtOnce) {
  Faults faults;
  std::set<std::string> moving;
  for (const auto& [id, row] : rows(kPositions))
    for (const char* when : {"ShowCondiK", "UnShowCondiK"})
      for (const std::string& flag : texts(row, when)) moving.insert(flag);
  for (const auto& [id, row] : rows(kTalk))
    for (const std::string& key : texts(row, "rewardName"))
      if ((startsWith(key, "副本添加_") || startsWith(key, "副本删除_")) &&
          moving.count("副本_" + key.substr(13)) && list(row, "posTo").empty())
        faults.add(kTalk, id, key + " moves somebody, but only the next morning");
}

// Whoever holds the player back has to let him go, whatever he answers.
TEST(Story, EveryHoldEnds) {
  Faults faults;
  Talk talk;
  for (const auto& [id, row] : rows(kPositions)) {
    int day = int(number(row, "uDay", 1));
    if (!flag(row, "isStopAction") || day == kLastDay) continue;
    if (!flag(row, "isPassDayRemove"))
      faults.add(kPositions, id, "holds the player for more than a day");
    const json::value* first = nullptr;
    for (const auto& [node, words] : talk.nodes)
      if (text(words, "name") == text(row, "name") && words.as_object().contains("priorityName") &&
          (!first || number(words, "priority") > number(*first, "priority")))
        first = &words;
    const Cell at = cellOf(row, "pos");
    const std::vector<std::string> then = {
        "Day" + std::to_string(day),
        "pos_" + std::to_string(at.first) + "_" + std::to_string(at.second)};
    if (!first || texts(*first, "priorityName") != then) {
      faults.add(kPositions, id, "doesn't say the same thing then and there, and only there");
      continue;
    }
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
  Talk talk;
  bool isThere = false;
  for (const auto& [id, row] : rows(kPositions))
    isThere |= text(row, "name") == "凌霸" && number(row, "uDay") == kLastDay &&
               flag(row, "isStopAction") && cellOf(row, "pos") == Cell(0, -8);
  if (!isThere) faults.add(kPositions, "凌霸", "doesn't hold the player at home on day 31");
  for (const auto& [id, row] : talk.nodes) {
    if (!list(row, "battleEndTo").empty() && talk.owners[std::string(id)].count("凌霸")) {
      std::vector<std::string> ends = texts(row, "battleEndTo");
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
    for (const std::string& to : texts(row, "resultTo"))
      canFight |= !list(talk.nodes[to], "battleEndTo").empty();
    if (canFight != isLast) faults.add(kTalk, id, "the fight belongs to day 31 and only there");
  }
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
  const std::vector<std::string> offered = texts(talk.nodes["100002"], "actionText");
  for (const char* button : {"加入队伍", "遣散", "查看详情", "资助炼体", "资助修真", "返回"})
    if (!std::count(offered.begin(), offered.end(), button))
      faults.add(kGeneral, "100002", std::string("lacks ") + button);
}

TEST(Story, EveryDayBringsANewRumour) {
  Faults faults;
  std::set<int> days;
  for (const auto& [id, row] : rows(kEvents)) {
    if (!days.insert(int(number(row, "Day"))).second)
      faults.add(kEvents, id, "hides another rumour");
    if (text(row, "from").empty() != text(row, "text").empty())
      faults.add(kEvents, id, "is half a rumour");
  }
  if (days.size() < 12) faults.add(kEvents, "-", "needs rumours on twelve days");
}

// Texts are Chinese: no half-width marks, quotes in pairs, no stray blanks, an end to every line.
TEST(Story, TextsArePunctuated) {
  Faults faults;
  auto check = [&](const std::string& file, std::string_view id, const std::string& words) {
    int open = 0;
    for (size_t i = 0; i < words.size(); ++i) {
      std::string_view c = std::string_view(words).substr(i, 3);
      if (c == "“" && ++open > 1) break;
      if (c == "”" && --open < 0) break;
    }
    if (open) faults.add(file, id, "quotes don't match: " + words);
    if (words.find_first_of(",.!?;:()\"' \t") != words.npos)
      faults.add(file, id, "half-width marks or blanks: " + words);
    static const std::set<std::string> kEnds = {"。", "！", "？", "…", "”", "—", "）"};
    if (words.size() < 3 || !kEnds.count(words.substr(words.size() - 3)))
      faults.add(file, id, "has no end: " + words);
  };
  for (const std::string& file :
       {kTalk, kGeneral, std::string("2/config_character_action_2_1.json")})
    for (const auto& [id, row] : rows(file)) {
      for (const std::string& line : texts(row, "speakText")) check(file, id, line);
      if (!text(row, "showText").empty()) check(file, id, text(row, "showText"));
    }
  for (const auto& [id, row] : rows(kPeople)) check(kPeople, id, text(row, "explain"));
  for (const auto& [id, row] : rows(kEvents)) {
    check(kEvents, id, text(row, "text"));
    if (!text(row, "dayEndV").empty()) check(kEvents, id, text(row, "dayEndV"));
  }
  for (const auto& [cell, place] : placesOf(kPlaces)) check(kPlaces, keyOf(cell), place.text);
  for (const auto& [id, row] : rows(kFates))
    for (const char* end : {"won", "lost"})
      if (!text(row, end).empty()) check(kFates, id, text(row, end));
}
