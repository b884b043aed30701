#pragma once
#include "core/session.h"

// The illusion realm of the online world: a part of its own.
class F_HuanJing {
 public:
  static bool isHJ() { return !Session::isStory() && Session::m_uChapterPart == 62; }
  static inline int fb_winT = 0;  // fights in this visit; each makes the opponents stronger
};

// The parts of the story's illusion realm. `HuanJingMa` derives from it.
struct IllusionParts {
  static bool isInHJ() { return Session::isStory() && Session::m_uChapterPart > 40; }
};
