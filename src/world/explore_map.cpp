#include "world/explore_map.h"

#include "engine/tween.h"
#include "story/click_guide.h"
#include "world/explore_manage.h"
#include "world/fu_ben.h"

Vec2 ExploreMap::placeFor(const ExploreKuangClick& cell) const {
  return Vec2{0, getFixY()} - cell.object()->position();
}

void ExploreMap::LookAtGo(ExploreKuangClick* cell, bool isAni, std::function<void()> a,
                          float delay, float time) {
  m_oKuang = cell;
  const Vec2 to = placeFor(*cell);
  if (!isAni) {
    Tween::stop(object(), Tween::Position);
    object()->setPosition(to);
    return;
  }
  isStartAni = true;
  m_oEndCB = std::move(a);
  Tween* slide = Tween::position(object(), to, time != 0 ? time : initMoveTime, [this] { end(); });
  slide->startDelay = delay;
  slide->ease = Tween::EaseInOut;
}

bool ExploreMap::isRunPosMove() const { return Tween::isRunning(object(), Tween::Position); }

void ExploreMap::ForceStopAni() {
  if (!std::exchange(isStartAni, false)) return;
  Tween::stop(object(), Tween::Position);
}

void ExploreMap::end() {
  isStartAni = false;
  Ref<ExploreManage> map = ExploreManage::GI();
  if (map && m_oKuang) {
    const Ptr<ExploreOne_D> place = m_oKuang->getD();
    if (place->over_to_pos) forward(place->over_to_pos);
    if (FuBenD_Ma::GI()->isOneStepShowMap()) map->HideKuang2(place->m_vPos);
  }
  if (const auto then = m_oEndCB) then();
  delay(0.01f, [] { ClickGuide::happened("移动完成"); });
}

void ExploreMap::forward(const Text& cell) {
  if (!ExploreManage::GI()->goToPos(CellKey::getVecFromS(cell), {.isCheckStop = true})) return;
  // A walk ends where the player is carried away from its path.
  ExploreKuangClick::SetAni(false);
  object()->alpha = 0;
  Tween::alpha(object(), 1, 0.4f);
}
