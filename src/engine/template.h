#pragma once
#include <string>
#include <vector>

#include "engine/object.h"

// A tree of objects as a scene file describes it, ready to be copied. Files: assets/scenes/*.xml.
//
// Each element is an object with its widget; the element's name says which: object, sprite, label,
// panel, button, scroll, input, slider, progress, check, dropdown, template, use. Attributes:
//   name, tag, active="no", layer
//   box="x y width height"   from the parent's upper left corner, y downwards, as in a picture
//   at="x y", size="w h"     or: the place from the parent's middle, y upwards
//   scale, rotation, pivot, depth, alpha, colour
//   anchor="top"             keeps its distance to that edge of the screen: top, bottom, left, right,
//                            stretch (grows with the screen's height)
//   component="BagWin"       adds components by class name; several with blanks between them
//   field="m_oTitleL"        puts this object into that field of the nearest component above that
//                            has one: a Ref to an Object or to a component of it; a List gets one more
//   touch="yes"              takes touches in its whole area
// and the fields of its widget or components by their names: text="…", sprite="button_main", …
// `template` is not made with the others: it fills a field of type Ptr<Template>, to be copied later.
// `use file="row"` stands for another file's tree; its own attributes and children are added.
class Template : public Counted {
 public:
  struct Attribute {
    std::string name, value;
  };
  std::string element;
  std::vector<Attribute> attributes;
  std::vector<Ptr<Template>> children;
  std::string file;
  int line = 0;

  // An attribute's value; empty when it isn't there.
  const std::string& get(std::string_view name) const;

  // The template in assets/scenes/NAME.xml, read once. A file that can't be read is logged with its
  // line and fault and gives an empty object, so that the rest of the game goes on.
  static Ptr<Template> load(const Text& name);
  // Reads a template from text; for tests.
  static Ptr<Template> parse(std::string_view xml, const std::string& file);
};

// Makes the object tree of assets/scenes/NAME.xml.
Object* spawn(const Text& name, Object* parent = nullptr);
