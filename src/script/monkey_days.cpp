// Random taps hardly ever use up a day's action points. So every hundred touches of `monkey` the
// story's points are taken away, as soon as the map is free; the monkey then taps the night itself.
#include "core/root/manage.h"
#include "data/manage_save.h"
#include "engine/script.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"

namespace {

constexpr int kTouchesPerDay = 100;

bool isStoryMapFree() {
  if (!Manage::GI() || !Manage::isStory() || !ManageSave::GI()->m_bIsLoadData) return false;
  for (const Ref<Object>& window : UIManage::GI()->m_oParent->children()) {
    if (window->name != "toast") return false;
  }
  return !Manage::GI()->isShowBattle() && !CharacterManage::GI()->getTopWin() &&
         !ExploreManage::GI()->isMoving();
}

const bool monkeyDaysKnown = [] {
  ScriptPlayer::beforeMonkeyTouch = [morning = 0](int touch) mutable {
    if (touch == 0) morning = 0;
    if (touch - morning < kTouchesPerDay || !isStoryMapFree()) return;
    morning = touch;
    player().setXDL(0);
    XiuLianManage::GI()->CheckXDL(false);
  };
  return true;
}();

}  // namespace
