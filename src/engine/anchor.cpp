/*
 * Shifts an object, and on request stretches its components, by what the screen has gained beyond
 * the layout since the last call; creation and updates share that one path.
 */
#include "engine/anchor.h"

#include "engine/object.h"
#include "engine/screen.h"

void Anchor::onCreate() { follow(); }
void Anchor::onUpdate() { follow(); }

void Anchor::follow() {
  const Vec2 beyond{(screen::width() - 720) / 2, (screen::height() - 1280) / 2};
  // Applying just the change keeps moves made elsewhere. When the height grows from 1280 to 1480,
  // more.y is 100: a "top" object rises by 100, a "tall" one grows by 200.
  const Vec2 more = beyond - beyond_;
  if (more == Vec2()) return;
  beyond_ = beyond;
  Vec2 move;
  if (edges.has("top")) move.y += more.y;
  if (edges.has("bottom")) move.y -= more.y;
  if (edges.has("right")) move.x += more.x;
  if (edges.has("left")) move.x -= more.x;
  object()->setPosition(object()->position() + move);
  const bool cover = edges.has("cover");
  if (!cover && !edges.has("tall")) return;
  for (const Ptr<Component>& c : object()->components()) {
    if (float* height = floatField(*c, "height")) *height += 2 * more.y;
    float* width = cover ? floatField(*c, "width") : nullptr;
    if (width) *width += 2 * more.x;
  }
}
