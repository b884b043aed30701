#pragma once
// Duel appointments (1651 to 1653, 1600): a player posts one on the chat's duel channel, and
// whoever accepts it first fights him live.

namespace server::duels {

// The id of the kept replay of the duel that a chat line announced; 0 while it isn't fought.
int replayOfLine(int line);

}  // namespace server::duels
