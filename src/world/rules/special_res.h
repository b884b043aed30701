#pragma once
#include "base/fields.h"

// What a place of the online world map yields.
struct FreeSpecialResOne : Record {
  int x = 0, y = 0;
  int jj = 0;  // a realm
  Text name;
  Text wh;                      // an element
  Text AddKey;                  // "铜钱" for copper, otherwise a vein of the element
  double num = 0, initNum = 0;  // what is left, and what there was
  FIELDS(FreeSpecialResOne, x, y, jj, name, wh, AddKey, num, initNum)
};

// All of them by their cell.
struct FreeSpecialRes : Record {
  Dic<Text, Ptr<FreeSpecialResOne>> dic = New;
  int FlushT = 0;
  FIELDS(FreeSpecialRes, dic, FlushT)
};
