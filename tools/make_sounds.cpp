// Makes the game's sounds: seven short effects and one calm piece for a plucked instrument.

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <random>
#include <string>
#include <string_view>
#include <vector>

namespace {

constexpr int kRate = 44100;
constexpr double kTurn = 2 * M_PI;

struct Sound {
  std::vector<float> left, right;
  explicit Sound(double seconds) : left(size_t(seconds * kRate)), right(left.size()) {}

  void add(size_t at, double value, double pan) {
    if (at >= left.size()) return;
    left[at] += float(value * std::cos(pan * M_PI / 2));
    right[at] += float(value * std::sin(pan * M_PI / 2));
  }
};

std::mt19937 chance(20240607);
double random(double from, double to) {
  return std::uniform_real_distribution<double>(from, to)(chance);
}

struct Pluck {
  double start, frequency, loudness;
  double ring = 3.5;      // seconds until it has faded to a third
  double bright = 1;      // more or less of the high partials
  double slide = 0;       // semitones below, from where the finger slides up
  double tremble = 0;     // semitones of slow vibrato
  bool harmonic = false;  // a bell-like touch
  double pan = 0.5;
};

// A string as the sum of its partials. High ones fade sooner, which makes the sound round.
void pluck(Sound& sound, const Pluck& p) {
  int partials = p.harmonic ? 3 : int(std::min(22.0, 9000 / p.frequency));
  double place = 0.21;  // where the string is plucked, as a part of its length
  size_t first = size_t(p.start * kRate), length = size_t(p.ring * 3.2 * kRate);
  std::vector<double> phase(partials), level(partials), fade(partials), stretch(partials);
  for (int k = 0; k < partials; k++) {
    int n = k + 1;
    double tilt = p.harmonic ? std::pow(n, -2.4) : std::pow(n, -1.25 - 0.35 / p.bright);
    level[k] = p.loudness * tilt * (p.harmonic ? 1 : std::fabs(std::sin(n * M_PI * place)) * 1.4);
    double ring = p.ring / (1 + 0.22 * k + p.frequency / 2500 * k);
    fade[k] = std::exp(-1 / (ring * kRate));
    stretch[k] = n * std::sqrt(1 + 0.00012 * n * n);
    phase[k] = random(0, 0.3);
  }
  for (size_t i = 0; i < length && first + i < sound.left.size(); i++) {
    double t = double(i) / kRate;
    double bend = -p.slide * std::exp(-t / 0.07);
    if (p.tremble > 0 && t > 0.25)
      bend += p.tremble * std::min(1.0, (t - 0.25) / 0.5) * std::sin(kTurn * 4.6 * t) *
              std::exp(-t / 2.2);
    double step = kTurn * p.frequency * std::pow(2, bend / 12) / kRate;
    double value = 0;
    for (int k = 0; k < partials; k++) {
      phase[k] += step * stretch[k];
      value += std::sin(phase[k]) * level[k];
      level[k] *= fade[k];
    }
    value *= std::min(1.0, t / 0.003);  // the finger lets go softly
    if (t < 0.02) value += random(-1, 1) * p.loudness * 0.05 * (1 - t / 0.02);
    sound.add(first + i, value, p.pan);
  }
}

// A room: eight delay lines that feed each other and swallow high tones.
void addRoom(Sound& sound, double share, double seconds) {
  const int lengths[8] = {1687, 1951, 2309, 2617, 2903, 3319, 3671, 4127};
  std::vector<double> lines[8];
  double dull[8] = {}, keep[8];
  size_t at[8] = {};
  for (int k = 0; k < 8; k++) {
    lines[k].assign(lengths[k], 0);
    keep[k] = std::pow(0.001, lengths[k] / (seconds * kRate));
  }
  for (size_t i = 0; i < sound.left.size(); i++) {
    double out[8], sum = 0;
    for (int k = 0; k < 8; k++) {
      dull[k] += 0.55 * (lines[k][at[k]] - dull[k]);
      out[k] = dull[k] * keep[k];
      sum += out[k];
    }
    double l = sound.left[i], r = sound.right[i], wetLeft = 0, wetRight = 0;
    for (int k = 0; k < 8; k++) {
      lines[k][at[k]] = (k % 2 ? r : l) * 0.35 + out[k] - sum / 4;
      at[k] = (at[k] + 1) % lines[k].size();
      (k % 2 ? wetRight : wetLeft) += out[k] * (k & 2 ? -1 : 1);
    }
    sound.left[i] = float(l * (1 - share / 2) + wetLeft * share);
    sound.right[i] = float(r * (1 - share / 2) + wetRight * share);
  }
}

void setPeak(Sound& sound, float peak) {
  float most = 1e-6f;
  for (auto* side : {&sound.left, &sound.right})
    for (float v : *side) most = std::max(most, std::fabs(v));
  for (auto* side : {&sound.left, &sound.right})
    for (float& v : *side) v *= peak / most;
}

void fadeEnds(Sound& sound, double in, double out) {
  size_t count = sound.left.size();
  for (size_t i = 0; i < count; i++) {
    double by = std::min({1.0, i / (in * kRate + 1), (count - 1 - i) / (out * kRate + 1)});
    sound.left[i] *= float(by), sound.right[i] *= float(by);
  }
}

// The piece is written in numbers: 1 2 3 5 6 are the tones, "," an octave below, "'" one above.
// After a tone: "-" holds it one beat more, "." half a beat, "_" makes it half a beat, "~" lets it
// tremble, "/" slides into it, "o" touches it as a harmonic. "0" is a beat of silence. "(…)" are
// strings struck with the next tone.
constexpr std::string_view kPiece =
    "(1,,)5'o-- 3'o- 2'o--- 0 (5,,)1'o- 2'o- 6o----- 00"
    "(1,,)5,_6,_ 1~-- 2_ 3/~--- 2_1_ 6,~---- 0"
    "(6,,)6,_ 1_ 2/~-- 3_2_ 1_6,_ 5,~---- 00"
    "(1,,)1_ 2_ 3~- 5/~-- 3_2_ 3~-- 0 (5,,)2_ 3_ 2_1_ 6,/~- 1~---- 00"
    "(1,,)3_ 5_ 6~-- 5_6_ 1'/~--- 6_5_ 6~-- 0"
    "(6,,)1'_6_ 5~- 3_5_ 2/~--- 0 (5,,)3_2_ 1_2_ 3~- 6,/~--- 5,~--- 000"
    "(1,,)5_ 6_ 1'~-- 2'_ 3'/~--- 2'_1'_ 6~--- 0"
    "(6,,)5_ 6_ 5_3_ 2~- 3_5_ 3/~--- 00"
    "(5,,)2_ 3_ 2_1_ 6,~- 1_2_ 6,_5,_ 1/~----- 000"
    "(1,,)1'o- 5'o- 3'o--- (5,,)2'o- 3'o- 1'o--- 0"
    "(1,,)5,_6,_ 1~-- 2_ 3/~--- 2_1_ 6,~--- 5,_6,_ (1,,)(5,)1~------ 00000000";

double tone(int degree, int octave) {
  const int steps[] = {0, 0, 2, 4, 5, 7, 9};
  return 293.66 * std::pow(2, octave + steps[degree] / 12.0);
}

Sound makeMusic() {
  constexpr double beat = 0.86;
  std::vector<Pluck> plucks;
  double now = 0.4;
  bool struck = false;  // inside brackets
  for (size_t i = 0; i < kPiece.size();) {
    char c = kPiece[i++];
    if (c == '(' || c == ')') struck = c == '(';
    if (c == '0') now += beat;
    if (c < '1' || c > '6') continue;
    Pluck p{.start = now + random(-0.012, 0.012), .loudness = random(0.8, 1)};
    int octave = 0;
    double beats = 1;
    for (; i < kPiece.size(); i++) {
      char mark = kPiece[i];
      if (mark == ',') octave--;
      else if (mark == '\'') octave++;
      else if (mark == '-') beats++;
      else if (mark == '.') beats += 0.5;
      else if (mark == '_') beats = 0.5;
      else if (mark == '~') p.tremble = random(0.12, 0.2);
      else if (mark == '/') p.slide = 2;
      else if (mark == 'o') p.harmonic = true;
      else break;
    }
    p.frequency = tone(c - '0', octave);
    p.ring = std::clamp(900 / p.frequency, 1.2, 4.5);
    p.pan = 0.5 + (p.frequency - 300) / 3000;
    p.bright = random(0.8, 1.1);
    if (p.harmonic) p.loudness *= 0.5, p.ring = 2.6;
    if (struck) p.loudness *= 0.62, p.bright = 0.6, p.start -= 0.05;
    plucks.push_back(p);
    // The hand lingers a little on long tones and hurries through short ones.
    if (!struck) now += beats * beat * (beats < 1 ? 0.93 : 1.02);
  }
  Sound sound(now + 3);
  for (const Pluck& p : plucks) pluck(sound, p);
  addRoom(sound, 0.42, 3.2);
  fadeEnds(sound, 0.02, 2.5);
  setPeak(sound, 0.55f);
  return sound;
}

// Wood on wood: a few tones that are gone at once.
void knock(Sound& sound, double start, double frequency, double loudness, double ring) {
  const double parts[][2] = {{1, 1}, {2.71, 0.45}, {5.15, 0.2}};
  for (auto& [ratio, level] : parts)
    for (size_t i = 0; i < size_t(ring * 8 * kRate); i++) {
      double t = double(i) / kRate;
      sound.add(size_t(start * kRate) + i,
                loudness * level * std::sin(kTurn * frequency * ratio * t) *
                    std::exp(-t * ratio / ring) * std::min(1.0, t / 0.001),
                0.5);
    }
}

// Air or sand: noise, softened by `dull` (0..1).
void rustle(Sound& sound, double start, double seconds, double loudness, double dull) {
  double value = 0;
  for (size_t i = 0; i < size_t(seconds * kRate); i++) {
    double part = i / (seconds * kRate);
    value += (1 - dull) * (random(-1, 1) - value);
    double swell = std::sin(M_PI * part);
    sound.add(size_t(start * kRate) + i, loudness * value * swell * swell, 0.5);
  }
}

Sound makeClick() {
  Sound sound(0.22);
  knock(sound, 0, 620, 1, 0.022);
  fadeEnds(sound, 0, 0.05);
  setPeak(sound, 0.4f);
  return sound;
}

Sound makeOpen() {
  Sound sound(1.1);
  rustle(sound, 0, 0.3, 0.5, 0.9);
  pluck(sound, {.start = 0.02, .frequency = tone(5, 0), .loudness = 0.6, .ring = 0.3});
  pluck(sound, {.start = 0.11, .frequency = tone(1, 1), .loudness = 0.8, .ring = 0.35});
  addRoom(sound, 0.25, 0.9);
  fadeEnds(sound, 0, 0.4);
  setPeak(sound, 0.42f);
  return sound;
}

Sound makeClose() {
  Sound sound(0.8);
  pluck(sound, {.start = 0, .frequency = tone(1, 1), .loudness = 0.5, .ring = 0.16});
  pluck(sound,
        {.start = 0.08, .frequency = tone(5, 0), .loudness = 0.7, .ring = 0.22, .bright = 0.7});
  addRoom(sound, 0.2, 0.7);
  fadeEnds(sound, 0, 0.3);
  setPeak(sound, 0.36f);
  return sound;
}

Sound makeSteps() {
  Sound sound(0.62);
  for (int step = 0; step < 2; step++) {
    double start = step * 0.29;
    knock(sound, start, step ? 88 : 96, 0.8, 0.03);
    rustle(sound, start, 0.1, 0.9, 0.72);
    rustle(sound, start + 0.05, 0.12, 0.35, 0.5);
  }
  fadeEnds(sound, 0, 0.04);
  setPeak(sound, 0.4f);
  return sound;
}

// A blade through the air, and where it lands.
Sound makeBlow() {
  Sound sound(0.5);
  rustle(sound, 0, 0.11, 1.6, 0.35);
  knock(sound, 0.07, 118, 1, 0.05);
  knock(sound, 0.07, 1480, 0.16, 0.04);
  rustle(sound, 0.07, 0.14, 1, 0.8);
  addRoom(sound, 0.12, 0.5);
  fadeEnds(sound, 0, 0.15);
  setPeak(sound, 0.45f);
  return sound;
}

Sound makeGain() {
  Sound sound(1.2);
  const double notes[] = {tone(3, 1), tone(5, 1), tone(1, 2)};
  for (int i = 0; i < 3; i++) {
    pluck(sound, {.start = 0.075 * i,
                  .frequency = notes[i],
                  .loudness = 0.6 + 0.1 * i,
                  .ring = 0.4,
                  .harmonic = true,
                  .pan = 0.4 + 0.1 * i});
  }
  addRoom(sound, 0.3, 1);
  fadeEnds(sound, 0, 0.4);
  setPeak(sound, 0.32f);
  return sound;
}

// The watchman's wood, and a low string after it.
Sound makeNight() {
  Sound sound(3);
  knock(sound, 0, 410, 0.5, 0.035);
  knock(sound, 0.32, 410, 0.35, 0.035);
  pluck(sound,
        {.start = 0.7, .frequency = tone(1, -1), .loudness = 0.9, .ring = 1.2, .bright = 0.6});
  pluck(sound,
        {.start = 0.95, .frequency = tone(5, -1), .loudness = 0.5, .ring = 1.2, .bright = 0.6});
  addRoom(sound, 0.4, 2.4);
  fadeEnds(sound, 0, 1);
  setPeak(sound, 0.42f);
  return sound;
}

bool write(const Sound& sound, const std::string& path, float quality) {
  FILE* file = std::fopen(path.c_str(), "wb");
  if (!file) return std::perror(path.c_str()), false;
  vorbis_info info;
  vorbis_info_init(&info);
  vorbis_encode_init_vbr(&info, 2, kRate, quality);
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  vorbis_dsp_state state;
  vorbis_analysis_init(&state, &info);
  vorbis_block block;
  vorbis_block_init(&state, &block);
  ogg_stream_state stream;
  ogg_stream_init(&stream, 1);
  ogg_packet packets[3];
  vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
  for (auto& packet : packets) ogg_stream_packetin(&stream, &packet);
  ogg_page page;
  auto store = [&] {
    std::fwrite(page.header, 1, page.header_len, file);
    std::fwrite(page.body, 1, page.body_len, file);
  };
  while (ogg_stream_flush(&stream, &page)) store();
  for (size_t done = 0; done <= sound.left.size();) {
    size_t count = std::min<size_t>(4096, sound.left.size() - done);
    if (count > 0) {
      float** buffer = vorbis_analysis_buffer(&state, int(count));
      std::copy_n(&sound.left[done], count, buffer[0]);
      std::copy_n(&sound.right[done], count, buffer[1]);
    }
    vorbis_analysis_wrote(&state, int(count));  // none: the end
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      ogg_packet packet;
      while (vorbis_bitrate_flushpacket(&state, &packet)) {
        ogg_stream_packetin(&stream, &packet);
        while (ogg_stream_pageout(&stream, &page)) store();
      }
    }
    if (count == 0) break;
    done += count;
  }
  while (ogg_stream_flush(&stream, &page)) store();
  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
  bool good = std::fclose(file) == 0;
  std::printf("%s: %.1f s\n", path.c_str(), double(sound.left.size()) / kRate);
  return good;
}

}  // namespace

int main(int count, char** words) {
  if (count != 2) return std::puts("make_sounds FOLDER"), 2;
  std::string folder = std::string(words[1]) + "/";
  bool good = write(makeClick(), folder + "菜单1.ogg", 0.1f) &&
              write(makeOpen(), folder + "弹窗.ogg", 0.1f) &&
              write(makeClose(), folder + "关闭.ogg", 0.1f) &&
              write(makeSteps(), folder + "走路.ogg", 0.1f) &&
              write(makeMusic(), folder + "山居.ogg", 0.05f) &&
              write(makeBlow(), folder + "击中.ogg", 0.1f) &&
              write(makeGain(), folder + "收获.ogg", 0.1f) &&
              write(makeNight(), folder + "入夜.ogg", 0.1f);
  return good ? 0 : 1;
}
