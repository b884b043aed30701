#pragma once
#include "engine/widget.h"

// The lines that a deed of the player has brought, in full and beside the seal of whom it
// concerned, until he touches the screen again. Otherwise a long answer would pass by in the log,
// and the last one of a day lie under the night.
class Answer : public Component {
 public:
  // Notes what is written to the log while it lives, and shows it then; unless a popup or a fight
  // goes on with it by itself.
  class Hearing {
   public:
    explicit Hearing(Text picture);
    ~Hearing();
    // Drops what has been noted so far; it stays in the log.
    static void forget();

   private:
    Text picture_;
  };

  static void show(const Text& picture, const List<Text>& lines);
  void onUpdate() override;

  Ref<Sprite> m_oGround, m_oTouXiangSp;
  Ref<Label> m_oLabel;
  COMPONENT(Answer, m_oGround, m_oTouXiangSp, m_oLabel)

 private:
  static inline Ref<Answer> shown_;
  Text lastLine_;  // of the log, when this was shown
};
