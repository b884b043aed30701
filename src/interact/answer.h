#pragma once
#include "engine/widget.h"

// The lines that a press of the popup's buttons has brought, in full and beside the person's seal,
// until the player touches the screen again. Otherwise a long answer would pass by in the log, and
// the last one of a day lie under the night.
class Answer : public Component {
 public:
  static void show(const Text& picture, const List<Text>& lines);
  void onUpdate() override;

  Ref<Sprite> m_oGround, m_oTouXiangSp;
  Ref<Label> m_oLabel;
  COMPONENT(Answer, m_oGround, m_oTouXiangSp, m_oLabel)

 private:
  static inline Ref<Answer> shown_;
};
