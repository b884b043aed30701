// Words for a monkey in the online world.
//
//   home          closes whatever is open, ends a fight and logs in again if need be; leaves a
//                 room, and a trial that has the button 离开. Fails when the map doesn't come back
//   roam 12 7     twelve outings with the seed 7. An outing is the touches of `monkey`, then `home`
//                 and `mirror`. From a free map he is mostly sent to a person or a menu
#include <random>

#include "core/root/manage.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "engine/script.h"
#include "engine/touch.h"
#include "interact/character_win.h"
#include "net/login/start_menu.h"
#include "script/reach.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"
#include "world/rules/placement.h"

namespace {

constexpr int kTouchesPerOuting = 80;

bool isOnlineMapFree(const ScriptPlayer& script) {
  if (!Manage::GetIsConnected() || !UIManage::GI() || Manage::GI()->isShowBattle()) return false;
  for (const Ref<Object>& window : UIManage::GI()->m_oParent->children()) {
    if (window->name != "toast" && window->active()) return false;
  }
  return !CharacterManage::GI()->getTopWin() && !ExploreManage::GI()->isMoving() &&
         isWithinReach(script, "地图") && !isWithinReach(script, "四处逛逛");
}

// Taps the first of these buttons that a touch would reach.
bool tapOneOf(ScriptPlayer& script, std::initializer_list<const char*> captions) {
  for (const char* caption : captions) {
    const std::optional<Vec2> place = placeWithinReach(script, caption);
    if (!place) continue;
    script.tapAt(*place);
    return true;
  }
  return false;
}

// Takes one step towards a map with nothing over it; `tries` counts the steps before.
void closeSomething(ScriptPlayer& script, int tries) {
  if (StartMenu::GI()) {
    script.wait(1);  // a login that is under way may end it
    if (StartMenu::GI() && !touch::back()) script.run("enter");
  } else if (Manage::GI() && Manage::GI()->isShowBattle()) {
    if (tapOneOf(script, {"跳过", "确定", "返回"})) return;
    if (tries % 4 == 3) script.run("back");
    else script.wait(30);
  } else if ((tries == 19 && tapOneOf(script, {"加点"})) ||
             (tries == 20 && tapOneOf(script, {"确认加点"}))) {
    return;  // a debater's panel stays until his points are confirmed, on the tab 加点
  } else if (tries >= 20 && tapOneOf(script, {"确定", "离开历练"})) {
    return;  // some windows ask before they close, and Esc says no
  } else if (!tapOneOf(script, {"重连", "四处逛逛"})) {
    script.run("back");
  }
}

void freeTheMap(ScriptPlayer& script) {
  for (int tries = 0; !isOnlineMapFree(script); ++tries) {
    if (tries == 120) throw ScriptFault("the map doesn't come back");
    closeSomething(script, tries);
    script.wait(0.4f);
  }
}

void homeWord(ScriptPlayer& script, const Text& = {}) {
  freeTheMap(script);
  if (tapOneOf(script, {"离开"})) {
    script.wait(0.4f);
    tapOneOf(script, {"确定"});
    script.wait(1);
  } else if (ManageSave::getSDE() == SaveDataE::YueKa_Son) {
    script.run("port back");
  }
  freeTheMap(script);
}

void beginOuting(ScriptPlayer& script, std::mt19937& chance) {
  const char* const menus[] = {"状态", "背包", "技能", "世界", "世界", "世界"};
  if (chance() % 3 == 0) {
    tapOneOf(script, {menus[chance() % std::size(menus)]});
    return;
  }
  const auto persons = entriesPlacedToday(*ExplorePosDataManage::GI()->m_oData);
  if (persons.empty()) return;
  const Ptr<ExplorePosC_One_D> person = persons[int(chance() % unsigned(persons.count()))];
  ExploreManage::GI()->goToPos(person->m_vPos, {.isAni = true});
  script.wait(1);
  tapOneOf(script, {person->name.c_str()});
}

void roamWord(ScriptPlayer& script, const Text& rest) {
  const List<Text> words = split(rest, " ");
  std::mt19937 chance(unsigned(G_Fun::String2Int(words.get(1))));
  for (int outings = G_Fun::String2Int(words.get(0)); outings > 0; --outings) {
    // From the start screen he would go into the story.
    for (int i = 0; i < kTouchesPerOuting && !StartMenu::GI(); ++i) {
      if (isOnlineMapFree(script) && chance() % 4 != 0) beginOuting(script, chance);
      script.wait(0.3f);
      script.monkey(1, unsigned(chance()));
      if (i % 30 == 5) script.draw();
    }
    homeWord(script);
    script.run("mirror");
  }
}

const bool roamWordsKnown =
    registerScriptWord("home", homeWord) && registerScriptWord("roam", roamWord);

}  // namespace
