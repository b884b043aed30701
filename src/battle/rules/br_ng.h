#pragma once
#include "battle/rules/br_base_action.h"

// One change of damage by the five elements, in percent.
struct BR_NG_WH_FixOne : Record {
  BR_WXType wx = BR_WXType::金;
  int rate = 0;
  BR_NG_WH_FixOne() = default;
  BR_NG_WH_FixOne(BR_WXType element, int percent) : wx(element), rate(percent) {}
  FIELDS(BR_NG_WH_FixOne, wx, rate)
};

// A pair of elements and its weight.
struct WX_CalClass {
  BR_WXType atk, def;
  float rate;
  bool operator==(const WX_CalClass&) const = default;
};

// An inner power: strengthens its owner, and absorbs part of every hit for qi.
class BR_NG : public BR_BaseAction {
 public:
  BR_NG();
  FIELDS_OF(BR_NG, BR_BaseAction)

  Ptr<BattleRoleData> m_oAddBRD;       // what it gives at level 1; can be none
  Ptr<BattleRoleData> m_oAddPerLVBRD;  // and for each battle level
  Ptr<BattleRoleData> m_oAddSumLVBRD;  // the latter times the battle level
  bool m_bIsZhuNG = false;             // the main power
  int m_uBattleRunLV = 0;              // 0 to 9

  Ptr<BR_BaseAction> clone() const override;
  bool IsNG() const override { return true; }
  void setAddBRD(const Ptr<BattleRoleData>& brd);
  void setAddLVBRD(const Ptr<BattleRoleData>& brd) { m_oAddSumLVBRD = brd; }
  const Ptr<BattleRoleData>& getAddLV_BRD() const { return m_oAddSumLVBRD; }
  int getNG_LV() const { return m_uBattleRunLV; }
  void setIsZhuNG(bool b) { m_bIsZhuNG = b; }
  bool getIsZhuNG() const { return m_bIsZhuNG; }
  // What it gives at its level; none when it gives nothing.
  Ptr<BattleRoleData> getAddBRD() const;

  void add_NG_LV();
  void sub_NG_LV(int v);
  void flushNGByLV();

  int getFixBodyAtkValue(int v, BattleOneResult* result, BattleRoleData& atk, BattleRoleData& def,
                         BR_BaseAction& atkAction) override;
  int getFixMofaAtkValue(int v, BattleOneResult* result, BattleRoleData& atk, BattleRoleData& def,
                         BR_BaseAction& atkAction) override;

  // The five elements, in the online world only: `v` after the attacking action's element met
  // that of the power `ng`. The changes are added to `listFix`.
  static int fixWuHang(int v, BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& atkAction,
                       BR_NG& ng, List<Ptr<BR_NG_WH_FixOne>>& listFix);
  // The changes that all inner powers of the defender would make to this action.
  static List<Ptr<BR_NG_WH_FixOne>> fixesAgainst(BattleRoleData& atk, BattleRoleData& def,
                                                 BR_BaseAction& atkAction);
  // The elements that an element is made of.
  static List<WX_CalClass> getListOne(BR_WXType e);
  static List<WX_CalClass> getList(BR_WXType a, BR_WXType d);

 protected:
  void addBonusRows(List<Ptr<KeyValueO>>& rows) const override;

 private:
  int absorb(int v, float perQi, RE_Type kind, BattleOneResult* result, BattleRoleData& atk,
             BattleRoleData& def, BR_BaseAction& atkAction);
};
