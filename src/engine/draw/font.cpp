#include "engine/draw/font.h"

#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <unordered_map>
#include <unordered_set>

#include "base/log.h"
#include "base/utf8.h"
#include "engine/services.h"

namespace font {
namespace {

// Advances are measured at this size, in pixels.
constexpr int kMeasure = 1000;

// The first of the names that is installed.
std::string findFile(std::initializer_list<const char*> names) {
  namespace fs = std::filesystem;
  std::error_code error;
  std::string home = std::getenv("HOME") ? std::getenv("HOME") : "";
  // The package's own folder first: looking through all fonts takes longer than drawing a screen.
  for (const char* name : names) {
    fs::path usual = fs::path("/usr/share/fonts/truetype/lxgw-wenkai") / name;
    if (fs::exists(usual, error)) return usual;
  }
  for (const fs::path& folder : std::initializer_list<fs::path>{
           platform::assetsFolder().str() + "/fonts", "/usr/share/fonts", "/usr/local/share/fonts",
           home + "/.local/share/fonts", home + "/.fonts", home + "/Library/Fonts",
           "C:/Windows/Fonts"}) {
    fs::recursive_directory_iterator file(folder, fs::directory_options::skip_permission_denied,
                                          error),
        end;
    for (; !error && file != end; file.increment(error))
      for (const char* name : names)
        if (file->path().filename() == name) return file->path();
  }
  return {};
}

struct Face {
  TTF_Font* file = nullptr;
  int quarters = 0;  // size in quarters of a pixel
  std::unordered_map<char32_t, float> advances;

  explicit Face(std::initializer_list<const char*> names) {
    if (!TTF_WasInit() && TTF_Init() != 0) {
      logError(std::string("No fonts: ") + TTF_GetError());
      return;
    }
    std::string path = findFile(names);
    if (!path.empty()) file = TTF_OpenFont(path.c_str(), 20);
    if (!file)
      logError(std::string("Font ") + *names.begin() +
               (path.empty() ? " isn't installed" : TTF_GetError()));
    if (file) TTF_SetFontHinting(file, TTF_HINTING_NONE);
  }

  void size(int wanted) {
    if (quarters == wanted) return;
    quarters = wanted;
    // One point at this resolution: the only way to sizes that aren't whole.
    TTF_SetFontSizeDPI(file, 1, 18 * wanted, 18 * wanted);
  }
};

Face& face(bool bold) {
  static Face regular({"LXGWWenKai-Regular.ttf"});
  if (!bold) return regular;
  // Newer packages have a medium weight in place of the bold one.
  static Face strong({"LXGWWenKai-Bold.ttf", "LXGWWenKai-Medium.ttf"});
  return strong.file ? strong : regular;
}

bool invisible(char32_t c) {
  return c < 32 || (c >= 0x7F && c < 0xA0) || (c >= 0x200B && c <= 0x200F) ||
         (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}

Glyph box(float pixels) {
  Glyph glyph;
  glyph.left = std::max(1, int(pixels * 0.1f));
  glyph.width = std::max(3, int(pixels * 0.8f));
  glyph.height = glyph.width;
  glyph.top = int(pixels * 0.75f);
  glyph.ink.assign(size_t(glyph.width) * glyph.height, 0);
  int line = std::max(1, int(pixels / 16));
  for (int y = 0; y < glyph.height; y++)
    for (int x = 0; x < glyph.width; x++)
      if (std::min({x, y, glyph.width - 1 - x, glyph.height - 1 - y}) < line)
        glyph.ink[size_t(y) * glyph.width + x] = 255;
  return glyph;
}

Glyph drawGlyph(Face& face, char32_t character, float pixels) {
  if (invisible(character) || character == ' ' || character == 0x3000) return {};
  if (!face.file) return box(pixels);
  if (!TTF_GlyphIsProvided32(face.file, character)) {
    static std::unordered_set<char32_t> told;
    if (told.insert(character).second) {
      char code[16];
      std::snprintf(code, sizeof code, "U+%04X", unsigned(character));
      std::string line = std::string("The font has no character ") + code + " ";
      appendCharacter(line, character);
      logWarning(line);
    }
    return box(pixels);
  }
  int left = 0, top = 0;
  TTF_GlyphMetrics32(face.file, character, &left, nullptr, nullptr, &top, nullptr);
  SDL_Surface* drawn = TTF_RenderGlyph32_Blended(face.file, character, {255, 255, 255, 255});
  if (!drawn) return {};
  Glyph glyph;
  // The surface begins at the pen or, if further out, at the ink.
  glyph.left = std::min(left, 0);
  glyph.top = std::max(top, TTF_FontAscent(face.file));
  glyph.width = drawn->w, glyph.height = drawn->h;
  glyph.ink.resize(size_t(drawn->w) * drawn->h);
  for (int y = 0; y < drawn->h; y++) {
    auto* row = reinterpret_cast<uint32_t*>(static_cast<char*>(drawn->pixels) + y * drawn->pitch);
    for (int x = 0; x < drawn->w; x++) glyph.ink[size_t(y) * drawn->w + x] = row[x] >> 24;
  }
  SDL_FreeSurface(drawn);
  return glyph;
}

}  // namespace

float advance(char32_t c, bool bold) {
  // Nearly every character of a Chinese text fills a square; the font needn't be asked.
  if ((c >= 0x3400 && c < 0xA000) || (c >= 0x3000 && c <= 0x3020) || (c >= 0xFF01 && c <= 0xFF60))
    return 1;
  if (invisible(c)) return c == '\t' ? 2 : 0;
  Face& from = face(bold);
  auto [entry, isNew] = from.advances.try_emplace(c, 1.f);
  if (isNew && from.file && TTF_GlyphIsProvided32(from.file, c)) {
    int width = kMeasure;
    from.size(4 * kMeasure);
    TTF_GlyphMetrics32(from.file, c, nullptr, nullptr, nullptr, nullptr, &width);
    entry->second = float(width) / kMeasure;
  }
  return entry->second;
}

const Glyph& glyph(char32_t character, bool bold, float pixels) {
  static std::unordered_map<uint64_t, Glyph> kept;
  static size_t bytes = 0;
  int quarters = std::max(4, int(std::lround(pixels * 4)));
  uint64_t key = uint64_t(character) << 32 | uint64_t(quarters) << 1 | bold;
  if (auto found = kept.find(key); found != kept.end()) return found->second;
  if (bytes > 8'000'000) {
    kept.clear();
    bytes = 0;
  }
  Face& from = face(bold);
  if (from.file) from.size(quarters);
  Glyph& made = kept[key] = drawGlyph(from, character, quarters / 4.f);
  bytes += made.ink.size() + sizeof(Glyph);
  return made;
}

}  // namespace font
