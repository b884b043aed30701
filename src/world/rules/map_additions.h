#pragma once
#include "core/lifetimes.h"
#include "world/rules/fu_ben.h"

// Maps that the server has sent. `LiLianMa` derives from it.
struct SentMaps {
  // The map kept for an instance; none when the server has sent none.
  static Ptr<GenMapSaveGo> GetGenMap(const Text& fb_id) { return dicGenMap.get(fb_id); }
  static void AddToGenMap(const Text& fb_id, const Ptr<GenMapSaveGo>& map) {
    dicGenMap.set(fb_id, map);
  }
  // The interactions that the server has sent for an instance.
  static Ptr<MC_Action_D> getSeverMCA(const Text& fb_id) { return dicSeverMCA.get(fb_id); }
  static void AddToMCA(const Ptr<MC_Action_D>& mca, const Text& fb_id) {
    dicSeverMCA.set(fb_id, mca);
  }
  // Forgets the maps; the interactions stay.
  static void ResetData() { dicGenMap = New; }
  static inline Dic<Text, Ptr<GenMapSaveGo>> dicGenMap = New;
  ENDS_WITH(Trial, dicGenMap);
  static inline Dic<Text, Ptr<MC_Action_D>> dicSeverMCA = New;
  ENDS_WITH(Game, dicSeverMCA);

  // The player has lost against the lightning.
  static inline bool isLeiJi_Lose = false;
  ENDS_WITH(Trial, isLeiJi_Lose);
};

// The state of today's faction attacks that the map's rules read. `ShiLiMa` derives from it.
struct FactionAttacks {
  // What today's attacks add to the map of chapter 2: entries by cell, nodes by attacker.
  static inline Dic<Text, Ptr<ExplorePosC_One_D>> dicShiLiAtkPos = New;
  static inline Dic<Text, Ptr<MC_ActionOne_D>> dicShiLiAtkAction = New;
  ENDS_WITH(Save, dicShiLiAtkPos, dicShiLiAtkAction);
};
