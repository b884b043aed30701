#pragma once
#include "base/fields.h"

// Base of the records that carry a serial number and are counted while they live.
class BaseData : public Record {
 public:
  BaseData();
  BaseData(const BaseData& o);
  BaseData& operator=(const BaseData& o);
  ~BaseData() override;

  int64_t getBD_ID() const { return m_sBD_ID; }
  // Number of such records that live now.
  static int liveCount();

  Text dicType;  // the key under which the record stood in the map it was listed from
  bool bIsSaveToData = false;

  FIELDS(BaseData, dicType, bIsSaveToData)
  FIELD_NOTES(BaseData, {"dicType", NotInJson}, {"bIsSaveToData", NotInJson})

 private:
  int64_t m_sBD_ID;
};
