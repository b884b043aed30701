// The editor's tools for persons, their events, and the state of a trial.
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "editor/em_control.h"
#include "editor/em_ui_ma.h"
#include "interact/character_manage.h"
#include "net/protocol/editor_messages.h"
#include "net/protocol/instance_records.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "world/explore_manage.h"

namespace {

constexpr const char* kFullHealth = "满血";
const EM_CD_SLO_Setting kReadOnlyColumn{.m_oType = EM_CD_ShowOneType::NoEdit};

// Whatever is open on the right is closed first, so a tool's table replaces the one before it.
void showToolTable(const EM_CD_Columns& columns, EM_CD_Callback confirmed,
                   const std::optional<EM_CD_Setting>& setting = {}) {
  EM_UIMa::GI()->RemoveGo(EM_UIMa::Right);
  EM_UIMa::GI()->ShowChangeData(nullptr, columns, std::move(confirmed), setting);
}

// Gives the first fault as a text for the toast, or null when all names will do. `indexOf` finds
// the first occurrence: in A, B, A the third name has index 2 but is found at 0, so it is a
// duplicate. A name passes if either `ManagePerson` or `CharacterManage` knows it.
Text personNamesFault(const List<Text>& names) {
  for (int i = 0; i < names.count(); ++i) {
    const Text& name = names[i];
    if (names.indexOf(name) != i) return name + " 重复添加";
    if (!ManagePerson::GI()->getPDByName(name, false, false, true) &&
        !CharacterManage::GI()->getDByName(name)) {
      return "并没有 " + name + " 这个人";
    }
  }
  return nullptr;
}

// A trial object alone is not enough: its id must also be that of the part now shown.
bool isInsideTrial() {
  return Manage::m_oFB_C && Manage::m_oFB_C->nowFB == toText(Manage::m_uChapterPart);
}

}  // namespace

void EM_Control::AddPerson() {
  if (!mayEdit()) return;
  ExploreManage& map = *ExploreManage::GI();
  ExploreManage::PosDic everybody = New, stops = New;
  map.UpdataCharacter4AnyPosD(everybody, stops, "", true);
  // Filled anew at each opening, because `placePersons` later receives it next to the edited names
  // as the record of who stood here before.
  listC_Pos.clear();
  List<Text> names = New, events = New;
  for (const Ptr<ExplorePosC_One_D>& position : everybody.get(map.getNowPosS())) {
    listC_Pos.tryAdd(position->name, position);
    names.add(position->name);
    events.add(mapEdits::eventOf(*position));
  }
  showToolTable({{"名字", {.width = 200, .list = names}}, {"事件", {.width = 200, .list = events}}},
                [this](const TextColumns& table) { AddPersonCB(table); });
}

void EM_Control::AddPersonCB(const TextColumns& table) {
  if (!mayEdit()) return;
  const ExploreManage& map = *ExploreManage::GI();
  // The table stays open while the game goes on, so the player's cell is checked now, and the
  // persons are placed where he stands at this moment.
  if (!map.getNowKuang()) return showToast("请先走到一个地点上。");
  if (const Text fault = personNamesFault(table["名字"])) return showToast(fault);
  // The positions and conditions are copies. If `placePersons` reports a fault, the method returns
  // before any file or setting is written.
  mapEdits::PersonTables tables{.nodes = ManageCharacterAction::GI()->getInitD(true),
                                .positions = ExplorePosDataManage::GI()->getInitDic().copy(),
                                .conditions = m_oSettting->m_oCondiList.copy()};
  const Text fault =
      mapEdits::placePersons(tables, listC_Pos, table["名字"], table["事件"], map.getNowPos());
  if (fault) return showToast(fault);
  // Nodes, positions and conditions are all stored before `FlushMap`, which has to build the map
  // from the new state.
  SaveMCA(tables.nodes);
  SavePos(tables.positions);
  m_oSettting->m_oCondiList = tables.conditions;
  storeSetting();
  FlushMap();
}

void EM_Control::EventList() {
  if (!mayEdit()) return;
  const List<Text> met = ManageSave::GI()->SD->getFuBenCondi();
  const PositionDic& positions = ExplorePosDataManage::GI()->getInitDic();
  List<Text> names = New, cells = New, triggers = New;
  for (const Text& condition : mapEdits::conditionsOf(ManageCharacterAction::GI()->init_data)) {
    // The prefix is cut off for display only; `EventListCB` puts it back to find the condition,
    // which is why the name column cannot be edited.
    const Text name = names.add(condition.replace(mapEdits::kCondition, ""));
    const Ptr<ExplorePosC_One_D> at = positions.get(name);
    // The form "x,y" is what `EventListOneCB` takes apart again. A person without a position gets
    // a word instead, and the jump then does nothing.
    cells.add(at ? format("{0},{1}", toInt(at->m_vPos.x), toInt(at->m_vPos.y)) : Text("无"));
    triggers.add(met.has(condition) ? "1" : "0");
  }
  showToolTable(
      {{"名字", {.width = 200, .list = names, .m_oSetting = kReadOnlyColumn}},
       {"坐标", {.width = 65, .list = cells, .m_oSetting = kReadOnlyColumn}},
       {"触发", {.width = 50, .list = triggers}}},
      [this](const TextColumns& table) { EventListCB(table); },
      EM_CD_Setting{
          .isShowDel = false, .isShowMove = false, .addList = {{" 跳转 ", &EventListOneCB}}});
}

void EM_Control::EventListOneCB(const TextColumns& row) {
  // The row comes as a table of its own, so its cell is at index 0. "3,5" gives x = 3 and y = 5; a
  // text without two whole numbers moves nobody.
  const List<Text> cell = split(row["坐标"][0], ",");
  int x = 0, y = 0;
  if (G_Fun::readInt(cell.get(0), x) && G_Fun::readInt(cell.get(1), y)) {
    GoToMapPos({float(x), float(y)});
  }
}

void EM_Control::EventListCB(const TextColumns& table) {
  if (!mayEdit()) return;
  const List<Text> names = table["名字"], triggers = table["触发"];
  // All rows are checked before the first is applied, so a wrong value leaves every condition as
  // it was.
  for (const Text& trigger : triggers) {
    if (trigger != "0" && trigger != "1") return showToast("触发选项只能选择0，1");
  }
  const List<Text> met = ManageSave::GI()->SD->getFuBenCondi();
  List<Text>& own = m_oSettting->m_oCondiList;
  for (int i = 0; i < names.count(); ++i) {
    const Text condition = mapEdits::kCondition + names[i];
    // "0" takes the condition out of the designer's list and out of the running game. "1" adds it
    // only if neither the save nor the list has it, so confirming an unchanged table adds no
    // duplicates.
    if (triggers[i] == "0") {
      own.removeIf([&](const Text& one) { return one == condition; });
      ManageCharacterAction::GI()->RemoveFuBenCondi(condition);
    } else if (!met.has(condition) && !own.has(condition)) {
      own.add(condition);
    }
  }
  storeSetting();
  FlushMap();
}

void EM_Control::FB_EventList() {
  if (!isPlayingOnline()) return;
  // Outside a trial the table still opens, but without rows; `FB_EventListCB` then refuses the
  // upload.
  const List<Text> ids = isInsideTrial() ? Manage::m_oFB_C->dicFB_Run.keys() : nullptr;
  showToolTable({{"id", {.width = 150, .list = ids, .m_oSetting = kReadOnlyColumn}}},
                &FB_EventListCB);
}

void EM_Control::FB_EventListCB(const TextColumns& table) {
  if (!isInsideTrial()) return showToast("你不在历练中。");
  WS_ED_SaveFB_ResultC ask;
  for (const Text& id : table["id"]) {
    // The ids become keys of the request, so a repeated one cannot be sent and ends the upload
    // before it starts.
    if (!ask.dic_run.tryAdd(id, true)) return showToast(id + " 重复添加");
  }
  request(kED_SaveFB_Result, ask, &FB_EventListRC);
}

void EM_Control::FB_EventListRC(const WS_ED_SaveFB_ResultRC& reply) {
  // The trial may have ended between request and reply; its results must not be written into
  // another state.
  if (!isInsideTrial()) return;
  // The whole set is replaced, not merged: ids missing from the reply are dropped, and a reply
  // without a set empties it.
  Manage::m_oFB_C->dicFB_Run = reply.dic_run ? reply.dic_run.copy() : New;
  showToast("上传成功");
  FlushMap();
  Manage::GI()->RunPosTo(reply.dic_run, true);
}

void EM_Control::fullHP_CB() {
  if (!isPlayingOnline()) return;
  WS_ED_OneEventC ask;
  ask.key = kFullHealth;
  request(kED_OneEvent, ask, &oneEventRC, {.owner = this});
}

void EM_Control::oneEventRC(const WS_ED_OneEventRC& reply) {
  // Only this key changes the player here; the toast below names whatever key the reply carries.
  if (reply.key == kFullHealth) player().m_uPD_NowHP = player().m_uPD_NowMP = -1;
  showToast(reply.key + " 成功");
}
