#pragma once
#include "base/fields.h"

// A piece of equipment with a bonus for each of its levels.
struct equipmentData : Record {
  // The bonus of a level, counted from 0, as a coloured label.
  Text getLVString(int lv) const;

  List<Text> LV_AddKey;
  List<int> LV_AddValue;
  Text id, name;
  FIELDS(equipmentData, LV_AddKey, LV_AddValue, id, name)
};

struct equipmentList : Record {
  Dic<Text, Ptr<equipmentData>> data = New;
  Dic<Text, Ptr<equipmentData>> name_data = New;
  List<Ptr<equipmentData>> list_data = New;
  FIELDS(equipmentList, data, name_data, list_data)
};

// The table of basic equipment. Nothing loads it by itself, so it is empty at first.
class ManageEquipment : public Counted {
 public:
  static Ptr<ManageEquipment> GI();
  void onStart();
  const Dic<Text, Ptr<equipmentData>>& getEquipmentData() const { return oEquipmentDataList->data; }
  // The row, or none.
  Ptr<equipmentData> getEquipmentByID(const Text& id) const;
  Ptr<equipmentData> getEquipmentByName(const Text& name) const;

  Ptr<equipmentList> oEquipmentDataList = New;
};
