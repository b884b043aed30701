/*
 * Runs the question dialog and the story page, each set up by its `SetD`. The dialog's buttons
 * look up the `ConfirmWin` above them, which runs the stored callback and then closes itself if it
 * still exists. The story page gives its callback to its own button and keeps that hidden until
 * the typing ends or the skip delay is over.
 */
#include "ui/confirm_win.h"

#include "core/kv.h"
#include "data/game_hooks.h"
#include "engine/scene.h"
#include "ui/sounds.h"
#include "ui/ui_manage.h"

void ConfirmWin::onStart() {
  // The dialog that is replaced is destroyed directly, so neither of its callbacks runs.
  if (m_sConfirmWin && !(m_sConfirmWin == this)) m_sConfirmWin->object()->destroy();
  m_sConfirmWin = this;
}

// None when the template has no slider; `getSliderNum` then answers 1 and `setSliderNum` does
// nothing.
MarketOneSlider* ConfirmWin::number() const {
  Object* label = m_oSlider ? m_oSlider->find("Label") : nullptr;
  return label ? label->get<MarketOneSlider>() : nullptr;
}

void ConfirmWin::SetD(const Text& s, std::function<void()> _ok, const ConfirmOptions& options) {
  m_oTitleL->setText(s);
  m_oOK = std::move(_ok);
  m_oCancelCB = options.cancel;
  // Type 1 makes `Cancel` return at once, so a dialog with only OK ignores taps beside it,
  // whatever `isBGClose` says.
  m_uType = options.onlyOk ? 1 : 0;
  isBGClose = options.closesOnBackground;
  if (MarketOneSlider* n = number()) {
    n->SetMax(options.sliderMax);
    n->setShowNumS(options.sliderUnit);
  }
  if (m_oSlider && !options.showsSlider) {
    // The text takes the slider's room.
    m_oSlider->setActive(false);
    // For a label with its pivot in the centre, 80 more height and 40 less y keep the upper edge
    // in place.
    m_oTitleL->height += 80;
    m_oTitleL->object()->setY(m_oTitleL->object()->position().y - 40);
  }
  if (!options.cancelCaption.isNone()) m_oCancel->need<Button>().setCaption(options.cancelCaption);
  if (!options.okCaption.isNone()) m_oOk->need<Button>().setCaption(options.okCaption);
  if (options.onlyOk) {
    m_oOk->setX(0);
    m_oOk->need<TouchArea>().esc = true;
    m_oCancel->setActive(false);
  }
  if (KV::GI().isAutoTest)
    repeat(
        1, 1, [this] { Test(); }, "Test");
}

void ConfirmWin::OK() {
  // The callback may end this dialog, for instance by opening another that replaces it. `self` is
  // none then, and `close` isn't called on a destroyed object.
  Ref<ConfirmWin> self = this;
  if (m_oOK) m_oOK();
  if (self) close();
}

void ConfirmWin::Cancel(bool isBG) {
  if ((isBG && !isBGClose) || m_uType == 1) return;
  Ref<ConfirmWin> self = this;
  if (m_oCancelCB) m_oCancelCB();
  if (self) close();
}

void ConfirmWin::close() {
  playEffect("关闭");
  object()->destroy();
}

int ConfirmWin::getSliderNum() const {
  MarketOneSlider* n = number();
  return n ? n->getNum() : 1;
}

void ConfirmWin::setSliderNum(int percent) {
  if (MarketOneSlider* n = number()) n->SetNum(percent);
}

void ConfirmOK::onClick() { object()->above<ConfirmWin>()->OK(); }

void ConfirmCancel::onClick() { object()->above<ConfirmWin>()->Cancel(isBG); }

void ContinuePlot::SetD(const Text& s, std::function<void()> a, bool isSkip) {
  m_oTE->object()->need<Label>().setText(s);
  m_oTE->restart();
  m_oClickGo->need<ContinueL_Click>().SetCB(std::move(a));
  m_oClickGo->setActive(false);
  m_oTE->finished.add([this] { end(); });
  if (isSkip) delay(3, [this] { show(); });
}

void ContinuePlot::showButton(const Text& caption) {
  m_oClickGo->need<Button>().setCaption(caption);
  m_oClickGo->setActive(true);
}

void ContinuePlot::show() { showButton("跳过"); }
void ContinuePlot::end() {
  m_oClickGo->need<Sprite>().setSprite("button_main");
  showButton("确定");
}

void ContinueL_Click::onClick() {
  // Looked up before the callback runs, because that may destroy this button. The panel lies two
  // levels above it.
  Ref<Object> panel = object()->parent() ? object()->parent()->parent() : nullptr;
  if (m_oCB) m_oCB();
  if (panel) panel->destroy();
}

void ConfirmWin::Test() { gameHooks::takeUpConnection(); }
