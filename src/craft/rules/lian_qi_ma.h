#pragma once
#include "core/small_records.h"
#include "data/explains_data.h"

// How to refine one piece of equipment.
struct LianQiOne_D : Record {
  // Reads the ranges of the attributes.
  void init();
  // The recipe as a catalogue entry that shares its lists; with `is_Add_Sell` it takes the
  // pawnshop's price from the catalogue.
  Ptr<explainsData> toED(bool is_Add_Sell) const;

  Text name, id, explan, type, showColor;
  int JJ_Idx = 0;   // realm tier of the piece
  List<Text> AddK;  // its attributes …
  List<Text> AddV;  // … each with a range, "3~8"
  List<Text> MatK;  // materials
  List<double> MatV;
  List<Text> QH_K;  // materials of enhancing it
  List<double> QH_V;
  List<int> bigJJ, b_rate;
  List<Text> b_num;
  Text skill_k;  // skill, level, proficiency and realm that it asks for
  int skill_v = 0;
  int lqf_lv = 0;
  int ShuLian = 0;
  int JJ = 0;
  List<Ptr<MinMaxD>> AddMMD;
  FIELDS(LianQiOne_D, name, id, explan, type, showColor, JJ_Idx, AddK, AddV, MatK, MatV, QH_K, QH_V,
         bigJJ, b_rate, b_num, skill_k, skill_v, lqf_lv, ShuLian, JJ, AddMMD)
  FIELD_NOTES(LianQiOne_D, {"AddMMD", NotInJson})
};

struct LianQi_D : Record {
  Dic<Text, Ptr<LianQiOne_D>> data = New;
  Dic<Text, Ptr<LianQiOne_D>> name_data = New;
  FIELDS(LianQi_D, data, name_data)
};

// What the id of a refined piece says; the bag keeps it as JSON text, as the server gave it.
struct LianQiID : Record {
  // The realm that its recipe asks for.
  int getJJ() const;

  int lq_id = 0, pd_id = 0, num = 0, s_e = 0;
  Text lq_type;
  FIELDS(LianQiID, lq_id, pd_id, num, s_e, lq_type)
};

struct LianQiFuID : Record {
  int quality = 0, lv = 0, pd_id = 0, num = 0, s_e = 0;
  FIELDS(LianQiFuID, quality, lv, pd_id, num, s_e)
};

// The recipes of refining.
class LianQi_Ma : public Counted {
 public:
  static Ptr<LianQi_Ma> m_sLianQi_Ma;
  static const Ptr<LianQi_Ma>& GI() { return m_sLianQi_Ma; }
  // Reads the recipes, enters them in the catalogue and lets that complete its indexes.
  void OnStart();
  const Dic<Text, Ptr<LianQiOne_D>>& getD() const { return m_oData->data; }
  // The recipe of that name, or none.
  Ptr<LianQiOne_D> getDByName(const Text& n) const { return m_oData->name_data.get(n); }
  // The recipe behind the id of a crafted piece or charm, or none.
  Ptr<LianQiOne_D> getByGI_ID(const Text& id, const Text& gi_type) const;
  Ptr<LianQiOne_D> getByLQF_GI_ID(const Text& id) const;
  // The recipes of one realm tier.
  List<Ptr<LianQiOne_D>> getListD4Idx(int jjidx) const;

  Ptr<LianQi_D> m_oData = New;
};
