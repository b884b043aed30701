// What a tap on a link in a chat line does.
#include "activities/fs_ma.h"
#include "battle/replays.h"
#include "community/chat_lines.h"
#include "community/chat_win.h"
#include "community/rank_requests.h"
#include "core/json.h"
#include "core/root/manage.h"
#include "data/cheng_hao_data.h"
#include "net/manage_ws.h"
#include "trade/auction/pm_ma.h"
#include "ui/ui_manage.h"

namespace {

// None for what can't be read.
Ptr<ChatClickContent> readChatLink(const Text& payload) {
  try {
    return payload ? G_Fun::getObFromJosn<ChatClickContent>(payload) : nullptr;
  } catch (const GameError&) {
    return nullptr;
  }
}

void replayDuelOfLine(int line) {
  const auto showChat = [](bool isShown) {
    if (Ref<ChatWinMaFS> chat = ChatWinMaFS::GI()) chat->SetVisible(isShown);
  };
  replays::showDuel(line, {.hide = [=] { showChat(false); }, .showAgain = [=] { showChat(true); }});
}

}  // namespace

void ChatL_Click::onClick() {
  if (const auto link = readChatLink(object()->need<TextList>().linkUnderTouch())) follow(*link);
}

void ChatL_Click::follow(const ChatClickContent& link) {
  UIManage& ui = *UIManage::GI();
  if (link.battleID) {
    Manage::GI()->RemoveSubWin();
    return ManageWS::WS_FreeGetBattleRec(link.battleID);
  }
  if (link.chenghao) {
    const Ptr<ChengHaoOne> title = ChengHaoData::GI()->getD(link.chenghao);
    if (!title) return;
    ui.ShowExplain({}, {}, link.chenghao, title->explain);
  }
  if (link.jb_id != 0) F_Rank_Ma::WS_FreeRK_One_PD_Info(link.jb_id, {.isJB = true});
  if (link.yz_id != 0) {
    ui.ShowConfirmWin("该挑战将花费1个灵石，你确定挑战么？",
                      [id = link.yz_id] { FS_Ma::WS_YueZhan(id, true, false); });
  }
  if (link.yz_msg_id != 0) {
    ui.ShowConfirmWin("该战斗已经结束，点击人物名称可以查看该人物战斗属性，你确定要回放该战斗吗？",
                      [line = link.yz_msg_id] { replayDuelOfLine(line); });
  }
  if (link.pm_id != 0)
    PM_Ma::WS_FreePM_GID_BuyOneRC(link.pm_id, object()->above<ChatWinBase>()->object());
}
