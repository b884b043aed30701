// Words for scripts about the click guide, which is off unless a script asks for it.
//
//   guide on          before the story begins
//   guide 点我        waits until the guide shows a hint with these words, and taps where it points
//   guide hidden      fails when it dims the screen
#include "engine/script.h"
#include "story/xxyd_ui_ma.h"

namespace {

bool isGuideShowing() {
  const Ref<XXYD_UI_Ma> guide = XXYD_UI_Ma::GI(true);
  return guide && guide->isShowing();
}

void guideWord(ScriptPlayer& script, const Text& rest) {
  if (rest == "on") return XXYD_UI_Ma::SetIsShow(true);
  if (rest == "hidden") {
    script.wait(0.6f);
    if (isGuideShowing()) throw ScriptFault("the guide dims the screen");
    return;
  }
  if (!script.comes(rest) || !isGuideShowing()) throw ScriptFault("the guide doesn't say that");
  script.tapAt(XXYD_UI_Ma::GI(true)->m_oRim->object()->worldPosition());
}

const bool guideWordKnown = registerScriptWord("guide", &guideWord);

}  // namespace
