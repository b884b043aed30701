#pragma once
#include "engine/widget.h"

// Keeps a label true while it is on the screen: `text` makes what it shows, now and before each
// frame. For what the server changes by itself, such as the player's purse and goods. Only this
// label changes, so nothing moves under a finger.
void showLive(const Ref<Label>& label, std::function<Text()> text);
