#include "engine/draw/canvas.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <span>
#include <stdexcept>
#include <unordered_map>

#include "base/log.h"
#include "engine/draw/shapes.h"

namespace {

constexpr float kWidth = 720, kHeight = 1280;
// Kept pictures may hold this many pixels together before old ones are dropped.
constexpr size_t kKeptPixels = 12'000'000;

// The renderer outlives its canvas until the last texture is gone, or reads as none.
struct Device {
  SDL_Renderer* renderer = nullptr;
};

struct Box {
  float x = 0, y = 0, w = 0, h = 0;
  bool operator==(const Box&) const = default;
};

Box common(const Box& a, const Box& b) {
  float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.f, std::min(a.x + a.w, b.x + b.w) - x),
          std::max(0.f, std::min(a.y + a.h, b.y + b.h) - y)};
}

Box together(const Box& a, const Box& b) {
  if (a.w <= 0 || a.h <= 0) return b;
  if (b.w <= 0 || b.h <= 0) return a;
  float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.x + a.w, b.x + b.w) - x, std::max(a.y + a.h, b.y + b.h) - y};
}

SDL_Rect whole(const Box& b) { return {int(b.x), int(b.y), int(b.w), int(b.h)}; }

uint8_t byte(float channel) { return uint8_t(std::lround(std::clamp(channel, 0.f, 1.f) * 255)); }

}  // namespace

class Texture {
 public:
  Texture(std::shared_ptr<Device> device, const Image& image)
      : width(image.width), height(image.height), device_(std::move(device)) {
    if (width <= 0 || height <= 0) return;
    handle = SDL_CreateTexture(device_->renderer, SDL_PIXELFORMAT_ARGB8888,
                               SDL_TEXTUREACCESS_STATIC, width, height);
    if (!handle) {
      logError(std::string("No texture of ") + std::to_string(width) + "×" +
               std::to_string(height) + ": " + SDL_GetError());
      return;
    }
    SDL_UpdateTexture(handle, nullptr, image.pixels.data(), width * 4);
    SDL_SetTextureScaleMode(handle, SDL_ScaleModeLinear);
    // Opaque pictures copy faster than blended ones.
    opaque = std::all_of(image.pixels.begin(), image.pixels.end(),
                         [](uint32_t pixel) { return pixel >> 24 == 255; });
  }
  ~Texture() {
    if (handle && device_->renderer) SDL_DestroyTexture(handle);
  }
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  int width, height;
  SDL_Texture* handle = nullptr;
  bool opaque = false;

 private:
  std::shared_ptr<Device> device_;
};

Image readImage(const std::string& file) {
  SDL_Surface* read = IMG_Load(file.c_str());
  SDL_Surface* plain = read ? SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_ARGB8888, 0) : nullptr;
  if (read) SDL_FreeSurface(read);
  if (!plain) {
    logError("Picture " + file + ": " + SDL_GetError());
    return {};
  }
  Image image(plain->w, plain->h);
  for (int y = 0; y < plain->h; y++)
    std::copy_n(reinterpret_cast<uint32_t*>(static_cast<char*>(plain->pixels) + y * plain->pitch),
                plain->w, &image.at(0, y));
  SDL_FreeSurface(plain);
  return image;
}

int textureWidth(const TexturePtr& texture) { return texture ? texture->width : 0; }
int textureHeight(const TexturePtr& texture) { return texture ? texture->height : 0; }

namespace {

// One picture or filled rectangle on its way to the screen, in real pixels.
struct Step {
  TexturePtr texture;  // none: a filled rectangle
  SDL_Rect part{};
  Box place, clip;
  float angle = 0;  // clockwise
  uint8_t r = 255, g = 255, b = 255, a = 255;
  bool mirrored = false, upsideDown = false, glowing = false;

  bool operator==(const Step& o) const {
    return texture == o.texture && part.x == o.part.x && part.y == o.part.y && part.w == o.part.w &&
           part.h == o.part.h && place == o.place && clip == o.clip && angle == o.angle &&
           r == o.r && g == o.g && b == o.b && a == o.a && mirrored == o.mirrored &&
           upsideDown == o.upsideDown && glowing == o.glowing;
  }

  Box touched() const {
    if (angle == 0) return common(place, clip);
    float half = std::ceil(std::hypot(place.w, place.h) / 2) + 1;
    float x = std::floor(place.x + place.w / 2), y = std::floor(place.y + place.h / 2);
    return common({x - half, y - half, 2 * half, 2 * half}, clip);
  }
};

struct KeyHash {
  size_t operator()(const Canvas::Key& key) const {
    return key.first * 0x9E3779B97F4A7C15u ^ key.second;
  }
};

struct Kept {
  TexturePtr texture;
  uint64_t lastUse = 0;
};

}  // namespace

struct Canvas::Inside {
  SDL_Window* window = nullptr;
  SDL_Surface* memory = nullptr;
  std::shared_ptr<Device> device = std::make_shared<Device>();
  bool keepsPixels = false;  // what was drawn stays, so that a part can be drawn anew
  int width = 0, height = 0;
  float scale = 1;

  std::vector<Placement> placements{{}};
  std::vector<Box> clips;
  std::vector<Step> steps, shown;
  Colour background, shownBackground;
  bool refresh = true;

  std::unordered_map<Key, Kept, KeyHash> kept;
  size_t keptPixels = 0;
  uint64_t frame = 1;

  ~Inside() {
    steps.clear();
    shown.clear();
    kept.clear();
    if (device->renderer) SDL_DestroyRenderer(device->renderer);
    device->renderer = nullptr;
    if (memory) SDL_FreeSurface(memory);
  }

  void measure() {
    int w = 0, h = 0;
    SDL_GetRendererOutputSize(device->renderer, &w, &h);
    w = std::max(w, 1), h = std::max(h, 1);
    if (w == width && h == height) return;
    width = w, height = h;
    scale = std::min(width / kWidth, height / kHeight);
    refresh = true;
  }

  Point toPixels(Point p) const { return {width / 2.f + p.x * scale, height / 2.f - p.y * scale}; }

  Point placed(const Placement& by, Point p) const {
    float x = p.x * by.scaleX, y = p.y * by.scaleY;
    if (by.rotation == 0) return {by.x + x, by.y + y};
    float angle = by.rotation * float(M_PI / 180), c = std::cos(angle), s = std::sin(angle);
    return {by.x + c * x - s * y, by.y + s * x + c * y};
  }

  // Upright places lie on whole pixels, so that edges are sharp and neighbours meet.
  Step step(const Rect& rect, const Paint& paint) const {
    const Placement& by = placements.back();
    Step step;
    bool turns = by.scaleX * by.scaleY < 0;
    float angle = std::fmod(by.rotation + (turns ? -paint.rotation : paint.rotation), 360.f);
    Point middle = toPixels(placed(by, rect.centre()));
    float w = rect.width * std::fabs(by.scaleX) * scale;
    float h = rect.height * std::fabs(by.scaleY) * scale;
    step.place = {middle.x - w / 2, middle.y - h / 2, w, h};
    if (angle == 0) {
      // The hair beyond a half lets rounding errors fall to the same side for both edges.
      auto snap = [](float edge) { return std::floor(edge + 0.505f); };
      float left = snap(step.place.x), top = snap(step.place.y);
      step.place = {left, top, snap(step.place.x + w) - left, snap(step.place.y + h) - top};
    }
    step.angle = -angle;
    step.clip = clips.back();
    step.r = byte(paint.tint.r), step.g = byte(paint.tint.g), step.b = byte(paint.tint.b);
    step.a = byte(paint.tint.a * by.opacity);
    step.mirrored = paint.mirrored != (by.scaleX < 0);
    step.upsideDown = paint.upsideDown != (by.scaleY < 0);
    step.glowing = paint.glowing;
    return step;
  }

  void add(Step&& step) {
    if (step.a == 0 || step.place.w <= 0 || step.place.h <= 0) return;
    Box touched = step.touched();
    if (touched.w > 0 && touched.h > 0) steps.push_back(std::move(step));
  }

  // The smallest rectangle outside which `steps` and `shown` look the same.
  Box changed() const {
    Box all{0, 0, float(width), float(height)};
    if (refresh || !(background == shownBackground)) return all;
    size_t head = 0, count = std::min(steps.size(), shown.size()), tail = 0;
    while (head < count && steps[head] == shown[head]) head++;
    while (tail < count - head && steps[steps.size() - 1 - tail] == shown[shown.size() - 1 - tail])
      tail++;
    Box area;
    for (size_t i = head; i < steps.size() - tail; i++) area = together(area, steps[i].touched());
    for (size_t i = head; i < shown.size() - tail; i++) area = together(area, shown[i].touched());
    return common(area, all);
  }

  void render(const std::vector<Step>& list, const Box& area) {
    SDL_Renderer* renderer = device->renderer;
    SDL_Rect clip = whole(area);
    SDL_RenderSetClipRect(renderer, &clip);
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(renderer, byte(background.r), byte(background.g), byte(background.b),
                           255);
    SDL_RenderFillRect(renderer, &clip);
    Box current = area;
    for (const Step& step : list) {
      Box visible = common(step.touched(), area);
      if (visible.w <= 0 || visible.h <= 0) continue;
      if (veil(step, visible)) continue;
      Box wanted = common(step.clip, area);
      if (!(wanted == current)) {
        current = wanted;
        clip = whole(wanted);
        SDL_RenderSetClipRect(renderer, &clip);
      }
      render(renderer, step);
    }
    SDL_RenderSetClipRect(renderer, nullptr);
  }

  // Lays a large translucent rectangle over the pixels, several times faster than SDL's software
  // renderer does. False when that is left to the renderer.
  bool veil(const Step& step, const Box& visible) const {
    constexpr float kLeastPixels = 20'000;
    if (step.texture || step.glowing || step.a == 255 || !keepsPixels) return false;
    if (visible.w * visible.h < kLeastPixels) return false;
    SDL_Surface* target = memory ? memory : SDL_GetWindowSurface(window);
    if (!target || target->w != width || target->h != height) return false;
    if (target->format->BytesPerPixel != 4 || target->format->Gmask != 0xFF00) return false;
    SDL_RenderFlush(device->renderer);

    // Two channels at a time, each with eight bits of room above it.
    constexpr uint32_t kPair = 0x00FF00FF;
    const uint32_t colour = SDL_MapRGB(target->format, step.r, step.g, step.b);
    const uint32_t cover = step.a + step.a / 128u, keep = 256 - cover;
    const uint32_t even = (colour & kPair) * cover, odd = (colour >> 8 & kPair) * cover;
    const SDL_Rect area = whole(visible);
    for (int y = area.y; y < area.y + area.h; y++) {
      auto* row =
          reinterpret_cast<uint32_t*>(static_cast<char*>(target->pixels) + y * target->pitch);
      for (uint32_t& pixel : std::span(row + area.x, size_t(area.w))) {
        pixel = (((pixel & kPair) * keep + even) >> 8 & kPair) |
                (((pixel >> 8 & kPair) * keep + odd) & ~kPair);
      }
    }
    return true;
  }

  static void render(SDL_Renderer* renderer, const Step& step) {
    SDL_BlendMode blend = step.glowing ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
    SDL_FRect place{step.place.x, step.place.y, step.place.w, step.place.h};
    if (!step.texture) {
      if (step.a == 255 && !step.glowing) blend = SDL_BLENDMODE_NONE;
      SDL_SetRenderDrawBlendMode(renderer, blend);
      SDL_SetRenderDrawColor(renderer, step.r, step.g, step.b, step.a);
      SDL_RenderFillRectF(renderer, &place);
      return;
    }
    SDL_Texture* texture = step.texture->handle;
    if (!texture) return;
    if (step.texture->opaque && step.a == 255 && !step.glowing && step.angle == 0)
      blend = SDL_BLENDMODE_NONE;
    SDL_SetTextureBlendMode(texture, blend);
    SDL_SetTextureColorMod(texture, step.r, step.g, step.b);
    SDL_SetTextureAlphaMod(texture, step.a);
    if (step.angle == 0 && !step.mirrored && !step.upsideDown) {
      SDL_RenderCopyF(renderer, texture, &step.part, &place);
    } else {
      int flip =
          (step.mirrored ? SDL_FLIP_HORIZONTAL : 0) | (step.upsideDown ? SDL_FLIP_VERTICAL : 0);
      SDL_RenderCopyExF(renderer, texture, &step.part, &place, step.angle, nullptr,
                        SDL_RendererFlip(flip));
    }
  }

  void dropOldPictures() {
    if (keptPixels <= kKeptPixels) return;
    std::vector<std::pair<uint64_t, Key>> byAge;
    for (auto& [key, entry] : kept)
      if (entry.lastUse + 1 < frame && entry.texture->width > 0)
        byAge.push_back({entry.lastUse, key});
    std::sort(byAge.begin(), byAge.end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (auto& [use, key] : byAge) {
      if (keptPixels <= kKeptPixels / 2) break;
      auto found = kept.find(key);
      keptPixels -= size_t(found->second.texture->width) * found->second.texture->height;
      kept.erase(found);
    }
  }
};

Canvas::Canvas(std::unique_ptr<Inside> inside) : inside_(std::move(inside)) {
  inside_->measure();
  inside_->clips = {{0, 0, float(inside_->width), float(inside_->height)}};
}

Canvas::~Canvas() = default;

std::unique_ptr<Canvas> Canvas::forWindow(SDL_Window* window) {
  auto inside = std::make_unique<Inside>();
  inside->window = window;
  SDL_Renderer*& renderer = inside->device->renderer;
#ifdef __linux__
  // Without a graphics card, OpenGL would only imitate one, more slowly than plain copying.
  std::error_code none;
  bool card = std::filesystem::exists("/dev/dri", none) ||
              std::filesystem::exists("/dev/nvidiactl", none) ||
              std::filesystem::exists("/dev/dxg", none);
#else
  bool card = true;
#endif
  if (card)
    renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
  if (!renderer) {
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
  }
  // Wayland has no plain copying, so there the imitation has to do.
  if (!renderer) renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
  if (!renderer) throw std::runtime_error(std::string("No renderer: ") + SDL_GetError());
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(renderer, &info);
  inside->keepsPixels = info.flags & SDL_RENDERER_SOFTWARE;
  return std::unique_ptr<Canvas>(new Canvas(std::move(inside)));
}

std::unique_ptr<Canvas> Canvas::inMemory(int pixelWidth, int pixelHeight) {
  auto inside = std::make_unique<Inside>();
  inside->memory = SDL_CreateRGBSurfaceWithFormat(
      0, std::max(pixelWidth, 1), std::max(pixelHeight, 1), 32, SDL_PIXELFORMAT_RGB888);
  if (inside->memory) inside->device->renderer = SDL_CreateSoftwareRenderer(inside->memory);
  if (!inside->device->renderer)
    throw std::runtime_error(std::string("No picture in memory: ") + SDL_GetError());
  inside->keepsPixels = true;
  return std::unique_ptr<Canvas>(new Canvas(std::move(inside)));
}

float Canvas::scale() const { return inside_->scale; }

float Canvas::localScale() const {
  const Placement& by = inside_->placements.back();
  return inside_->scale * std::max(std::fabs(by.scaleX), std::fabs(by.scaleY));
}

Rect Canvas::view() const {
  return Rect::around(0, 0, inside_->width / inside_->scale, inside_->height / inside_->scale);
}

Point Canvas::fromWindow(float x, float y) const {
  int w = inside_->width, h = inside_->height;
  if (inside_->window) SDL_GetWindowSize(inside_->window, &w, &h);
  Rect seen = view();
  return {seen.x + x / std::max(w, 1) * seen.width, seen.top() - y / std::max(h, 1) * seen.height};
}

Point Canvas::toWindow(Point p) const {
  int w = inside_->width, h = inside_->height;
  if (inside_->window) SDL_GetWindowSize(inside_->window, &w, &h);
  Rect seen = view();
  return {(p.x - seen.x) / seen.width * w, (seen.top() - p.y) / seen.height * h};
}

void Canvas::begin(const Colour& background) {
  inside_->measure();
  inside_->frame++;
  inside_->steps.clear();
  inside_->placements = {{}};
  inside_->clips = {{0, 0, float(inside_->width), float(inside_->height)}};
  inside_->background = background;
}

bool Canvas::end() {
  Inside& in = *inside_;
  Box area = in.changed();
  bool anything = area.w > 0 && area.h > 0;
  if (anything) {
    if (!in.keepsPixels) area = {0, 0, float(in.width), float(in.height)};
    in.render(in.steps, area);
    SDL_RenderPresent(in.device->renderer);
  }
  std::swap(in.steps, in.shown);
  in.steps.clear();
  in.shownBackground = in.background;
  in.refresh = false;
  in.dropOldPictures();
  return anything;
}

void Canvas::refresh() { inside_->refresh = true; }

void Canvas::push(const Placement& next) {
  Inside& in = *inside_;
  const Placement& by = in.placements.back();
  Point at = in.placed(by, {next.x, next.y});
  bool turns = by.scaleX * by.scaleY < 0;
  in.placements.push_back({at.x, at.y, by.rotation + (turns ? -next.rotation : next.rotation),
                           by.scaleX * next.scaleX, by.scaleY * next.scaleY,
                           by.opacity * next.opacity});
}

void Canvas::pop() {
  if (inside_->placements.size() > 1) inside_->placements.pop_back();
}

void Canvas::pushClip(const Rect& area) {
  inside_->clips.push_back(common(inside_->step(area, {}).place, inside_->clips.back()));
}

void Canvas::popClip() {
  if (inside_->clips.size() > 1) inside_->clips.pop_back();
}

bool Canvas::visible(const Rect& area) const {
  Step step = inside_->step(area, {});
  Box seen = step.touched();
  return seen.w > 0 && seen.h > 0;
}

TexturePtr Canvas::texture(const Image& image) {
  return std::make_shared<Texture>(inside_->device, image);
}

TexturePtr Canvas::kept(const Key& key, const std::function<Image()>& paint) {
  auto entry = inside_->kept.find(key);
  if (entry == inside_->kept.end()) {
    TexturePtr made = texture(paint());
    inside_->keptPixels += size_t(made->width) * made->height;
    entry = inside_->kept.insert({key, {made}}).first;
  }
  entry->second.lastUse = inside_->frame;
  return entry->second.texture;
}

void Canvas::draw(const TexturePtr& texture, const Rect& rect, const Paint& paint) {
  if (texture) drawPart(texture, 0, 0, texture->width, texture->height, rect, paint);
}

void Canvas::drawPart(const TexturePtr& texture, int x, int y, int width, int height,
                      const Rect& rect, const Paint& paint) {
  if (!texture || width <= 0 || height <= 0) return;
  Rect place = rect;
  float fraction = std::clamp(paint.fraction, 0.f, 1.f);
  if (fraction < 1) {
    bool across = paint.from == Paint::Side::Left || paint.from == Paint::Side::Right;
    bool fromEnd = paint.from == Paint::Side::Right || paint.from == Paint::Side::Bottom;
    // A mirrored picture shows its other end at that side.
    if (across ? paint.mirrored : paint.upsideDown) fromEnd = !fromEnd;
    int full = across ? width : height, part = int(std::lround(full * fraction));
    if (part == 0) return;
    if (across) {
      x += fromEnd ? width - part : 0, width = part;
      if (paint.from == Paint::Side::Right) place.x += rect.width * (1 - fraction);
      place.width *= fraction;
    } else {
      y += fromEnd ? height - part : 0, height = part;
      if (paint.from == Paint::Side::Top) place.y += rect.height * (1 - fraction);
      place.height *= fraction;
    }
  }
  Step step = inside_->step(place, paint);
  step.texture = texture;
  step.part = {x, y, width, height};
  inside_->add(std::move(step));
}

void Canvas::fill(const Rect& rect, const Colour& colour) {
  Step step = inside_->step(rect, {.tint = colour});
  // A thin line stays visible on a small screen.
  if (rect.width > 0) step.place.w = std::max(step.place.w, 1.f);
  if (rect.height > 0) step.place.h = std::max(step.place.h, 1.f);
  if (step.angle != 0) {
    step.texture = kept({1, 1}, [] { return Image(8, 8, ~0u); });
    step.part = {0, 0, 8, 8};
  }
  inside_->add(std::move(step));
}

void Canvas::outlineRounded(const Rect& rect, float radius, float rim, const Colour& colour) {
  Step base = inside_->step(rect, {.tint = colour});
  int w = int(base.place.w), h = int(base.place.h);
  if (w <= 0 || h <= 0) return;
  float scale = localScale();
  int r = std::min({int(std::lround(radius * scale)), w / 2, h / 2});
  int width = rim > 0 ? std::max(1, int(std::lround(rim * scale))) : 0;
  auto key = [&](int kind) {
    return Key{uint64_t(kind) << 48 | uint64_t(r) << 24 | unsigned(width),
               uint64_t(w) << 32 | unsigned(h)};
  };
  if (base.angle != 0) {
    base.texture = kept(key(2), [&] { return roundedShape(w, h, r, width); });
    base.part = {0, 0, w, h};
    return inside_->add(std::move(base));
  }

  auto put = [&](int x, int y, int partWidth, int partHeight, const TexturePtr& texture = {},
                 int u = 0, int v = 0) {
    Step step = base;
    step.mirrored = step.upsideDown = false;
    step.place = {base.place.x + x, base.place.y + y, float(partWidth), float(partHeight)};
    step.texture = texture;
    step.part = {u, v, partWidth, partHeight};
    inside_->add(std::move(step));
  };
  if (r > 0) {
    Key round = key(3);
    round.second = 0;
    TexturePtr disc = kept(round, [&] { return roundedShape(2 * r, 2 * r, r, width); });
    put(0, 0, r, r, disc, 0, 0);
    put(w - r, 0, r, r, disc, r, 0);
    put(0, h - r, r, r, disc, 0, r);
    put(w - r, h - r, r, r, disc, r, r);
  }
  if (width == 0) {
    put(r, 0, w - 2 * r, h);
    put(0, r, r, h - 2 * r);
    put(w - r, r, r, h - 2 * r);
    return;
  }
  // With square corners the upright sides end where the level ones lie.
  int end = std::max(r, width);
  put(r, 0, w - 2 * r, width);
  put(r, h - width, w - 2 * r, width);
  put(0, end, width, h - 2 * end);
  put(w - width, end, width, h - 2 * end);
}

Image Canvas::picture() const {
  Inside& in = *inside_;
  // A graphics card may have thrown away what it showed, so the frame is drawn once more.
  if (!in.keepsPixels) in.render(in.shown, {0, 0, float(in.width), float(in.height)});
  Image image(in.width, in.height);
  if (SDL_RenderReadPixels(in.device->renderer, nullptr, SDL_PIXELFORMAT_ARGB8888,
                           image.pixels.data(), in.width * 4) != 0)
    logError(std::string("No picture of the screen: ") + SDL_GetError());
  for (uint32_t& pixel : image.pixels) pixel |= 0xFF000000;
  return image;
}

bool Canvas::savePng(const std::string& file) const {
  Image image = picture();
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
      image.pixels.data(), image.width, image.height, 32, image.width * 4, SDL_PIXELFORMAT_RGB888);
  bool written = surface && IMG_SavePNG(surface, file.c_str()) == 0;
  if (!written) logError("Picture " + file + ": " + SDL_GetError());
  if (surface) SDL_FreeSurface(surface);
  return written;
}
