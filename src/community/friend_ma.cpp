#include "community/friend_ma.h"

#include "activities/fs_ma.h"
#include "community/chat_history.h"
#include "community/chat_win.h"
#include "community/page_request.h"
#include "core/toast.h"
#include "core/tools.h"
#include "engine/services.h"
#include "interact/character_manage.h"
#include "net/protocol/friend_messages.h"
#include "net/request.h"
#include "ui/chat_window.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

void guideSays(const Text& text) { ChatWindow::addText(ChatWindow::getRoleSayS("殷正和", text)); }

void breakOffWith(int id) {
  WS_FR_DuanJiaoC ask;
  ask.id = id;
  request(kFR_DuanJiao, ask, [] {
    if (Ref<FriendMa> list = FriendMa::GI()) FS_Ma::WS_FR_GetList(list->getPage());
  });
}

}  // namespace

void FS_Ma::WS_FR_JieYinMa(bool isGet, bool isPre, const Text& jym) {
  WS_FR_JieYinMaC ask;
  ask.isGet = isGet;
  ask.isPre = isPre;
  ask.jym = jym;
  request(kFR_JieYinMa, ask, [jym](const WS_FR_JieYinMaRC& reply) {
    if (reply.isGet) {
      platform::setClipboard(reply.jym);
      guideSays("你的接引码是" + reply.jym +
                "，并且已经复制到剪切板，可以在论坛或者世界中发布接引码和所在大区，寻找有缘人。");
    } else if (reply.isPre) {
      confirm("你确定要拜【" + reply.nick + "】为师么？该操作不可返回。", false,
              [jym] { WS_FR_JieYinMa(false, false, jym); });
    } else {
      showToast("拜师成功");
      if (Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
      guideSays("恭喜，你已经拜" + reply.nick + "为师，在消息对话师徒界面可以和他沟通。");
    }
  });
}

void FS_Ma::WS_FR_GetList(int page) {
  WS_FR_GetListC ask;
  ask.page = page;
  requestPage(kFR_GetList, ask, &ShowFriendWin, FriendMa::GI());
}

void FriendMa::OnStart(const WS_FR_GetListRC& rc) {
  m_oPreC->setCB([this] { Pre(); });
  m_oNextC->setCB([this] { Next(); });
  Flush(rc);
}

void FriendMa::Flush(const WS_FR_GetListRC& rc) {
  List<Ptr<WS_FR_GetListRC_One>> rows = New;
  for (const auto& one : rc.list) {
    if (one->msgC) rows.add(one);
  }
  m_oNone->setActive(rows.empty());
  int idx = 0;
  showPage<FriendOne>(rc.page, rows,
                      [&](FriendOne& row, const auto& one) { row.SetD(*one, idx++); });
}

void FriendMa::Pre() {
  if (m_uPageNow > 1) FS_Ma::WS_FR_GetList(m_uPageNow - 1);
}

void FriendMa::Next() { FS_Ma::WS_FR_GetList(toInt(m_uPageNow + 1.0)); }

void FriendOne::SetD(const WS_FR_GetListRC_One& one, int idx) {
  const FriendMsgC& link = *one.msgC;
  m_sName = one.nick;
  id = link.id;
  m_oName->setText(format("{0}.{1}", idx + 1, one.nick));
  const std::tm t = G_Fun::getDT_ByInt(link.lastT);
  m_oTimeL->setText(
      format("{0:D2}月{1:D2}日\n{2:D2}时{3:D2}分", t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min));
  m_oRelationL->setText(link.isChuShi ? "好友" : link.isShiFu ? "师傅" : "徒弟");
  m_oRelationL->setColour(rgb(link.isChuShi ? 0xFF9600 : link.isShiFu ? 0xC1C800 : 0x0EBE0E));
  m_oUnRead->setText(toText(link.unReadNum));
  m_oDuanJiao->setCB([this] { D(); });
  m_oMsg->setCB([this] { Msg(); });
}

void FriendOne::Msg() {
  ChatHistory::ofCurrentSave().dropLines(ChatMode::ShiTu);
  m_oUnRead->setText("0");
  ShowChatWin4FS(FriendMa::GI()->object(), m_sName, id);
}

void FriendOne::D() {
  UIManage::GI()->ShowConfirmWin("你确定要和他断交么？该操作需花费50个灵石并且不可返回。",
                                 [id = id] { breakOffWith(id); });
}

void ShowFriendWin(const WS_FR_GetListRC& rc) {
  if (Ref<FriendMa> open = FriendMa::GI()) return open->Flush(rc);
  const Ref<ChatWinMaFS> chat = ChatWinMaFS::GI();
  openWindow<FriendMa>({.file = "community/friends", .from = chat ? chat->object() : nullptr},
                       [&](FriendMa& w) { w.OnStart(rc); });
}
