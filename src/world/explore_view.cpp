// What the cells of the map tell beside their names, and what of the map can be seen.
#include <cmath>

#include "activities/rules/illusion.h"
#include "core/root/manage.h"
#include "data/game_hooks.h"
#include "data/manage_setting.h"
#include "engine/tween.h"
#include "interact/character_manage.h"
#include "world/explore_manage.h"
#include "world/map_widgets.h"
#include "world/npc_button.h"

namespace {

int distance(Vec2 a, Vec2 b) { return toInt(std::abs(a.x - b.x) + std::abs(a.y - b.y)); }

Text colourOf(const Text& id) {
  Ref<CharacterManage> persons = CharacterManage::GI();
  return persons ? persons->getSLColorByName(id, -1000) : Text();
}

void showHolder(ExploreKuangClick& cell, const Ptr<ShiLiEndInfo>& holder) {
  Object& name = *cell.m_oLabel->object();
  const bool held = holder && !holder->isEnd;
  name.setY(held ? 12 : 0);
  cell.m_oEndL->object()->setActive(held);
  if (!held) return;
  cell.m_oEndL->object()->setPosition({name.position().x, -16});
  cell.m_oEndL->setText(format("[{0}]{1}[-]", colourOf(toText(holder->sl_id)), holder->n));
}

// The online map chooses by itself; that isn't the story's choice.
const char* ownerNamesKey() { return Manage::isStory() ? "IsShowAppName_剧情" : "IsShowAppName"; }

}  // namespace

bool ExploreManage::showsOwnerNames() {
  return MS::ManageSetting::GI().GetInt(ownerNamesKey()) == 1;
}

void ExploreManage::switchOwnerNames() {
  MS::ManageSetting::GI().SetInt(ownerNamesKey(), !showsOwnerNames());
  initPlaceNameCol();
}

void ExploreManage::initPlaceNameCol() {
  const bool showOwner = showsOwnerNames();
  for (const auto& [key, cell] : m_dicKuang) {
    const Ptr<ExploreCityPosD_One> city = getCityD_ByPos(key);
    if (!city) continue;
    showHolder(*cell, city->slei);
    const List<Text> owners = city->getApperatain();
    if (owners.empty()) cell->m_oLabel->setText(cell->getD()->name);  // it may have been freed
    const int used = Manage::isStory() ? std::min(1, owners.count()) : owners.count();
    for (int i = 0; i < used; ++i) {
      const Text colour = colourOf(cityOwnerID(owners[i]));
      if (colour.empty()) continue;
      // A mine or vein keeps its name, though the city table calls it a village.
      const Text place = cell->getD()->m_oResOne ? cell->getD()->name : city->name;
      const Text name = showOwner ? cityOwnerName(owners[0]) : place;
      cell->m_oLabel->setText(format("[{0}]{1}[-]", colour, name));
    }
  }
}

void ExploreManage::initPlacePersonNum4FreeColor() {
  for (const auto& [key, cell] : m_dicKuang) {
    Colour colour;
    for (const Ptr<ExplorePosC_One_D>& one : m_dicPosC_D.get(key)) {
      if (one->show_color == "red") colour = {1, 0, 0};
      if (one->show_color == "green") colour = {0, 1, 0};
    }
    cell->SetNumL_Color(colour);
  }
}

void ExploreManage::hideCells(Vec2 pos, int far) {
  for (const auto& [key, cell] : m_dicKuang) {
    cell->object()->setActive(distance(cell->getPos(), pos) <= far);
  }
}

void ExploreManage::hideLines(Vec2 pos, int far) {
  for (const auto& [key, ways] : m_dicMovePath) {
    for (const Ptr<ExplorePosClass>& way : ways) {
      if (!way->m_oLineGO) continue;
      way->m_oLineGO->object()->setActive(distance(way->fromPos, pos) <= far &&
                                          distance(way->toPos, pos) <= far);
    }
  }
}

void ExploreManage::HideKuang(Vec2 pos) {
  if (!F_HuanJing::isHJ()) return;
  hideCells(pos, 3);
  HideLine(pos);
}

void ExploreManage::HideKuang2(Vec2 pos) {
  hideCells(pos, 1);
  HideLine2(pos);
}

void ExploreManage::HideKuangShow2(Vec2 pos1, Vec2 pos2) {
  for (const auto& [key, cell] : m_dicKuang) {
    const Vec2 at = cell->getD()->m_vPos;
    cell->object()->setActive(at == pos1 || at == pos2);
  }
  for (const auto& [key, ways] : m_dicMovePath) {
    for (const Ptr<ExplorePosClass>& way : ways) {
      if (!way->m_oLineGO) continue;
      way->m_oLineGO->object()->setActive((way->fromPos == pos1 && way->toPos == pos2) ||
                                          (way->fromPos == pos2 && way->toPos == pos1));
    }
  }
}

void ExploreManage::SetTouchMap(bool b) {
  if (m_oMapTouch) m_oMapTouch->enabled = b;
}

void ExploreManage::BackMap() {
  if (!m_oSelKuang || isMoving()) return;
  Tween::position(getKuangParent(), m_oKuangParent->placeFor(*m_oSelKuang), 0.3f);
}

void ExploreManage::ShowMapText(const Text& s) {
  Ref<MapTextWin> text = MapTextWin::GI();
  if (!text) return;
  if (Ref<NPC_Win> persons = NPC_Win::GI()) persons->SetEnable(false);
  text->SetEnable(true);
  text->FlushPos();
  text->SetText(s);
}

ExploreManage::Bounds ExploreManage::getMapSize() const {
  Bounds out{100000, -100000, -100000, 100000};
  float w = 0, h = 0;
  for (const auto& [key, cell] : m_dicKuang) {
    const Vec2 at = cell->object()->position();
    if (w == 0) w = cell->getSp()->width, h = cell->getSp()->height;
    out.left = std::min(out.left, at.x);
    out.right = std::max(out.right, at.x);
    out.top = std::max(out.top, at.y);
    out.bottom = std::min(out.bottom, at.y);
  }
  const float g = std::trunc(w / 2) + 5, k = h / 2 + 5;
  return {out.left - g, out.right + g, out.top + k, out.bottom - k};
}

namespace {

const bool showsOnMap = gameHooks::showOnMap.set([](const Text& text) {
  Ref<ExploreManage> map = ExploreManage::GI();
  if (!map || !map->getIsViewMap()) return false;
  map->ShowMapText(text);
  return true;
});

}  // namespace
