#pragma once
#include "base/fields.h"

class M_PData;
struct ShowTagExplain;

// How many targets of a list an exchange gives.
ENUM(ED_DH_C_TypeE, 仅仅一个, 所有)

// Something an item can be exchanged for.
struct ED_DH_C : Record {
  bool checkJJ = false;  // the exchange asks for a realm
  Text to_n;
  int to_num = 0;
  ED_DH_C_TypeE e = ED_DH_C_TypeE::仅仅一个;
  FIELDS(ED_DH_C, checkJJ, to_n, to_num, e)
};

// Chances of learning an art in an adventure, in percent.
struct ED_QY_GF : Record {
  // The chance that `pd` learns the art, with its sources.
  Ptr<ShowTagExplain> getSumRateExp(const M_PData& pd) const;

  int baseRate = 0;
  int per_fail_add_rate = 0;  // more for each failure before
  int per_lv_sub_rate = 0;    // less for each level already held
  int jj_idx = 0;
  FIELDS(ED_QY_GF, baseRate, per_fail_add_rate, per_lv_sub_rate, jj_idx)
  Ref<Counted> ed;  // the art's catalogue entry, which owns this
};

// Optional data that features attach to a catalogue entry.
struct ED_ExtD : Record {
  Ptr<ED_QY_GF> m_oQY;
  FIELDS(ED_ExtD, m_oQY)
};
