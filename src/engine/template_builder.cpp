#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>

#include "base/colour.h"
#include "base/log.h"
#include "base/type_of.h"
#include "engine/anchor.h"
#include "engine/scene_inside.h"
#include "engine/template.h"
#include "engine/touch.h"

namespace {

// What an element is made of, and how it looks when nothing else is said.
struct Element {
  std::vector<const char*> components;
  std::vector<Template::Attribute> defaults;
  bool caption = false;  // has the child label "l"
};

const std::map<std::string, Element, std::less<>> kElements{
    {"object", {}},
    {"sprite", {{"Sprite"}, {}}},
    {"label", {{"Label"}, {{"colour", "text"}}}},
    {"panel", {{"Panel"}, {}}},
    {"progress", {{"ProgressBar"}, {{"size", "300 24"}}}},
    {"backdrop", {{"Backdrop"}, {}}},
    {"burst", {{"Burst"}, {}}},
    {"button",
     {{"Sprite", "TouchArea", "Button"}, {{"sprite", "button"}, {"size", "200 72"}}, true}},
    {"scroll", {{"Panel", "TouchArea", "ScrollView"}, {{"clips", "yes"}}}},
    {"textlist", {{"Panel", "TouchArea", "TextList"}, {{"clips", "yes"}}}},
    {"input", {{"Sprite", "TouchArea", "TextInput"}, {{"sprite", "input"}, {"size", "400 64"}}}},
    {"dropdown",
     {{"Sprite", "TouchArea", "DropDown"}, {{"sprite", "button"}, {"size", "240 64"}}, true}},
    {"slider", {{"Sprite", "TouchArea", "Slider"}, {{"sprite", "bar_back"}, {"size", "300 14"}}}},
    {"check", {{"Sprite", "TouchArea", "CheckBox"}, {{"sprite", "input"}, {"size", "48 48"}}}},
};

// The words for the values of fields that count kinds.
const std::map<std::string, std::vector<const char*>, std::less<>> kWords{
    {"align", {"left", "middle", "right"}},
    {"overflow", {"free", "wrap", "shrink", "clamp"}},
    {"effect", {"none", "shadow", "glow", "outline"}},
    {"fillFrom", {"left", "right", "bottom", "top"}},
    {"movement", {"vertical", "horizontal", "both"}},
    {"filter", {"anything", "integer", "fileName", "decimal", "alphanumeric"}},
    {"ease", {"linear", "in", "out", "inOut"}},
};
const std::vector<const char*> kSpriteKinds{"simple", "sliced", "tiled", "filled"};
const std::vector<const char*> kTweenKinds{"position", "scale", "rotation", "alpha", "progress"};

const std::map<std::string, Colour, std::less<>> kPalette{
    {"screen", palette::screen},
    {"panel", palette::panel},
    {"rim", palette::rim},
    {"button", palette::button},
    {"text", palette::text},
    {"quiet", palette::quiet},
    {"gold", palette::gold},
    {"jade", palette::jade},
    {"cinnabar", palette::cinnabar},
    {"azure", palette::azure},
    {"violet", palette::violet},
    {"white", Colour{}},
    // Grounds for light figures and letters.
    {"deep_azure", rgb(0x3D6B87)},
    {"deep_cinnabar", rgb(0xB23A27)},
    {"deep_jade", rgb(0x38705C)},
};

// Reads so many numbers with blanks between them; false when there are fewer, more or others.
bool readNumbers(const std::string& text, float* out, int count) {
  const char* at = text.c_str();
  for (int i = 0; i < count; ++i) {
    char* end = nullptr;
    out[i] = std::strtof(at, &end);
    if (end == at || !std::isfinite(out[i])) return false;
    at = end;
  }
  return std::string_view(at).find_first_not_of(' ') == std::string_view::npos;
}

bool readTruth(const std::string& text, bool& out) {
  out = text == "yes" || text == "true" || text == "1";
  return out || text == "no" || text == "false" || text == "0";
}

std::vector<std::string> words(const std::string& text, char separator) {
  std::vector<std::string> out;
  for (size_t from = 0; from <= text.size();) {
    size_t to = std::min(text.find(separator, from), text.size());
    if (to > from) out.push_back(text.substr(from, to - from));
    from = to + 1;
  }
  return out;
}

// Gives a field the value that a text stands for; false when it can't be one of its type.
bool assign(void* field, const Type& type, const std::string& text) {
  float numbers[8];
  switch (type.kind) {
    case Type::Bool: return readTruth(text, *static_cast<bool*>(field));
    case Type::String: *static_cast<Text*>(field) = text; return true;
    case Type::Enum: {
      int value = 0;
      if (!type.names()->value(text, value) && !readNumbers(text, numbers, 1)) return false;
      *static_cast<int*>(field) = value;
      return true;
    }
    case Type::I32:
    case Type::U32:
      if (!readNumbers(text, numbers, 1)) return false;
      *static_cast<int32_t*>(field) = int32_t(std::strtol(text.c_str(), nullptr, 10));
      return true;
    case Type::F32: return readNumbers(text, static_cast<float*>(field), 1);
    case Type::F64:
      if (!readNumbers(text, numbers, 1)) return false;
      *static_cast<double*>(field) = std::strtod(text.c_str(), nullptr);
      return true;
    case Type::InPlace: {
      // Points and the like: so many numbers in a row.
      int count = int(type.size / sizeof(float));
      if (count > 8 || !readNumbers(text, numbers, count)) return false;
      std::copy_n(numbers, count, static_cast<float*>(field));
      return true;
    }
    case Type::ListOf: {
      if (!type.list->item().isValue()) return false;
      type.list->renew(field);
      for (const std::string& w : words(text, ',')) {
        if (!assign(type.list->add(field), type.list->item(), w)) return false;
      }
      return true;
    }
    default: break;
  }
  if (&type == &TypeOf<Colour>::get()) {
    auto it = kPalette.find(text);
    auto colour = it != kPalette.end() ? std::optional(it->second) : readColour(text);
    if (colour) *static_cast<Colour*>(field) = *colour;
    return colour.has_value();
  }
  if (&type == &TypeOf<Ptr<Template>>::get()) {
    *static_cast<Ptr<Template>*>(field) = Template::load(text);
    return true;
  }
  return false;
}

char* start(Component& c) { return reinterpret_cast<char*>(static_cast<Record*>(&c)); }

// Named without its underscore, too.
const Field* findField(const Component& c, const std::string& name) {
  const Field* f = c.recordType().find(name);
  return f ? f : c.recordType().find(name + "_");
}

// The area that an object covers, for placing what lies in it.
struct Area {
  float width = 720, height = 1280;
  Vec2 pivot{0.5f, 0.5f};
  bool known = false;

  static Area of(const Object* object) {
    Area a;
    for (const Ptr<Component>& c : object->components()) {
      const float *w = floatField(*c, "width"), *h = floatField(*c, "height");
      if (!w || !h) continue;
      a.width = *w, a.height = *h, a.known = true;
      if (const float* pivot = floatField(*c, "pivot", 2)) a.pivot = {pivot[0], pivot[1]};
      break;
    }
    return a;
  }
};

int intField(const Object* o, const char* name, int fallback) {
  for (const Ptr<Component>& c : o->components()) {
    const Field* f = c->recordType().find(name);
    if (f && f->type->kind == Type::I32) return *reinterpret_cast<int*>(start(*c) + f->offset);
  }
  return fallback;
}

// What a button or another control says of its text, not of itself.
bool isCaptionWord(std::string_view name) {
  return name == "text" || name == "font" || name == "align" || name == "ink" || name == "bold";
}

}  // namespace

// Makes one copy of a template. Its components are created when the whole tree stands.
class TemplateBuilder {
 public:
  Object* build(const Ptr<Template>& t, Object* parent) {
    Object* object = make(t, parent, Area::of(parent));
    for (const Ptr<Component>& c : made_) {
      if (!c->ended_) c->object_->wake(c.get());
    }
    if (!object->destroyed_) object->announceActive(parent->on_);
    return object;
  }

 private:
  Object* make(const Ptr<Template>&, Object* parent, const Area& inside);
  void addComponent(Object*, const Template&, std::string_view className);
  void setAttribute(Object*, const Template&, const Template::Attribute&);
  // Sets a field of the first component that has it.
  void setField(Object*, const Template&, const std::string& name, const std::string& value);
  void setSize(Object*, float width, float height);
  Area place(Object*, const Template&, const Area& inside);
  void wire(Object*, const Template&, const std::string& field);
  void wireTemplate(Object* parent, const Template&);
  void addCaption(Object*, const Template&, const Area&);
  bool link(Object* above, const std::string& field, const std::vector<Counted*>& targets);

  std::vector<Ptr<Component>> made_;
};

Object* TemplateBuilder::make(const Ptr<Template>& source, Object* parent, const Area& inside) {
  const Template& t = *source;
  auto element = kElements.find(t.element);
  if (element == kElements.end()) {
    logError(t.place() + ": there is no element " + t.element);
    element = kElements.find("object");
  }
  Object* o = Object::create(t.get("name"), parent);
  o->source_ = source;
  o->on_ = false;
  o->tag = t.get("tag");
  const Element& kind = element->second;
  for (const char* c : kind.components) addComponent(o, t, c);
  const auto hasField = [&](const Ptr<Component>& c) { return findField(*c, "sprite") != nullptr; };
  if (t.has("sprite") && std::none_of(o->components_.begin(), o->components_.end(), hasField)) {
    addComponent(o, t, "Sprite");
  }
  if (t.has("touch") && t.get("touch") != "no") addComponent(o, t, "TouchArea");
  if (t.has("anchor")) addComponent(o, t, "Anchor");
  for (const std::string& c : words(t.get("component"), ' ')) addComponent(o, t, c);

  for (const Template::Attribute& a : kind.defaults) setAttribute(o, t, a);
  for (const Template::Attribute& a : t.attributes) {
    const bool ofCaption = kind.caption && isCaptionWord(a.name);
    if (!ofCaption) setAttribute(o, t, a);
  }
  const Area area = place(o, t, inside);
  for (const std::string& field : words(t.get("field"), ' ')) wire(o, t, field);
  if (kind.caption) addCaption(o, t, area);
  for (const Ptr<Template>& c : t.children) {
    if (c->element == "template") {
      wireTemplate(o, *c);
    } else {
      make(c, o, area);
    }
  }
  return o;
}

void TemplateBuilder::addComponent(Object* o, const Template& t, std::string_view className) {
  if (Component* c = makeComponent(className)) {
    o->join(c);
    made_.push_back(Ptr<Component>(c));
  } else {
    logError(t.place() + ": it was asked for here");
  }
}

void TemplateBuilder::setAttribute(Object* o, const Template& t, const Template::Attribute& a) {
  static const std::vector<std::string_view> elsewhere{"name",      "tag",   "box", "at",
                                                       "component", "field", "file"};
  if (std::find(elsewhere.begin(), elsewhere.end(), a.name) != elsewhere.end()) return;
  float n[2];
  bool good = true;
  if (a.name == "size" && readNumbers(a.value, n, 2)) {
    setSize(o, n[0], n[1]);
  } else if (a.name == "font") {
    setField(o, t, "size", a.value);
  } else if (a.name == "scale") {
    if (readNumbers(a.value, n, 1)) n[1] = n[0];
    else good = readNumbers(a.value, n, 2);
    if (good) o->scale_ = {n[0], n[1]};
  } else if (a.name == "rotation") {
    good = readNumbers(a.value, &o->rotation_, 1);
  } else if (a.name == "alpha") {
    good = readNumbers(a.value, &o->alpha, 1);
  } else if (a.name == "layer") {
    good = readNumbers(a.value, n, 1);
    if (good) o->layer = int(n[0]);
  } else if (a.name == "active") {
    good = readTruth(a.value, o->active_);
  } else if (a.name == "anchor") {
    setField(o, t, "edges", a.value);
  } else if (a.name == "touch") {
    if (readNumbers(a.value, n, 2)) o->need<TouchArea>().size = {n[0], n[1]};
    else good = a.value == "yes" || a.value == "no";
  } else {
    setField(o, t, a.name, a.value);
  }
  if (!good) logError(t.place() + ": " + a.name + " can't be \"" + a.value + "\"");
}

void TemplateBuilder::setField(Object* o, const Template& t, const std::string& name,
                               const std::string& value) {
  for (const Ptr<Component>& c : o->components_) {
    const Field* f = findField(*c, name);
    if (!f) continue;
    void* field = start(*c) + f->offset;
    if (f->type->kind == Type::I32) {
      auto known = kWords.find(name);
      const auto* choice = known != kWords.end() ? &known->second : nullptr;
      if (name == "kind") {
        choice = c->recordType().name == std::string_view("Tween") ? &kTweenKinds : &kSpriteKinds;
      }
      for (size_t i = 0; choice && i < choice->size(); ++i) {
        if (value != (*choice)[i]) continue;
        *static_cast<int*>(field) = int(i);
        return;
      }
    }
    if (!assign(field, *f->type, value)) {
      logError(t.place() + ": " + name + " can't be \"" + value + "\"");
    }
    return;
  }
  logError(t.place() + ": nothing here is called " + name);
}

void TemplateBuilder::setSize(Object* o, float width, float height) {
  for (const Ptr<Component>& c : o->components_) {
    if (float* w = floatField(*c, "width")) *w = width;
    if (float* h = floatField(*c, "height")) *h = height;
  }
}

Area TemplateBuilder::place(Object* o, const Template& t, const Area& inside) {
  float box[4], at[2];
  const bool boxed = t.has("box"), sized = boxed || t.has("size");
  if (boxed && !readNumbers(t.get("box"), box, 4)) {
    logError(t.place() + ": box takes x, y, width and height");
    return inside;
  }
  if (boxed) setSize(o, box[2], box[3]);
  Area area = Area::of(o);
  if (boxed) area.width = box[2], area.height = box[3];
  if (!sized && !area.known) area = {inside.width, inside.height, inside.pivot};
  if (t.element == "label" && !t.has("pivot")) {
    // The text stands at its side of the box: in the middle of its height, or from the top when it
    // can have several lines.
    const int align = intField(o, "align", 1), overflow = intField(o, "overflow", 0);
    area.pivot = {float(align) / 2, overflow == 1 || overflow == 3 ? 1.f : 0.5f};
    for (const Ptr<Component>& c : o->components_) {
      if (float* pivot = floatField(*c, "pivot", 2)) std::copy_n(&area.pivot.x, 2, pivot);
    }
  }
  if (boxed) {
    o->position_ = {box[0] + box[2] * area.pivot.x - inside.width * inside.pivot.x,
                    inside.height * (1 - inside.pivot.y) - box[1] - box[3] * (1 - area.pivot.y)};
  } else if (t.has("at")) {
    if (readNumbers(t.get("at"), at, 2)) o->position_ = {at[0], at[1]};
    else logError(t.place() + ": at takes x and y");
  }
  return area;
}

void TemplateBuilder::addCaption(Object* o, const Template& t, const Area& area) {
  const auto named = [](const Ptr<Template>& c) { return c->get("name") == "l"; };
  if (std::any_of(t.children.begin(), t.children.end(), named)) return;
  Ptr<Template> caption = New;
  caption->element = "label";
  caption->file = t.file;
  caption->line = t.line;
  const auto number = [](float v) { return " " + std::to_string(v); };
  caption->attributes = {{"name", "l"},
                         {"font", "28"},
                         {"overflow", "shrink"},
                         {"box", "14 0" + number(area.width - 28) + number(area.height)}};
  for (const Template::Attribute& a : t.attributes) {
    if (!isCaptionWord(a.name)) continue;
    const std::string name = a.name == "ink" ? "colour" : a.name;
    std::erase_if(caption->attributes, [&](const auto& old) { return old.name == name; });
    caption->attributes.push_back({name, a.value});
  }
  make(caption, o, area);
}

bool TemplateBuilder::link(Object* above, const std::string& name,
                           const std::vector<Counted*>& targets) {
  for (const Ptr<Component>& c : above->components_) {
    const Field* f = findField(*c, name);
    if (!f) continue;
    void* field = start(*c) + f->offset;
    const Type* type = f->type;
    if (type->kind == Type::ListOf) {
      type = &type->list->item();
      field = f->type->list->add(field);
    }
    for (Counted* target : targets) {
      if (type->link && type->link(field, target)) return true;
    }
    throw GameError(name + " of " + c->recordType().name + " can't take this");
  }
  return false;
}

void TemplateBuilder::wire(Object* o, const Template& t, const std::string& field) {
  std::vector<Counted*> targets{o};
  for (const Ptr<Component>& c : o->components_) targets.push_back(c.get());
  try {
    for (Object* above = o->parent_; above; above = above->parent_) {
      if (link(above, field, targets)) return;
    }
    logError(t.place() + ": no component above has a field " + field);
  } catch (const GameError& e) {
    logError(t.place() + ": " + e.what());
  }
}

void TemplateBuilder::wireTemplate(Object* parent, const Template& t) {
  Ptr<Template> inner = t.children.empty() ? nullptr : t.children.front();
  if (t.children.size() != 1) {
    logError(t.place() + ": a template holds one element");
    if (!inner) return;
  }
  try {
    for (Object* above = parent; above; above = above->parent_) {
      if (link(above, t.get("field"), {inner.get()})) return;
    }
    logError(t.place() + ": no component above has a field " + t.get("field"));
  } catch (const GameError& e) {
    logError(t.place() + ": " + e.what());
  }
}

Object* Object::copy(const Ptr<Template>& from, Object* parent) {
  if (!from) throw GameError("there is no template to copy");
  return TemplateBuilder().build(from, parent ? parent : Scene::GI().root());
}

Object* Object::copy(const Object* from, Object* parent) {
  if (!from || !from->source_) throw GameError("this object was not made from a template");
  return copy(from->source_, parent);
}
