/*
 * Provides the designer's tools for places and the settings that outlive a session. A tool first
 * asks `mayEdit`, then changes a copy of the shown map's places, writes it with `SaveMap` and
 * calls `FlushMap`, which builds the map anew. The selected tab works as a mode that other methods
 * look up, such as the delete mode in `PreGoToPos`. `useMap` records which map the files belong
 * to, and `mayEdit` compares that with the map on screen. `LoadEnd` has to run first, since
 * `storeSetting` does nothing before it.
 */
#include "editor/em_control.h"

#include "base/log.h"
#include "core/json.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "data/save_files.h"
#include "editor/em_ui_ma.h"
#include "interact/character_manage.h"
#include "net/protocol/editor_messages.h"
#include "net/pushes/pushes.h"
#include "ui/confirm_win.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"

namespace {

constexpr const char *kEditorSettingKey = "EM_C_Setting", *kEditorTabKey = "LastEM_Control";

// The handler needs no open panel: it calls a static method, and `FlushMap` copes with `GI()`
// being null.
const PushHandler kOnConvertEnd =
    onGamePush(kED_ConvertEnd, [](M_PData&, const NoBody&) { EM_Control::WS_ED_ConvertEnd(); });

bool isOnShownMap(Vec2 cell) { return ExploreManage::GI()->getKuang().has(CellKey::getPosS(cell)); }

}  // namespace

void EM_Control::onStart() {
  TopWinBase::onStart();
  sel_list = {{kNewTab, m_oNewPlace}, {kDeleteTab, m_oDelPlace}, {kActionTab, m_oOpenAction}};
  m_oNewPlace->setCB([this] { ShowNewPlace(); });
  m_oDelPlace->setCB([this] { SelBtn(kDeleteTab); });
  m_oOpenAction->setCB([this] { SelBtn(kActionTab); });
  m_oAddPerson->setCB([this] { AddPerson(); });
  m_oEventList->setCB([this] { EventList(); });
  m_oFB_EventList->setCB([this] { FB_EventList(); });
  m_oMapList->setCB([this] { MapList(); });
  fullHP->setCB([this] { fullHP_CB(); });
}

void EM_Control::SelBtn(const Text& key) {
  // Works as a toggle: pressing the selected tab again, or passing a key that is no tab, leaves
  // nothing selected. The loop below then paints each button from this one value.
  selected_ = sel_list.has(key) && !isSelected(key) ? key : Text();
  for (const auto& [tab, button] : sel_list) {
    const bool isOn = isSelected(tab);
    button->object()->find("Name")->need<Label>().setColour(isOn ? palette::jade : palette::text);
    button->object()->need<Sprite>().setSprite(isOn ? "button_chosen" : "button");
  }
  auto& settings = MS::ManageSetting::GI();
  if (selected_) settings.SetString(kEditorTabKey, selected_);
  else settings.DeleteKey(kEditorTabKey);
}

void EM_Control::LoadEnd() {
  const auto& settings = MS::ManageSetting::GI();
  // `SelBtn` toggles, so without the `isSelected` test a second load would switch the restored tab
  // off.
  if (const Text tab = settings.GetString(kEditorTabKey); tab && !isSelected(tab)) SelBtn(tab);
  try {
    // Settings that cannot be parsed are only logged; the panel then goes on with the ones it
    // already has.
    const auto stored = G_Fun::getObFromJosn<EM_C_Setting>(settings.GetString(kEditorSettingKey));
    if (stored) m_oSettting = stored;
  } catch (const GameError& fault) {
    logWarning(std::string("the editor's settings: ") + fault.what());
  }
  // Set even when the read above failed, so that from here on changes are stored again.
  isRestored_ = true;
  if (m_oSettting->m_oLastPos != EM_C_Setting::kNoCell) GoToMapPos(m_oSettting->m_oLastPos);
}

void EM_Control::storeSetting() const {
  if (!isRestored_) return;
  MS::ManageSetting::GI().SetString(kEditorSettingKey, G_Fun::getObToJosn(m_oSettting, 1));
}

void EM_Control::onQuit() {
  // Only the panel that `GI` returns may store; one that has been replaced would overwrite the
  // settings of its successor.
  if (GI() != this) return;
  m_oSettting->m_oLastPos = ExploreManage::GI()->getNowPos();
  storeSetting();
}

// The id is what `mayEdit` and `SaveMCA` go by. The panels on the right are removed because what
// they show belongs to the map in use before.
void EM_Control::useMap(int id) {
  m_oSettting->m_oLastID = id;
  storeSetting();
  EM_UIMa::GI()->ClearNewPlaces();
  EM_UIMa::GI()->RemoveGo(EM_UIMa::Right);
}

void EM_Control::EnterFuBenStart(int part) { useMap(part); }

// Leaves `m_oLastID` alone, so `mayEdit` refuses the tools while the shown map has another id.
void EM_Control::EnterFuBenEnd(const Text&) {
  G_Fun::PrintObject(m_oSettting);
  EM_UIMa::GI()->ClearNewPlaces();
  EM_UIMa::GI()->RemoveGo(EM_UIMa::Right);
}

bool EM_Control::isPlayingOnline() const {
  if (isRestored_ && ManageSave::GI()->m_bIsLoadData && !Manage::isStory()) return true;
  showToast("地图只能在联机世界里编辑。");
  return false;
}

bool EM_Control::mayEdit() {
  if (!isPlayingOnline()) return false;
  if (shownID == m_oSettting->m_oLastID) return true;
  showToast("这不是正在编辑的地图，请先在地图列表里选择。");
  MapList();
  return false;
}

void EM_Control::MapList() {
  if (!isPlayingOnline()) return;
  EM_UIMa& root = *EM_UIMa::GI();
  root.RemoveGo(EM_UIMa::Right);
  root.ShowChangeData(nullptr, {{"名字", {.width = 200, .list = {"1"}}}}, nullptr,
                      EM_CD_Setting{.isOnlySel = true,
                                    .isShowDel = false,
                                    .isShowMove = false,
                                    .selA = [this](const List<Text>&) { SelMap(); }});
}

void EM_Control::SelMap() {
  // Must come before `SaveMCA` below, which sends `m_oLastID` along with the nodes.
  useMap(kOwnMap);
  Vec2 cell = m_oSettting->m_oLastPos == EM_C_Setting::kNoCell ? Vec2() : m_oSettting->m_oLastPos;
  const PlaceDic places = isHaveFile(kOwnMap) ? LoadMap() : nullptr;
  if (places.empty()) {
    // A map is begun with a single place, on the player's last cell or, if none is known, on the
    // default one, so that he has somewhere to stand.
    SaveMap({{CellKey::getPosS(cell), mapEdits::newPlace(cell)}});
  } else if (!places.has(CellKey::getPosS(cell))) {
    // The last cell is no longer a place of this map, so the player enters at the first place
    // instead.
    cell = places.at(0).value->getPos();
  }
  // Persons and nodes outlive the loss of the place file.
  if (!SaveFiles::isFileExists(getMCA_File())) SaveMCA(New);
  if (!SaveFiles::isFileExists(getPersonPosFile())) SavePos(New);

  CharacterManage::GI()->RemoveAllCharacterWin();
  Manage::GI()->SetNowC_Part(make<PlayerMoveC>(kOwnMap, toInt(cell.x), toInt(cell.y)), true);
}

void EM_Control::SaveMCA(const NodeDic& nodes) {
  // The local file is written before the upload, so the nodes are kept there whatever becomes of
  // the request. The toast waits for the reply.
  writeMCA(nodes);
  WS_ED_SaveActionC ask;
  ask.dic = nodes;
  ask.fb_id = toText(m_oSettting->m_oLastID);
  request(kED_SaveAction, ask, [] { showToast("上传行动成功"); });
}

void EM_Control::FlushMap() {
  ExploreManage& map = *ExploreManage::GI();
  CharacterManage::GI()->start(Manage::m_uNowChapter, Manage::m_uChapterPart);
  // Read before `Init` builds the map anew, because the cell may be gone afterwards.
  const Vec2 cell = map.getNowPos();
  map.Init();
  if (isOnShownMap(cell)) return GoToMapPos(cell);
  const Ref<EM_Control> self = GI();
  // Goes from the newest visited cell backwards and stops at the first that still exists. Without
  // a panel the index starts at 0 and the loop does not run.
  for (int i = self ? self->m_oListPos.count() - 1 : 0; i > 0; --i) {
    const Vec2 earlier = self->m_oListPos[i];
    if (!self->m_oDelListPos.has(earlier) && isOnShownMap(earlier)) return GoToMapPos(earlier);
  }
}

void EM_Control::WS_ED_ConvertEnd() {
  Manage::LoadAgain();
  FlushMap();
}

PlaceDic EM_Control::getNowDicD() {
  PlaceDic places = New;
  for (const auto& [key, cell] : ExploreManage::GI()->getKuang()) {
    // Each place becomes a new object, so a tool can change or drop it without touching the shown
    // map before `SaveMap`.
    places.set(key, make<ExploreOne_D>(*cell->getD()));
  }
  return places;
}

void EM_Control::GoToMapPos(Vec2 cell) {
  if (isOnShownMap(cell)) ExploreManage::GI()->goToPos(cell, {.isAni = true, .isCheckStop = true});
}

void EM_Control::ShowNewPlace() {
  if (mayEdit()) EM_UIMa::GI()->ShowNewPlace();
}

void EM_Control::NewPlace(Vec2 cell) {
  if (!mayEdit()) return;
  // A cell that is built on again counts as a possible way back for `FlushMap`.
  m_oDelListPos.remove(cell);
  PlaceDic places = getNowDicD();
  // `tryAdd` keeps a place that already stands on the cell, with its name and icon.
  places.tryAdd(CellKey::getPosS(cell), mapEdits::newPlace(cell));
  SaveMap(places);
  FlushMap();
  EM_UIMa::GI()->ShowNewPlace();
}

bool EM_Control::PreGoToPos(int x, int y) {
  if (!isSelected(kDeleteTab)) return true;
  if (!mayEdit()) return false;
  // The answer comes later, so the cell is remembered here for `DelPlaceOK`.
  m_oDelPos = {float(x), float(y)};
  const ExploreKuangClick& cell = *ExploreManage::GI()->getKuang()[CellKey::getPosS(x, y)];
  if (cell.getNum() > 0 || cell.getHideNum() > 0) {
    showToast("地点上面还有人物，无法删除");
    return false;
  }
  const ConfirmWin* question =
      UIManage::GI()->ShowConfirmWin("你确定要删除" + cell.getD()->name + "?", [self = Ref(this)] {
        if (self) self->DelPlaceOK();
      });
  question->object()->setParent(EM_UIMa::GI()->m_oParent.get());  // over the panels, too
  return false;
}

void EM_Control::DelPlaceOK() {
  // Asked a second time, since another map may have come up while the question was open.
  if (!mayEdit()) return;
  PlaceDic places = getNowDicD();
  m_oDelListPos.add(m_oDelPos);
  places.remove(CellKey::getPosS(m_oDelPos));
  SaveMap(places);
  FlushMap();
}
