#pragma once
#include "core/not_built.h"
#include "core/session.h"

// The illusion realm of the online world: a part of its own.
class F_HuanJing {
 public:
  static bool isHJ() { return !Session::isStory() && Session::m_uChapterPart == 62; }
  static inline int fb_winT = 0;  // fights in this visit; each makes the opponents stronger
};

// The illusion parts of the story's chapters.
class HuanJingMa {
 public:
  static bool isInHJ() { return Session::isStory() && Session::m_uChapterPart > 40; }
  // Reads the table; every load of a save does.
  static void Init() { notBuilt("table of the story's illusion parts (HuanJingData)"); }
  static void Enter() { notBuilt("illusion parts of the story (HuanJingMa)"); }
};
