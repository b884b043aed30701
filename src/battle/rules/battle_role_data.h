#pragma once
#include "battle/rules/br_ng.h"
#include "data/person_records.h"

class BattleRoleC;
class BattleRoleData_A;
struct BR_TeamBuff;
class M_PData;

// What one item or set adds to a fighter, for views.
struct roleEquipEffectOne : Record {
  Text key;
  int value = 0;
  roleEquipEffectOne() = default;
  roleEquipEffectOne(Text k, int v) : key(std::move(k)), value(v) {}
  FIELDS(roleEquipEffectOne, key, value)
};
struct roleEquipEffect : Record {
  List<Ptr<roleEquipEffectOne>> listREEO = New;
  FIELDS(roleEquipEffect, listREEO)
};

// One fighter: his strength, his place in a battle and what he can do. Made from a person
// (Calculate::getBRD_ByPData) or read from a battle record. Bonuses of inner powers are such
// records too. Rates are whole percent.
class BattleRoleData : public Record {
 public:
  int hp = 0;
  int body_atk = 0, body_def = 0;
  int mofa_atk = 0, mofa_def = 0;
  int max_hp = 0, mp = 0, max_mp = 0;
  int ShenShiQD = 0, ShenShiQD_FY = 0;  // strength of the soul: attack and defence
  int jj_Base = 0;                      // realm value, for the combat power
  float fActionV = 0;                   // the gauge; he acts at 1
  Ptr<PD_WH_D> m_oPD_WH = New;          // his mastery of the five elements
  Text name;
  int m_uIdx = 0;  // his slot, 0 at the top
  bool m_bIsLeft = false;
  float m_fSpeed = 0;
  int m_uID = 0;
  int m_uXinJing = 0;                                // state of mind
  int per_hp_add = 0, per_mp_add = 0;                // regained with each own action
  int m_uBaoJiRate = 0, m_uMoFaBaoJiRate = 0;        // chance of a critical blow, spell
  int m_uBaoJiAddRate = 0, m_uMofaBaoJiAddRate = 0;  // and its extra damage
  int m_uBodyLianJiRate = 0, m_oMoFaLianJiRate = 0;  // chance of a second hit
  int m_uBodyAtk_PenetrateRate = 0, m_uMofaAtk_PenetrateRate = 0;
  int m_uWuJi_ThroughRate = 0;  // keeps allies from protecting his target
  int m_uProtectRate = 0;       // chance to protect an ally
  bool m_bIsPlayerC = false;    // waits for the player's choice
  bool m_bIsLogic = false;      // has had his first tick
  Text m_sNickName;
  Dic<Text, Ptr<roleEquipEffect>> m_dicREE;
  Dic<Text, Ptr<PDWuGongData>> m_dicPD_WG = New;
  Dic<Text, Ptr<PDWuGongData>> m_dicPD_NG = New;
  Dic<Text, Ptr<LearnSkillOneD>> m_oTF_Dic = New;
  List<Text> m_oAI_List = New;  // arts used since his priorities began anew
  FIELDS(BattleRoleData, hp, body_atk, body_def, mofa_atk, mofa_def, max_hp, mp, max_mp, ShenShiQD,
         ShenShiQD_FY, jj_Base, fActionV, m_oPD_WH, name, m_uIdx, m_bIsLeft, m_fSpeed, m_uID,
         m_uXinJing, per_hp_add, per_mp_add, m_uBaoJiRate, m_uMoFaBaoJiRate, m_uBaoJiAddRate,
         m_uMofaBaoJiAddRate, m_uBodyLianJiRate, m_oMoFaLianJiRate, m_uBodyAtk_PenetrateRate,
         m_uMofaAtk_PenetrateRate, m_uWuJi_ThroughRate, m_uProtectRate, m_bIsPlayerC, m_bIsLogic,
         m_sNickName, m_dicREE, m_dicPD_WG, m_dicPD_NG, m_oTF_Dic, m_oAI_List)

  // Only in memory.
  Ref<BattleRoleC> m_oBRC;        // who drives him in a battle
  Ptr<BattleRoleData_A> m_oBRDA;  // what he can do
  bool isDead = false;
  int uFT = 0;  // combat power; 0 when not yet computed

  // The fighter's key, unique in his battle: name, side and slot ("秦天_l_0").
  Text getD_Name() const;
  // The name to show.
  Text getNickName() const;
  int getFT();
  void setFT(int v) { uFT = v; }
  int getSpeed4Show() const;
  bool getIsDead() const { return hp == 0 || isDead; }
  int GetWH(const Text& element) const;
  Ptr<LearnSkillOneD> getTF4Name(const Text& n) const;
  // The shield of his side; none outside a battle.
  Ptr<BR_TeamBuff> getTeamBuff() const;

  // Health and qi of a battle change through these two: kept in bounds, carried back to the
  // person, shown; a fighter without health dies.
  void SetHP(int value);
  void SetMP(int value);
  void setIsDead(bool b);

  void setBRDSpeed(float f);
  // Adds the bonus of an inner power.
  void addBRD(const Ptr<BattleRoleData>& to);
  // A new record with another one's values times `rate`.
  static Ptr<BattleRoleData> op_Multiply(const BattleRoleData& from, float rate);
  // Takes over the values that buffs change.
  BattleRoleData& copyFrom(const BattleRoleData& from);
  void Clear();

  void setWG(const M_PData& data);
  // Makes what he can do.
  void init();
  Ptr<BattleRoleData> clone() const;
  Ptr<BattleRoleData> DeepClone() const;
  void load(const BattleRoleData& data);
  void flushUI() { SetHP(hp); }
  void save();
  void updataNewAction();
  void onBR_Dead(BattleRoleData& e);

  const Text& GetName() const { return name; }
  void SetName(const Text& n) { name = n; }
  int GetHP() const { return hp; }
  int GetMP() const { return mp; }
  int GetMax_HP() const { return max_hp; }
  void SetMax_HP(int v) { max_hp = v; }
  int GetMax_MP() const { return max_mp; }
  void SetMax_MP(int v) { max_mp = v; }
  int GetAtk() const { return body_atk; }
  void SetAtk(int v) { body_atk = v; }
  int GetDef() const { return body_def; }
  void SetDef(int v) { body_def = v; }
  bool GetIsLeft() const { return m_bIsLeft; }
  void SetIsLeft(bool b) { m_bIsLeft = b; }
  int GetIdx() const { return m_uIdx; }
  void SetIdx(int i) { m_uIdx = i; }
  float GetSpeed() const { return m_fSpeed; }
  bool getIsPlayerC() const { return m_bIsPlayerC; }
  void setIsPlayerC(bool b) { m_bIsPlayerC = b; }
  const Ref<BattleRoleC>& getC() const { return m_oBRC; }
  void setC(const Ref<BattleRoleC>& c) { m_oBRC = c; }
  const Ptr<BattleRoleData_A>& getAction() const { return m_oBRDA; }
  int getProtectRate() const { return m_uProtectRate; }
  void setProtectRate(int v) { m_uProtectRate = v; }
  int getBaoJiRate() const { return m_uBaoJiRate; }
  void setBaoJiRate(int v) { m_uBaoJiRate = v; }
  int getMoFaBaoJi() const { return m_uMoFaBaoJiRate; }
  void setMoFaBaoJiRate(int v) { m_uMoFaBaoJiRate = v; }
};
