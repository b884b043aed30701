#pragma once
// The cave abode and its legion. Times are server time stamps.

#include "base/fields.h"

class BattleRoleData;
struct PD_SL_D;

// One building.
struct MapResBuilding : Record {
  int lv = 0;
  int buildT = 0;  // when construction began; 0 once built
  int upT = 0;     // when the running upgrade began; 0: none
  Text name;       // the building's tag
  int x = 0, y = 0;
  FIELDS(MapResBuilding, lv, buildT, upT, name, x, y)
};

// A person posted to a building.
struct DB_Free4PD : Record {
  Text pd_name;
  int add_v = 0;  // his value of the skill that the building uses
  FIELDS(DB_Free4PD, pd_name, add_v)
};

// What a person would give a building: the skill that it uses, and his value of it.
struct PD_EffectD {
  Text n = "";
  int addV = 0;
};

// The bonus on one resource: (amount + add_num) × (1 + add_rate / 100).
struct MapAddResFixOne {
  Text n;
  int add_rate = 0, add_num = 0;
};

// The bonuses of an abode, by resource.
struct MapAddResFix {
  void AddRateOrNum(const Text& key, int add_num, int add_rate);
  // Adds what a research gives at a level.
  void AddOne(const Text& name, int lv);

  Dic<Text, MapAddResFixOne> dic = New;
};

// The abode. `ka_s` is the player's kind of card: "月卡", "年卡" or "无月卡".
struct DB_Free4MapRes : Record {
  static constexpr int pd_rate = 3;  // points of a skill for one percent

  // The bonuses from posted persons and research.
  MapAddResFix getAddResFix() const;
  static PD_EffectD getPD_EffectV(const Text& build, const PD_SL_D& skills);
  static int getAddResFix4PD_One(int v) { return v / pd_rate; }

  // The lowest building of a kind that is below the last level, and the one being upgraded; none
  // when there is none.
  Ptr<MapResBuilding> getMinBuiding(const Text& tag) const;
  Ptr<MapResBuilding> getUpIngBuiding(const Text& tag) const;
  int getBuildingSumLV(const Text& tag) const;
  // A cap, such as "人口上限".
  int getMax4Buiding(const Text& key, const Text& ka_s, const MapAddResFix& fix) const;

  // People at work in a kind of building; in all; those without work (空闲).
  int getPopNum(const Text& tag) const { return dic_pop.get(tag); }
  int getSumPop() const;
  int getKongXian() const;

  // Whether the abode stores this resource. Spirit stones go to the player's bag instead.
  static bool isStock(const Text& k);
  double GetOne4ResD(const Text& k) const { return isStock(k) ? dic_res.get(k) : 0; }
  // Changes a stock. Returns -1 when it stops at 0, 1 when it stops at its entry of `caps`, else 0.
  int AddOne4ResD(const Text& k, double d, const Dic<Text, int>& caps = {});
  int GetOne4FlushT(const Text& k) const { return dic_flushT.get(k); }
  void SetOne4FlushT(const Text& k, int t) { dic_flushT.set(k, t); }

  Dic<Text, Ptr<MapResBuilding>> dic_building = New;   // by cell key
  Dic<Text, int> dic_pop = New;                        // people at work, by building tag
  Dic<Text, double> dic_res = New;                     // stocks
  Dic<Text, int> dic_flushT = New;                     // the last settlement of each clock
  Dic<Text, int> dic_research = New;                   // levels reached
  Dic<Text, Dic<Text, Ptr<DB_Free4PD>>> dic_pd = New;  // by building tag, then person
  FIELDS(DB_Free4MapRes, dic_building, dic_pop, dic_res, dic_flushT, dic_research, dic_pd)
};

// The spirit array (聚灵阵).
struct DB_JLZ_D : Record {
  int jlz_lv = 0;
  int flushT = 0;     // its last settlement
  double now_ls = 0;  // spirit stones held
  FIELDS(DB_JLZ_D, jlz_lv, flushT, now_ls)
};

// One change of one resource.
struct MapAddRes : Record {
  Text k;        // the resource
  double v = 0;  // below 0: used up
  Text from;
  FIELDS(MapAddRes, k, v, from)
};

// A group of equal members.
struct Sum_AVG_D : Record {
  double getSum() const { return avg * num; }
  // Merges another group into this one.
  void Add(double addedAvg, int addedNum);
  // Returns whether nobody is left.
  bool Sub(int n);

  double avg = 0;  // their average progress
  int num = 0;
  FIELDS(Sum_AVG_D, avg, num)
};

// The disciples of one sub-realm.
struct MapSL_JunTuanOne : Sum_AVG_D {
  int idx = 0;
  FIELDS_OF(MapSL_JunTuanOne, Sum_AVG_D, idx)
};

// The legion's losses in a fight.
struct Sub4ZhanShunRC : Record {
  Dic<Text, int> dic_sub;  // by sub-realm index
  int type = 0;            // 1: the day's first use, which is free
  FIELDS(Sub4ZhanShunRC, dic_sub, type)
};

// The legion: the abode's disciples.
struct MapSL_JunTuan : Record {
  static constexpr float per_idx_cost_ls_rate = 0.33f;      // stones a day, by disciple and index
  static constexpr float per_idx_battle_lq_rate = 0.0005f;  // share of the player's strength
  static constexpr float jj_add_exp_rate = 0.33f;           // share of the player's pace
  static constexpr int kMostAtOnce = 99;                    // recruited or dismissed

  int getSumNum() const;
  double getSum() const;
  double getSumAvg() const;
  // Head counts by major realm; the groups of one major realm.
  Dic<Text, int> getBigJJ_Num() const;
  List<Ptr<MapSL_JunTuanOne>> getList4JJ(int jj_idx) const;
  double getSumCostLs4Hour() const;
  // The aura (战斗灵气) for a player of the strength `getBRD_HP`.
  int getBattleLQ(int sumHP) const;
  static int getBRD_HP(const BattleRoleData& v);
  // How many people may still be recruited; may be below 0.
  static int getCanZhaoShouNum(const DB_Free4MapRes& res, const Text& ka_s,
                               const MapSL_JunTuan& jt);

  // Adds disciples to the group that their progress belongs to.
  void AddGroup(double avg, int num);
  // Removes disciples of a group, and the group with its last one.
  void SubGroup(int idx, int num);
  // Changes everybody's progress and regroups. Nobody gains beyond `most` or falls below 0.
  void AddExp(double exp, double most);
  // Whether the aura has not been used today.
  bool isFlushFirstT() const;
  // Draws and removes the dead of a fight that has used up `zs` percent of the aura (战损).
  Ptr<Sub4ZhanShunRC> Sub4ZhanShun(int zs);

  Dic<Text, Ptr<MapSL_JunTuanOne>> dicJunTuan = New;  // by sub-realm index
  int flushFirstT = 0;                                // the day's first use in a fight
  int flushExpT = 0;
  bool isJoinBattle = false;
  bool isUnAutoFlush = false;  // training is paused
  FIELDS(MapSL_JunTuan, dicJunTuan, flushFirstT, flushExpT, isJoinBattle, isUnAutoFlush)
};
