#include "engine/template.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <pugixml.hpp>
#include <sstream>

#include "base/log.h"
#include "engine/services.h"

namespace {

constexpr int kDeepest = 20;  // files that use each other in a circle end here

using Tree = Ptr<Template>;

Tree emptyTree(const std::string& file) {
  Tree t = New;
  t->element = "object";
  t->file = file;
  return t;
}

Tree readTree(const std::string& text, const std::string& file, int depth);

// Fills in the words that a used file leaves open.
void fillIn(Template& t, const Template& use, std::vector<std::string>& taken) {
  for (Template::Attribute& a : t.attributes) {
    if (!a.value.starts_with('$')) continue;
    size_t bar = a.value.find('|');
    std::string word = a.value.substr(1, bar == a.value.npos ? bar : bar - 1);
    taken.push_back(word);
    a.value = use.has(word) || bar == a.value.npos ? use.get(word) : a.value.substr(bar + 1);
  }
  for (const Tree& c : t.children) fillIn(*c, use, taken);
}

bool fillSlot(Template& t, const std::vector<Tree>& children) {
  for (size_t i = 0; i < t.children.size(); ++i) {
    if (t.children[i]->element == "slot") {
      t.children.erase(t.children.begin() + long(i));
      t.children.insert(t.children.begin() + long(i), children.begin(), children.end());
      return true;
    }
    if (fillSlot(*t.children[i], children)) return true;
  }
  return false;
}

// The tree that stands for `use`.
Tree expand(const Template& use, int depth) {
  const std::string path = platform::assetsFolder().str() + "/scenes/" + use.get("file") + ".xml";
  std::ifstream in(path, std::ios::binary);
  std::stringstream text;
  text << in.rdbuf();
  if (!in || depth > kDeepest) {
    logError(use.place() + (in ? ": files use each other in a circle: " : ": there is no file ") +
             use.get("file"));
    return emptyTree(use.file);
  }
  // Read anew each time: what is filled in differs.
  Tree t = readTree(text.str(), "assets/scenes/" + use.get("file") + ".xml", depth + 1);
  std::vector<std::string> taken{"file"};
  fillIn(*t, use, taken);
  for (const Template::Attribute& a : use.attributes) {
    if (std::find(taken.begin(), taken.end(), a.name) != taken.end()) continue;
    std::erase_if(t->attributes, [&](const auto& old) { return old.name == a.name; });
    t->attributes.push_back(a);
  }
  if (use.line > 0) t->usedAt = use.place();
  if (!fillSlot(*t, use.children)) {
    t->children.insert(t->children.end(), use.children.begin(), use.children.end());
  }
  return t;
}

// A text written over several lines, without the blanks that place it in its file.
std::string withoutIndent(const std::string& text) {
  Text out;
  for (const Text& line : split(text, "\n")) out += line.trim() + "\n";
  return out.trim().str();
}

class Reader {
 public:
  Reader(const std::string& text, const std::string& file, int depth)
      : text_(text), file_(file), depth_(depth) {}

  Tree read(const pugi::xml_node& node) {
    Tree t = New;
    t->element = node.name();
    t->file = file_;
    t->line = lineAt(node.offset_debug());
    for (const pugi::xml_attribute& a : node.attributes()) {
      t->attributes.push_back({a.name(), a.value()});
    }
    std::string text;
    for (const pugi::xml_node& child : node.children()) {
      if (child.type() == pugi::node_element) t->children.push_back(read(child));
      if (child.type() == pugi::node_pcdata) text += child.value();
    }
    if (!text.empty()) t->attributes.push_back({"text", withoutIndent(text)});
    return t->element == "use" ? expand(*t, depth_) : t;
  }

  // Places only grow while a file is read, so the lines are counted once.
  int lineAt(ptrdiff_t offset) {
    if (offset < at_) at_ = 0, line_ = 1;
    line_ += int(std::count(text_.begin() + at_, text_.begin() + offset, '\n'));
    at_ = offset;
    return line_;
  }

 private:
  const std::string& text_;
  std::string file_;
  int depth_, line_ = 1;
  ptrdiff_t at_ = 0;
};

Tree readTree(const std::string& text, const std::string& file, int depth) {
  pugi::xml_document document;
  pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
  Reader reader(text, file, depth);
  if (!result) {
    logError(file + ":" + std::to_string(reader.lineAt(result.offset)) + ": " +
             result.description());
    return emptyTree(file);
  }
  return reader.read(document.document_element());
}

}  // namespace

const std::string& Template::get(std::string_view name) const {
  static const std::string none;
  for (const Attribute& a : attributes) {
    if (a.name == name) return a.value;
  }
  return none;
}

bool Template::has(std::string_view name) const {
  return std::any_of(attributes.begin(), attributes.end(),
                     [&](const Attribute& a) { return a.name == name; });
}

std::string Template::place() const {
  return file + ":" + std::to_string(line) + (usedAt.empty() ? "" : ", used in " + usedAt);
}

Ptr<Template> Template::parse(std::string_view xml, const std::string& file) {
  return readTree(std::string(xml), file, 0);
}

Ptr<Template> Template::load(const Text& name) {
  static std::map<std::string, Tree> read;
  Tree& t = read[name.str()];
  if (!t) {
    Template use;
    use.file = "the game";
    use.attributes = {{"file", name.str()}};
    t = expand(use, 0);
  }
  return t;
}

Object* spawn(const Text& name, Object* parent) {
  return Object::copy(Template::load(name), parent);
}
