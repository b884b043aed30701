#pragma once
#include "engine/controls.h"

// The button of nearly every window. A press runs its callback, or else what the features have
// entered for its tag.
class BtnC : public Component {
 public:
  // Registers the action for buttons with this tag that have no callback.
  static bool addAction(const char* tag, std::function<void(BtnC&)> action);

  void setD(const Text& s) { m_D = s; }
  const Text& getD() const { return m_D; }
  void setCB(std::function<void()> a) { cb = std::move(a); }
  // The callback gets the pressed button.
  void setCB4Go(std::function<void(Object*)> a) { g_cb = std::move(a); }

  Text tag;
  Text m_D = "";  // what the window wants to read back
  std::function<void()> cb;
  std::function<void(Object*)> g_cb;

  void onCreate() override;
  void onClick() override;
  COMPONENT(BtnC, tag, m_D)
};
