#pragma once
#include "base/fields.h"

// One step of the click guide (XXYD).
struct BeginXXYDOneD : Record {
  Text id;
  Text content;  // the hint
  Text tag;   // what to tap, as kind and name ("NPC按钮_妹妹"), or a milestone ("战斗结束")
  Text type;  // its sequence, which runs in the file's order
  int idx = 0;
  bool isWait = false;
  FIELDS(BeginXXYDOneD, id, content, tag, type, idx, isWait)
};

// The table of those steps.
class BeginXXYD {
 public:
  static BeginXXYD& GI();
  // Reads the table. A missing or damaged one is logged and has no steps.
  void Init();
  // The steps of a sequence; none when it has none.
  List<Ptr<BeginXXYDOneD>> getListD(const Text& kind) const { return m_oData->list_data.get(kind); }
  const Dic<Text, Ptr<BeginXXYDOneD>>& getD() const { return m_oData->data; }
  Ptr<BeginXXYDOneD> getD4ID(const Text& id) const { return m_oData->data.get(id); }

  struct BeginXXYDD : Record {
    Dic<Text, Ptr<BeginXXYDOneD>> data = New;
    FIELDS(BeginXXYDD, data)
    Dic<Text, List<Ptr<BeginXXYDOneD>>> list_data = New;
  };
  Ptr<BeginXXYDD> m_oData = New;
};
