#pragma once
#include <algorithm>

#include "content/content.h"

// The maps of the three story chapters as plain JSON, for checks on their content.
namespace content {
inline const std::string kGeneralNodes = "General/config_character_action_General.json";
inline const std::string kBasePeople = "1/config_character_1.json";
inline const std::string kDayEvents = "1/config_day_event.json";
inline const std::string kCities = "2/config_city_2.json";

using Cell = std::pair<int, int>;

struct Place {
  std::string name, text, forward;
  std::set<std::string> links;
};

inline std::string keyOf(Cell c) {
  return "x_" + std::to_string(c.first) + "_y_" + std::to_string(c.second);
}

inline std::string takeTag(std::string& text, const std::string& tag) {
  size_t start = text.find(tag);
  if (start == text.npos) return "";
  size_t end = text.find('\n', start);
  std::string value = text.substr(start + tag.size(), end - start - tag.size());
  text.erase(start, end == text.npos ? end : end - start + 1);
  return value;
}

inline std::map<Cell, Place> placesOf(const std::string& file) {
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
inline bool isJoined(const std::map<Cell, Place>& map, Cell a, Cell b) {
  if (!map.count(a) || !map.count(b)) return false;
  const Place &from = map.at(a), &to = map.at(b);
  if (from.links.empty() && to.links.empty()) return true;
  return from.links.count(keyOf(b)) || to.links.count(keyOf(a));
}

inline std::vector<Cell> neighbours(Cell c) {
  return {{c.first + 1, c.second},
          {c.first - 1, c.second},
          {c.first, c.second + 1},
          {c.first, c.second - 1}};
}

inline Cell cellOf(const json::value& row, std::string_view field) {
  std::vector<json::value> pos = list(row, field);
  return {int(pos.at(0).to_number<double>()), int(pos.at(1).to_number<double>())};
}

inline bool startsWith(const std::string& text, const std::string& with) {
  return text.rfind(with, 0) == 0;
}

inline bool has(const std::vector<std::string>& words, const std::string& word) {
  return std::find(words.begin(), words.end(), word) != words.end();
}

inline bool isTable(const std::string& file) {
  return std::filesystem::exists(platform::assetsFolder().str() + "/tables/" + file);
}

inline std::set<std::string> fighterNames() {
  std::set<std::string> result;
  for (const auto& [id, row] : rows("Battle/config_persons.json"))
    result.insert(text(row, "SurName") + text(row, "Name"));
  return result;
}

inline std::map<std::string, json::value> items() {
  std::map<std::string, json::value> result;
  for (const auto& [id, row] : rows("1/config_explain.json"))
    result.emplace(text(row, "name"), row);
  return result;
}

// One map with its four files, and with the person that each node belongs to.
struct StoryMap {
  int chapter, part;
  std::string placeFile, positionFile, talkFile, peopleFile;
  std::map<Cell, Place> places;
  json::object positions, own;
  json::object nodes;                                   // its own and the general ones
  std::set<std::string> people;                         // who has a record here
  std::map<std::string, std::set<std::string>> owners;  // node → persons whose buttons lead to it

  StoryMap(int c, int p) : chapter(c), part(p) {
    const std::string end = c == 1 ? "_1" : "_" + std::to_string(c) + "_" + std::to_string(p);
    const std::string start = std::to_string(c) + "/config_";
    placeFile = start + "place_pos" + end + ".json";
    positionFile = start + "character_pos" + end + ".json";
    talkFile = start + "character_action" + (c == 1 ? "" : end) + ".json";
    peopleFile = start + "character" + end + ".json";
    if (!isTable(placeFile)) return;
    places = placesOf(placeFile);
    positions = rows(positionFile);
    nodes = own = rows(talkFile);
    for (const auto& [id, row] : rows(kGeneralNodes)) nodes.emplace(id, row);
    for (const std::string& file : {kBasePeople, peopleFile})
      for (const auto& [id, row] : rows(file)) people.insert(text(row, "name"));
    for (const auto& [id, row] : nodes)
      if (!text(row, "name").empty()) follow(std::string(id), text(row, "name"));
    // The node of an attack is made by the game and leads to these two.
    if (isCountry())
      for (const char* id : {"110001", "110002"}) follow(id, "vod");
  }

  bool isCountry() const { return chapter == 2 && part == 2; }

  // Where the game puts whoever enters without a cell.
  Cell start() const {
    if (chapter == 1) return {0, -8};
    if (part == 1) return chapter == 2 ? Cell(1, -2) : Cell(-1, 2);
    return chapter == 2 && part == 3 ? Cell(0, -3) : Cell(0, 0);
  }

  // The day numbers of its chapter; of the last one, which has no end, two years.
  std::vector<int> days() const {
    const int first[] = {1, 61, 931}, last[] = {31, 901, 1651};
    std::vector<int> all;
    for (int day = first[chapter - 1]; day <= last[chapter - 1]; day += chapter == 1 ? 1 : 30)
      all.push_back(day);
    return all;
  }

  static std::vector<std::string> next(const json::value& row) {
    std::vector<std::string> result = texts(row, "resultTo");
    for (const std::string& id : texts(row, "battleEndTo")) result.push_back(id);
    if (!refusal(row).empty()) result.push_back(refusal(row));
    return result;
  }

  // The node that tells whoever can't pay why.
  static std::string refusal(const json::value& row) {
    const std::vector<json::value> to = list(row, "costTo");
    return to.size() > 1 ? std::to_string(to[1].to_number<int>()) : "";
  }

 private:
  void follow(const std::string& id, const std::string& person) {
    if (!nodes.contains(id) || !owners[id].insert(person).second) return;
    for (const std::string& to : next(nodes.at(id))) follow(to, person);
  }
};

// Every map of chapters 1 to 3 that has a table of places.
inline const std::vector<StoryMap>& storyMaps() {
  static const std::vector<StoryMap> all = [] {
    std::vector<StoryMap> found = {StoryMap(1, 1)};
    for (int chapter : {2, 3})
      for (int part = 1; part < 50; ++part)
        if (StoryMap map(chapter, part); !map.places.empty()) found.push_back(std::move(map));
    return found;
  }();
  return all;
}

// None when the chapter has no such part.
inline const StoryMap* storyMap(int chapter, int part) {
  for (const StoryMap& map : storyMaps())
    if (map.chapter == chapter && map.part == part) return &map;
  return nullptr;
}
}  // namespace content
