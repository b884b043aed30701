#pragma once
#include <map>

#include "base/fields.h"

// Base of the larger game records: each instance has a serial id of its own, also a copy.
class BaseData : public Record {
 public:
  BaseData();
  BaseData(const BaseData& o);
  BaseData& operator=(const BaseData& o);
  ~BaseData() override;

  // The key under which the record stood in the map that it was listed from.
  Text dicType;
  bool bIsSaveToData = false;

  int64_t getBD_ID() const { return m_sBD_ID; }

  // Leak tracking: where one live instance was created.
  struct D_BD_Info {
    GameError st = GameError("created here");  // carries the calls that created the instance
    const BaseData* record;
  };
  // Starts leak tracking: records the call stack of each new instance.
  static void startCensus();
  // Number of instances alive, and made so far.
  static int64_t alive();
  static int64_t BD_CreatedNum();
  // Live instances made since leak tracking began, by class name.
  static std::map<std::string, int> census();

  FIELDS(BaseData, dicType, bIsSaveToData)
  FIELD_NOTES(BaseData, {"dicType", NotInJson}, {"bIsSaveToData", NotInJson})

 private:
  int64_t m_sBD_ID;
};
