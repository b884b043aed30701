#include "data/dormant/manage_equipment.h"

#include "core/list_tools.h"
#include "data/game_data_load.h"
#include "data/m_pdata.h"
#include "data/ui_fun.h"

Text equipmentData::getLVString(int lv) const {
  return UI_Fun::getColorStringByTag(LV_AddKey[lv]) + "+" + LV_AddValue[lv] + " ";
}

Ptr<ManageEquipment> ManageEquipment::GI() {
  static Ptr<ManageEquipment> one = New;  // the program's
  return one;
}

void ManageEquipment::onStart() {
  oEquipmentDataList = G_Fun::loadTable<equipmentList>("/config_equipment.json");
  oEquipmentDataList->list_data = oEquipmentDataList->data.values();
  oEquipmentDataList->name_data = G_Fun::getDicByList(oEquipmentDataList->list_data, "name");
}

Ptr<equipmentData> ManageEquipment::getEquipmentByID(const Text& id) const {
  return oEquipmentDataList->data.get(id);
}

Ptr<equipmentData> ManageEquipment::getEquipmentByName(const Text& name) const {
  return oEquipmentDataList->name_data.get(name);
}

void M_PData::init4UnSave() {
  if (m_dicPDED.count() > 0) return AddSpar(1000);
  for (const auto& [key, row] : ManageEquipment::GI()->getEquipmentData()) {
    AddPD_ED(row->name, row->name);
  }
  initWG();
  initDW();
}
