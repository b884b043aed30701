#pragma once
#include "base/fields.h"

class BattleRoleC;
class BattleRoleData;
struct BattleOneResult;

// A state of one fighter for some time: stunned, slowed, hidden … Durations count in full gauges
// of the fighter at his initial speed.
class BR_Buff : public Record {
 public:
  float m_fDuration = 0;
  Text m_sName;
  float m_fSpeedRate = 0;  // −0.5 halves the speed
  bool isStartCB = false;  // time is counting
  float m_fCBTime = 0;
  bool isUnShow = false;        // gets no label
  bool is_base_effect = false;  // a state that rules ask for ("隐身", "感知")
  bool is_debuff = false;       // freeing from control removes it
  FIELDS(BR_Buff, m_fDuration, m_sName, m_fSpeedRate, isStartCB, m_fCBTime, isUnShow,
         is_base_effect, is_debuff)
  Ref<BattleRoleC> m_oBRC;

  Ptr<BR_Buff> clone() const { return make<BR_Buff>(*this); }
  void setBRC(const Ref<BattleRoleC>& c) { m_oBRC = c; }
  const Text& getName() const { return m_sName; }
  // 0 keeps the duration of the table.
  void setDuration(float t) {
    if (t != 0) m_fDuration = t;
  }
  void start();
  // One tick; the buff leaves its fighter when its time is over.
  void logicUpdate(float add);
  void Effect(BattleRoleData& effectD) const;
  bool isSame(const BR_Buff& o) const;
  void end();
};

// A shield of qi over a whole side: it takes up to half of every hit until it is used up.
struct BR_TeamBuff : Record {
  Text name, sub_name;
  int m_uZhenQi = 0;  // strength now
  int m_uinitZQ = 0;  // strength at first
  // What it leaves of a hit; the strength falls only when the hit is applied.
  int getFixValue(int v, BattleOneResult* result, bool isBody) const;
  void SubZhenQi(int sub);
  FIELDS(BR_TeamBuff, name, sub_name, m_uZhenQi, m_uinitZQ)
};

// The file of buffs.
struct BattleBuffList : Record {
  Dic<Text, Ptr<BR_Buff>> data = New;
  Dic<Text, Ptr<BR_Buff>> name_data = New;  // by name, filled after reading
  FIELDS(BattleBuffList, data, name_data)
};

class ManageBattleBuff : public Counted {
 public:
  static ManageBattleBuff& GI();
  // Reads the table; a second call reads it anew.
  void onStart();
  // A fresh copy of a buff, or none when there is no such buff.
  Ptr<BR_Buff> getBattleBuffByName(const Text& name) const;

  Ptr<BattleBuffList> oBattleBuffList = New;
};
