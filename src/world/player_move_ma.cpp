#include "world/player_move_ma.h"

#include "base/log.h"
#include "core/root/manage.h"
#include "net/manage_ws4_normal.h"
#include "ui/chat_window.h"
#include "ui/windows.h"
#include "world/explore_manage.h"
#include "world/rules/fu_ben.h"

void PlayerMoveMa::ShowList(const List<Ptr<PlayerMoveC>>& list, bool reset) {
  isReset = reset;
  ChatWindow::Clear();
  listC = list.copy();
  if (listC.empty()) return Close();
  Run(listC.first());
}

void PlayerMoveMa::Run(Ptr<PlayerMoveC> move) {
  m_oRunC = move;
  move->m_oEndCB = [self = Ref<PlayerMoveMa>(this)] {
    if (self) self->end();
  };
  listC.remove(move);
  Manage::GI()->SetNowC_Part(move, isReset);
}

void PlayerMoveMa::onUpdate() {
  // Refused, or there at once: no slide will end, so the journey does.
  Ref<ExploreManage> map = ExploreManage::GI();
  if (!map || !map->isMoving()) Close();
}

void PlayerMoveMa::end() {
  const Ptr<PlayerMoveC> arrived = std::exchange(m_oRunC, nullptr);
  if (!arrived) return;
  if (arrived->x != -10000) {
    ExploreManage::GI()->goToPos({float(arrived->x), float(arrived->y)},
                                 {.isCheckStop = true, .isAuto = true});
  }
  if (listC.empty()) return Close();
  if (!FuBenD_Ma::GI()->isPD_FB()) return Run(listC.first());
  // The server lets the player into the next part, or doesn't: the screen is free until it answers.
  const List<Ptr<PlayerMoveC>> rest = listC.copy();
  const bool reset = isReset;
  Close();
  ManageWS4Normal::WS_F_PDFB_Enter_Left(true, toText(rest.first()->toPart),
                                        [rest, reset] { ShowPlayerMove(rest, reset); });
}

void PlayerMoveMa::Close() {
  listC.clear();
  m_oRunC = nullptr;
  object()->destroy();
}

void ShowPlayerMove(const List<Ptr<PlayerMoveC>>& moves, bool isReset) {
  for (const Ptr<PlayerMoveC>& m : moves) {
    logInfo(format("ShowPlayerMove {0} {1} {2}", m->toPart, m->x, m->y));
  }
  openWindow<PlayerMoveMa>(
      {.file = "world/player_move", .place = WindowKind::Normal, .placedFirst = true},
      [&](PlayerMoveMa& window) { window.ShowList(moves, isReset); });
}
