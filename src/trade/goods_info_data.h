#pragma once
#include "base/fields.h"

class M_PData;
struct explainsData;

// One entry of a bag: a stack of one catalogue item, or one crafted piece with its own values.
struct GoodsInfoData : Record {
  int lv = 0;  // 1 is the plain item
  double num = 0;
  double bd_num = 0;    // how many of them are bound
  Text baseN;           // catalogue name of a stack; empty for a crafted piece
  List<Text> addKey;    // attributes of a crafted piece …
  List<int> addValue;   // … and their values
  Text gi_type;         // kind of a crafted piece
  Text gi_id;           // its id; empty for a stack
  Text LQ_N;            // its maker
  Text TZ_N;            // the equipment set it belongs to
  double NaiJiu = 0;    // its durability
  bool isSystem = false;  // made by the game itself
  Text Name;              // the key under which the bag lists it now
  FIELDS(GoodsInfoData, lv, num, bd_num, baseN, addKey, addValue, gi_type, gi_id, LQ_N, TZ_N,
         NaiJiu, isSystem, Name)
  FIELD_NOTES(GoodsInfoData, {"Name", NotInJson})

  // The catalogue name, or `n` for an entry without one.
  Text GetN(const Text& n) const { return baseN ? baseN : n; }
  // "" for a plain item, "+1" at level 2 …
  Text getLV_S() const { return lv == 1 ? Text("") : "+" + toText(lv - 1); }
  // The description used for display and prices; none when the catalogue lacks the item.
  // With `is_Add_Sell` a crafted piece takes the pawnshop's price of its kind.
  Ptr<explainsData> toED(const Text& key, bool is_Add_Sell) const;

  // Orders by level, highest first.
  static bool GID_Sort(const Ptr<GoodsInfoData>& a, const Ptr<GoodsInfoData>& b) {
    return a->lv > b->lv;
  }
};
