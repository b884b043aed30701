#pragma once
#include "net/protocol/battle_messages.h"

class Fight;

// The push that shows a client the last action of a fight, and its time-out if that has come.
WS_BattleActionC lastStepOf(const Fight& fight);
