#pragma once
#include "base/fields.h"

class M_PData;

// One of the old sects, which the game itself runs.
struct ZM_NPC_OneD : Record {
  // Logs an error when the two lists of conditions differ in length.
  void init() const;
  // Whether he meets one of the conditions, or there is none.
  bool admits(const M_PData& pd) const;
  // The conditions in words, as alternatives.
  Text conditionsText() const;

  Text name, id, explain;
  Text wuhang;              // its element
  Text battle_exp;          // how its arts fight
  Text in_exp;              // its hall
  Text zongzu;              // its master
  List<Text> join_k = New;  // "五行": an aptitude in its element; "境界": a stage
  List<int> join_v = New;   // the least value of each
  FIELDS(ZM_NPC_OneD, name, id, explain, wuhang, battle_exp, in_exp, zongzu, join_k, join_v)
};

struct ZM_NPC_D : Record {
  Dic<Text, Ptr<ZM_NPC_OneD>> data = New;
  FIELDS(ZM_NPC_D, data)
  Dic<Text, Ptr<ZM_NPC_OneD>> name_data = New, wh_data = New;  // by name; by element
};

// The table of the old sects.
class ZM_NPC_Ma {
 public:
  static ZM_NPC_Ma& GI();
  // Reads the table. Of two rows with one name or element the first is found.
  void OnStart();
  const Dic<Text, Ptr<ZM_NPC_OneD>>& getD() const { return m_oData->data; }
  // The sect of that name, or none.
  Ptr<ZM_NPC_OneD> getDByName(const Text& n) const;
  // None when he has joined none, or one that the table lacks.
  Ptr<ZM_NPC_OneD> sectOf(const M_PData& pd) const;

 private:
  Ptr<ZM_NPC_D> m_oData = New;
};
