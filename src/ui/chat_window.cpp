/*
 * Words coloured sentences about what happens in play and keeps the message log that they go into.
 * The sentence builders only return text; a caller has to hand it to `addText`, which finds the
 * current log through `m_sChatWindow`. From there a line goes to the waiting list `list_s`, to
 * `heard` while that collects, and to the visible text list. `ShowText` later hands the waiting
 * lines to the map's overlay.
 */
#include "ui/chat_window.h"

#include "core/tools.h"
#include "data/game_hooks.h"
#include "data/ui_fun.h"

using UI_Fun::getUILabelString;

void ChatWindow::onCreate() {
  if (!m_oTextList) return;
  for (const Ptr<Component>& c : object()->components()) {
    if (Widget* widget = c->asWidget()) m_oTextList->setSize(widget->width, widget->height);
  }
}

void ChatWindow::addText(const Text& s) {
  Ref<ChatWindow> log = m_sChatWindow;
  // Without a log the line doesn't reach `heard` either, since this return comes first.
  if (!log || !log->m_oTextList) return;
  // Added first and trimmed afterwards, so the oldest lines go: with a history of 100, the 101st
  // waiting line pushes out the first.
  log->list_s.add(s);
  if (heard) heard.add(s);
  while (log->list_s.count() > log->m_oTextList->history) log->list_s.removeAt(0);
  log->m_oTextList->add(s);
  log->m_oTextList->setScrollValue(1);
}

void ChatWindow::addText(const Colour& c, const Text& s) { addText(getUILabelString(c, s)); }

Text ChatWindow::GetText() const {
  return m_oTextList ? join(m_oTextList->lines(), "\n") : Text("");
}

Colour ChatWindow::getDefaltCol() { return UI_Fun::logColour(); }

namespace {

Text plain(const Text& s) { return getUILabelString(ChatWindow::getDefaltCol(), s); }
Text in(const Colour& c, const Text& s) { return getUILabelString(c, s); }

Text trained(const Text& name, int add, const char* what, const char* advice) {
  return plain("你运起【" + name + "】") + plain("获得了 ") + in({0.98f, 1, 1, 1}, toText(add)) +
         in(UI_Fun::cyan, what) + plain(advice);
}

}  // namespace

Text ChatWindow::getAddXingDongLiS(int num) {
  return plain("你获得了 ") + toText(num) + in(UI_Fun::magenta, " 行动力。");
}

Text ChatWindow::getSubXingDongLiS(double num) {
  // Whole amounts are written without decimals, others with two: 3 gives "3" and 2.5 gives "2.50".
  Text amount = G_Fun::DoubleIsInt(num) ? toText(toInt64(num)) : format("{0:F2}", num);
  return plain("你消耗了 ") + amount + in(UI_Fun::magenta, " 行动力。");
}

Text ChatWindow::getXiuXiS() { return plain("经过一阵调息，你感觉回到了最佳状态。"); }

Text ChatWindow::getYaoQingMaS(int addTongQian) {
  return in(UI_Fun::cyan, "你获得了" + toText(addTongQian) + "铜钱。");
}

Text ChatWindow::getLianTiS(int add, bool, const Text& name) {
  return trained(name, add, " 炼体经验。", "若能有相关丹药或更强内功，将会事半功倍。");
}

Text ChatWindow::getXiuZhenS(int add, bool, const Text& name) {
  return trained(name, add, " 修真经验。", "若能有相关丹药或更强心法，将会事半功倍。");
}

Text ChatWindow::getCostS(const Text& s) { return in(UI_Fun::red, s); }
Text ChatWindow::getNoEnoughS(const Text&) {
  return in(UI_Fun::yellow, "你没有我需要的所有物品。");
}

Text ChatWindow::getRoleSayS(const Text& name, const List<Text>& text) {
  return getRoleSayS(name, G_Fun::getListRand(text));
}
Text ChatWindow::getRoleSayS(const Text& name, const Text& text) {
  return in(UI_Fun::yellow, name + "：" + text);
}

Text ChatWindow::getEnterShowS(const Text& s) { return in(UI_Fun::cyan, s); }
Text ChatWindow::getDayEndS(const Text& s) { return in(UI_Fun::magenta, s); }
Text ChatWindow::getEnterPlaceS(const Text& s) { return plain(s); }
Text ChatWindow::getJoinS(const Text& name) { return in(UI_Fun::yellow, name + "加入了队伍。"); }
Text ChatWindow::getLeftS(const Text& name) { return in(UI_Fun::yellow, name + "离开了队伍"); }
Text ChatWindow::getEquipS(const Text& name) { return plain(name); }

Text ChatWindow::getAddFriendS(int f, const Text& s) {
  // A negative number brings its own sign, so only zero and above get a plus: 5 gives "+5", -3
  // gives "-3".
  return in(UI_Fun::cyan, s + (f >= 0 ? " 好友度 +" : " 好友度 ") + toText(f) + "。");
}

Text ChatWindow::getChuanWenS(const Text& s) { return in(UI_Fun::cyan, s); }

void ChatWindow::ShowText() {
  // The lines are cleared only when the hook answers true; otherwise they wait for the next call.
  if (gameHooks::showOnMap(join(list_s, "\n"))) list_s.clear();
}

Text ChatWindow::getRewardS_4Goods(const Ptr<MC_ActionOne_D>& _d, const Text& _name, const Text&,
                                   bool isFromWin) {
  // Unlike the sentence builders, this one acts on the game, so it must not be called just to
  // preview the text.
  return gameHooks::runOutcome(_d, _name, isFromWin);
}
