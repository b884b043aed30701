#pragma once
// The cave abode and its legion. Times are server time stamps.

#include "base/fields.h"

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

// The abode.
struct DB_Free4MapRes : Record {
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
  double avg = 0;  // their average progress
  int num = 0;
  FIELDS(Sum_AVG_D, avg, num)
};

// The disciples of one sub-realm.
struct MapSL_JunTuanOne : Sum_AVG_D {
  int idx = 0;
  FIELDS_OF(MapSL_JunTuanOne, Sum_AVG_D, idx)
};

// The legion.
struct MapSL_JunTuan : Record {
  Dic<Text, Ptr<MapSL_JunTuanOne>> dicJunTuan = New;  // by sub-realm index
  int flushFirstT = 0;                                // the day's first use in a fight
  int flushExpT = 0;
  bool isJoinBattle = false;
  bool isUnAutoFlush = false;  // training is paused
  FIELDS(MapSL_JunTuan, dicJunTuan, flushFirstT, flushExpT, isJoinBattle, isUnAutoFlush)
};

// The legion's losses in a fight.
struct Sub4ZhanShunRC : Record {
  Dic<Text, int> dic_sub;  // by sub-realm index
  int type = 0;            // 1: the day's first use, which is free
  FIELDS(Sub4ZhanShunRC, dic_sub, type)
};
