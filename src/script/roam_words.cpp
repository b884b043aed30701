// Words for a monkey in the online world.
//
//   home          closes whatever is open, ends a fight, leaves a trial or a room and logs in again
//                 if need be. Fails when the upper world's map doesn't come back
//   roam 12 7     twelve outings with the seed 7. An outing is the touches of `monkey`, then `home`
//                 and `mirror`. Whenever the map is free, he is sent to a person or a menu
#include <random>

#include "core/root/manage.h"
#include "core/session.h"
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
  if (!Manage::GI() || !UIManage::GI() || Manage::GI()->isShowBattle()) return false;
  for (const Ref<Object>& window : UIManage::GI()->m_oParent->children()) {
    if (window->name != "toast" && window->active()) return false;
  }
  return !CharacterManage::GI()->getTopWin() && !ExploreManage::GI()->isMoving() &&
         isWithinReach(script, "地图");
}

bool isAtHome(const ScriptPlayer& script) {
  return isOnlineMapFree(script) && ManageSave::getSDE() == SaveDataE::YueKa_FS &&
         !isWithinReach(script, "离开");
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

void homeWord(ScriptPlayer& script, const Text& = {}) {
  for (int tries = 0; tries < 60; ++tries, script.wait(0.4f)) {
    if (StartMenu::GI()) {
      script.wait(1);
      while (UIManage::GI() && UIManage::GI()->GoBack()) script.wait(0.4f);
      script.run(("enter " + Session::m_sNickName).str());
    } else if (Manage::GI() && Manage::GI()->isShowBattle()) {
      if (tapOneOf(script, {"跳过", "确定", "返回"})) continue;
      if (tries % 4 == 3) script.run("back");
      else script.wait(30);
    } else if (!isOnlineMapFree(script)) {
      // Some windows ask before they close, and Esc says no.
      if (tries >= 20 && tapOneOf(script, {"确定"})) continue;
      if (!tapOneOf(script, {"重连"})) script.run("back");
    } else if (ManageSave::getSDE() != SaveDataE::YueKa_FS) {
      script.run("port back");
    } else if (tapOneOf(script, {"离开"})) {
      script.wait(0.4f);
      tapOneOf(script, {"确定"});
    } else if (!tapOneOf(script, {"四处逛逛"})) {
      return;
    }
  }
  throw ScriptFault("there is no way home");
}

void beginOuting(ScriptPlayer& script, std::mt19937& chance) {
  const char* const menus[] = {"状态", "背包", "技能", "世界", "世界", "世界"};
  if (chance() % 3 == 0) {
    tapOneOf(script, {menus[chance() % std::size(menus)]});
    return;
  }
  const auto persons = entriesPlacedToday(*ExplorePosDataManage::GI()->m_oData);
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
      if (isAtHome(script)) beginOuting(script, chance);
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
