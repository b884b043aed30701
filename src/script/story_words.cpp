// Words for scripts that live in the story by a player's taps.
//
//   day 5             five days at home: training until the points are used up, then sleeping;
//                     `day 5 炼体` trains the body only, `day 5 修真` the spirit
//   date 61           jumps to the morning of that day number, through the night before it
//   stand 2 0 1       puts the player on that part of the chapter, at that cell
//   sleep             ends a day whose points are spent
//   seed 7            fixes chance anew
//   reload            leaves for the start screen and goes on with the saved game, which must be as
//                     it was: day, place, bag and persons; `reload nights` does so after each night
//   walk 石桥         goes there over the map
//   meet 阿飞 跟我走  taps a person of this place, then each answer; closes what is still open
//   beside 青钢剑 购买  taps the button that stands nearest to another text, or to a row
//                     that has a number before that text
#include <algorithm>
#include <cmath>
#include <optional>
#include <sstream>

#include "core/json.h"
#include "core/random.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "engine/controls.h"
#include "engine/scene.h"
#include "engine/script.h"
#include "interact/action4.h"
#include "interact/character_win.h"
#include "world/explore_manage.h"

namespace {

constexpr char kNightWords[] = "今日已尽";

int dayNumber() { return TimeManage::GI().getTimeD()->getNum(); }

bool reloadsNights = false;

// Everything that must be the same after a game was loaded, line by line.
std::vector<std::string> state() {
  std::vector<std::string> lines;
  Ref<ExploreManage> map = ExploreManage::GI();
  lines.push_back("day " + std::to_string(dayNumber()));
  lines.push_back("place " + map->getNowPosS().str());
  for (const auto& [place, persons] : map->getDicC_D()) {
    std::string line = "at " + place.str();
    for (const auto& one : persons) line += " " + one->name.str();
    if (!persons.empty()) lines.push_back(line);
  }
  std::sort(lines.begin() + 2, lines.end());
  ManageSave::GI()->Save(false);
  std::istringstream saved(G_Fun::getObToJosn(ManageSave::GI()->SD, 1).str());
  for (std::string line; std::getline(saved, line);) lines.push_back(line);
  return lines;
}

void reload(ScriptPlayer& script) {
  const std::vector<std::string> before = state();
  script.run("back");
  script.tap("确定");
  if (!script.comes("剧情模式")) throw ScriptFault("the start screen doesn't come");
  script.wait(0.6f);
  script.tap("剧情模式");
  script.wait(0.5f);
  if (script.isShown("请选择存档")) script.tap("自动存档");  // from the second chapter on
  if (!script.comes("行动力")) throw ScriptFault("the game doesn't go on");
  script.wait(0.5f);
  const std::vector<std::string> after = state();
  for (size_t i = 0; i < std::max(before.size(), after.size()); ++i) {
    const std::string was = i < before.size() ? before[i] : "",
                      is = i < after.size() ? after[i] : "";
    if (was != is) throw ScriptFault("loaded otherwise than saved: " + was + " → " + is);
  }
}

const bool reloadKnown = registerScriptWord("reload", [](ScriptPlayer& script, const Text& rest) {
  if (rest == "nights") reloadsNights = true;
  else reload(script);
});

// A long answer lies over the menu until the screen is touched.
void putAnswerAway(ScriptPlayer& script) {
  if (Scene::GI().find("answer") && !script.isShown(kNightWords)) script.run("tap 360 160");
}

void readNight(ScriptPlayer& script) {
  while (Scene::GI().find("story_panel")) {
    script.tap("确定");
    script.wait(0.1f);
  }
}

// Sleeps, and reads what the night shows.
void sleepWord(ScriptPlayer& script, const Text&) {
  const int before = dayNumber();
  script.tap(kNightWords);
  for (int i = 0; Scene::GI().find("day_end"); ++i) {
    if (i > 100) throw ScriptFault("the night doesn't end");
    script.wait(0.1f);
  }
  if (dayNumber() <= before) throw ScriptFault("no new day has come");
  readNight(script);
  if (reloadsNights) reload(script);
}

const bool seedKnown = registerScriptWord("seed", [](ScriptPlayer&, const Text& rest) {
  chance::seed(uint64_t(G_Fun::String2Int(rest)));
});

void liveADay(ScriptPlayer& script, const Text& training) {
  for (int i = 0; !script.isShown(kNightWords); ++i) {
    if (i > 20) throw ScriptFault("the points don't run out");
    script.tap(script.isShown("草席") ? "草席" : "蒲团");
    script.tap(training ? training : i % 2 ? Text("炼体") : Text("修真"));
    script.wait(0.5f);
  }
  sleepWord(script, "");
}

void walkWord(ScriptPlayer& script, const Text& place) {
  Ref<ExploreManage> map = ExploreManage::GI();
  if (!map) throw ScriptFault("there is no map");
  putAnswerAway(script);
  script.tap("地图");
  script.wait(0.3f);
  script.tap(place);
  for (int i = 0; map->m_oPlaceNameL->text() != place || map->isMoving(); ++i) {
    if (i > 150) throw ScriptFault("the way doesn't lead there");
    script.wait(0.1f);
  }
}

void meetWord(ScriptPlayer& script, const Text& rest) {
  for (const Text& word : split(rest, " ")) {
    script.tap(word);
    script.wait(0.3f);
  }
  Ref<CharacterManage> popups = CharacterManage::GI();
  for (int i = 0; popups && popups->getTopWin(); ++i) {
    if (i > 10) throw ScriptFault("the popup doesn't close");
    if (!popups->getTopWin()->isChallenging()) script.run("back");
    script.wait(0.3f);
  }
}

void besideWord(ScriptPlayer& script, const Text& rest) {
  // The other text may hold blanks; the caption of the button is the last word.
  const Text caption = split(rest, " ").last();
  const Text other = rest.sub(0, rest.length() - caption.length() - 1);
  const auto isOther = [&](const ScriptPlayer::Shown& t) {
    return t.text == other.str() || t.text.ends_with("." + other.str()) ||
           t.text.ends_with(". " + other.str());
  };
  // A row that the list has moved out of view is brought back.
  script.comes(other, 1);
  const auto rows = script.texts();
  const auto row = std::find_if(rows.rbegin(), rows.rend(), isOther);
  if (row != rows.rend() && row->inReach) row->object->above<ScrollView>()->centreOn(row->object);
  if (!script.comes(other)) throw ScriptFault("it isn't on the screen");
  script.wait(0.2f);
  const auto texts = script.texts();
  auto mark = std::find_if(texts.rbegin(), texts.rend(), isOther);
  if (mark == texts.rend()) throw ScriptFault("that is only a part of a text");
  const Vec2 from = mark->place.centre();
  std::optional<Vec2> best;
  for (const auto& t : texts) {
    const Vec2 to = t.place.centre();
    if (t.text != caption.str() || t.inReach) continue;
    if (!best || std::abs(to.y - from.y) < std::abs(best->y - from.y)) best = to;
  }
  if (!best) throw ScriptFault("there is no such button");
  script.tapAt(*best);
}

void dateWord(ScriptPlayer& script, const Text& rest) {
  constexpr int kLastSingleDay = 31, kMonth = 30;
  const int day = std::atoi(rest.c_str());
  if (day < 2) throw ScriptFault("the day needs a night before it");
  Action4Priority::GI().DayEnd();  // the night ends only the eve's conditions
  const Ptr<TimeData> eve = TimeData::NumToTD(day - (day > kLastSingleDay ? kMonth : 1));
  TimeManage::GI().SetTime(eve->m_uY, eve->m_uM, eve->m_uD);
  TimeManage::GI().DayEnd();
  script.wait(0.3f);
  readNight(script);
}

void standWord(ScriptPlayer& script, const Text& rest) {
  const List<int> place = G_Fun::List_String2Int(split(rest, " "));
  Manage::GI()->SetNowC_Part(make<PlayerMoveC>(place[0], place[1], place[2]), true);
  script.wait(0.4f);
}

const bool standWordKnown = registerScriptWord("stand", &standWord);
const bool dateWordKnown = registerScriptWord("date", &dateWord);
const bool besideWordKnown = registerScriptWord("beside", &besideWord);
// `go 善棚 墙后`: from cell to cell, where the map doesn't walk by itself.
const bool goWordKnown = registerScriptWord("go", [](ScriptPlayer& script, const Text& rest) {
  for (const Text& place : split(rest, " ")) {
    const Ref<ExploreManage> map = ExploreManage::GI();
    script.tap(place);
    script.wait(0.8f);
    if (map->m_oPlaceNameL->text() != place) throw ScriptFault("he doesn't get to " + place.str());
  }
});
const bool walkWordKnown = registerScriptWord("walk", &walkWord);
const bool meetWordKnown = registerScriptWord("meet", &meetWord);
const bool sleepWordKnown = registerScriptWord("sleep", &sleepWord);
const bool dayWordKnown = registerScriptWord("day", [](ScriptPlayer& script, const Text& rest) {
  const List<Text> words = split(rest, " ");
  const int days = words.empty() ? 1 : std::atoi(words[0].c_str());
  for (int i = 0; i < days; ++i) liveADay(script, words.get(1));
});

}  // namespace
