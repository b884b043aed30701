#include "story/game_end_win.h"

#include "core/root/manage.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

// `open ShowGameEndWin TYPE`, with a key of `dicWinGo`. It replaces the one that it opened before.
static const bool gameEndKnown = addScriptOpener("ShowGameEndWin", [](const List<Text>& words) {
  static Ref<GameEndWin> last;
  if (last) last->object()->destroy();
  last = ShowGameEndWin(false, words[0]);
});

GameEndWin* ShowGameEndWin(bool b, const Text& type) {
  return openWindow<GameEndWin>({.file = "story/game_end"},
                                [&](GameEndWin& w) { w.SetWin(b, type); });
}

void GameEndWin::onStart() {
  delay(0.01f, [] { Manage::GI()->HideExploreWin(); });
}

void GameEndWin::SetWin(bool b, const Text& type) {
  m_oBack->setCB([this] { Back(); });
  dicWinGo = {{"序章Win", m_oWin},     {"序章Lose", m_oLose},    {"第二章Win1", m_oWin1},
              {"第二章Win2", m_oWin2}, {"第二章Lose", m_oLose2}, {"游戏失败-吾幻极", m_oLose3},
              {"第三章结束", m_oEnd3}};
  const Text shown = dicWinGo.has(type) ? type : b ? Text("序章Win") : Text("序章Lose");
  for (const auto& [key, panel] : dicWinGo) panel->setActive(key == shown);
}

void GameEndWin::Back() {
  UIManage::GI()->ShowConfirmWin("你确定要返回主界面么？", [this] { Ok(); });
}

void GameEndWin::Ok() { Manage::LoginAgain(); }
