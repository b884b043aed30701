#pragma once
#include "data/m_pdata.h"

// Notification for a person's panel: show a person, or one changed value.
struct TablePersonInfoPostData : Record {
  Text key, value;
  bool isPlayer = false;
  Ptr<M_PData> _data;
  int uJoinIdx = 0;  // party slot that asked
  FIELDS(TablePersonInfoPostData, key, value, isPlayer, _data, uJoinIdx)
};
