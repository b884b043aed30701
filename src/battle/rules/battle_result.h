#pragma once
#include "battle/rules/battle_kinds.h"

// One effect of a hit.
struct roleEffect : Record {
  RE_Type key = RE_Type::hp_sub_mofa;
  int value = 0;
  Text tag;
  roleEffect() = default;
  roleEffect(RE_Type k, int v, Text t) : key(k), value(v), tag(std::move(t)) {}
  FIELDS(roleEffect, key, value, tag)
};

using EffectMap = Dic<RE_Type, List<Ptr<roleEffect>>>;

// A state that chance gave a fighter in a hit; only records of the server bring any.
struct BattleOneRandState : Record {
  Text name, type, to_pd;
  FIELDS(BattleOneRandState, name, type, to_pd)
};

// What one action does to one fighter.
struct BattleOneResult : Record {
  EffectMap m_dicResult = New;
  Dic<Text, EffectMap> m_dic_protect = New;  // by fighter key: what allies took in his place
  Dic<Text, Dic<Text, Ptr<BattleOneRandState>>> m_dic_Rand_state = New;
  Text sAtkRole, sDefRole;
  bool isCheckWH = false;  // the five elements count
  int a_times = 0;         // hits of a combo
  // The sum of one kind.
  int sum(RE_Type key) const;
  FIELDS(BattleOneResult, m_dicResult, m_dic_protect, m_dic_Rand_state, sAtkRole, sDefRole,
         isCheckWH, a_times)
};

// One action of a battle: a result for each target.
struct BattleResult : Record {
  List<Ptr<BattleOneResult>> aryBOR = New;
  int brStep = -1;
  FIELDS(BattleResult, aryBOR, brStep)
};

// One battle in a person's day log.
struct BattleResultData : Record {
  Text _placeName;
  bool _isWin = false;
  Text _paName, _otherLeaderPD;
  FIELDS(BattleResultData, _placeName, _isWin, _paName, _otherLeaderPD)
};

// A stored battle in the online lists.
struct BattleRecC : Record {
  int l_id = 0, r_id = 0, l_ft = 0, r_ft = 0;
  Text l_name, r_name, l_zm_name, r_zm_name;
  int save_id = 0, save_idx = 0;
  bool l_win = false;
  Ptr<BattleRecC> clone() const { return make<BattleRecC>(*this); }
  FIELDS(BattleRecC, l_id, r_id, l_ft, r_ft, l_name, r_name, l_zm_name, r_zm_name, save_id,
         save_idx, l_win)
};
