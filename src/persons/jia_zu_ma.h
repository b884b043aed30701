#pragma once
#include "base/text.h"

struct WS_FreeJZ_TongFangRC;

// What the popup's buttons do with a wife or a child named `s`. A name that the save lacks does
// nothing.
class JiaZuMa {
 public:
  // Shares a room with her (同房), unless she is pregnant or there are five children.
  static void TongFang(const Text& s);
  static void TongFangCB(const WS_FreeJZ_TongFangRC& rc);
  // Asks when her child is due.
  static void HuaiYun(const Text& s);
  // The child says a line of his age, or his waiting chance is told with its price.
  static void SonSpeek(const Text& s);
  // Pays for that chance.
  static void SonGeiYu(const Text& s);
  // Retirement (隐居) and succession (传承); both ask first.
  static void YinJu(const Text& s);
  static void ChuanCheng(const Text& s);
};
