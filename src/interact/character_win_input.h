#pragma once
#include "engine/controls.h"

// The popup's line for a name, a code or a number. What the player enters becomes its input.
class CharacterWinInput : public Component {
 public:
  enum Validation { Anything, Integer, Decimal, Alphanumeric, UserName, PersonName, FileName };
  void SetValidation(int v);
  void SetDefaultS(const Text& s);
  void SetValue(const Text& s);
  void SetLen(int l);
  void onCreate() override;
  COMPONENT(CharacterWinInput)

 private:
  void take();
  void submit();
  Ref<TextInput> mInput;
  Text submitted_ = "";  // stays when the field is emptied
};

// A text with links that tell where a value comes from: a tap shows it.
class CharacterWinLabelClick : public Component {
 public:
  void onClick() override;
  // Shows the payload of such a link, beside the last touch.
  static void ShowExplainWin(const Label& l, const struct ShowTagExplain4Win& win);
  COMPONENT(CharacterWinLabelClick)
};
