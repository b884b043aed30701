#include "world/map_widgets.h"

#include <algorithm>

#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_setting.h"
#include "engine/camera.h"
#include "engine/tween.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"
#include "world/explore_manage.h"
#include "world/npc_button.h"

bool MapTouch::canMove() const {
  Ref<ExploreManage> map = ExploreManage::GI();
  return target && map && !map->isMoving() && !map->getKuang().empty();
}

bool MapTouch::wantsDrag(Vec2 way) const {
  constexpr Vec2 kFar{10000, 10000};
  const Ref<ExploreManage> map = ExploreManage::GI();
  const bool isSlip = std::hypot(way.x, way.y) <= kShortestMapDrag;
  if (isSlip || !map || map->getKuang().empty()) return false;
  return map->m_oKuangParent->inView(kFar) != map->m_oKuangParent->inView(Vec2() - kFar);
}

void MapTouch::rest(Vec2 at) {
  const ExploreManage& map = *ExploreManage::GI();
  const ExploreMap& layer = *map.m_oKuangParent;
  const auto whole = [](float v, int step) { return std::round(v / float(step)) * float(step); };
  const Vec2 place{whole(at.x, map.uPerPosx), whole(at.y, map.uPerPosY)};
  Tween::position(target.get(), layer.inView(place), 0.15f);
}

void MapTouch::onDrag(Vec2 distance) {
  if (!canMove()) return;
  Tween::stop(target.get(), Tween::Position);
  const Vec2 moved = distance * (1 / object()->scale().x);
  target->setPosition(ExploreManage::GI()->m_oKuangParent->inView(target->position() + moved));
}

void MapTouch::onDragEnd() {
  if (canMove()) rest(target->position());
}

void MapTouch::onWheel(float steps) {
  if (Camera::main()) return;  // the wheel zooms
  if (canMove()) rest(target->position() - Vec2{0, steps * float(ExploreManage::GI()->uPerPosY)});
}

void MapTouch::onDoubleClick() {
  if (Ref<NPC_Win> persons = NPC_Win::GI()) persons->BackMap();
}

void MapTextWin::FlushPos() {
  if (Ref<NPC_Win> persons = NPC_Win::GI()) object()->setPosition(persons->object()->position());
}

void MapTextWin::onClick() {
  Ref<NPC_Win> persons = NPC_Win::GI();
  if (!persons) return;
  SetEnable(false);
  persons->SetEnable(true);
}

void MapMa::Show() {
  Clear();
  m_oDrag->setActive(true);
  Ref<ExploreManage> map = ExploreManage::GI();
  map->copyMap(m_oDrag.get());
  float leastScale = 0.58f;
  for (ExploreKuangClick* cell : m_oDrag->all<ExploreKuangClick>()) {
    if (cell->m_oEndL->object()->active()) leastScale = 0.92f;  // holders are in small print
    if (cell->getPos() == map->getNowPos()) cell->setSel();
  }
  const Ptr<ExploreCityPosD>& cities = map->getCityPosD();
  m_oMode->setActive(cities && !cities->PosData.empty());

  // All of it at once, unless it would become too small to read.
  const ExploreManage::Bounds edges = map->getMapSize();
  constexpr float kBadges = 30;  // they stand out over the cells
  const Vec2 size{edges.right - edges.left + kBadges, edges.top - edges.bottom + kBadges};
  const float scale =
      std::clamp(std::min(m_oT->width / size.x, m_oT->height / size.y), leastScale, 1.f);
  m_oDrag->setScale({scale, scale});
  constexpr float kSmallestName = 20, kSmallestCount = 18.5f;
  for (ExploreKuangClick* cell : m_oDrag->all<ExploreKuangClick>()) {
    cell->m_oLabel->size = std::max(cell->m_oLabel->size, kSmallestName / scale);
    const float badge = std::max(1.f, kSmallestCount / scale / cell->m_uNumL->size);
    cell->m_uNumL->object()->parent()->setScale({badge, badge});
  }
  middle_ = Vec2{edges.left + edges.right, edges.top + edges.bottom} * (-scale / 2);
  reach_ = {std::max(0.f, size.x * scale - m_oT->width) / 2,
            std::max(0.f, size.y * scale - m_oT->height) / 2};
  test();
}

void MapMa::test() { moveTo(ExploreManage::GI()->getNowKuangPos() * -m_oDrag->scale().x); }

void MapMa::moveTo(Vec2 place) {
  const Vec2 off = place - middle_;
  m_oDrag->setPosition(middle_ + Vec2{std::clamp(off.x, -reach_.x, reach_.x),
                                      std::clamp(off.y, -reach_.y, reach_.y)});
}

void MapClose::onClick() {
  if (Ref<MapMa> window = MapMa::GI()) window->Close();
}

void MapChangeMode::onCreate() {
  MS::ManageSetting& settings = MS::ManageSetting::GI();
  if (!Manage::isStory() && settings.GetInt("InitMapShowName") == 0) {
    settings.SetInt("InitMapShowName", 1);
    settings.SetInt("IsShowAppName", 1);
    if (Ref<ExploreManage> map = ExploreManage::GI()) map->initPlaceNameCol();
  }
  UpdateL();
}

void MapChangeMode::UpdateL() {
  m_oL->setText(ExploreManage::showsOwnerNames() ? "切换地名" : "切换势力");
}

void MapChangeMode::onClick() {
  Ref<ExploreManage> map = ExploreManage::GI();
  if (!map->getIsWorldMap()) return showToast("在大地图中才可以切换模式。");
  map->switchOwnerNames();
  if (Ref<MapMa> window = MapMa::GI()) window->Show();
  UpdateL();
}

MapMa* ShowMap() {
  return openWindow<MapMa>({.file = "world/map_window"}, [](MapMa& window) { window.Show(); });
}
