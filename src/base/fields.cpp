#include "base/fields.h"

#include <strings.h>

#include <cstdlib>
#include <cstring>

#include "base/type_of.h"

namespace {

// The comma-separated words of a macro's arguments, without blanks.
std::vector<std::string> words(const char* list) {
  std::vector<std::string> out;
  std::string word;
  for (const char* c = list;; ++c) {
    if (*c == ',' || !*c) {
      if (!word.empty()) out.push_back(word);
      word.clear();
      if (!*c) return out;
    } else if (*c != ' ' && *c != '\n' && *c != '\t') {
      word += *c;
    }
  }
}

std::vector<TypeGetter>& components() {
  static std::vector<TypeGetter> all;
  return all;
}

}  // namespace

EnumNames::EnumNames(const char* type, const char* list) : type(type) {
  int next = 0;
  for (const std::string& word : words(list)) {
    size_t equals = word.find('=');
    if (equals != word.npos) next = int(std::strtol(word.c_str() + equals + 1, nullptr, 0));
    members.push_back({next++, word.substr(0, equals)});
  }
}

Text EnumNames::name(int value) const {
  for (const auto& [v, name] : members) {
    if (v == value) return name;
  }
  return toText(value);
}

bool EnumNames::value(std::string_view name, int& out) const {
  for (const auto& [v, n] : members) {
    if (n.str() == name) {
      out = v;
      return true;
    }
  }
  return false;
}

double Type::number(const void* p) const {
  switch (kind) {
    case Bool: return *static_cast<const bool*>(p);
    case I8: return *static_cast<const int8_t*>(p);
    case U8: return *static_cast<const uint8_t*>(p);
    case I16: return *static_cast<const int16_t*>(p);
    case U16: return *static_cast<const uint16_t*>(p);
    case Enum:
    case I32: return *static_cast<const int32_t*>(p);
    case U32: return *static_cast<const uint32_t*>(p);
    case I64: return double(*static_cast<const int64_t*>(p));
    case U64: return double(*static_cast<const uint64_t*>(p));
    case F32: return *static_cast<const float*>(p);
    case F64: return *static_cast<const double*>(p);
    default: return 1;
  }
}

Text Type::text(const void* p) const {
  switch (kind) {
    case String: return *static_cast<const Text*>(p);
    case Bool: return toText(*static_cast<const bool*>(p));
    case Enum: return names()->name(*static_cast<const int*>(p));
    case F32: return toText(*static_cast<const float*>(p));
    case F64: return toText(*static_cast<const double*>(p));
    case I64: return toText(*static_cast<const int64_t*>(p));
    case U64: return std::to_string(*static_cast<const uint64_t*>(p));
    default: return toText(int64_t(number(p)));
  }
}

const Field* RecordType::find(std::string_view name, bool anyCase) const {
  for (const RecordType* t = this; t; t = t->parent) {
    for (const Field& f : t->fields) {
      if (f.name == name) return &f;
    }
  }
  if (!anyCase) return nullptr;
  for (const RecordType* t = this; t; t = t->parent) {
    for (const Field& f : t->fields) {
      if (std::strlen(f.name) == name.size() && !strncasecmp(f.name, name.data(), name.size())) {
        return &f;
      }
    }
  }
  return nullptr;
}

void RecordType::walk(const std::function<void(const Field&)>& each) const {
  if (parent) parent->walk(each);
  for (const Field& f : fields) each(f);
}

RecordType buildRecordType(const char* name, const RecordType* parent, const char* fieldNames,
                           const std::vector<FieldEntry>& fields,
                           const std::vector<FieldNote>& notes, Record* (*create)()) {
  RecordType type{name, parent, {}, {}, create};
  std::vector<std::string> names = words(fieldNames);
  for (size_t i = 0; i < fields.size(); ++i) {
    if (names[i].ends_with('_')) names[i].pop_back();  // `friend_` stands for a C++ keyword
    // The names live as long as the table, which lives for the whole run.
    type.fields.push_back({strdup(names[i].c_str()), fields[i].offset, fields[i].type});
  }
  for (const FieldNote& note : notes) {
    if (note.value) {
      type.shown.push_back({note.name, note.value, note.isBool});
      continue;
    }
    bool found = false;
    for (Field& f : type.fields) {
      if (std::strcmp(f.name, note.name)) continue;
      f.flags = note.flags;
      f.standard = note.standard;
      found = true;
    }
    if (!found) throw GameError(std::string(name) + " has no field " + note.name);
  }
  return type;
}

bool knowComponent(TypeGetter type) {
  components().push_back(type);
  return true;
}

const std::vector<TypeGetter>& knownComponents() { return components(); }
