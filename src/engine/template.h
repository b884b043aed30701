#pragma once
#include <string>
#include <vector>

#include "engine/object.h"

// A tree of objects as a scene file describes it, ready to be copied. The files lie in
// assets/scenes/, in a folder for each room, and are named by their path: "trade/bag_row".
//
//   <object name="bag" component="BagWin">
//     <sprite sprite="panel" box="12 60 696 1000"/>
//     <label text="背包" box="12 72 696 60" font="38" colour="gold" field="m_oTitleL"/>
//     <scroll name="list" box="24 150 672 780" field="m_oList"/>
//     <button text="整理" box="260 960 200 72" field="m_oSortBtn"/>
//     <template field="m_oRow"><use file="trade/bag_row"/></template>
//   </object>
//
// Each element is an object; its name says what it is:
//   object                     nothing by itself; without a size it is as large as its parent
//   sprite, label, progress, backdrop, burst      that widget
//   panel                      clips what is below it with clips="yes", or only orders it
//   button                     a picture that can be tapped, with its text as the child "l"
//   scroll                     clips what is below it and lets the player drag it
//   input, slider, check, dropdown, textlist      that control
//   template field="m_oRow"    isn't made with the others: the element inside it fills a field of
//                              type Ptr<Template>, to be copied later
//   use file="row"             another file's tree; attributes and children written here are added
//   slot                       in a used file: where the children of `use` go; otherwise at its end
// A used file can leave words open: text="$title" takes the attribute `title` of the `use`, and
// "$title|提示" is "提示" when there is none.
//
// Where it lies:
//   box="x y width height"     from its parent's upper left corner, y downwards, as in a picture
//   at="x y", size="w h"       or as code sees it: from the parent's place, y upwards
//   pivot="0.5 0.5"            which point of it lies at its place. A label's follows its align,
//                              so its text stands at the left, middle or right of the box
//   scale="1" or "1 -1", rotation="degrees", depth
//   anchor="top"               on a screen larger than 720 × 1280, keeps its distance to that edge:
//                              top, bottom, left, right; "tall" grows with the height, "cover"
//                              both ways. Not inside an element that has an anchor itself
// What it does:
//   name, tag, layer, active="no"
//   alpha                      fades it with everything below
//   sprite="row"               gives any element a picture
//   touch="yes"                takes touches in its whole area; touch="w h" in one of another size,
//                              touch="no" in none
//   esc="yes"                  what takes touches is clicked by Esc, too: the button that closes a
//                              window, or leads back in it. The topmost one gets it
//   component="BagWin BtnC"    adds components by class name
//   field="m_oTitleL"          puts this object into that field of the nearest component above it
//                              that has one: a Ref to an Object or to a component of it; a List
//                              gets one more
// Any other attribute sets the field of that name (or `name_`) of its widget or its components:
// numbers, yes and no, texts, lists of these ("a,b"), members of enumerations, points "x y",
// colours "RRGGBB", "RRGGBBAA" or a name of the palette such as "gold"; a template by its file.
// Fields that count kinds take their words: align="left", overflow="wrap", movement="horizontal".
// A long text can stand inside its element: <label>…</label>, over as many lines as it has.
// A label's letters have the size font="26". A button and a dropdown hand text, font, align and
// bold on to their caption, and ink="gold" as its colour.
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
  std::string usedAt;  // the place of the `use` whose attributes were added to it

  // An attribute's value; empty when it isn't there.
  const std::string& get(std::string_view name) const;
  bool has(std::string_view name) const;
  // "assets/scenes/net/start.xml:12", for messages. The root of a used file also names the `use`.
  std::string place() const;

  // The template in assets/scenes/NAME.xml, read once. A file that can't be read is logged with its
  // line and fault and gives an empty object, so that the rest of the game goes on.
  // Code that then misses a field, a child (`find`) or a component (`need`) throws a GameError.
  static Ptr<Template> load(const Text& name);
  // Reads a template from text; for tests.
  static Ptr<Template> parse(std::string_view xml, const std::string& file);
};

// Makes the object tree of assets/scenes/NAME.xml.
Object* spawn(const Text& name, Object* parent = nullptr);
