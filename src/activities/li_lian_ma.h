#pragma once
#include "world/rules/fu_ben.h"
#include "world/rules/map_additions.h"

// The trials of the online world and the maps that the server makes for them.
class LiLianMa : public SentMaps {
 public:
  // Asks the server for what a dig at place `s` brings, for the step `id`, and shows it.
  static void Grub(const Text& s, const Text& id);
  // Asks the server to settle what the cave abode has produced.
  static void WS_SLM_GetDF_Info();

  // The player is in his room, or has entered the present trial from there.
  static inline bool isEnterWS = false;
};
