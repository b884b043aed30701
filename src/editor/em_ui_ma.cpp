/*
 * Builds the editor's panels from templates and places them to the left or right of the game,
 * remembering one panel for each side. A new window on the right destroys the panel there, except
 * when that panel itself asks for a table. The camera reads its zoom when it starts and stores it
 * again on quitting.
 */
#include "editor/em_ui_ma.h"

#include <algorithm>
#include <cmath>

#include "base/number.h"
#include "core/kv.h"
#include "data/manage_setting.h"
#include "editor/em_control.h"
#include "editor/em_map_one.h"
#include "editor/em_person_action.h"
#include "engine/screen.h"
#include "interact/rules/manage_character_action.h"
#include "ui/scene_tools.h"
#include "world/explore_manage.h"

namespace {

constexpr float kSideWidth = 720;  // of the game, and of each panel beside it
constexpr const char* kCameraSizeKey = "LastCamSize";
constexpr float kFollowingSpeed = 0.08f;  // at this `move_speed` the scene stays under the mouse
constexpr Vec2 kFarthestPan{1.5f * kSideWidth, 640};

// Questions and the popups that every map has are no part of the edited one.
bool belongsToMap(const MC_ActionOne_D& node) {
  // An id in `init_data` passes even if the general table has it too. Otherwise it passes only
  // when the general table lacks it.
  const ManageCharacterAction& nodes = *ManageCharacterAction::GI();
  return node.id && (nodes.init_data.has(node.id) || !nodes.m_oGeneralD->data.has(node.id));
}

bool isWheelOverList() {
  const Object* under = touch::under(touch::last());
  return under && (under->above<ScrollView>() || under->above<TextList>());
}

}  // namespace

void EM_UIMa::onCreate() {
  ShowControl();
  KV::GI().isEditMode = true;
}

void EM_UIMa::onStart() {
  m_sEM_UIMa = this;
  m_oMapP = ExploreManage::GI()->getKuangParent();
}

void EM_UIMa::ShowControl() {
  Object* panel = Object::copy(m_oControl);
  // From here on `m_oLastID` is 0 and no conditions are listed, until something else fills the
  // shared record.
  EM_Control::m_oSettting = New;
  EM_Control::m_oSettting->m_oLastPos = EM_C_Setting::kNoCell;
  ShowGo(panel, Left, true);
}

void EM_UIMa::ShowGo(Object* go, Side side, bool isMenu) {
  if (!m_oParent) return;
  go->setParent(m_oParent.get(), false);
  go->setPosition({side == Left ? -kSideWidth : kSideWidth, 0});
  if (isMenu) (side == Left ? m_oL_Menu : m_oR_Menu) = go;
}

void EM_UIMa::CheckGo(Side side) {
  if (const Ref<Object> panel = side == Left ? m_oL_Menu : m_oR_Menu) panel->destroy();
}

void EM_UIMa::RemoveGo(Side side) {
  CheckGo(side);
  // A table opened from the right panel isn't in `m_oR_Menu`, so destroying the panel alone would
  // leave it standing.
  if (const Ref<EM_ChangeData> table = EM_ChangeData::GI(); table && side == Right) table->Remove();
}

void EM_UIMa::ShowChangeData(Object* from, const EM_CD_Columns& dic, EM_CD_Callback a,
                             const std::optional<EM_CD_Setting>& set) {
  // A table that the right panel asks for leaves `m_oR_Menu` as it is, so that panel survives. For
  // another caller, or none, the table takes the panel's place.
  const bool isMenu = !from || from != m_oR_Menu.get();
  if (isMenu) CheckGo(Right);
  Object* window = Object::copy(m_oChangeData);
  EM_ChangeData& table = window->need<EM_ChangeData>();
  table.setFrom(from);
  table.SetD(dic, std::move(a), set);
  ShowGo(window, Right, isMenu);
}

void EM_UIMa::ShowNewPlace() {
  ClearNewPlaces();
  const ExploreManage& map = *ExploreManage::GI();
  for (const float column : {-1.f, 0.f, 1.f}) {
    for (const float row : {-1.f, 0.f, 1.f}) {
      const Vec2 cell = map.getNowPos() + Vec2{column, row};
      // With the player at (2, 3) the loops cover columns 1 to 3 and rows 2 to 4.
      if (map.getKuang().has(CellKey::getPosS(cell))) continue;
      Object* marker = Object::copy(m_oNewPlaceOne, m_oMapP.get());
      marker->name = "new " + CellKey::getPosS(cell);
      marker->setPosition({cell.x * float(map.uPerPosx), cell.y * float(map.uPerPosY)});
      marker->need<EM_NewOnePlace>().m_oPos = cell;
      listNewPlace.add(marker);
    }
  }
}

void EM_UIMa::Del(List<Ref<Object>>& list) { G_Fun::RemoveListGo(list); }

Object& EM_UIMa::replaceRight(const Ptr<Template>& window) {
  RemoveGo(Right);
  Object* made = Object::copy(window);
  ShowGo(made, Right, true);
  return *made;
}

void EM_UIMa::ShowMapOne(int x, int y) {
  if (EM_Control::GI()->isSelected(EM_Control::kDeleteTab)) return;
  replaceRight(m_oMapOne).need<EM_MapOne>().Flush(x, y);
}

void EM_UIMa::ShowPersonAction(const Ptr<CharacterOne_D>& person, const Ptr<MC_ActionOne_D>& node) {
  if (node && !belongsToMap(*node)) return;
  replaceRight(m_oPersonAction).need<EM_PersonAction>().Flush(person, node);
}

void EM_NewOnePlace::onCreate() {
  m_oC = &object()->need<BtnC>();
  m_oC->setCB([this] { EM_Control::GI()->NewPlace(m_oPos); });
}

void EM_Cam::onStart() {
  cam = &object()->need<Camera>();
  const int stored = MS::ManageSetting::GI().GetInt(kCameraSizeKey);
  // At first, a narrow screen is zoomed out until it shows the panels on both sides.
  constexpr float kWithPanels = 3 * 720;
  // The zoom is stored in hundredths, 125 for 1.25. Without one, a screen 1080 wide gives 2160 /
  // 1080 = 2.
  cam->size = stored > 0 ? float(stored) / 100 : std::max(1.f, kWithPanels / screen::width());
}

void EM_Cam::onUpdate() {
  if (cam->wheelSteps != 0 && !isWheelOverList()) {
    // The limits are tested before the step: with steps of 0.2, a size of 3 still grows to 3.2,
    // and one of 1 still shrinks to 0.8.
    if (cam->wheelSteps < 0 && cam->size <= 3) cam->size += add;
    if (cam->wheelSteps > 0 && cam->size >= 1) cam->size -= add;
    cam->size = std::round(cam->size * 100) / 100;
  }
  if (!isCanMove) return;
  // The camera moves against the drag, and further when zoomed out: at size 2 and the default
  // speed, a drag of 10 moves it by 20.
  const Vec2 to =
      object()->position() - cam->middleDrag * (cam->size * move_speed / kFollowingSpeed);
  object()->setPosition({std::clamp(to.x, -kFarthestPan.x, kFarthestPan.x),
                         std::clamp(to.y, -kFarthestPan.y, kFarthestPan.y)});
}

void EM_Cam::onQuit() {
  if (cam) MS::ManageSetting::GI().SetInt(kCameraSizeKey, toInt(std::round(cam->size * 100)));
}
