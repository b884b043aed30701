#include "interact/rules/manage_character_action.h"

#include "activities/rules/illusion.h"
#include "core/kv.h"
#include "core/online_parts.h"
#include "core/session.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "data/manage_save.h"
#include "editor/rules/edit_files.h"
#include "world/rules/map_additions.h"

void addStep(MC_Action_D& table, const Ptr<MC_ActionOne_D>& step) {
  if (!table.data.tryAdd(step->id, step)) logError("two interaction steps " + step->id.str());
}

namespace {

// Somebody of the player's friends and family, at home in the online world.
void addAtHome(MC_Action_D& table, const Text& name, int minFriend, int maxFriend,
               const List<Text>& buttons, const List<Text>& to) {
  Ptr<MC_ActionOne_D> step = New;
  int id = table.data.count() + 2000;
  while (table.data.has(toText(id))) ++id;
  step->id = toText(id);
  step->name = name;
  step->minFriend = minFriend;
  step->maxFriend = maxFriend;
  step->actionText = buttons;
  step->resultTo = to;
  addStep(table, step);
}

}  // namespace

void ManageCharacterAction::init(const Text& fileName) {
  if (!m_oGeneralD) {
    m_oGeneralD = G_Fun::loadTable<MC_Action_D>("/General/config_character_action_General.json");
  }
  m_oManageCharacterAction = this;
  loadData(fileName);
}

Ptr<MC_Action_D> ManageCharacterAction::loadData(const Text& fileName) {
  m_oData = New;
  init_data.clear();
  // Steps change while they are played and grown, so each map gets its own.
  const NodeDic edited = KV::GI().isEditMode ? EditFiles::LoadMCA() : nullptr;
  const NodeDic own = edited ? edited : loadData4D(fileName)->data;
  for (const auto& [id, step] : own) {
    m_oData->data.set(id, step->Clone());
    init_data.set(id, step);  // as read: the editor saves these
  }
  for (const auto& [id, step] : m_oGeneralD->data) m_oData->data.tryAdd(id, step->Clone());
  if (Session::m_uNowChapter == 2 && Session::m_uChapterPart == 2) {
    for (const auto& [id, step] : FactionAttacks::dicShiLiAtkAction)
      addStep(*m_oData, step->Clone());
  }
  init4FreeMap(*m_oData);
  initData(m_oData);
  return m_oData;
}

Ptr<MC_Action_D> ManageCharacterAction::loadData4D(const Text& fileName) {
  const int from = fileName.lastIndexOf("_") + 1;
  int part = 0;  // the first chapter's table names none
  G_Fun::readInt(fileName.sub(from, fileName.length() - from - 5), part);  // without ".json"
  const Text number = toText(part);
  if (!Session::isStory() && part == F_HuanJing::kPart) return F_HuanJing::getHuanJingMCA();
  const Ptr<GenMapSaveGo> made = SentMaps::GetGenMap(number);
  if (made && made->mca_d) return made->mca_d;
  if (Ptr<MC_Action_D> sent = SentMaps::getSeverMCA(number)) return sent;
  // A map is built anew every morning: its table stays read as long as the file is the same.
  static Text name, text;         // the program's
  static Ptr<MC_Action_D> table;  // the program's
  const Text now = G_Fun::readFile(GameDataLoad::root() + "/" + fileName, true);
  if (!table || name != fileName || text != now) {
    table = G_Fun::loadTable<MC_Action_D>("/" + fileName);
    name = fileName;
    text = now;
  }
  return table;
}

void ManageCharacterAction::init4FreeMap(MC_Action_D& table) const {
  const int part = Session::m_uChapterPart;
  if (Session::isStory() || !onlinePart::isHome(part)) return;
  for (const Text& name : DW_Data) {
    // A guest has words of his own where the table has a node with his name behind the id.
    const auto talk = [&](const Text& id) {
      return table.data.has(id + "_" + name) ? id + "_" + name : id;
    };
    addAtHome(table, name, 0, 89, {"对话", "结交", "游历"}, {talk("200001"), "200002", "200003"});
    addAtHome(table, name, 89, 100, {"对话", "赠送", "邀请", "游历"},
              {talk("200004"), "200005", "200006", "200003"});
  }
  const ManageSave& saves = *ManageSave::GI();
  for (const Ptr<PD_SD>& wife : saves.getPDByE(PD_SD_E::PD_Wife, false)) {
    addAtHome(table, wife->n, 0, 100, {"对话", "同房", "身怀六甲"}, {"200200", "200201", "200202"});
  }
  for (const Ptr<PD_SD>& son : saves.getPDByE(PD_SD_E::PD_Son, false)) {
    addAtHome(table, son->n, 0, 100, {"对话", "给予", "改名", "属性"},
              {"200210", "200211", "200212", "100007"});
  }
}

void ManageCharacterAction::initData(const Ptr<MC_Action_D>& table) {
  for (const auto& [id, step] : table->data) {
    if (step->name == "player") step->name = Session::m_sNickName;
    step->init();
    if (step->name) table->name_data.need(step->name).add(step);
    for (const Text& to : step->resultTo) {
      if (to != "-1" && !table->data.has(to)) logError("行动表 查询不到 " + to.str());
    }
  }
}

void ManageCharacterAction::initOver() {
  growTemplates(*m_oData);
  m_oData->name_data.clear();
  for (const auto& [id, step] : m_oData->data) {
    if (step->name) m_oData->name_data.need(step->name).add(step);
  }
}

void ManageCharacterAction::ResetFirstShow() {
  if (!m_oData) return;
  for (const auto& [id, step] : m_oData->data) step->isFirstShow = false;
}

Ptr<MC_ActionOne_D> ManageCharacterAction::getActionByID(const Text& id, bool isAllowNull) const {
  Ptr<MC_ActionOne_D> step = m_oData ? m_oData->data.get(id) : nullptr;
  if (!step && !isAllowNull) logError("人物行动ID " + id.str() + " 无法查找到");
  return step;
}

void ManageCharacterAction::AddFuBenCondi(const Text& s) { ManageSave::GI()->SD->AddFuBenCondi(s); }
void ManageCharacterAction::RemoveFuBenCondi(const Text& s) {
  ManageSave::GI()->SD->RemoveFuBenCondi(s);
}
List<Text> ManageCharacterAction::getListFuBenCondi() const {
  return ManageSave::GI()->SD->getFuBenCondi();
}
