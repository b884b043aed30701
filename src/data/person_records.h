#pragma once
#include "base/number.h"
#include "core/time_data.h"
#include "data/goods_info_data.h"
#include "data/learn_skill.h"

// The small records that a person consists of. They travel in the saved game and in the
// server's replies. World time counts 120 units a day, 43,200 a year.

// One martial art of a person.
struct PDWuGongData : Record {
  static constexpr int kHighestLevel = 999;  // far above the tables'; a file's levels are clamped

  PDWuGongData() = default;
  PDWuGongData(Text n, int lv, float id, int idx)
      : lsName(std::move(n)), lsLV(lv), idx(idx), id(id) {}

  // The name with level and experience: "长拳(3-120)".
  Text getWG_S() const { return format("{0}({1}-{2})", lsName, lsLV, exp); }

  Text lsName;
  int lsLV = 0;
  int idx = 0;  // the slot it is equipped in; −1 for none. 0 is left out of files.
  int exp = 0;
  float id = 0;  // number of the battle action; −1 when made from a text
  FIELDS(PDWuGongData, lsName, lsLV, idx, exp, id)
  FIELD_NOTES(PDWuGongData, {.name = "isEquip", .value = isEquip, .isBool = true})

 private:
  static double isEquip(const void* r) { return static_cast<const PDWuGongData*>(r)->idx != -1; }
};

// Reads an art as files name it: "长拳", or "长拳-3" for level 3. Logs and refuses a level that is
// no number.
bool readArtText(const Text& s, Text& name, int& lv);

// What a person wears in one place: it names an entry of the bag.
struct PDEquipData : Record {
  PDEquipData() = default;
  explicit PDEquipData(Text n) : lsName(std::move(n)) {}

  void setGID(Ptr<GoodsInfoData> g) { m_oGid = std::move(g); }
  // The attached item, or the entry of the person's bag; none when the bag lacks it.
  Ptr<GoodsInfoData> getGID(const Ptr<M_PData>& pd) const;
  // Its description.
  Ptr<explainsData> toED(const Ptr<M_PData>& pd) const;

  Text lsName;
  Ptr<GoodsInfoData> m_oGid;
  FIELDS(PDEquipData, lsName, m_oGid)
  FIELD_NOTES(PDEquipData, {"m_oGid", NotInJson})
};

struct PD_ChengHao_OneD : Record {
  PD_ChengHao_OneD() = default;
  PD_ChengHao_OneD(int start, int end, Text name) : startT(start), endT(end), n(std::move(name)) {}

  int startT = 0, endT = 0;
  Text n;
  FIELDS(PD_ChengHao_OneD, startT, endT, n)
};

// A person's titles: the one in use, and for how long he holds each.
struct PD_ChengHao_D : Record {
  Text m_sNow;
  Dic<Text, Ptr<PD_ChengHao_OneD>> m_oDic = New;
  FIELDS(PD_ChengHao_D, m_sNow, m_oDic)
};

// What the spirit pool holds of one element.
struct PD_LingChiOneD : Record {
  int getSum() const { return toInt(avg * volume); }
  int getAVG() const { return toInt(avg); }
  // What one use can draw at most.
  int getEffectNum() const { return avg < getSum() ? toInt(avg) : getSum(); }

  float avg = 0;     // worth of one unit
  float volume = 0;  // number of units
  FIELDS(PD_LingChiOneD, avg, volume)
  FIELD_NOTES(PD_LingChiOneD, {.name = "sum", .value = sum})

 private:
  static double sum(const void* r) { return static_cast<const PD_LingChiOneD*>(r)->getSum(); }
};

// The spirit pool, by element.
struct PD_LingChiD : Record {
  // The entry of an element, or an empty one that isn't kept.
  Ptr<PD_LingChiOneD> getD(const Text& s) const;
  // Pours in one unit of this worth.
  void AddD(const Text& n, int num);
  // Draws this worth; answers how much the pool gave.
  int SubD(const Text& n, int num);
  void RemoveD(const Text& n) { m_oDic.remove(n); }

  Dic<Text, Ptr<PD_LingChiOneD>> m_oDic = New;
  FIELDS(PD_LingChiD, m_oDic)
};

// Adventures: how often learning each technique has failed.
struct PD_QY_D : Record {
  int getGF_Fail_T(const Text& s) const { return learn_gf_fail_dic.get(s); }
  void addGF_Fail_T(const Text& s) { ++learn_gf_fail_dic.need(s); }

  Dic<Text, int> learn_gf_fail_dic = New;
  FIELDS(PD_QY_D, learn_gf_fail_dic)
};

// The five elements of a person.
struct PD_WH_D : Record {
  // A copy that shares both maps.
  Ptr<PD_WH_D> Clone() const { return make<PD_WH_D>(*this); }

  Dic<Text, int> m_oDic = New;     // levels
  Dic<Text, int> m_oZZ_Dic = New;  // aptitudes
  int m_oExp = 0;
  FIELDS(PD_WH_D, m_oDic, m_oZZ_Dic, m_oExp)
};

struct PD_TF_D : Record {
  Ptr<PD_TF_D> Clone() const;

  Text m_sTF_XG;  // character
  Text m_sTX;     // portrait
  Ptr<LearnSkill> learn_d = New;
  FIELDS(PD_TF_D, m_sTF_XG, m_sTX, learn_d)
};

// What a person is worth to his faction, and his lifespan.
struct PD_SL_D : Record {
  static int getYearT() { return kSecondsPerGameYear; }

  Ptr<PD_SL_D> Clone() const { return make<PD_SL_D>(*this); }
  // By name: "杂务", "灵石", "宗门", "天衍"; 0 for anything else.
  int getNum(const Text& k) const;
  // Full years since birth.
  int getAge(int worldT) const { return (worldT - birthT) / getYearT(); }
  // Years left to live, begun ones included.
  int getShouMing(int worldT) const;

  int za_wu = 0, zongmen = 0, ls = 0, research = 0;
  int shou_ming = 0;  // end of the lifespan in world time
  int birthT = 0;
  FIELDS(PD_SL_D, za_wu, zongmen, ls, research, shou_ming, birthT)
};

struct PD_ZM_SkillD : Record {
  Ptr<PD_ZM_SkillD> Clone() const;

  Dic<Text, Ptr<ZM_SkillC>> m_oDic = New;
  FIELDS(PD_ZM_SkillD, m_oDic)
};

// A person's standing in his sect.
struct PD_ZM_NPC_D : Record {
  Text zm_n;      // the sect; none for who has joined none
  int zm_gx = 0;  // contribution
  int zm_sw = 0;  // prestige
  FIELDS(PD_ZM_NPC_D, zm_n, zm_gx, zm_sw)
};

// Life skills: proficiency and aptitude in making pills and in refining.
struct LS_Data : Record {
  int ld_sld = 0, ld_zz = 0, lq_sld = 0, lq_zz = 0;
  FIELDS(LS_Data, ld_sld, ld_zz, lq_sld, lq_zz)
};

// Attribute points: where they were put, and how many were granted.
struct JD_Data : Record {
  // A copy that shares the map.
  Ptr<JD_Data> Clone() const { return make<JD_Data>(*this); }

  Dic<Text, int> m_oDicJD = New;
  int m_uPJ_Num = 0;
  FIELDS(JD_Data, m_oDicJD, m_uPJ_Num)
};
