/*
 * Compares its object's area with those of the other switched-on boxes at each update, and reports
 * the ones it didn't touch at the update before. Switching a box on or off keeps the shared list
 * up to date.
 */
#include "engine/contact_box.h"

#include <algorithm>

namespace {

constexpr float kEdge = 1;  // units that two neighbours may cover of each other

std::vector<Ref<ContactBox>> contactBoxes;  // those that are switched on

Rect contactArea(const Object& object) {
  auto* widget = object.get<Widget>();
  return widget ? widget->worldBounds() : Rect{};
}

}  // namespace

void ContactBox::onEnable() { contactBoxes.push_back(this); }

void ContactBox::onDisable() {
  std::erase_if(contactBoxes, [&](const auto& box) { return box.isNone() || box == this; });
  touched_.clear();
}

void ContactBox::onUpdate() {
  const Rect own = contactArea(*object());
  const auto before = std::exchange(touched_, {});
  // A copy, because entered may switch boxes on or off and so change the list during the loop.
  const auto boxes = contactBoxes;
  for (const Ref<ContactBox>& box : boxes) {
    if (box.isNone() || box == this) continue;
    const Ref<Object> other = box->object();
    const Rect both = own.common(contactArea(*other));
    // An overlap of 1 by 50 is no contact, one of 2 by 50 is.
    if (both.width <= kEdge || both.height <= kEdge) continue;
    touched_.push_back(other);
    const bool isNew = std::find(before.begin(), before.end(), other) == before.end();
    if (isNew && entered) entered(other.get());
  }
}
