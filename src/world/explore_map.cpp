#include "world/explore_map.h"

#include <algorithm>
#include <cmath>

#include "base/type_of.h"
#include "core/kv.h"
#include "engine/tween.h"
#include "ui/click_guide.h"
#include "world/explore_manage.h"
#include "world/rules/fu_ben.h"

namespace {

// One coordinate of the layer. The cells lie from `low` to `high`, `step` apart, and `room` is what
// the view has for their middles.
float shiftInView(float shift, float low, float high, float step, float room) {
  if (high - low <= room) return -(low + high) / 2;
  const float last = std::floor(room / 2 / step) * step;
  return std::clamp(shift, last - high, -last - low);
}

}  // namespace

// Places the layer anew when the view has grown or shrunk with the window.
class FollowsViewSize : public Component {
 public:
  Ref<ExploreKuangClick> cell;  // the one last brought to the middle
  Vec2 size;                    // of the view, when the layer was placed for it
  void onUpdate() override {
    const auto& layer = object()->need<ExploreMap>();
    const Panel* view = object()->parent()->get<Panel>();
    if (!view || !cell || layer.isAni() || size == Vec2{view->width, view->height}) return;
    if (!(size == Vec2())) object()->setPosition(layer.placeFor(*cell));
    size = {view->width, view->height};
  }
  COMPONENT(FollowsViewSize)
};

Vec2 ExploreMap::placeFor(const ExploreKuangClick& cell) const {
  return inView(Vec2() - cell.object()->position());
}

Vec2 ExploreMap::inView(Vec2 place) const {
  const ExploreManage& map = *ExploreManage::GI();
  const Panel* view = object()->parent()->get<Panel>();
  if (!view || map.getKuang().empty()) return place;
  const ExploreManage::Bounds size = map.getMapSize();
  const Sprite& cell = *map.getKuang().at(0).value->getSp();
  // The editor's markers lie one cell beyond the edge.
  const float beyond = KV::GI().isEditMode ? 1 : 0;
  const float w = cell.width / 2 + 5 - beyond * float(map.uPerPosx);
  const float h = cell.height / 2 + 5 - beyond * float(map.uPerPosY);
  return {shiftInView(place.x, size.left + w, size.right - w, float(map.uPerPosx),
                      view->width - cell.width),
          shiftInView(place.y, size.bottom + h, size.top - h, float(map.uPerPosY),
                      view->height - cell.height)};
}

void ExploreMap::LookAtGo(ExploreKuangClick* cell, bool isAni, std::function<void()> a, float delay,
                          float time) {
  m_oKuang = cell;
  object()->getOrAdd<FollowsViewSize>()->cell = cell;
  const Vec2 to = placeFor(*cell);
  if (!isAni) {
    Tween::stop(object(), Tween::Position);
    object()->setPosition(to);
    return;
  }
  isStartAni = true;
  m_oEndCB = std::move(a);
  // Without a way to slide a step takes no time, so that the next tap counts at once.
  if (time == 0) time = to == object()->position() ? 0.01f : initMoveTime;
  Tween* slide = Tween::position(object(), to, time, [this] { end(); });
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
    // That may have brought another cell to the middle.
    if (FuBenD_Ma::GI()->isOneStepShowMap()) map->HideKuang2(m_oKuang->getPos());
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
