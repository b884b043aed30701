#pragma once
// The tables of the cave abode: buildings, upkeep and research.
#include "faction/rules/abode_records.h"

struct ExplorePosC_D;

// One kind of building. The lists `add_…` run in parallel; `ka_s` is the player's kind of card.
struct GenerateMapOne : Record {
  // Logs lists that don't fit together.
  void init() const;

  bool isCap(int idx) const { return add_type.get(idx) == "上限"; }
  // The hourly amount, or the cap, of position `idx`. A building that is short of workers runs at a
  // fraction of its level.
  double getAddV(double lv, int idx, const Text& ka_s, const MapAddResFix& fix) const;
  // What each level adds to it.
  double getLV_AddV(int idx, const Text& ka_s, const MapAddResFix& fix) const;
  // Both as the windows show them, a line for each resource.
  Text yieldLines(const Text& ka_s, const MapAddResFix& fix) const;

  bool isMax(int lv) const { return lv > up_list_v1.count(); }
  // Of the upgrade from level `lv`: its cost in the key `idx` of `up_k`; all costs by key; how long
  // it takes.
  double getUpV(int lv, int idx) const { return (idx == 0 ? up_list_v1 : up_list_v2)[lv - 1]; }
  Dic<Text, double> upgradeCosts(int lv) const;
  int upgradeSeconds(int lv) const { return lv < 1 ? 0 : up_time.get(lv - 1) * 3600; }
  // What is left of a building's running upgrade at a time.
  int secondsLeft(const MapResBuilding& building, int time) const;

  Text id, tag, name, explain, icon;
  Text effect_pd_skill;          // the skill of a posted person that counts here
  List<Text> add_k, add_type;    // what it gives; "上限" marks a cap
  List<double> add_v, add_lv_v;  // at level 1; more for each further level
  List<Text> up_k;               // what an upgrade costs: at most two keys
  List<double> up_list_v1, up_list_v2;
  List<int> up_time;                // hours
  double yk_rate = 0, nk_rate = 0;  // factors of the month card and the year card; 0: none
  bool is_fei_pei = false;          // needs workers (分配)
  bool is_up = false;               // can be upgraded
  FIELDS(GenerateMapOne, id, tag, name, explain, icon, effect_pd_skill, add_k, add_type, add_v,
         add_lv_v, up_k, up_list_v1, up_list_v2, up_time, yk_rate, nk_rate, is_fei_pei, is_up)

 private:
  double withBonuses(double base, int idx, const Text& ka_s, const MapAddResFix& fix) const;
};

struct GenerateMapD : Record {
  Dic<Text, Ptr<GenerateMapOne>> data = New;
  FIELDS(GenerateMapD, data)
  Dic<Text, Ptr<GenerateMapOne>> name_data = New;  // by tag
};

// The table of buildings.
class GenerateMap {
 public:
  static GenerateMap& GI();
  // Reads the table, once.
  void Init();

  Ptr<GenerateMapOne> getD(const Text& n) const { return m_oData->name_data.get(n); }
  // The kinds that can be upgraded, and those that need workers, in the table's order.
  List<Ptr<GenerateMapOne>> getUpList() const;
  List<Ptr<GenerateMapOne>> getFeiPeiList() const;
  // What a building of level 1 yields of a resource in an hour.
  double getOneHourAdd(const Text& n) const;

  // Puts a fixed entry on a generated map.
  static void AddToExp_D(const Text& id, const Text& n, ExplorePosC_D& exp_d, int x, int y);

  Ptr<GenerateMapD> m_oData = New;
};

// What one consumer uses up in an hour.
struct SLM_CostOne : Record {
  void init() const;

  Text id, name;
  List<Text> sub_k;
  List<double> sub_v;
  FIELDS(SLM_CostOne, id, name, sub_k, sub_v)
};

struct SLM_CostD : Record {
  Dic<Text, Ptr<SLM_CostOne>> data = New;
  FIELDS(SLM_CostD, data)
  Dic<Text, Ptr<SLM_CostOne>> name_data = New;
};

// The table of upkeep.
class SLM_Cost {
 public:
  static SLM_Cost& GI();
  void Init();

  Ptr<SLM_CostD> m_oData = New;
};

struct SLM_ResearchOne : Record {
  static constexpr int kFlat = 0, kPercent = 1;

  void init();
  // What a level gives, a line for each resource.
  Text getShowS() const;

  Text id, name, explain;
  Text type;         // its group
  List<int> need_v;  // 天衍值 for each level
  List<Text> add_k_per_lv;
  List<int> add_v_per_lv, add_type_per_lv;
  FIELDS(SLM_ResearchOne, id, name, explain, type, need_v, add_k_per_lv, add_v_per_lv,
         add_type_per_lv)
};

struct SLM_ResearchD : Record {
  Dic<Text, Ptr<SLM_ResearchOne>> data = New;
  FIELDS(SLM_ResearchD, data)
  Dic<Text, Ptr<SLM_ResearchOne>> name_data = New;
  Dic<Text, List<Ptr<SLM_ResearchOne>>> type_list_data = New;
};

// The table of research.
class SLM_Research {
 public:
  static SLM_Research& GI();
  void Init();

  Ptr<SLM_ResearchOne> getD(const Text& n) const { return m_oData->name_data.get(n); }
  const Dic<Text, List<Ptr<SLM_ResearchOne>>>& getTypeList() const {
    return m_oData->type_list_data;
  }

  Ptr<SLM_ResearchD> m_oData = New;
};
