#include "interact/manage_character_action.h"

#include "core/kv.h"
#include "core/not_built.h"
#include "core/root/manage.h"
#include "data/game_data_load.h"
#include "data/manage_save.h"

void addStep(MC_Action_D& table, const Ptr<MC_ActionOne_D>& step) {
  if (!table.data.tryAdd(step->id, step)) logError("two interaction steps " + step->id.str());
}

void ManageCharacterAction::init(const Text& fileName) {
  if (!m_oGeneralD) {
    m_oGeneralD =
        G_Fun::loadTable<MC_Action_D>("/General/config_character_action_General.json");
  }
  m_oManageCharacterAction = this;
  loadData(fileName);
}

Ptr<MC_Action_D> ManageCharacterAction::loadData(const Text& fileName) {
  if (KV::GI().isEditMode) notBuilt("interactions of the map editor");
  m_oData = New;
  init_data.clear();
  // Steps change while they are played and grown, so each map gets its own.
  const Ptr<MC_Action_D> own = loadData4D(fileName);
  for (const auto& [id, step] : own->data) {
    m_oData->data.set(id, step->Clone());
    init_data.set(id, m_oData->data[id]);
  }
  for (const auto& [id, step] : m_oGeneralD->data) m_oData->data.tryAdd(id, step->Clone());
  if (Manage::m_uNowChapter == 2 && Manage::m_uChapterPart == 2) notBuilt("attacks of factions");
  if (!Manage::isStory()) notBuilt("team and family of the online world");
  initData(m_oData);
  return m_oData;
}

Ptr<MC_Action_D> ManageCharacterAction::loadData4D(const Text& fileName) {
  if (!Manage::isStory()) notBuilt("interactions of generated maps");
  return G_Fun::loadTable<MC_Action_D>("/" + fileName);
}

void ManageCharacterAction::initData(const Ptr<MC_Action_D>& table) {
  for (const auto& [id, step] : table->data) {
    if (step->name == "player") step->name = Manage::m_sNickName;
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
