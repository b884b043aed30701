#pragma once
#include "data/manage_setting.h"
#include "engine/sound/sound.h"

// Plays an effect, unless the player has switched them off.
inline void playEffect(const Text& s) {
  if (MS::ManageSetting::GI().GetInt("MusicEffectUnOpen") != 1) sound::play(s);
}
