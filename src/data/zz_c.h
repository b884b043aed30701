#pragma once
#include "base/fields.h"

// What a plant needs now, or what is done to it.
ENUM(ZZ_E, 正常, 除虫, 浇水, 施肥, 收获)

// One planted plot of the herb garden.
struct ZZ_C : Record {
  Text n;                 // the seed's name
  ZZ_E e = ZZ_E::正常;    // its current need
  int now = 0;            // condition: 1 withered, 2 normal, 3 thriving
  int startT = 0;         // when it was planted (a day number in the story)
  int x = 0, y = 0;       // the cell of the map
  int idx = 0;            // growth parts accounted for, tended or missed
  int part_t = 14400;     // length of one growth part
  bool isJQ = false;      // planted in the story
  bool isWeiTuo = false;  // entrusted to the garden's keeper
  FIELDS(ZZ_C, n, e, now, startT, x, y, idx, part_t, isJQ, isWeiTuo)
};
