#pragma once
#include "engine/controls.h"
#include "ui/market_one_slider.h"

struct ConfirmOptions;

// A question with OK and cancel, and sometimes a number to choose. Only one is open at a time: the
// one that started last.
class ConfirmWin : public Component {
 public:
  // The dialog shown last.
  static Ref<ConfirmWin> GI() { return m_sConfirmWin; }
  static inline Ref<ConfirmWin> m_sConfirmWin;

  void SetD(const Text& s, std::function<void()> _ok, const ConfirmOptions& options);
  void OK();
  // `isBG`: a tap beside the dialog.
  void Cancel(bool isBG);
  void close();
  // The number chosen on the slider.
  int getSliderNum() const;
  void setSliderNum(int percent);

  Ref<Label> m_oTitleL;
  Ref<Object> m_oOk, m_oCancel, m_oSlider;
  std::function<void()> m_oOK, m_oCancelCB;
  bool isBGClose = false;
  int m_uType = 0;

  void onStart() override;
  COMPONENT(ConfirmWin, m_oTitleL, m_oOk, m_oCancel, m_oSlider)

 private:
  void Test();
  MarketOneSlider* number() const;
};

class ConfirmOK : public Component {
 public:
  void onClick() override;
  COMPONENT(ConfirmOK)
};

class ConfirmCancel : public Component {
 public:
  bool isBG = false;
  void onClick() override;
  COMPONENT(ConfirmCancel, isBG)
};

// A page of story that types itself out, with a button to go on.
class ContinuePlot : public Component {
 public:
  // `a` runs when the player goes on. With `isSkip` he may do so after three seconds.
  void SetD(const Text& s, std::function<void()> a, bool isSkip);
  void show();
  void end();
  Ref<Object> m_oClickGo;
  Ref<Typewriter> m_oTE;
  COMPONENT(ContinuePlot, m_oClickGo, m_oTE)

 private:
  void showButton(const Text& caption);
};

// The button of that page: runs its action and closes the panel.
class ContinueL_Click : public Component {
 public:
  void SetCB(std::function<void()> a) { m_oCB = std::move(a); }
  std::function<void()> m_oCB;
  void onClick() override;
  COMPONENT(ContinueL_Click)
};
