#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// A small window with the saves of the story: a tap starts the game from one.
class MiniWin : public TopWinTitleWin {
 public:
  // The one opened last.
  NEWEST(MiniWin, m_sMiniWin)
  // Starts the story from a slot; the start screen sets it.
  static inline std::function<void(const Text& path)> start;

  // Only "剧情存档" fills the list.
  void init(const Text& type);
  Text m_sType;
  COMPONENT_OF(MiniWin, TopWinTitleWin)

 private:
  void ClickOne(const Text& title, const Text& path);
};

class MiniWinOne : public Component {
 public:
  void setD(const Text& c, int idx, std::function<void()> _cb);
  Ref<Label> m_oName;
  COMPONENT(MiniWinOne, m_oName)
};

// "剧情存档": the saves of the story.
MiniWin* ShowMiniWin(const Text& type);
