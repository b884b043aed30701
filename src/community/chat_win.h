#pragma once
#include "community/rules/chat_records.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct ChatClickContent;
struct WS_FreeGetChatListRC;

// The tab of a channel, with the number of its unread lines.
class ChatChangeMode : public Component {
 public:
  void SetNum(int num);
  void onClick() override;
  ChatMode m_oE = ChatMode::Default;
  COMPONENT(ChatChangeMode, m_oE)
};

// What the two chat windows share: they show one channel at a time from the kept history, fetch
// what is newer, and send.
class ChatWinBase : public TopWinBase {
 public:
  // The open window of the upper world or of a room; none when that one isn't open.
  static Ref<ChatWinBase> open(bool isUpperWorld);

  // Shows a channel, and asks for its newer lines unless `isOnlyFlush`. `rc` is the reply that has
  // just come, if any.
  void Show(ChatMode _e, bool isOnlyFlush, const WS_FreeGetChatListRC* rc = nullptr);
  // Keeps the lines of a reply, marks their channel as read, and shows them.
  void Add(const WS_FreeGetChatListRC& rc);
  // Refresh the tabs' badges, and the number of world lines left.
  void UpdataNum();
  void FlushTimes();
  void SetVisible(bool b) { object()->setActive(b); }
  ChatMode getE() const { return m_oE; }
  int getTo_ID() const { return m_oTo_ID; }

  Ref<TextList> m_oList;
  Ref<TextInput> m_oInput;
  Ref<Label> m_oTitle, m_oTimesL;
  Ref<ChatChangeMode> m_oWorld;
  List<Ref<ChatChangeMode>> tabs = New;
  COMPONENT_OF(ChatWinBase, TopWinBase, m_oList, m_oInput, m_oTitle, m_oTimesL, m_oWorld, tabs)

 protected:
  // Writes a channel's title and opening line.
  virtual void introduce(ChatMode) {}
  void AddOne(const Text& name, const Text& s);
  void addNotice(const Text& s);

  bool isUpperWorld_ = false;
  ChatMode m_oE = ChatMode::Default;
  int m_oTo_ID = 0;  // the private partner; 0 in public
};

// The chat of the upper world (FS: 飞升), and the private chat with a master, pupil or friend.
class ChatWinMaFS : public ChatWinBase {
 public:
  NEWEST(ChatWinMaFS, m_sChatWinMa)
  // The next window opens on the duel channel.
  static void SetInitToYZ();

  // Without a name the chat is public.
  void Init(const Text& _m_oToPD_N, int id);
  // Shows the partner's card.
  void Detail();
  // Giving him an art: the first question, the list, the second question, the request.
  void PreGeiYu();
  void GeiYu();
  void SWD_CB(const Text& d);
  void GeiYuOK();

  Ref<ChatChangeMode> m_oYueZhan;
  Ref<BtnC> m_oDetail, m_oGeiYu;
  COMPONENT_OF(ChatWinMaFS, ChatWinBase, m_oYueZhan, m_oDetail, m_oGeiYu)

 private:
  void introduce(ChatMode e) override;
  void showRankingServerTabs();

  Text m_oToPD_N, m_sGeiYuName;
};

// The chat of a room in the other world.
class ChatWinMa : public ChatWinBase {
 public:
  NEWEST(ChatWinMa, m_sChatWinMa)
  void Init();

  Ref<ChatChangeMode> m_oZY;  // the camp's tab
  COMPONENT_OF(ChatWinMa, ChatWinBase, m_oZY)

 private:
  void introduce(ChatMode e) override;
};

// The send button.
class ChatSendMsg : public Component {
 public:
  void onStart() override;
  void onClick() override;
  COMPONENT(ChatSendMsg)
};

class ChatWinClose : public Component {
 public:
  void onClick() override;
  COMPONENT(ChatWinClose)
};

// Follows the links in the list of lines.
class ChatL_Click : public Component {
 public:
  void onClick() override;
  COMPONENT(ChatL_Click)

 private:
  void follow(const ChatClickContent& link);
};

// Each replaces an open window of its kind. With a name, the chat is private with the player `id`.
void ShowChatWin4FS(Object* from = nullptr, const Text& name = {}, int id = 0);
void ShowChatWin();
// Closes the upper world's chat window, if it is open.
void RemoveFS_Chat();
