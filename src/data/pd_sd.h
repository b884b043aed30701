#pragma once
#include "data/m_pdata.h"

// A saved person's relation to the player.
ENUM(PD_SD_E, PD_DW, PD_Wife, PD_Son, PD_SL)

// The saved form of a person other than the player: a companion, a wife, a child or a member of
// the faction, whose growth outlives his living record.
struct PD_SD : Record {
  // The saved form of a living person.
  static Ptr<PD_SD> CreatePD_MPD(const Ptr<M_PData>& d);
  // A new living person; `player` lends him his realm and his skills of cultivation.
  Ptr<M_PData> toPD(const Ptr<M_PData>& player = {}) const;

  // Writes down an art as the one of its kind ("武技", "法术", "内功", "心法").
  void setWG(const Text& type, int lv, const Text& n);
  // Reads the four arts into `m_dicWG`; a kind that is there stays.
  void initWG();
  void addWG(const Text& type, const Text& n);
  // The text of an art in one of its places: "长拳", or "长拳-3".
  static Text textOfWG(const Text& n, int lv) { return lv == 1 ? n : n + "-" + lv; }
  // An art from its text; none when the level is no number.
  static Ptr<PDWuGongData> getWG_Name(const Text& s);
  // What the person wears; the items also go into the bag of `pd`.
  Dic<Text, Ptr<PDEquipData>> getED(const Ptr<M_PData>& pd) const;
  // Age in the year `nowY`, when the world began at `startT`.
  int getNowAge(int startT, int nowY) const;

  double m_body = 0, m_uXiuZhen = 0;  // experience on the two tracks
  int b_zz = 0, x_zz = 0;             // aptitudes on them
  int ld_zz = 0, lq_zz = 0;           // aptitudes for pills and refining
  bool isChengNian = false;           // grown up
  bool isFemale = false;
  PD_SD_E e = PD_SD_E::PD_DW, preE = PD_SD_E::PD_DW;
  int m = 0;                // charm
  Text wg1, wg2, ng1, ng2;  // arts as "name" or "name-level"
  Ptr<JD_Data> m_oJD = New;
  Ptr<PD_WH_D> m_oWH_D = New;
  Ptr<PD_TF_D> m_oTF_D = New;
  Ptr<PD_SL_D> m_o_SL_D = New;
  Ptr<PD_QY_D> m_o_QY_D = New;
  Text n;  // full name
  Text dad, mom;
  Text borthN;                                     // name given at birth
  Text sl_building;                                // the faction's building he works in
  int HuaiYunT = 0;                                // time of pregnancy; 0: none
  int BirthT = 0;                                  // world time
  int a = 0;                                       // a child's request
  int nowSD_HP = -1, nowSD_MP = -1;                // −1: not recorded
  Dic<Text, Ptr<PDWuGongData>> m_dicWG = New;      // one art for each kind
  Dic<Text, Ptr<PDWuGongData>> m_dicNameWG = New;  // all arts by name
  Dic<Text, Ptr<GoodsInfoData>> m_dicGoods = New;  // worn items by place

  FIELDS(PD_SD, m_body, m_uXiuZhen, b_zz, x_zz, ld_zz, lq_zz, isChengNian, isFemale, e, preE, m,
         wg1, wg2, ng1, ng2, m_oJD, m_oWH_D, m_oTF_D, m_o_SL_D, m_o_QY_D, n, dad, mom, borthN,
         sl_building, HuaiYunT, BirthT, a, nowSD_HP, nowSD_MP, m_dicWG, m_dicNameWG, m_dicGoods)

 private:
  void giveArts(const Ptr<M_PData>& pd) const;
};

// A companion's new experience, and how much of it is gained.
struct PD_SD_B_One : Record {
  PD_SD_B_One() = default;
  PD_SD_B_One(Text n, double b, double x, double add_b, double add_x)
      : n(std::move(n)), b(b), x(x), add_b(add_b), add_x(add_x) {}

  Text n;
  double b = 0, x = 0, add_b = 0, add_x = 0;
  FIELDS(PD_SD_B_One, n, b, x, add_b, add_x)
};
