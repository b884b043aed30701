#pragma once
#include "engine/controls.h"
#include "story/rules/begin_xxyd.h"
#include "ui/click_guide.h"

// The click guide (XXYD) leads a new player through a sequence of taps on the real windows, which
// report to it through `ClickGuide`. For each step it dims everything but the target, points at
// that and types a hint. It shows only while a finger can reach the target, so a closed or covered
// window never leaves the screen dimmed.
class XXYD_UI_Ma : public Component {
 public:
  // None while the guide is off; with `isCheckList` also while no sequence is loaded.
  static Ref<XXYD_UI_Ma> GI(bool isCheckList);
  // Switches the guide on or off. It is off until the program says otherwise, and again after a
  // sequence's last step.
  static void SetIsShow(bool on);

  // Loads a sequence. "剧情" is only loaded for a game on its first day.
  void Start4Type(const Text& kind);
  // Begins to show its steps.
  void StartCheck();
  // Drops the sequence: the player leaves the game.
  void stop();

  // Registers what a step of the sequence may point at; the newest object of a tag counts.
  void CanAddOne(Object* go, XXYD_AddType kind, const Text& name);
  // A button was pressed; the present step's target ends that step.
  void TryClick4XXYD(Object* go);
  // A milestone was reached; it ends a step that waits for it.
  void CheckWait(const Text& tag);

  // The present step; none before the first and after the last.
  Ptr<BeginXXYDOneD> getNowLoadD() const { return now_list.get(m_uIdx); }
  bool isShowing() const { return m_oOverlay->active(); }
  // A tap beside the target completes the hint.
  void BG_Click() { m_te->finish(); }

  Ref<Object> m_oOverlay;
  List<Ref<Sprite>> m_oShades = New;  // above, below, left and right of the target
  Ref<Sprite> m_oRim, m_oArrow;
  Ref<Object> m_oTextListGo;  // the hint's box
  Ref<Label> m_oTextL;
  Ref<Typewriter> m_te;
  int start_idx = 0;
  // The automatic mode presses the targets itself in quick time, up to the step `stopIdx` when
  // that is above 0.
  bool isAutoCheck = false;
  int stopIdx = 0;
  float autoTimeScale = 10;

  void onCreate() override;
  void onLateUpdate() override;
  void onDestroy() override { stopAuto(); }
  COMPONENT(XXYD_UI_Ma, m_oOverlay, m_oShades, m_oRim, m_oArrow, m_oTextListGo, m_oTextL, m_te,
            start_idx, isAutoCheck, stopIdx, autoTimeScale)

 private:
  static bool isJQ();
  // The registered target of the present step, or null.
  Object* getNowD() const;
  bool isInReach(const Object& target) const;
  void runNext();
  void end();
  void AutoRunNext();
  void stopAuto();
  void shadeAround(const Rect& hole);
  void LookAtArrow(const Rect& hole);

  static inline Ref<XXYD_UI_Ma> m_sXXYD_UI_Ma;
  static inline bool isShowYD = false;  // the program's
  List<Ptr<BeginXXYDOneD>> now_list;
  int m_uIdx = 0;
  bool isStartCheck = false, isAutoRunning = false;
  Dic<Text, Ref<Object>> dic_ui_one = New;  // the targets by tag
  Rect lastPlace_;                          // of the target, in the frame before
  float stillFor_ = 0;                      // seconds for which it has been in reach there
};
