#pragma once

#include <string_view>

// Music and short effects, by name: the files of assets/sound/. Without a sound device every call
// does nothing. The device is opened by the first sound. Main thread only.
namespace sound {

// Plays an effect once ("菜单1", "弹窗", "关闭", "走路", "击中", "收获", "入夜") and ends the one
// before it.
// A name without a file repeats the last effect.
void play(std::string_view name);
void stopEffect();

// Plays a piece of music over and over; the same name again goes on without a break.
void playMusic(std::string_view name = "山居");
void stopMusic();
// True from playMusic until stopMusic, with or without a device.
bool musicPlaying();

// Gives the device back, at the program's end.
void close();

}  // namespace sound
