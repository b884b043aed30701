#pragma once
#include "base/colour.h"
#include "net/protocol/chat_messages.h"

// What a link in a chat line leads to.
struct ChatClickContent : Record {
  Text battleID;      // the record of an attack on a city
  Text chenghao;      // a title
  int yz_id = 0;      // a duel appointment to accept
  int yz_msg_id = 0;  // the line of a duel to replay
  int ls = 0;         // the duel's stake
  int pm_id = 0;      // a lot of the auction
  int jb_id = 0;      // a player, whose card opens in its report form
  FIELDS(ChatClickContent, battleID, chenghao, yz_id, yz_msg_id, ls, pm_id, jb_id)
};

// Builds the markup of one channel's lines. Whatever a player has written can hold no link, and
// its colours end with it.
struct ChatLines {
  // "sender：text", from two pieces of markup.
  static Text getLine(const Text& name, const Text& s);
  static Colour getDefaultCol();
  // The player's own name in place of his nickname.
  static Text getPM_Nick(int id, const Text& nick);

  // The sender; in the upper world with his region and title, and with links.
  Text getSenderS(const WS_FreeGetChatListRC_One& line) const;
  // The text. A payload that can't be read shows as it is.
  Text getMsgS(const WS_FreeGetChatListRC_One& line) const;

  bool isUpperWorld = true;  // else a room's chat
  ChatMode channel = ChatMode::World;
  List<int> listBattleEnd = {};  // the lines whose duel has been fought

 private:
  Text getAtkCityS(const WS_FreeGetChatListRC_One& line, bool isJZ) const;
  Text getYueZhanS(const WS_FreeGetChatListRC_One& line) const;
};
