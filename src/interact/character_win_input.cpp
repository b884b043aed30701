#include "interact/character_win_input.h"

#include "core/json.h"
#include "data/show_tag_explain.h"
#include "engine/draw/text_layout.h"
#include "interact/character_win.h"
#include "ui/main_screen/setting_ma.h"
#include "ui/ui_manage.h"

void CharacterWinInput::onCreate() {
  mInput = &object()->need<TextInput>();
  mInput->submitted.add([this] { submit(); });
  // A press of a button ends the typing, too.
  mInput->changed.add([this] { take(); });
}

void CharacterWinInput::take() {
  const Text typed = withoutMarkup(mInput->value());
  if (Ref<CharacterWin> win = object()->above<CharacterWin>()) {
    // A sum that was deleted again isn't paid.
    const bool isSum = mInput->filter == TextInput::Integer;
    win->setInputS(typed || isSum ? typed : submitted_);
  }
}

void CharacterWinInput::submit() {
  if (const Text typed = withoutMarkup(mInput->value())) submitted_ = typed;
  take();
}

void CharacterWinInput::SetValidation(int v) {
  mInput->filter = v == Integer                         ? TextInput::Integer
                   : v == Decimal                       ? TextInput::Decimal
                   : v == Alphanumeric || v == UserName ? TextInput::Alphanumeric
                   : v == FileName                      ? TextInput::FileName
                                                        : TextInput::Anything;
}

void CharacterWinInput::SetDefaultS(const Text& s) {
  mInput->placeholder = s;
  mInput->setValue(mInput->value());
}

void CharacterWinInput::SetValue(const Text& s) {
  mInput->setValue(s);
  submit();
}

void CharacterWinInput::SetLen(int l) { mInput->limit = l; }

void CharacterWinLabelClick::onClick() {
  Label* label = object()->get<Label>();
  const Text link = label ? label->linkUnderTouch() : Text();
  if (!link) return;
  Ptr<ShowTagExplain4Win> payload;
  try {
    payload = G_Fun::getObFromJosn<ShowTagExplain4Win>(link);
  } catch (const std::exception&) {
    return;  // some other link
  }
  if (payload) ShowExplainWin(*label, *payload);
}

void CharacterWinLabelClick::ShowExplainWin(const Label& l, const ShowTagExplain4Win& win) {
  if (Ref<UIManage> ui = UIManage::GI()) {
    ui->ShowExplain(touch::last(), {30, l.size}, win.name, win.explain,
                    {.type = win.type, .effect = win.add_v});
  }
}

void CharacterWin::ShowXY4Ios() {
  UIManage::GI()->ShowConfirmWin("仙玉的事，可以到玩家群里打听。", &SettingMa::QQ_JoinCB,
                                 {.okCaption = "一键加群"});
}
