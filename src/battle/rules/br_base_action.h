#pragma once
#include "base/colour.h"
#include "battle/rules/battle_kinds.h"

class BattleRoleData;
class BattleRoleC;
class Battles;
struct BattleOneResult;
struct KeyValueO;

// Why an action can't be done now.
struct BR_CanDoActionD : Record {
  Text tag;
  FIELDS(BR_CanDoActionD, tag)
};

// One thing that a fighter can do with a full gauge: the basic attack, an art, idling; inner
// powers (BR_NG) are actions too. The table of arts holds a template of each; a fighter gets
// copies of his own, at his level. Recorded steps of a battle are actions as well.
class BR_BaseAction : public Record {
 public:
  BR_BaseAction();

  // As written in the table of arts and in battle records.
  bool isTargetSameTeam = false;  // aims at the acting fighter's own side
  bool isTargetSelf = false;
  bool is_un_controll = false;  // frees from control
  bool is_revive = false;
  int uTargetNum = 0;
  int m_uSubMp = 0;  // cost in qi
  // Damage per point of attack above the target's defence: what kind of damage, from which attack.
  float m_fBodyAtk_BodyRate = 0, m_fBodyAtk_MofaRate = 0;
  float m_fBuff_YunXuanRate = 0;  // stun
  float m_fBuff_JianSuRate = 0;   // chance to slow, 0 to 1
  float m_fMofaAtk_BodyRate = 0, m_fMofaAtk_MofaRate = 0;
  float m_fAddHp_BodyRate = 0, m_fAddHp_MofaRate = 0;  // healing per point of own attack
  // What the attacker drains per point of damage.
  float m_fAbsorbHPBodyRate = 0, m_fAbsorbHPMofaRate = 0;
  float m_fAbsorbBodyMPRate = 0, m_fAbsorbMPMofaRate = 0;
  float m_fAddMp_MaxRate = 0;
  // Inner powers: damage absorbed per point of qi.
  float m_fBodyFixAtkRate = 0, m_fMofaFixAtkRate = 0;
  int m_uSubNG_LV = 0;
  List<int> m_uLvExp;  // experience that each level needs
  float m_fXiuZhenRate = 0, m_fLianTiRate = 0;
  List<Text> m_aryTargetD_Name = New;
  BR_BAType m_sType = BR_BAType::外功;
  Text m_sName;
  Text m_sProcessType;  // "a_end" once it has been done
  Text m_sRoleD_Name;
  Text m_sShortName;
  int uStep = -1;
  float fA_ID = -1;  // a fraction names a level row of the whole id
  float m_fDebugRoleDSpeed = 0, m_fDebugRoleDHP = 0, m_fDebugActionV = 0;
  Text m_sTeamBuff;  // "聚灵阵" raises a shield for the whole side
  float m_fBuffQiangDu = 0;
  bool isMoFaAction = false;  // a spell
  int br_lv = 0;              // 0 人阶, 1 地阶, 2 天阶
  Text CanWuGF;
  List<int> eWX_Type;       // BR_WXType values; the first is the action's element
  bool isBR_BaoJi = false;  // a critical hit was rolled for this turn
  int uLV = 1;
  int uXinJing = 0;
  FIELDS(BR_BaseAction, isTargetSameTeam, isTargetSelf, is_un_controll, is_revive, uTargetNum,
         m_uSubMp, m_fBodyAtk_BodyRate, m_fBodyAtk_MofaRate, m_fBuff_YunXuanRate,
         m_fBuff_JianSuRate, m_fMofaAtk_BodyRate, m_fMofaAtk_MofaRate, m_fAddHp_BodyRate,
         m_fAddHp_MofaRate, m_fAbsorbHPBodyRate, m_fAbsorbHPMofaRate, m_fAbsorbBodyMPRate,
         m_fAbsorbMPMofaRate, m_fAddMp_MaxRate, m_fBodyFixAtkRate, m_fMofaFixAtkRate, m_uSubNG_LV,
         m_uLvExp, m_fXiuZhenRate, m_fLianTiRate, m_aryTargetD_Name, m_sType, m_sName,
         m_sProcessType, m_sRoleD_Name, m_sShortName, uStep, fA_ID, m_fDebugRoleDSpeed,
         m_fDebugRoleDHP, m_fDebugActionV, m_sTeamBuff, m_fBuffQiangDu, isMoFaAction, br_lv,
         CanWuGF, eWX_Type, isBR_BaoJi, uLV, uXinJing)

  // Only in memory.
  Colour m_oNameColor;
  // The fighter it belongs to; none for a template. A weak link: who shows an action of a fighter
  // built for that purpose also keeps the fighter.
  Ref<BattleRoleData> m_oData;
  List<Ref<BattleRoleData>> m_aryTargetD;
  float WH_Rate = 1;  // grows with the fighter's mastery of the element
  int m_uIdx = 0;
  Text dicType;  // its key in the table

  virtual void init4New();
  void init(const Ref<BattleRoleData>& data) { m_oData = data; }
  void setPDData(const Ref<BattleRoleData>& data) { m_oData = data; }
  void InitData() {}
  void BR_ActionStart() {}
  // A copy of its own.
  virtual Ptr<BR_BaseAction> clone() const;

  const Text& getName() const { return m_sName; }
  const Text& getShortName() const { return m_sShortName; }
  float getID() const { return fA_ID; }
  const Text& getRoleD_Name() const { return m_sRoleD_Name; }
  BR_BAType getBAType() const { return m_sType; }
  BR_BAType getType() const { return m_sType; }
  void setType(BR_BAType t) { m_sType = t; }
  int getLV() const { return uLV; }
  void setLV(int lv) { uLV = lv; }
  void setXinJing(int v) { uXinJing = v; }
  Colour getNameC() const { return m_oNameColor; }
  const List<int>& getLvExp() const { return m_uLvExp; }
  const Text& getTeamBuff() const { return m_sTeamBuff; }
  bool getIsTargetSameTeam() const { return isTargetSameTeam; }
  bool getIsUnControll() const { return is_un_controll; }
  bool getIsRevive() const { return is_revive; }
  void SetWH_Rate(float rate) { WH_Rate = rate; }
  void SetIdx(int idx) { m_uIdx = idx; }
  int GetIdx() const { return m_uIdx; }
  const List<Ref<BattleRoleData>>& getTargetD() const { return m_aryTargetD; }
  void setTargetD(const List<Ref<BattleRoleData>>& list) { m_aryTargetD = list; }
  const Ref<BattleRoleData>& getD() const { return m_oData; }
  virtual bool IsNG() const { return false; }

  // Rates at the action's level, and at the fighter's state of mind.
  float BodyAtk_BodyRate() const { return m_fBodyAtk_BodyRate * levelRate(); }
  float BodyAtk_MofaRate() const { return m_fBodyAtk_MofaRate * levelRate(); }
  float MofaAtk_BodyRate() const { return m_fMofaAtk_BodyRate * levelRate(); }
  float MofaAtk_MofaRate() const { return m_fMofaAtk_MofaRate * levelRate(); }
  float AddHp_BodyRate() const { return m_fAddHp_BodyRate * levelRate(); }
  float AddHp_MofaRate() const { return m_fAddHp_MofaRate * levelRate(); }
  float AddMp_MaxRate() const { return m_fAddMp_MaxRate; }
  int SubNG_LV() const { return m_uSubNG_LV; }
  float getTeamBuffQiangDu() const { return m_fBuffQiangDu * levelRate(); }
  float Buff_YunXuanRate() const;
  float AbsorbHPBodyRate() const;
  float AbsorbHPMofaRate() const;
  float AbsorbBodyMPRate() const;
  float AbsorbMPMofaRate() const;
  float getAbsorbHPBodyRate() const { return AbsorbHPBodyRate(); }
  float getAbsorbHPMofaRate() const { return AbsorbHPMofaRate(); }
  float getAbsorbBodyMPRate() const { return AbsorbBodyMPRate(); }
  float getAbsorbMPMofaRate() const { return AbsorbMPMofaRate(); }
  float getBodyFixAtkRate() const { return m_fBodyFixAtkRate * WH_Rate; }
  float getMofaFixAtkRate() const { return m_fMofaFixAtkRate * WH_Rate; }
  float getLV_Rate(bool isNG) const;
  // Healing and qi by the values of a fighter; of its own one when none is given.
  int getAddHP(const BattleRoleData* d) const;
  int getAddMP(const BattleRoleData* d) const;
  int getTargetNum() const { return isTargetSelf ? 1 : uTargetNum; }
  BR_WXType getWXType(int i) const;
  // Experience from a level to the next; −1 past the table.
  int getNextLvExp(int cur_lv) const;
  int getHard() const { return 0; }

  // The rows with what a level adds outside and inside a battle, ready to be shown for this
  // action's fighter; none when the art has no such row.
  Ptr<BR_BaseAction> getBR4PerLV() const;
  Ptr<BR_BaseAction> getBR4BattlePerLV() const;
  Ptr<BR_BaseAction> getBR4Gen(const Ptr<BR_BaseAction>& row) const;

  // Whether it may aim at a fallen ally in its fighter's battle.
  bool canRevive() const;
  // Whom the action can aim at now, without the fighter `c`.
  List<Ref<BattleRoleData>> getCanToBRD(Battles* mb, const BattleRoleC* c) const;
  // Chooses the targets at random: the player's choice `c` is always among them and last, the
  // preferred one `to_brd` too.
  virtual void updateTargetD(Battles* mb, const BattleRoleC* c, const Ref<BattleRoleData>& to_brd);
  // Targets by their fighter keys, for replays.
  void setTargetD_ByData(const List<Text>& keys);
  // Writes down the names of the fighter and his targets.
  void save();
  List<Text> getTargetD_Name() const;
  // Whether the fighter can do it now; `ret_d` gets the reason when not.
  bool BR_CanDoAction(BR_CanDoActionD* ret_d) const;
  // Pays its cost.
  void BR_ActionEnd();

  // What the action does to one fighter. A real hit (`isCheckBJ`) can be critical, and allies can
  // step in; an estimate knows neither. Nothing is applied yet.
  virtual Ptr<BattleOneResult> getEffectOneRole(BattleRoleData& br, bool isCheckBJ);
  // As an action of the defender: what is left of the damage. Inner powers absorb some.
  virtual int getFixBodyAtkValue(int v, BattleOneResult*, BattleRoleData&, BattleRoleData&,
                                 BR_BaseAction&) {
    return v;
  }
  virtual int getFixMofaAtkValue(int v, BattleOneResult*, BattleRoleData&, BattleRoleData&,
                                 BR_BaseAction&) {
    return v;
  }
  // The lines of its description.
  virtual List<Ptr<KeyValueO>> getAddValueS(bool isCheckTarget) const;

 protected:
  float levelRate() const { return getLV_Rate(false); }
  int stateOfMind() const;
  virtual void addBonusRows(List<Ptr<KeyValueO>>&) const {}
};
