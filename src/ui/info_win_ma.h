#pragma once
#include "engine/controls.h"
#include "ui/top_win_base.h"

// A title with a text that can be scrolled: help, an entry of the update log, a page of a guide.
class InfoWinMa : public TopWinBase {
 public:
  // The one opened last.
  NEWEST(InfoWinMa, m_sInfoWinMa)
  // An empty title or text stands for the rules of the other world.
  void OnStart(Object* from, const Text& title, const Text& content);
  Ref<Label> m_oTitleL, m_oContentL;
  Ref<ScrollView> m_oSV;
  COMPONENT_OF(InfoWinMa, TopWinBase, m_oTitleL, m_oContentL, m_oSV)
};

class InfoWinBack : public Component {
 public:
  void onClick() override;
  COMPONENT(InfoWinBack)
};

// Asks the player for a review of the game, until he has agreed once.
class PingJia : public Counted {
 public:
  static Ptr<PingJia> G();
  // True when the caller may go on; false when the question is shown instead. `rand`: how often it
  // is asked, in percent. Without a review page it is never asked.
  bool CheckPingJia(int rand, const Text& url, bool isCheckSave);
};

// Opens the guide page of the game, when this copy has one.
class KanGongLue : public Component {
 public:
  void onClick() override;
  COMPONENT(KanGongLue)
};

// Receives the platform's message that a share has finished; it sits on the main scene's root.
class ManageMsg : public Component {
 public:
  void ShareSuccess(const Text& tag);
  // Hook for a finished share; set in promo/.
  static inline std::function<void(const Text& tag)> onShared;
  COMPONENT(ManageMsg)
};

// A page of text. The window `from` hides meanwhile.
InfoWinMa* showInfoWin(Object* from, const Text& title, const Text& content);
