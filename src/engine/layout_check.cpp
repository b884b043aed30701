#include "engine/layout_check.h"

#include <algorithm>
#include <cmath>

#include "engine/app.h"
#include "engine/camera.h"
#include "engine/controls.h"
#include "engine/scene.h"
#include "engine/script.h"

namespace {

constexpr float kSmallestFont = 24;  // for anything but a count on a badge
constexpr float kSmallest = 18;      // as printed, after shrinking and scaling
constexpr float kAside = 5000;       // a screen so far away was put there on purpose

class Check {
 public:
  std::vector<std::string> faults;

  // `moves`: the player can drag it into view.
  void look(Object* o, Rect clip, float alpha, bool moves) {
    if (!o->active()) return;
    alpha *= o->alpha;
    if (alpha < 0.1f) return;
    for (const Ptr<Component>& c : o->components()) {
      Panel* panel = c->asPanel();
      if (panel && panel->clips) clip = clip.common(panel->worldClip());
    }
    for (const Ptr<Component>& c : o->components()) {
      moves |= c->wantsDrag({kAside, 0}) || c->wantsDrag({0, kAside});
    }
    for (bool texts : {false, true}) {
      for (const Ptr<Component>& c : o->components()) {
        Widget* widget = c->asWidget();
        if (!widget || !widget->enabled || widget->alpha * alpha < 0.1f) continue;
        if (texts && widget->isText()) text(o, static_cast<Label&>(*widget), clip, moves);
        else if (!texts && !widget->isText()) cover(*widget, clip, alpha);
      }
    }
    // A message drifts over whatever is there; only others of its kind must leave it room.
    const bool isMessage = o->name == "toast";
    if (isMessage) std::swap(seen_, messages_);
    for (Object* child : inDrawingOrder(o)) look(child, clip, alpha, moves);
    if (isMessage) std::swap(seen_, messages_);
  }

 private:
  struct Seen {
    std::string text;
    Rect place;
  };

  // What lies under an opaque picture isn't read any more.
  void cover(const Widget& widget, const Rect& clip, float alpha) {
    auto* sprite = dynamic_cast<const Sprite*>(&widget);
    const bool isPicture = sprite && !sprite->sprite.empty();
    if (!isPicture && !dynamic_cast<const Backdrop*>(&widget)) return;
    if (alpha * widget.alpha * widget.colour.a < 0.6f) return;
    Rect area = widget.worldBounds().common(clip);
    std::erase_if(seen_, [&](const Seen& s) {
      const Rect hidden = s.place.common(area);
      return hidden.width * hidden.height > 0.3f * s.place.width * s.place.height;
    });
    for (Seen& s : seen_) {  // the end of a line may go under the picture
      const Rect hidden = s.place.common(area);
      if (hidden.height >= s.place.height && hidden.x > s.place.x) s.place.width -= hidden.width;
    }
  }

  void text(const Object* o, const Label& label, const Rect& clip, bool moves) {
    if (label.text().empty() || label.shown >= 0) return;
    Rect whole = o->rectToWorld(label.printed()), part = whole.common(clip);
    if (part.width < 2 || part.height < 2) {
      if (!moves && whole.width > 0 && std::fabs(whole.x) < kAside)
        fault(label, "is out of sight", whole);
      return;
    }
    if (part.width < whole.width - 3) fault(label, "is cut at the side", whole);
    if (!moves && part.height < whole.height - 6) fault(label, "is cut above or below", whole);
    if (label.isCut()) fault(label, "doesn't fit its box", whole);
    float scale = whole.height / std::max(1.f, label.printedHeight());
    const bool isCount = label.text().str().find_first_not_of("0123456789+") == std::string::npos;
    if (label.printedSize() * scale < kSmallest || (label.size < kSmallestFont && !isCount))
      fault(label, "is too small", whole);
    // Letters don't fill their line's height.
    Rect ink{part.x + 2, part.y + part.height * 0.14f, part.width - 4, part.height * 0.72f};
    for (const Seen& s : seen_) {
      Rect both = s.place.common(ink);
      if (both.width > 3 && both.height > 3) fault(label, "lies over \"" + s.text + "\"", whole);
    }
    seen_.push_back({withoutMarkup(label.text()), ink});
  }

  void fault(const Label& label, const std::string& what, const Rect& at) {
    faults.push_back("\"" + withoutMarkup(label.text()) + "\" at " +
                     std::to_string(int(at.centre().x + 360)) + " " +
                     std::to_string(int(640 - at.centre().y)) + " " + what);
  }

  std::vector<Seen> seen_, messages_;
};

const bool known = registerScriptWord("tidy", [](ScriptPlayer&, const Text&) {
  if (appOptions().hasty) return;  // then windows are on their way at other moments
  std::string all;
  for (const std::string& f : layoutFaults(Scene::GI().root())) all += "\n  " + f;
  if (!all.empty()) throw ScriptFault("texts that can't be read:" + all);
});

}  // namespace

std::vector<std::string> layoutFaults(Object* root) {
  Check check;
  check.look(root, Camera::view(), 1, false);
  return check.faults;
}
