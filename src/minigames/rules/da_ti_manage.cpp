#include "minigames/rules/da_ti_manage.h"

#include "core/tools.h"
#include "data/game_data_load.h"

List<Text> DaTiData::drawAnswers() const {
  const List<int> slots = G_Fun::getListRangeNum(0, 2, 3);
  const List<int> wrong = G_Fun::getListRangeNum(0, Answer.count() - 1, 2);
  List<Text> shown = {Right, Right, Right};
  shown[slots[1]] = Answer[wrong[0]];
  shown[slots[2]] = Answer[wrong[1]];
  return shown;
}

DaTiManage& DaTiManage::GI() {
  static DaTiManage m_sDaTiManage;  // the program's
  return m_sDaTiManage;
}

void DaTiManage::Start() {
  m_oData = G_Fun::loadTable<DaTiDataList>("/config_dati.json");
  for (const auto& [id, question] : m_oData->data) {
    m_oData->name_data.need(question->name).add(question);
  }
}
