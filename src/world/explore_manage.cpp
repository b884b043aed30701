#include "world/explore_manage.h"

#include "activities/huan_jing_ma.h"
#include "core/json.h"
#include "core/root/manage.h"
#include "ui/click_guide.h"
#include "ui/main_screen/top_bar.h"
#include "ui/scene_tools.h"
#include "world/map_widgets.h"
#include "world/npc_button.h"
#include "world/rules/manage_explore_data.h"

void ExploreManage::onCreate() { m_oECD = nullptr; }

void ExploreManage::Init() {
  ResetMapAni();
  removeMap();
  m_oPlaceMapD = ManageExploreData::loadPlaceData(getFileName("config_place_pos"));
  if (!m_oPlaceMapD) m_oPlaceMapD = New;
  if (Manage::m_sCityFreeS) {
    m_oECD = m_oEC->loadString(Manage::m_sCityFreeS);
  } else if (Manage::m_uNowChapter >= 2) {
    m_oECD = m_oEC->loadData(getChapterS("config_city", 2, -1));
  } else {
    m_oECD = nullptr;  // another game's cities are none of this one's
  }
  if (Manage::m_oFreeResD && getIsWorldMap()) m_oPlaceMapD->LoadRes(Manage::m_oFreeResD);
  init4NewUI();
  creatPlace();
  autoCreateLine();
  initCharacterPosD();
  if (HuanJingMa::isInHJ()) {
    HuanJingMa::GI().Enter();
  } else if (Ref<StateTopMa> bar = StateTopMa::GI(); bar && Manage::isStory()) {
    bar->Show(true);
  }
}

void ExploreManage::removeMap() {
  if (Ref<MapMa> copy = MapMa::GI()) copy->Close();
  G_Fun::RemoveListGo(m_ListNPCBtn);
  for (const auto& [key, cell] : m_dicKuang) {
    if (cell) cell->object()->destroy();
  }
  for (const auto& [key, ways] : m_dicMovePath) {
    for (const Ptr<ExplorePosClass>& way : ways) {
      if (way->m_oLineGO) way->m_oLineGO->object()->destroy();
    }
  }
  m_ListSellLine.clear();
  m_listStopActions.clear();
  m_dicFirstEnter.clear();
  m_dicMovePath.clear();
  m_dicKuang.clear();
}

void ExploreManage::init4NewUI() {
  isViewMap = true;
  m_sMapType = "地图";
  SetTouchMap(true);
  if (m_oChatWin) m_oChatWin->setActive(true);
  if (m_oMiaoShuWin) m_oMiaoShuWin->setActive(true);
  if (m_oSky) m_oSky->setChapter(Manage::m_uNowChapter);
}

ExploreKuangClick* ExploreManage::makeCell(const Ptr<ExploreOne_D>& place, Object* to) const {
  Object* object = Object::copy(m_oKuang, to);
  ExploreKuangClick& cell = object->need<ExploreKuangClick>();
  const Vec2 pos = place->getPos();
  object->name = getPosS(pos);
  object->setPosition({pos.x * float(uPerPosx), pos.y * float(uPerPosY)});
  cell.setD(place);
  cell.setPos(toInt(pos.x), toInt(pos.y));
  cell.SetIcon(place->iconFileName);
  cell.setUnSel();
  return &cell;
}

void ExploreManage::creatPlace() {
  for (const auto& [key, place] : m_oPlaceMapD->pos_data) {
    ExploreKuangClick* cell = makeCell(place, getKuangParent());
    m_dicKuang.set(key, cell);
    ClickGuide::offer(cell->object(), XXYD_AddType::地图, place->name + "_" + key);
  }
}

void ExploreManage::copyMap(Object* to) const {
  Dic<Text, Ref<ExploreKuangClick>> cells = New;
  for (const auto& [key, from] : m_dicKuang) {
    ExploreKuangClick* cell = makeCell(from->getD(), to);
    cell->copyLabels(*from);
    cell->object()->setActive(from->object()->active());
    cells.set(key, cell);
  }
  for (const auto& [key, ways] : m_dicMovePath) {
    for (const Ptr<ExplorePosClass>& way : ways) {
      // Each line serves two ways.
      const bool first = way->fromPos.x + way->fromPos.y < way->toPos.x + way->toPos.y;
      if (!first || !way->m_oLineGO || !way->m_oLineGO->object()->active()) continue;
      makeLine(*cells[key], *cells[getPosS(way->toPos)], to);
    }
  }
}

Vec2 ExploreManage::getNowKuangPos() const { return getNowKuang()->object()->position(); }

Ptr<ExploreOne_D> ExploreManage::getPosD_ByPos(const Text& key) const {
  return m_oPlaceMapD->pos_data.get(key);
}

void ExploreManage::ChangeECD() { Manage::m_sCityFreeS = G_Fun::getObToJosn(m_oECD); }

bool ExploreManage::getIsWorldMap() const { return Manage::m_uChapterPart == 2; }

Ptr<ExploreCityPosD_One> ExploreManage::getCityD_ByPos(const Text& key, int p) const {
  return cityAt(key, p);
}
