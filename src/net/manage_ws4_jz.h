#pragma once
#include "base/text.h"

// The requests about the family (家族). `s` names a person of the save.
class ManageWS4JZ {
 public:
  // Shares a room with a wife.
  static void WS_FreeJZ_TongFang(const Text& s);
  // Plays on as this son.
  static void WS_FreeFS_ChuanCheng(const Text& s);
  // Lets a child or a person of the cave abode retire for good.
  static void WS_FreePD_Son_YinJu(const Text& s);
  // Pays for a child's waiting chance.
  static void WS_FreePD_Son_GeiYu(const Text& s);
  static void WS_FreePD_Son_Set_Name(const Text& s, const Text& newN);
};
