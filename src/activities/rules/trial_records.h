#pragma once
// What the server keeps of a player's trials.

#include "base/fields.h"

struct ExplorePlacePos_D;
struct F_HuanJingOneD;

// The state of one trial.
struct FB_WS_D : Record {
  bool isEnd = false;  // it was cleared
  Text target;         // the goods that it is trained for
  int ft_rate = 0;     // the difficulty of a person's trial
  FIELDS(FB_WS_D, isEnd, target, ft_rate)
};

// What a node's task costs now.
struct FB_CostN : Record {
  List<Text> costName;
  List<int> costNum;
  int create_t = 0;
  Text special_type, tag;
  int times = 0;  // tasks done so far
  int jj_idx = 0, fq_t = 0;
  FIELDS(FB_CostN, costName, costNum, create_t, special_type, tag, times, jj_idx, fq_t)
};

// One row of the illusion realm's grid: the content keys at x = −5 to 5.
struct F_HJ_PosOne : Record {
  // Beyond the columns there is no key, and none can be set.
  Text getX(int x) const;
  void setX(int x, const Text& key);
  // Fills the row: kind 0 from eleven keys, kind 1 from five, for every second column from −4.
  void setList(const List<Text>& list, int kind);

  Text X_5, X_4, X_3, X_2, X_1, X0, X1, X2, X3, X4, X5;
  Text id;  // the row's y
  FIELDS(F_HJ_PosOne, X_5, X_4, X_3, X_2, X_1, X0, X1, X2, X3, X4, X5, id)
};

// The illusion realm's grid.
struct F_HJ_Pos : Record {
  // The content of a cell, or none.
  Ptr<F_HuanJingOneD> getHJ_D(int x, int y) const;
  // The places that the map shows.
  Ptr<ExplorePlacePos_D> toPosD() const;

  Dic<Text, Ptr<F_HJ_PosOne>> dic = New;  // by y
  FIELDS(F_HJ_Pos, dic)
};
