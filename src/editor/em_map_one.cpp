/*
 * Edits the name, description and icon of a single place. `Flush` fills the fields from the shown
 * map, and the icon panel changes only the window's own sprite. Nothing reaches the map until
 * `Save` writes all places and has the map built anew.
 */
#include "editor/em_map_one.h"

#include "core/toast.h"
#include "editor/em_control.h"
#include "editor/em_ui_ma.h"
#include "ui/scene_tools.h"
#include "world/explore_manage.h"

void EM_MapOne::onStart() {
  TopWinBase::onStart();
  m_oSave->setCB([this] { Save(); });
  m_ochangeIcon->setCB([this] { changeIcon(); });
  m_oIconBack->setCB([this] { IconBack(); });
  m_oDelIcon->setCB([this] { DelIcon(); });
}

void EM_MapOne::Flush(int x, int y) {
  // `Save` finds the place again by these coordinates rather than by a kept pointer. The cell must
  // have a place when the window opens.
  m_oX = x;
  m_oY = y;
  m_oPos->setText(format("x : {0}\ny : {1}", x, y));
  const Ptr<ExploreOne_D> place = ExploreManage::GI()->getPosD_ByPos(CellKey::getPosS(x, y));
  m_oTitle->setValue(place->name);
  m_oExplain->setValue(place->description);
  m_oIcon->setSprite(place->iconFileName);
}

void EM_MapOne::Save() {
  if (!EM_Control::GI()->mayEdit()) return;
  // The map may have been built anew since the window opened.
  const PlaceDic places = EM_Control::getNowDicD();
  const Ptr<ExploreOne_D> place = places.get(CellKey::getPosS(m_oX, m_oY));
  if (!place) return showToast("该地点已经删除。");
  place->name = m_oTitle->value();
  // `EM_UIInput` only sets and displays the text; what was typed is read from the `TextInput` on
  // the same object.
  place->description = m_oExplain->object()->need<TextInput>().value();
  place->iconFileName = m_oIcon->sprite;
  EM_Control::SaveMap(places);
  EM_Control::FlushMap();
}

void EM_MapOne::changeIcon() {
  m_oDownP->setActive(false);
  m_oIconP->setActive(true);
  // Removes the buttons of an earlier opening, which would otherwise pile up under the new ones.
  EM_UIMa::Del(m_oListIcon);
  for (const Text& icon : icons) {
    Object& button = G_Fun::addRow(m_oListIcon, m_oIconOne, m_oIconP, {{-220, 190}, 65, 3, 220});
    button.find("icon")->need<Sprite>().setSprite(icon);
    button.need<Button>().setCaption(icon);
    // `icon` is captured by value because the button outlives the loop.
    button.need<BtnC>().setCB([this, icon] { IconC(icon); });
  }
}

void EM_MapOne::IconBack() {
  m_oDownP->setActive(true);
  m_oIconP->setActive(false);
}

void EM_MapOne::IconC(const Text& icon) {
  m_oIcon->setSprite(icon);
  IconBack();
}
