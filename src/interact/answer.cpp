#include "interact/answer.h"

#include "base/log.h"
#include "core/root/manage.h"
#include "data/tou_xiang_d.h"
#include "engine/draw/text_layout.h"
#include "engine/template.h"
#include "engine/touch.h"
#include "engine/tween.h"
#include "interact/character_win.h"
#include "ui/chat_window.h"
#include "ui/main_screen/screen_layout.h"
#include "ui/main_screen/time_end_click.h"
#include "ui/ui_manage.h"

namespace {

constexpr float kRow = 21;  // what a row holds, in Chinese characters
constexpr float kPadding = 8, kWithMenu = 274, kSmallPrint = 24;

// In Chinese characters; others are half as wide.
float widthOf(const Text& line) {
  const std::string plain = withoutMarkup(line);
  const int all = Text(plain).length(), wide = (int(plain.size()) - all) / 2;
  return float(all + wide) / 2;
}

// Short notices share a row; a line of speech gets a row to itself.
Text inRows(const List<Text>& lines) {
  Text out = lines[0];
  float row = kRow;
  for (int i = 1; i < lines.count(); ++i) {
    const float width = widthOf(lines[i]);
    const bool isBeside = row + 1 + width <= kRow;
    out += (isBeside ? "　" : "\n") + lines[i];
    row = isBeside ? row + 1 + width : width;
  }
  return out;
}

Text lastLogLine() {
  const Ref<ChatWindow> log = ChatWindow::GI();
  return log ? log->list_s.get(log->list_s.count() - 1) : Text();
}

// Who says a line of the log; none when it tells something.
Text speakerOf(const Text& line) {
  const Text said = withoutMarkup(line);
  const Text name = said.sub(0, std::max(0, said.indexOf("：")));
  return line.startsWith(ChatWindow::getRoleSayS(name, "").replace("[-]", "").str()) ? name
                                                                                     : Text();
}

}  // namespace

Answer::Hearing::Hearing(Text picture) : picture_(std::move(picture)) { ChatWindow::heard = New; }

Answer::Hearing::~Hearing() {
  const List<Text> lines = std::exchange(ChatWindow::heard, nullptr);
  try {
    const Ref<CharacterManage> popups = CharacterManage::GI();
    const Ref<CharacterWin> top = popups ? popups->getTopWin() : nullptr;
    if (!popups || (top && !top->isClosing()) || Manage::GI()->isShowBattle()) return;
    show(picture_, lines);
  } catch (...) {
    logCaught("an answer");
  }
}

void Answer::Hearing::forget() {
  if (!ChatWindow::heard.isNone()) ChatWindow::heard = New;
}

void Answer::show(const Text& picture, const List<Text>& lines) {
  if (shown_) shown_->object()->destroy();
  Ref<UIManage> ui = UIManage::GI();
  if (!ui || lines.empty()) return;
  const bool isNight = ui->m_oParent->below<TimeEndClick>() != nullptr;
  if (!isNight && ScreenLayout::columnX() < 0) return;  // the log has room for all of it
  List<Text> told = lines.copy();
  // The night says itself that the day is over.
  if (isNight) told.removeIf([](const Text& line) { return line.has("点击屏幕任意地方"); });
  if (told.empty()) return;
  const Ref<Object>& popups = CharacterManage::GI()->m_oCharacterWinParent;
  Object* made = spawn("interact/answer", (isNight ? ui->m_oParent : popups).get());
  Answer& one = made->need<Answer>();
  shown_ = &one;
  one.lastLine_ = lastLogLine();
  const Text speaker = speakerOf(told[0]);
  one.m_oTouXiangSp->setSprite(speaker ? TouXiangD::GI()->pictureOf(speaker) : picture);
  one.m_oLabel->setText(inRows(told));
  // What is too long even in small print lies over the menu as well, and not over the persons.
  float& height = one.m_oGround->height;
  one.m_oLabel->height = height - 2 * kPadding;
  if (one.m_oLabel->printedSize() < kSmallPrint) height = kWithMenu;
  one.m_oLabel->height = height - 2 * kPadding;
  for (Object* part : {one.m_oLabel->object(), one.m_oTouXiangSp->object()})
    part->setY(-height / 2);
  // The ground is there at once: only what stands on it fades in.
  for (Object* shown : {one.m_oTouXiangSp->object(), one.m_oLabel->object()}) {
    shown->alpha = 0;
    Tween::alpha(shown, 1, 0.15f);
  }
}

void Answer::onUpdate() {
  // Online the server's answer follows, and must not lie hidden below this one.
  const bool hasNews = !Manage::isStory() && lastLogLine() != lastLine_;
  // An online fight begins only with the server's push, after its challenge has been shown here.
  if (touch::isDown() || hasNews || Manage::GI()->isShowBattle()) object()->destroy();
}
