#pragma once
#include "net/protocol/chat_messages.h"

// What this device keeps of one channel.
struct ChatSaveMsg : Record {
  ChatMode m_oE = ChatMode::Default;                  // never set
  int un_num = 0;                                     // unread lines, as the server last counted
  List<Ptr<WS_FreeGetChatListRC_One>> m_oList = New;  // the last lines, oldest first
  int lastRead = 0;  // the highest id that was ever kept; it outlives the lines
  FIELDS(ChatSaveMsg, m_oE, un_num, m_oList, lastRead)
};

// The chat that the settings keep for one kind of save of the logged-in player. Each online world
// has its own; this is that of the world last entered.
class ChatHistory {
 public:
  explicit ChatHistory(SaveDataE kind);
  static ChatHistory ofCurrentSave();
  // The upper world has other channels than a room.
  bool isUpperWorld() const { return isUpperWorld_; }

  // Turns to the world with this number, as 409 tells it. False when it is the same as before.
  static bool enterWorld(int number);
  // The number of the world last entered; 0 for none.
  static int worldNumber();

  // Empty when nothing readable is kept.
  Ptr<ChatSaveMsg> GetChatMsg(ChatMode e) const;
  // The highest id among the kept lines; 0 for none.
  int GetChatMaxID(ChatMode e) const;
  // Keeps a line, or none, and replaces the channel's unread count.
  void SaveChatMsg(ChatMode e, const Ptr<WS_FreeGetChatListRC_One>& one, int un_num) const;
  // Takes the server's unread count. The channel on screen has none: its lines are fetched beside
  // the count, which still includes them. `ShiTu` counts the lines of every partner.
  void setUnread(ChatMode e, int count) const;
  // Shows the sum of the unread counts in the world menu.
  void FlushWorldChatNum() const;
  // Forgets every channel.
  void clear() const;
  // Drops the lines of a channel, which are then fetched anew. What was read stays read.
  void dropLines(ChatMode e) const;

 private:
  List<ChatMode> channels() const;
  Text key(ChatMode e) const { return prefix_ + nameOf(e); }

  bool isUpperWorld_;
  Text prefix_;
};
