#pragma once
#include "base/colour.h"
#include "engine/draw/rect.h"
#include "engine/draw/text_layout.h"
#include "engine/object.h"

class Canvas;

// Something drawn: it has a size, and its object's place is where its pivot lies. Children are
// drawn over their parent, later ones over earlier ones; among siblings a higher depth comes on
// top.
class Widget : public Component {
 public:
  float width = 100, height = 100;
  Vec2 pivot{0.5f, 0.5f};  // (0, 0) lower left corner, (0.5, 0.5) middle, (1, 1) upper right
  int depth = 0;
  Colour colour;
  float alpha = 1;  // of this widget alone; Object::alpha fades everything below, too

  void setSize(float w, float h) { width = w, height = h; }
  // The rectangle it covers, from its object's place, and in the scene.
  virtual Rect bounds() const;
  Rect worldBounds() const;
  // The smallest rectangle around all visible widgets of `object` and below it, seen from
  // `relativeTo`, or in the scene when that is null. Of a clipping panel only its window counts.
  static Rect boundsWithChildren(const Object* object, const Object* relativeTo);

  // How far it is pressed in, 0 to 1: it and all below are drawn a little smaller. And greyed out.
  float sunk = 0;
  bool dimmed = false;

  virtual void draw(Canvas&, float alpha) = 0;
  // A text lies over the other widgets of its object.
  virtual bool isText() const { return false; }
  Widget* asWidget() override { return this; }
};

// A picture by name, or the shape, seal or tile of that name: see drawSprite.
class Sprite : public Widget {
 public:
  enum Kind { Simple, Sliced, Tiled, Filled };

  Text sprite;
  Text hint, grade;  // what the thing is, for a seal or tile
  int kind = Simple;
  float fill = 1;    // Filled: the part that is drawn
  int fillFrom = 0;  // 0 left, 1 right, 2 bottom, 3 top

  void setSprite(const Text& name) { sprite = name; }
  void draw(Canvas&, float alpha) override;
  COMPONENT(Sprite, width, height, pivot, depth, colour, alpha, sprite, hint, grade, kind, fill,
            fillFrom)
};

// A text. Its printed size is right as soon as the text is set.
class Label : public Widget {
 public:
  // Free: as large as the text, width and height unused. Wrap: as wide as `width`, and as high as
  // it needs. Shrink, Clamp: what doesn't fit into the box makes the text smaller, or isn't shown.
  // The pivot of the text's block lies at the object's place, so (0, 1) begins at its upper left.
  enum Overflow { Free, Wrap, Shrink, Clamp };

  Label();
  // The text with markup; a label for what a player typed has markup="no". Setting it measures it
  // at once.
  const Text& text() const { return text_; }
  void setText(const Text& text);
  void setColour(const Colour& c);
  void setFontSize(float size);
  void setGradient(const Colour& upper, const Colour& lower);

  float printedWidth() const;
  float printedHeight() const;
  // The font size used: smaller than `size` when the text had to shrink.
  float printedSize() const { return layout().fontSize(); }
  // Whether something of the text has no room and isn't shown.
  bool isCut() const { return layout().cut(); }
  // The rectangle around the printed text, from the object's place.
  Rect printed() const;
  Rect bounds() const override;
  // The payload of the link under a point of the scene; empty when there is none.
  Text linkAt(Vec2 world) const;
  Text linkUnderTouch() const;
  // How many characters the text has, and how many of them are shown: all when below 0.
  int characters() const;
  int shown = -1;

  float size = 26;
  bool bold = false, markup = true;
  int align = 1;  // 0 left, 1 middle, 2 right
  int overflow = Free;
  float lineSpacing = 0;
  int maxLines = 0;
  int effect = 0;  // none, shadow, glow, outline
  // Lays the text out anew. Not needed after a change of these fields: the size follows at once.
  void refresh() { fresh_ = false; }

  void draw(Canvas&, float alpha) override;
  bool isText() const override { return true; }
  COMPONENT(Label, width, height, pivot, depth, colour, alpha, text_, size, bold, markup, align,
            overflow, lineSpacing, maxLines, effect)

 private:
  TextStyle style() const;
  const TextLayout& layout() const;
  Text text_;
  bool gradient_ = false;
  Colour upper_, lower_;
  mutable TextLayout layout_;
  mutable TextStyle laidOut_;
  mutable bool fresh_ = false;
};

// Everything below it is drawn together: clipped to a rectangle, in an order among other panels.
// Scrolling moves what is below by `Object::contentShift`.
class Panel : public Component {
 public:
  bool clips = false;
  float width = 720, height = 1280;
  int order = 0;  // panels of one parent with a higher order come on top
  // The clip rectangle in the scene.
  Rect worldClip() const;
  // How far a rectangle, counted from the panel's middle, has to move to lie wholly inside. A
  // larger one has to cover the panel.
  Vec2 correction(const Rect& area) const;
  Panel* asPanel() override { return this; }
  COMPONENT(Panel, clips, width, height, order)
};

// Landscape behind a screen, by chapter and time of day.
class Backdrop : public Widget {
 public:
  int chapter = 0;
  float dayPart = 0.25f, light = 1;
  bool moving = false;
  Rect bounds() const override;
  void draw(Canvas&, float alpha) override;
  COMPONENT(Backdrop, depth, alpha, chapter, dayPart, light, moving)
};

// Draws the whole scene below `root`.
void drawScene(Canvas&, const Object* root);
// The children of an object from the lowest to the topmost, as they are drawn and touched.
std::vector<Object*> inDrawingOrder(const Object* parent);
