#include "engine/draw/markup.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/utf8.h"

namespace {

// Case doesn't matter in tags; `tag` is in small letters.
bool startsWithTag(std::string_view text, std::string_view tag) {
  return text.size() >= tag.size() &&
         std::equal(tag.begin(), tag.end(), text.begin(),
                    [](char t, char c) { return t == (c >= 'A' && c <= 'Z' ? c + 32 : c); });
}

// Where the payload of a link ends: at its "]", which for an object in braces comes after the last
// of them, whatever brackets its texts hold.
size_t payloadEnd(std::string_view text) {
  if (text.starts_with('{')) {
    int depth = 0;
    bool quoted = false;
    for (size_t i = 0; i < text.size(); i++) {
      char c = text[i];
      if (quoted && c == '\\') i++;
      else if (c == '"') quoted = !quoted;
      else if (!quoted && c == '{') depth++;
      else if (!quoted && c == '}' && --depth == 0) return text.find(']', i);
    }
  }
  return text.find(']');
}

// Texts name their colours plainly: red, green, the middle grey. On the game's dark ground those
// are too loud or too dark, as cinnabar is, so each is drawn in the tone that the look has for it.
Colour readable(const Colour& c) {
  static constexpr Colour kRed = rgb(0xF58A78);
  static constexpr std::pair<uint32_t, Colour> kTones[] = {
      {0xFF0000, kRed},
      {0xC8452F, kRed},
      {0x0000FF, rgb(0x8AA6E8)},
      {0x00FF00, rgb(0x7FC98F)},
      {0x00FFFF, palette::jade},
      {0xFFEB04, palette::gold},
      {0xFFFF00, palette::gold},
      {0xFF00FF, palette::violet},
      {0x646464, palette::quiet},
      // The nine realms, and the ratings that share their colours.
      {0xBABABA, palette::text},
      {0x1CBC00, rgb(0x7FC98F)},
      {0x00C3C3, rgb(0x6FC3C9)},
      {0xC3B100, palette::gold},
      {0xC36B00, rgb(0xE39A5B)},
      {0xEF00A1, rgb(0xEE86C0)},
      {0xC33600, kRed},
      {0xA200C3, rgb(0xC08BE8)},
      {0x7386C6, rgb(0x93A9EE)},
  };
  const auto distance = [&c](const std::pair<uint32_t, Colour>& row) {
    const Colour plain = rgb(row.first);
    return std::hypot(c.r - plain.r, c.g - plain.g, c.b - plain.b);
  };
  const auto& [plain, tone] = *std::ranges::min_element(kTones, {}, distance);
  // Any other saturated colour takes the tone of the nearest of these.
  const auto [least, most] = std::minmax({c.r, c.g, c.b});
  const bool isSaturated = most > 0.5f && least < 0.2f * most;
  return isSaturated || (packed(c) & 0xFFFFFF) == plain ? tone.faded(c.a) : c;
}

}  // namespace

MarkedText readMarkup(std::string_view text, const Colour& base, bool bold, bool markup) {
  MarkedText result;
  result.colours = {readable(base)};
  result.characters.reserve(text.size() / 2 + 1);
  MarkedText::Character now{.bold = bold};
  std::vector<uint16_t> outer;

  auto takeTag = [&]() -> size_t {
    if (startsWithTag(text, "[-]")) {
      now.colour = outer.empty() ? 0 : outer.back();
      if (!outer.empty()) outer.pop_back();
      return 3;
    }
    if (startsWithTag(text, "[b]")) return now.bold = true, 3;
    if (startsWithTag(text, "[/b]")) return now.bold = bold, 4;
    if (startsWithTag(text, "[u]")) return now.underlined = true, 3;
    if (startsWithTag(text, "[/u]")) return now.underlined = false, 4;
    if (startsWithTag(text, "[/url]")) return now.link = -1, 6;
    if (startsWithTag(text, "[url=")) {
      size_t end = payloadEnd(text.substr(5));
      if (end == text.npos) return 0;
      now.link = int16_t(std::min<size_t>(result.links.size(), INT16_MAX));
      result.links.emplace_back(text.substr(5, end));
      return end + 6;
    }
    for (size_t digits : {6, 8}) {
      if (text.size() < digits + 2 || text[digits + 1] != ']' || text[1] == '#') continue;
      auto colour = readColour(text.substr(1, digits));
      if (!colour || result.colours.size() > UINT16_MAX) continue;
      outer.push_back(now.colour);
      now.colour = uint16_t(result.colours.size());
      result.colours.push_back(readable(*colour));
      return digits + 2;
    }
    return 0;
  };

  while (!text.empty()) {
    if (markup && text.front() == '[')
      if (size_t length = takeTag()) {
        text.remove_prefix(length);
        continue;
      }
    now.code = takeCharacter(text);
    if (now.code != '\r') result.characters.push_back(now);
  }
  return result;
}
