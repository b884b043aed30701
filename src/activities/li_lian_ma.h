#pragma once
#include "world/fu_ben.h"

// The trials of the online world and the maps that the server makes for them.
class LiLianMa {
 public:
  // The map kept for an instance; none when the server has sent none.
  static Ptr<GenMapSaveGo> GetGenMap(const Text& fb_id) { return dicGenMap.get(fb_id); }
  static void AddToGenMap(const Text& fb_id, const Ptr<GenMapSaveGo>& map) {
    dicGenMap.set(fb_id, map);
  }
  // The interactions that the server has sent for an instance.
  static Ptr<MC_Action_D> getSeverMCA(const Text& fb_id) { return dicSeverMCA.get(fb_id); }
  // Asks the server for what a dig at place `s` brings, for the step `id`, and shows it.
  static void Grub(const Text& s, const Text& id);

  // The player has lost against the lightning.
  static inline bool isLeiJi_Lose = false;
  static inline Dic<Text, Ptr<GenMapSaveGo>> dicGenMap = New;
  static inline Dic<Text, Ptr<MC_Action_D>> dicSeverMCA = New;
};
