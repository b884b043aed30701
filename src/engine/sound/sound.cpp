#include "engine/sound/sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <cstdlib>
#include <filesystem>
#include <string>
#include <unordered_map>

#include "base/log.h"
#include "engine/services.h"

namespace sound {
namespace {

constexpr int kEffectChannel = 0;

// On a machine without any, the sound library would write a page of complaints of its own.
bool mayHaveDevice() {
#ifdef __linux__
  std::error_code error;
  const char* run = std::getenv("XDG_RUNTIME_DIR");
  std::filesystem::path folder = run ? run : "/run";
  return std::getenv("SDL_AUDIODRIVER") || std::getenv("PULSE_SERVER") ||
         std::filesystem::exists("/dev/snd", error) ||
         std::filesystem::exists(folder / "pulse/native", error) ||
         std::filesystem::exists(folder / "pipewire-0", error);
#else
  return true;
#endif
}

struct Player {
  enum State { Unopened, Open, Silent } state = Unopened;
  std::unordered_map<std::string, Mix_Chunk*> effects;
  Mix_Chunk* last = nullptr;
  Mix_Music* music = nullptr;
  std::string musicName;  // empty: none wanted

  bool ready() {
    if (state != Unopened) return state == Open;
    state = Silent;
    if (!mayHaveDevice()) {
      logInfo("No sound device");
      return false;
    }
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 ||
        Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) {
      logInfo(std::string("No sound: ") + SDL_GetError());
      return false;
    }
    Mix_AllocateChannels(1);
    state = Open;
    return true;
  }
};

Player& player() {
  static Player& only = *new Player;  // lives until the sounds it holds are gone with the program
  return only;
}

std::string fileOf(std::string_view name) {
  return platform::assetsFolder().str() + "/sound/" + std::string(name) + ".ogg";
}

}  // namespace

void play(std::string_view name) {
  Player& p = player();
  if (!p.ready()) return;
  auto [entry, isNew] = p.effects.try_emplace(std::string(name), nullptr);
  if (isNew) {
    std::string file = fileOf(name);
    std::error_code error;
    if (std::filesystem::exists(file, error) && !(entry->second = Mix_LoadWAV(file.c_str())))
      logError("Sound " + file + ": " + Mix_GetError());
  }
  if (entry->second) p.last = entry->second;
  if (p.last) Mix_PlayChannel(kEffectChannel, p.last, 0);
}

void stopEffect() {
  if (player().state == Player::Open) Mix_HaltChannel(kEffectChannel);
}

void playMusic(std::string_view name) {
  Player& p = player();
  if (p.musicName == name) return;
  stopMusic();
  p.musicName = name;
  if (!p.ready()) return;
  std::string file = fileOf(name);
  p.music = Mix_LoadMUS(file.c_str());
  if (!p.music || Mix_FadeInMusic(p.music, -1, 1500) != 0)
    logError("Music " + file + ": " + Mix_GetError());
}

void stopMusic() {
  Player& p = player();
  p.musicName.clear();
  if (!p.music) return;
  Mix_HaltMusic();
  Mix_FreeMusic(p.music);
  p.music = nullptr;
}

bool musicPlaying() { return !player().musicName.empty(); }

void close() {
  Player& p = player();
  if (p.state != Player::Open) return;
  stopMusic();
  Mix_HaltChannel(-1);
  for (auto& [name, effect] : p.effects)
    if (effect) Mix_FreeChunk(effect);
  p.effects.clear();
  p.last = nullptr;
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  p.state = Player::Unopened;
}

}  // namespace sound
