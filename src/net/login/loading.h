#pragma once
#include "engine/template.h"
#include "engine/widget.h"
#include "net/protocol/login_records.h"

// The version check of the loading scene.
struct Load_KV {
  static inline int game_ver = -1;  // the program's version, once the check's address was made
  static Text getURL(const Text& now_v);
  static Text getGameSceneN() { return "Map"; }
  static Text getQ_Qun();          // the players' support group
  static Text noConnectionText();  // for a server that can't be reached
};

// The first scene: makes sure that this is the current release of the game, then loads the game
// scene. A copy without a server goes straight on.
class Loading : public Component {
 public:
  void EnterGame();
  void onStart() override;
  void onUpdate() override;
  Ref<Label> m_oProgressL;
  COMPONENT(Loading, m_oProgressL)

 private:
  void getVersion(const Text& url);
  void checked(const Ptr<QoxVersionData>& reply);
  void showWin(const Text& title, std::function<void()> action);
  int nowV = 0;
  bool entering_ = false;
};

// Leads from the game back to the start screen, after a question.
class BackStart : public Component {
 public:
  static void Ok();
  static void ask();
  void onClick() override { ask(); }
  // Whether the window may be closed now. A finished day of the story ends first; in the middle of
  // one the player is asked once.
  static bool mayClose();
  COMPONENT(BackStart)
};
