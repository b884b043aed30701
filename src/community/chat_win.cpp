#include "community/chat_win.h"

#include "activities/fs_ma.h"
#include "base/type_of.h"
#include "community/chat_history.h"
#include "community/chat_lines.h"
#include "community/rank_requests.h"
#include "community/rules/apprenticeship.h"
#include "core/kv.h"
#include "core/session.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_setting.h"
#include "data/ui_fun.h"
#include "net/manage_ws.h"
#include "net/protocol/friend_messages.h"
#include "net/protocol/sever_info.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr const char* kLastChatChannel = "LastFS_ChatType";
constexpr const char* kChatConduct =
    "聊天为公共信息，请勿发布不当言论，共造和谐环境。严重违反的玩家验证后会被永久禁言。";

const bool chatWindowsKnown =
    addScriptOpener("ShowChatWin", [](const List<Text>&) { ShowChatWin(); });

ChatMode rememberedChatChannel() {
  using enum ChatMode;
  const Text name = MS::ManageSetting::GI().GetString(kLastChatChannel);
  for (ChatMode e : {YueZhan, JiaZu, ZongMen}) {
    if (name == nameOf(e)) return e;
  }
  return World;
}

}  // namespace

void ChatChangeMode::SetNum(int num) {
  Object* badge = object()->find("world红圈");
  badge->setActive(num != 0);
  badge->find("l")->need<Label>().setText(toText(num));
}

void ChatChangeMode::onClick() {
  if (m_oE == ChatMode::ShiTu) FS_Ma::WS_FR_GetList(1);
  else object()->above<ChatWinBase>()->Show(m_oE, false);
}

Ref<ChatWinBase> ChatWinBase::open(bool isUpperWorld) {
  if (isUpperWorld) return ChatWinMaFS::GI().get();
  return ChatWinMa::GI().get();
}

void ChatWinBase::Show(ChatMode _e, bool isOnlyFlush, const WS_FreeGetChatListRC* rc) {
  m_oE = _e;
  for (const Ref<ChatChangeMode>& tab : tabs) {
    tab->object()->need<Button>().setChosen(tab->m_oE == _e);
  }
  m_oList->clear();
  introduce(_e);
  List<Ptr<WS_FreeGetChatListRC_One>> lines = ChatHistory::ofCurrentSave().GetChatMsg(_e)->m_oList;
  if (!lines) lines = New;
  lines.removeIf([](const auto& line) { return !line; });
  lines.sort([](const auto& a, const auto& b) { return a->c_id < b->c_id; });
  ChatLines builder{.isUpperWorld = isUpperWorld_, .channel = _e};
  if (rc) builder.listBattleEnd = rc->listBattleEnd;
  for (const auto& line : lines) AddOne(builder.getSenderS(*line), builder.getMsgS(*line));
  if (!isOnlyFlush) ManageWS::WS_FreeGetChatList(_e, m_oTo_ID);
}

void ChatWinBase::Add(const WS_FreeGetChatListRC& rc) {
  const ChatHistory history = ChatHistory::ofCurrentSave();
  for (const auto& line : rc.list_h) {
    if (rc.m_oE == ChatMode::SystemE) line->n = "系统";
    history.SaveChatMsg(rc.m_oE, line, 0);
  }
  if (!rc.list_h) history.dropLines(rc.m_oE);
  history.SaveChatMsg(rc.m_oE, nullptr, 0);
  // A late reply must not change the channel that the player is writing to.
  if (rc.m_oE == m_oE) Show(m_oE, true, &rc);
}

void ChatWinBase::UpdataNum() {
  const ChatHistory history = ChatHistory::ofCurrentSave();
  for (const Ref<ChatChangeMode>& tab : tabs) tab->SetNum(history.GetChatMsg(tab->m_oE)->un_num);
}

void ChatWinBase::FlushTimes() { m_oTimesL->setText(Text("发送次数：") + ManageWS::m_uChatTimes); }

void ChatWinBase::AddOne(const Text& name, const Text& s) {
  m_oList->add(ChatLines::getLine(name, s));
}

void ChatWinBase::addNotice(const Text& s) {
  AddOne("系统", UI_Fun::getUILabelString(ChatLines::getDefaultCol(), s));
}

void ChatWinMaFS::SetInitToYZ() {
  MS::ManageSetting::GI().SetString(kLastChatChannel, nameOf(ChatMode::YueZhan));
}

void ChatWinMaFS::Init(const Text& _m_oToPD_N, int id) {
  isUpperWorld_ = true;
  m_oToPD_N = _m_oToPD_N;
  m_oTo_ID = id;
  UpdataNum();
  FlushTimes();
  const bool isPrivate = bool(m_oToPD_N);
  for (const Ref<ChatChangeMode>& tab : tabs) tab->object()->setActive(!isPrivate);
  m_oDetail->object()->setActive(isPrivate);
  m_oGeiYu->object()->setActive(isPrivate);
  m_oDetail->setCB([this] { Detail(); });
  m_oGeiYu->setCB([this] { PreGeiYu(); });
  if (SeverInfo::GI().isRank_YJ()) {
    showRankingServerTabs();
    Show(ChatMode::World, false);
  } else {
    Show(isPrivate ? ChatMode::ShiTu : rememberedChatChannel(), false);
  }
}

void ChatWinMaFS::showRankingServerTabs() {
  for (const Ref<ChatChangeMode>& tab : tabs) {
    tab->object()->setActive(tab == m_oWorld || tab == m_oYueZhan);
  }
  const float y = m_oWorld->object()->position().y;
  m_oWorld->object()->setPosition({-100, y});
  m_oYueZhan->object()->setPosition({100, y});
}

void ChatWinMaFS::introduce(ChatMode e) {
  MS::ManageSetting::GI().SetString(kLastChatChannel, nameOf(e));
  switch (e) {
    case ChatMode::World:
      m_oTitle->setText("世界消息");
      return addNotice(
          "可以在点击发送按钮发布新的世界消息，另出售灵石的玩家验证后关联账号会被永久禁言。");
    case ChatMode::SystemE:
    case ChatMode::JiaZu:
      m_oTitle->setText(e == ChatMode::SystemE ? "系统消息" : "家族消息");
      return addNotice(kChatConduct);
    case ChatMode::ZongMen: return m_oTitle->setText("宗门消息");
    case ChatMode::YueZhan: return m_oTitle->setText("约战消息");
    case ChatMode::ShiTu: return m_oTitle->setText(m_oToPD_N ? m_oToPD_N : Text("师徒消息"));
    default: return;
  }
}

void ChatWinMaFS::Detail() { F_Rank_Ma::WS_FreeRK_One_PD_Info(m_oTo_ID); }

void ChatWinMaFS::PreGeiYu() {
  const Text realm = XiuLianJingJie::GI()->getJJ4Idx(apprenticeship::kFinalRealm)->name.sub(0, 2);
  UIManage::GI()->ShowConfirmWin(
      format("只能赠送{0}期以下功法,并且最多只能给予同一个人5个功法，你确定要赠送吗？", realm),
      [self = Ref(this)] {
        if (self) self->GeiYu();
      });
}

void ChatWinMaFS::GeiYu() {
  Ptr<SimpleSelWinD> list = New;
  for (const auto& [key, stack] : player().m_dicGoodsNum) {
    const auto art =
        stack->baseN ? ME::ManageExplains::GI()->getExplainByName(stack->baseN) : nullptr;
    if (art && apprenticeship::isGift(*art)) {
      list->sel_listD.add(List<Text>{art->name, toText(toInt(stack->num))});
    }
  }
  if (list->sel_listD.empty()) return showToast("你并没有适合的功法给予该人物");
  list->title = m_oToPD_N;
  list->colName = {"名称", "数量"};
  list->ClickText = "给予";
  list->ColCB = [](const Text& name, Label* label) {
    if (const auto stack = player().m_dicGoodsNum.get(name)) {
      GoodsInfoData::ClickShow(*label, stack);
    }
  };
  list->ClickCB = [self = Ref(this)](const Text& name) {
    if (self) self->SWD_CB(name);
  };
  UIManage::GI()->ShowSimpleWin(list, object());
}

void ChatWinMaFS::SWD_CB(const Text& d) {
  m_sGeiYuName = d;
  UIManage::GI()->ShowConfirmWin(format("你确定要给予他一个【{0}】吗？最多只能给予5个功法。", d),
                                 [self = Ref(this)] {
                                   if (self) self->GeiYuOK();
                                 });
}

void ChatWinMaFS::GeiYuOK() {
  WS_FR_GeiYuC ask;
  ask.o_id = m_oTo_ID;
  ask.n = m_sGeiYuName;
  request(kFR_GeiYu, ask, [list = SimpleSelWin::getTop()] {
    showToast("赠送成功");
    if (list) list->Remove();
  });
}

void ChatWinMa::Init() {
  m_oZY->m_oE = Session::m_uZY < 0 ? ChatMode::XieE : ChatMode::ZhengYi;
  UpdataNum();
  FlushTimes();
  Show(ChatMode::SystemE, false);
}

void ChatWinMa::introduce(ChatMode e) {
  if (e == ChatMode::SystemE || e == ChatMode::JiaZu) {
    m_oTitle->setText(e == ChatMode::SystemE ? "系统消息" : "家族消息");
    return addNotice(kChatConduct);
  }
  const Text whose = e == ChatMode::World ? "世界" : "阵营";
  m_oTitle->setText(whose + "消息");
  addNotice("可以在点击发送按钮发布新的" + whose + "消息。");
}

void ChatSendMsg::onStart() {
  TextInput& line = *object()->above<ChatWinBase>()->m_oInput;
  line.submitted.add([this, &line] {
    onClick();
    line.setFocus(true);  // for the next one
  });
}

void ChatSendMsg::onClick() {
  const ChatWinBase& window = *object()->above<ChatWinBase>();
  const Text text = window.m_oInput->value();
  const ChatMode e = window.getE();
  if (const Text why = objectionToLine(e, text)) return showToast(why);
  if (e == ChatMode::World && ManageWS::m_uChatTimes < 1 && !KV::GI().isTest) {
    return showToast("发送次数已经用完。");
  }
  window.m_oInput->setValue("");
  ManageWS::WS_FreeSendChatMsg(text, e, window.getTo_ID());
}

void ChatWinClose::onClick() { object()->above<ChatWinBase>()->Remove(); }

void RemoveFS_Chat() {
  if (Ref<ChatWinMaFS> open = ChatWinMaFS::GI()) open->Remove();
}

void ShowChatWin4FS(Object* from, const Text& name, int id) {
  RemoveFS_Chat();
  openWindow<ChatWinMaFS>({.file = "community/chat", .from = from},
                          [&](ChatWinMaFS& w) { w.Init(name, id); });
}

void ShowChatWin() {
  if (Ref<ChatWinMa> open = ChatWinMa::GI()) open->Remove();
  openWindow<ChatWinMa>({.file = "community/room_chat"}, [](ChatWinMa& w) { w.Init(); });
}
