#pragma once
// The chat channels.

#include "community/rules/chat_records.h"
#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// One line.
struct WS_FreeGetChatListRC_One : Record {
  Text n;         // sender name
  Text fs_dq;     // region id of the sender
  Text chenghao;  // sender's title
  Text c;         // message text
  Text pre_c;
  int c_id = 0;   // message id
  int pd_id = 0;  // sender's player id
  int ZY = 0;     // sender's camp
  int t = 0;
  ChatRC_OneEnum e = ChatRC_OneEnum::Default;  // kind of line
  FIELDS(WS_FreeGetChatListRC_One, n, fs_dq, chenghao, c, pre_c, c_id, pd_id, ZY, t, e)
};

// 408: fetches the lines of a channel.
struct WS_FreeGetChatListC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  ChatMode m_oE = ChatMode::Default;  // chat channel
  int startNum = 0;                   // number of the first message wanted
  int to_id = 0;                      // player id of a private partner
  FIELDS(WS_FreeGetChatListC, s_e, m_oE, startNum, to_id)
};
struct WS_FreeGetChatListRC : Record {
  ChatMode m_oE = ChatMode::Default;           // chat channel
  List<Ptr<WS_FreeGetChatListRC_One>> list_h;  // the messages; none if he doesn't read the channel
  List<int> listBattleEnd = New;               // ids of challenge messages whose battle has ended
  FIELDS(WS_FreeGetChatListRC, m_oE, list_h, listBattleEnd)
};
inline const Message<WS_FreeGetChatListC, WS_FreeGetChatListRC> kFreeGetChatList{
    WS_Enum::WS_FreeGetChatList};

// 409: asks which channels have new lines.
struct WS_FreeGetChatNumC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  int startNum = 0;  // the stored start number
  int w = 0;         // highest message id held for the world channel
  int s = 0;         // highest message id held for the system channel
  int JZ = 0;        // highest message id held for the family channel
  int yz = 0;        // highest message id held for the challenge channel
  int zm = 0;        // highest message id held for the sect channel
  FIELDS(WS_FreeGetChatNumC, s_e, startNum, w, s, JZ, yz, zm)
};
struct WS_FreeGetChatNumRC : Record {
  int w = 0;                 // newest world message id
  int s = 0;                 // newest system message id
  int JZ = 0;                // newest family message id
  int yz = 0;                // newest challenge message id
  int st = 0;                // newest master-pupil message id
  int zm = 0;                // newest sect message id
  int startNum = 0;          // new start number
  bool needClearFS = false;  // clear the chat history kept for the ascension mode
  FIELDS(WS_FreeGetChatNumRC, w, s, JZ, yz, st, zm, startNum, needClearFS)
};
inline const Message<WS_FreeGetChatNumC, WS_FreeGetChatNumRC> kFreeGetChatNum{
    WS_Enum::WS_FreeGetChatNum};

// 410: sends a line.
struct WS_FreeSendChatMsgC : Record {
  ChatMode m_oE = ChatMode::Default;  // chat channel
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text c;         // message text
  int to_id = 0;  // player id of a private partner
  FIELDS(WS_FreeSendChatMsgC, m_oE, s_e, c, to_id)
};
struct WS_FreeSendChatMsgRC : WS_NormalRC {
  ChatMode m_oE = ChatMode::Default;  // chat channel
  Ptr<WS_FreeGetChatListRC_One> one;  // the stored message
  FIELDS_OF(WS_FreeSendChatMsgRC, WS_NormalRC, m_oE, one)
};
inline const Message<WS_FreeSendChatMsgC, WS_FreeSendChatMsgRC> kFreeSendChatMsg{
    WS_Enum::WS_FreeSendChatMsg};

// 411: a channel has new lines.
struct WS_FreeFlushChatModeRC : Record {
  ChatMode m_oE = ChatMode::Default;  // channel with new messages
  FIELDS(WS_FreeFlushChatModeRC, m_oE)
};
inline const Push<WS_FreeFlushChatModeRC> kFreeFlushChatMode{WS_Enum::WS_FreeFlushChatMode};
