#include "engine/sound/sound.h"

#include <gtest/gtest.h>

#include "base/log.h"

// Reads every file of the game once, on a device that only pretends to play.
TEST(Sound, EveryNamedSoundCanBePlayed) {
  int errors = errorCount();
  for (auto name : {"菜单1", "弹窗", "关闭", "走路", "没有这个"}) sound::play(name);
  sound::playMusic();
  EXPECT_TRUE(sound::musicPlaying());
  sound::stopMusic();
  EXPECT_FALSE(sound::musicPlaying());
  EXPECT_EQ(errorCount(), errors);
  sound::close();
  sound::stopEffect();
}
