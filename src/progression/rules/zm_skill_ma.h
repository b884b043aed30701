#pragma once
#include "data/explains_data.h"

class BattleRoleData;
class M_PData;

// A skill that the hall of a sect teaches. Its levels fall into bands, one for each sect level.
struct ZM_SkillOneD : Record {
  int getIdx(int lv) const;   // the band of a level
  int getHard(int lv) const;  // the difficulty at a level
  // The cap of the band that a sect level opens; a level outside the list takes the nearest band.
  int getMaxLV(int lv) const;
  // Progress that leads past a level.
  int getMaxExp(int lv) const { return getHard(lv) * (lv * 10 + 10); }
  // "35/120", or that the level is the last one of band `bc_lv`.
  Text getMaxExpString(int lv, int propress, int bc_lv) const;
  Text getMaxString(int lv, int bc_lv) const { return toText(lv) + "/" + getMaxLV(bc_lv); }
  void setMaxLV(int v);
  Ptr<ZM_SkillOneD> Clone() const;

  Text name, id, explain;
  Text type;    // "生活", "战斗", "修炼", or the kind of an art
  Text xl_key;  // what a skill of cultivation raises
  List<int> max_lv = New, jj_idx = New;
  List<int> hard;
  bool is_zm_sp = false;  // learning it takes fragments
  float xdl_rate = 0;
  float xl_add = 0;  // factor for each level
  FIELDS(ZM_SkillOneD, name, id, explain, type, xl_key, max_lv, jj_idx, hard, is_zm_sp, xdl_rate,
         xl_add)
};

struct ZM_SkillD : Record {
  Dic<Text, Ptr<ZM_SkillOneD>> data = New;
  FIELDS(ZM_SkillD, data)
  Dic<Text, Ptr<ZM_SkillOneD>> name_data = New;
  Dic<Text, List<Ptr<ZM_SkillOneD>>> type_data = New;
};

// The skills that sects teach: those of the table, and one for each greater art.
class ZM_Skill_Ma : public Counted {
 public:
  static Ptr<ZM_Skill_Ma> m_sZM_Skill_Ma;
  static const Ptr<ZM_Skill_Ma>& GI() { return m_sZM_Skill_Ma; }
  // Reads the table and makes this the one instance; the first one stays.
  void OnStart();
  // Adds the arts, when catalogue and arts are ready.
  void GameInitEnd();
  // The skill of that name, or none.
  Ptr<ZM_SkillOneD> getDByName(const Text& n) const { return m_oData->name_data.get(n); }
  const Dic<Text, Ptr<ZM_SkillOneD>>& getD() const { return m_oData->data; }
  // The skills of a type, of one grade ("所有" for any) and one realm (−1 for any).
  List<Ptr<ZM_SkillOneD>> getListType(const Text& s, const Text& wg_deng_jie, int idx) const;
  // The catalogue's arts, kind by kind, each by realm.
  List<Ptr<explainsData>> getWuGongList() const;
  // Lets a person's skills of cultivation work on his fighter.
  static void fixBattleSkill(BattleRoleData& d, const M_PData& pd);

  Ptr<ZM_SkillD> m_oData = New;
};
