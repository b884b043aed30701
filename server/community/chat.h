#pragma once
// The chat. All lines share one rising id, and both ports share the channels. Which ones a player
// has, `hooks::describeChannels` says; reading, writing and push 411 all ask that. Lines are stored
// as typed: the client's `ChatLines` makes them safe to show.
//
//   chat::postTo(bidder, {.kind = ChatRC_OneEnum::PaiMai, .text = G_Fun::getObToJosn(notice)});
//   const int line = chat::post({ChatMode::YueZhan}, {.kind = …, .text = …, .sender = c.id()});
#include "community/rules/chat_records.h"
#include "server/call.h"

namespace server::chat {

// One stream of lines. The scope tells the streams of a mode apart: empty for the upper world's
// `World` and `YueZhan`, else a word and an id, such as "room 7".
struct Channel {
  ChatMode mode = ChatMode::Default;
  Text scope = "";
};

struct Line {
  ChatRC_OneEnum kind = ChatRC_OneEnum::Default;
  Text text;       // plain text, or the JSON of the kind's payload
  int sender = 0;  // an account; 0 for "系统"
  int camp = 0;
  Text name = {};  // in place of the sender's nickname
};

// What a sect's members read.
Channel ofSect(int sect);

// Adds a line to a channel, pushes 411 to those who read it, and returns the line's id.
int post(const Channel& channel, const Line& line);
// The same for one receiver alone, on the upper world's `SystemE` or `JiaZu`. Residents get
// nothing.
void postTo(const Account& receiver, const Line& line, ChatMode mode = ChatMode::SystemE);
// What somebody else has done to him: a line in his log, or, while he is away, one that waits on
// `SystemE`.
void tell(Account receiver, const Text& text);
// Pushes 411 without a new line: what an old one shows has changed.
void announce(const Channel& channel);
// The ids of a channel's lines that a client shows, oldest first.
std::vector<int> shownLines(const Channel& channel);
// Deletes the lines of every channel with this scope.
void forget(const Text& scope);

// The private channel of two accounts, and how many of its lines `reader` hasn't fetched.
Channel between(const Account& one, const Account& other);
int unreadFrom(const Account& reader, const Account& partner);
// When a channel's newest line was posted; 0 without one.
int lastTime(const Channel& channel);

// How many world lines he may still send today.
int worldLinesLeft(Account& account);

// What a player reads and writes while he plays his present save.
struct Membership {
  std::vector<Channel> channels;  // several of one mode are shown merged; he writes to the first
  int camp = 0;                   // goes with his lines
  Text name = {};                 // in place of his nickname
};

}  // namespace server::chat

namespace server::hooks {

// Adds the channels of a player who plays a save of this kind. The chat itself gives an ancestor
// all of his; a descendant's channels come from his room.
// It runs for everybody online at each line, so it must not load a save.
inline Listeners<Account&, SaveDataE, chat::Membership&> describeChannels;
// Sets the title that an account wears; it goes with each of his lines.
inline Listeners<Account&, Text&> describeTitle;
// Gets the ids of the duel channel's shown lines, and adds those whose duel has been fought.
inline Listeners<const std::vector<int>&, List<int>&> listFoughtDuels;
// Enough players have reported an account, and it has been muted.
inline Listeners<Account&> afterMuted;
// A client is about to get the lines of one of his channels.
inline Listeners<Account&, ChatMode> beforeChatRead;

}  // namespace server::hooks
