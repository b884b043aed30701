/*
 * Turns values into JSON text and back without code for each record: a `Type` tells the kind of a
 * value behind an untyped pointer, and a record's table leads to its fields. Writing walks the
 * value recursively and appends to one string. Reading first parses the whole text into a tree and
 * then fits the tree to the type, recursing through `read`. Both sides share the rule about
 * defaults: what the writer leaves out, the reader leaves as construction made it. Misfits travel
 * as GameError and gather the path of fields on their way up.
 */
#include "core/json.h"

#include <boost/json.hpp>

#include <charconv>
#include <cmath>
#include <cstring>

#include "core/handle.h"

namespace json = boost::json;

namespace {

// Deeper nesting is a parse error, which also bounds the recursion of `read` over the tree.
constexpr int kMaxDepth = 100;

// For comparing with a default and for writing integers of up to 32 bits, which a double holds
// exactly. 64-bit values above 2^53 may be rounded here. Kinds that aren't plain give 1, which
// differs from a default of 0.
double numberAt(const Type& t, const void* p) {
  switch (t.kind) {
    case Type::Bool: return *static_cast<const bool*>(p);
    case Type::I8: return *static_cast<const int8_t*>(p);
    case Type::U8: return *static_cast<const uint8_t*>(p);
    case Type::I16: return *static_cast<const int16_t*>(p);
    case Type::U16: return *static_cast<const uint16_t*>(p);
    case Type::Enum:
    case Type::I32: return *static_cast<const int32_t*>(p);
    case Type::U32: return *static_cast<const uint32_t*>(p);
    case Type::I64: return double(*static_cast<const int64_t*>(p));
    case Type::U64: return double(*static_cast<const uint64_t*>(p));
    case Type::F32: return *static_cast<const float*>(p);
    case Type::F64: return *static_cast<const double*>(p);
    default: return 1;
  }
}

// Whether a member is left out: none, or at its default.
bool isDefault(const Type& t, const void* p, double standard = 0) {
  if (t.isPlain()) return numberAt(t, p) == standard;
  if (t.kind != Type::InPlace) return !handleOf(p);  // none
  // A record in place is at its default when its fields are zero or none, whatever their own
  // `standard` says. `read` has the counterpart: an object of zeros leaves the target alone.
  for (const Field& f : t.record()->fields) {
    if (!isDefault(*f.type, memberOf(p, f))) return false;
  }
  return true;
}

// Compares kinds by their order: a kind that has a JSON form must stand before `Type::Link` in the
// enumeration.
bool inJson(const Field& f) { return !(f.flags & NotInJson) && f.type->kind < Type::Link; }

// ---- writing ----------------------------------------------------------------------------------

class Writer {
 public:
  explicit Writer(bool indented) : indented_(indented) {}
  std::string out;

  void value(const Type& t, const void* p) {
    switch (t.kind) {
      case Type::Bool: out += *static_cast<const bool*>(p) ? "true" : "false"; break;
      // Written directly, not through `numberAt`: as a double, 9007199254740993 would lose its
      // last digit.
      case Type::U64: number(*static_cast<const uint64_t*>(p)); break;
      case Type::I64: number(*static_cast<const int64_t*>(p)); break;
      case Type::F32: real(*static_cast<const float*>(p)); break;
      case Type::F64: real(*static_cast<const double*>(p)); break;
      case Type::String: text(static_cast<const Text*>(p)); break;
      case Type::ListOf: list(t, p); break;
      case Type::DicOf: dic(t, p); break;
      case Type::Record: record(recordOf(p)); break;
      case Type::InPlace: members(*t.record(), p); break;
      case Type::Link:
      case Type::Callback:
      case Type::Other: out += "null"; break;
      // The smaller integers and enums. An enum's value is written as its number, while as a map
      // key it is written by name.
      default: number(int64_t(numberAt(t, p)));
    }
  }

  void record(const Record* r) {
    if (!r) {
      out += "null";
      return;
    }
    Inside inside(*this, r);
    // The object's own type, not the one its holder declares, so the fields of a derived record
    // are written too.
    members(r->recordType(), r);
  }

 private:
  // Remembers what is being written: a record that leads back to itself has no JSON form.
  struct Inside {
    // Looks only at what encloses the current value. The same record may thus stand twice side by
    // side, and only a loop throws, before it could recurse without end.
    Inside(Writer& w, const Counted* o) : w(w) {
      for (const Counted* open : w.open_) {
        if (open == o) throw GameError("a record that holds itself can't be written as JSON");
      }
      w.open_.push_back(o);
    }
    // Runs during an exception too, so `open_` matches the nesting at all times.
    ~Inside() { w.open_.pop_back(); }
    Writer& w;
  };

  template <class N>
  void number(N v) {
    // The longest 64-bit integer takes 20 characters with its sign.
    char buffer[32];
    out.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, v).ptr);
  }
  template <class F>
  void real(F v) {
    if (!std::isfinite(v)) {
      // JSON has no such numbers, so they go out as strings, which `toReal` can read back through
      // from_chars.
      out += std::isnan(v) ? "\"NaN\"" : v > 0 ? "\"Infinity\"" : "\"-Infinity\"";
      return;
    }
    Text shown = toText(v);
    out += shown.str();
    // Marks the value as a real: 3 becomes "3.0", while "2.5" or a form with an exponent stays.
    if (shown.str().find_first_of(".Ee") == std::string::npos) out += ".0";
  }
  void text(const Text* t) {
    if (t->isNone()) {
      out += "null";
    } else {
      quoted(t->str());
    }
  }
  // Copies runs of ordinary characters in one go; `plain` is where the run not yet copied begins.
  // For a"b the quote at 1 flushes "a", adds \" and sets `plain` to 2; the append after the loop
  // brings "b".
  void quoted(std::string_view s) {
    out += '"';
    size_t plain = 0;
    for (size_t i = 0; i < s.size(); ++i) {
      // Unsigned, since the bytes of UTF-8 text from 0x80 up would be negative in a signed char
      // and pass for control characters.
      auto c = static_cast<unsigned char>(s[i]);
      if (c >= 0x20 && c != '"' && c != '\\') continue;
      out.append(s, plain, i - plain);
      plain = i + 1;
      switch (c) {
        case '"': out += "\\\""; break;
        case '\\': out += "\\\\"; break;
        case '\n': out += "\\n"; break;
        case '\r': out += "\\r"; break;
        case '\t': out += "\\t"; break;
        default: {
          char code[8];
          std::snprintf(code, sizeof code, "\\u%04x", c);
          out += code;
        }
      }
    }
    out.append(s, plain);
    out += '"';
  }

  // `open`, `next` and `close` keep commas and line breaks right between them: each member or
  // element calls `next` first, and its value then follows on the same line.
  void open(char c) {
    out += c;
    ++depth_;
    first_ = true;
  }
  // Before each member or element.
  void next() {
    if (!first_) out += ',';
    first_ = false;
    newLine();
  }
  void close(char c) {
    --depth_;
    // An empty list or object stays "[]" or "{}", without a line break inside.
    if (!first_) newLine();
    out += c;
    // What was just closed is itself an element of the container around it, so the next one there
    // needs a comma.
    first_ = false;
  }
  void newLine() {
    if (!indented_) return;
    out += '\n';
    out.append(size_t(depth_) * 2, ' ');
  }
  void key(std::string_view k) {
    next();
    quoted(k);
    out += indented_ ? ": " : ":";
  }

  void members(const RecordType& type, const void* owner) {
    open('{');
    own(type, owner);
    close('}');
  }
  // Writes members without braces, so that the parents' fields, which come first, and the record's
  // own land in one object.
  void own(const RecordType& type, const void* owner) {
    if (type.parent) own(*type.parent, owner);
    for (const Field& f : type.fields) {
      const void* p = memberOf(owner, f);
      // `AlwaysWritten` overrides only the test for the default; a field that `inJson` refuses
      // stays out regardless.
      if (!inJson(f) || (!(f.flags & AlwaysWritten) && isDefault(*f.type, p, f.standard))) continue;
      key(f.name);
      value(*f.type, p);
    }
    // Values computed from the record rather than stored in a field. Zero is left out, so a flag
    // appears only as true.
    for (const ShownValue& s : type.shown) {
      double v = s.value(owner);
      if (v == 0) continue;
      key(s.name);
      if (s.isBool) {
        out += "true";
      } else if (v == std::floor(v) && std::fabs(v) < 1e15) {
        number(int64_t(v));
      } else {
        real(v);
      }
    }
  }

  void list(const Type& t, const void* p) {
    if (!handleOf(p)) {
      out += "null";
      return;
    }
    // Lists and maps are tracked like records, since a loop may run through them.
    Inside inside(*this, handleOf(p));
    const Type& item = t.list->item();
    open('[');
    for (int i = 0, n = t.list->count(p); i < n; ++i) {
      next();
      value(item, t.list->at(p, i));
    }
    close(']');
  }
  void dic(const Type& t, const void* p) {
    if (!handleOf(p)) {
      out += "null";
      return;
    }
    Inside inside(*this, handleOf(p));
    const Type& keyType = t.dic->key();
    const Type& valueType = t.dic->value();
    open('{');
    t.dic->walk(p, [&](const void* k, void* v) {
      key(keyText(keyType, k));
      value(valueType, v);
    });
    close('}');
  }
  // JSON keys are strings, so each plain key is put as text, an enum by its name. `readKey` takes
  // these forms back.
  static std::string keyText(const Type& t, const void* p) {
    switch (t.kind) {
      case Type::String: return static_cast<const Text*>(p)->str();
      case Type::Bool: return toText(*static_cast<const bool*>(p)).str();
      case Type::Enum: return t.names()->name(*static_cast<const int*>(p)).str();
      case Type::F32: return toText(*static_cast<const float*>(p)).str();
      case Type::F64: return toText(*static_cast<const double*>(p)).str();
      case Type::U64: return std::to_string(*static_cast<const uint64_t*>(p));
      case Type::I64: return std::to_string(*static_cast<const int64_t*>(p));
      default:
        if (!t.isPlain()) throw GameError("a map with such keys has no JSON form");
        return std::to_string(int64_t(numberAt(t, p)));
    }
  }

  bool indented_;
  // Whether the innermost open container has had no member yet.
  bool first_ = true;
  int depth_ = 0;
  // The records, lists and maps being written, outermost first. Not owned.
  std::vector<const Counted*> open_;
};

// ---- reading ----------------------------------------------------------------------------------

[[noreturn]] void unfit(const json::value& v, const char* wanted) {
  // The offending value is cut to 60 bytes, as it may be a whole table.
  std::string shown = json::serialize(v);
  throw GameError(shown.substr(0, 60) + " is no " + wanted);
}

// A string must be a number from end to end: "1.5" passes, while "1.5x", " 1.5" and "" throw.
double toReal(const json::value& v) {
  if (v.is_double()) return v.get_double();
  if (v.is_int64()) return double(v.get_int64());
  if (v.is_uint64()) return double(v.get_uint64());
  if (v.is_bool()) return v.get_bool();
  if (v.is_string()) {
    const json::string& s = v.get_string();
    double out = 0;
    auto [end, error] = std::from_chars(s.data(), s.data() + s.size(), out);
    if (error == std::errc() && end == s.data() + s.size() && s.size()) return out;
  }
  unfit(v, "number");
}

// Accepts what a server or a table may write for a whole number: 3, 3.0, "3", true.
template <class N>
N toWhole(const json::value& v) {
  if (v.is_int64()) {
    // A number out of range falls through to the error instead of wrapping: 300 doesn't fit a U8.
    if (std::in_range<N>(v.get_int64())) return N(v.get_int64());
  } else if (v.is_uint64()) {
    if (std::in_range<N>(v.get_uint64())) return N(v.get_uint64());
  } else if (v.is_string()) {
    const json::string& s = v.get_string();
    N out = 0;
    auto [end, error] = std::from_chars(s.data(), s.data() + s.size(), out);
    if (error == std::errc() && end == s.data() + s.size() && s.size()) return out;
  } else if (v.is_double() || v.is_bool()) {
    double d = toReal(v);
    // The upper bound is strict and one above the maximum, because the maximum of int64 rounds up
    // to 2^63 as a double; `<=` would let 2^63 itself through to an overflowing cast. NaN fails
    // the first test.
    if (d == std::floor(d) && d >= double(std::numeric_limits<N>::min()) &&
        d < double(std::numeric_limits<N>::max()) + 1) {
      return N(d);
    }
  }
  unfit(v, "whole number of that size");
}

bool toFlag(const json::value& v) {
  // Any other string is false and no error, "1" among them.
  if (v.is_string()) return v.get_string() == "true" || v.get_string() == "True";
  return toReal(v) != 0;
}

void read(const Type& t, void* to, const json::value& v);

void readText(Text& to, const json::value& v) {
  if (v.is_string()) {
    to = std::string(v.get_string());
  } else if (v.is_int64()) {
    to = toText(v.get_int64());
  } else if (v.is_uint64()) {
    to = std::to_string(v.get_uint64());
  } else if (v.is_double()) {
    to = toText(v.get_double());
  } else if (v.is_bool()) {
    to = toText(v.get_bool());
  } else {
    unfit(v, "text");
  }
}

// Keys that the type doesn't know, or that have no JSON form, are passed over, so text with extra
// members still loads.
void readMembers(const RecordType& type, void* owner, const json::value& v) {
  if (!v.is_object()) unfit(v, type.name);
  for (const auto& [key, value] : v.get_object()) {
    if (value.is_null()) continue;
    const Field* f = type.find(key, true);
    if (!f || !inJson(*f)) continue;
    try {
      if (f->type->isPlain()) {
        // A value at its default leaves what construction set.
        alignas(8) char probe[8] = {};
        // Read aside first, so that the value can be compared before the member is touched. Eight
        // aligned bytes hold the largest plain kind. With a `standard` of 0, a constructor's 5
        // survives a 0 in the text.
        read(*f->type, probe, value);
        if (numberAt(*f->type, probe) == f->standard) continue;
        std::memcpy(memberOf(owner, *f), probe, f->type->size);
      } else {
        read(*f->type, memberOf(owner, *f), value);
      }
    } catch (const GameError& e) {
      // Each level adds its own name in front, so an error reads like Outer.inner: Inner.x: "abc"
      // is no number.
      throw GameError(std::string(type.name) + "." + f->name + ": " + e.what());
    }
  }
}

// Clears plain members, also those of records in place. Texts, lists and held records keep what
// they have.
void zero(const RecordType& type, void* owner) {
  for (const Field& f : type.fields) {
    if (f.type->isPlain()) std::memset(memberOf(owner, f), 0, f.type->size);
    if (f.type->kind == Type::InPlace) zero(*f.type->record(), memberOf(owner, f));
  }
}

// True for null, 0, false and an object of nothing else, the empty one included. Strings and lists
// never count as zero, not even empty ones.
bool isZero(const json::value& v) {
  if (v.is_object()) {
    for (const auto& member : v.get_object()) {
      if (!isZero(member.value())) return false;
    }
    return true;
  }
  return v.is_null() || ((v.is_number() || v.is_bool()) && toReal(v) == 0);
}

void readKey(const Type& t, void* to, std::string_view key) {
  if (t.kind == Type::Enum) {
    int value = 0;
    // A name is tried first, then the digits of a number, so "7" works for a value without a name.
    if (!t.names()->value(key, value)) value = toWhole<int>(json::value(json::string_view(key)));
    *static_cast<int*>(to) = value;
  } else if (t.kind == Type::Bool) {
    *static_cast<bool*>(to) = key == "True" || key == "true";
  } else {
    read(t, to, json::value(json::string_view(key)));
  }
}

void readDic(const Type& t, void* to, const json::value& v) {
  if (!v.is_object()) unfit(v, "map");
  t.dic->renew(to);
  const Type& keyType = t.dic->key();
  const Type& valueType = t.dic->value();
  for (const auto& [key, value] : v.get_object()) {
    if (keyType.kind == Type::String) {
      Text k{std::string_view(key)};
      read(valueType, t.dic->need(to, &k), value);
    } else {
      // The key is built in a raw buffer of eight bytes, which only a plain kind fits; nothing
      // there would run a destructor.
      if (!keyType.isPlain()) unfit(v, "map with readable keys");
      alignas(8) char k[8] = {};
      readKey(keyType, k, key);
      read(valueType, t.dic->need(to, k), value);
    }
  }
}

Record* create(const RecordType& type) {
  if (!type.create) throw GameError(std::string(type.name) + " can't be made from JSON");
  return type.create();
}

// Null leaves the value as it is.
void read(const Type& t, void* to, const json::value& v) {
  if (v.is_null()) return;
  switch (t.kind) {
    case Type::Bool: *static_cast<bool*>(to) = toFlag(v); break;
    case Type::I8: *static_cast<int8_t*>(to) = toWhole<int8_t>(v); break;
    case Type::U8: *static_cast<uint8_t*>(to) = toWhole<uint8_t>(v); break;
    case Type::I16: *static_cast<int16_t*>(to) = toWhole<int16_t>(v); break;
    case Type::U16: *static_cast<uint16_t*>(to) = toWhole<uint16_t>(v); break;
    case Type::I32: *static_cast<int32_t*>(to) = toWhole<int32_t>(v); break;
    case Type::U32: *static_cast<uint32_t*>(to) = toWhole<uint32_t>(v); break;
    case Type::I64: *static_cast<int64_t*>(to) = toWhole<int64_t>(v); break;
    case Type::U64: *static_cast<uint64_t*>(to) = toWhole<uint64_t>(v); break;
    case Type::F32: *static_cast<float*>(to) = float(toReal(v)); break;
    case Type::F64: *static_cast<double*>(to) = toReal(v); break;
    case Type::Enum:
      if (v.is_string()) {
        readKey(t, to, v.get_string());
      } else {
        *static_cast<int*>(to) = toWhole<int>(v);
      }
      break;
    case Type::String: readText(*static_cast<Text*>(to), v); break;
    case Type::ListOf: {
      if (!v.is_array()) unfit(v, "list");
      t.list->renew(to);
      const Type& item = t.list->item();
      // `add` is called for a null element too; `read` then leaves that element as it was added.
      for (const json::value& element : v.get_array()) read(item, t.list->add(to), element);
      break;
    }
    case Type::DicOf: readDic(t, to, v); break;
    case Type::Record:
      // A record that is already there is filled further, which keeps the members the text doesn't
      // name. Its own type decides the fields, as it may be derived from the declared one.
      if (!handleOf(to)) setHandle(to, create(*t.record()));
      readMembers(recordOf(to)->recordType(), recordOf(to), v);
      break;
    case Type::InPlace:
      // An object of zeros leaves what construction set. Otherwise the plain members are cleared
      // first, because the writer leaves zeros out: with x, y and z built as 1, {"x":2} gives 2,
      // 0, 0.
      if (isZero(v)) return;
      zero(*t.record(), to);
      readMembers(*t.record(), to, v);
      break;
    case Type::Link:
    case Type::Callback:
    case Type::Other: break;
  }
}

// Parses the text and hands its value to `use`; false when the text holds none.
template <class Use>
bool parse(const Text& data, const Text& file_tag, Use use) {
  if (data.isNone()) throw GameError("no text to read as JSON (" + file_tag.str() + ")");
  std::string_view s = data.str();
  // A byte order mark at the start isn't part of the JSON.
  if (s.starts_with("\xEF\xBB\xBF")) s.remove_prefix(3);
  if (s.find_first_not_of(" \t\r\n") == s.npos) return false;

  // The tree lives in this arena, which is released in one piece at the end, so `use` must not
  // keep references into it.
  json::monotonic_resource memory(std::max<size_t>(4096, s.size() * 4));
  json::parse_options options;
  options.max_depth = kMaxDepth;
  options.allow_invalid_utf8 = true;
  json::stream_parser parser(&memory, options);
  json::error_code error;
  // Stops after the first complete value. What follows may only be blanks; anything else is
  // reported as extra data.
  size_t done = parser.write_some(s.data(), s.size(), error);
  if (!error) {
    s.remove_prefix(done);
    if (s.find_first_not_of(" \t\r\n") != s.npos) error = json::error::extra_data;
  }
  // Catches text that breaks off inside a value, such as "[1,2".
  if (!error) parser.finish(error);
  if (error) {
    size_t line = 1 + size_t(std::count(data.str().begin(), data.str().begin() + long(done), '\n'));
    throw GameError("unreadable JSON in " + file_tag.str() + ", line " + std::to_string(line) +
                    ": " + error.message());
  }
  json::value root = parser.release();
  // A bare null counts as no value, just as blank text does.
  if (root.is_null()) return false;
  try {
    use(root);
  } catch (const GameError& e) {
    if (file_tag.empty()) throw;
    throw GameError(file_tag.str() + ": " + e.what());
  }
  return true;
}

}  // namespace

namespace G_Fun {

bool readJson(const Text& data, const Type& type, void* to, const Text& file_tag) {
  return parse(data, file_tag, [&](const json::value& root) { read(type, to, root); });
}

Ptr<Record> readRecord(const Text& data, const RecordType& type, const Text& file_tag) {
  Ptr<Record> out;
  parse(data, file_tag, [&](const json::value& root) {
    // Made only once the text has proved to hold a value; otherwise the result stays none.
    out = create(type);
    readMembers(type, out.get(), root);
  });
  return out;
}

Text writeJson(const Type& type, const void* value, bool indented) {
  Writer w(indented);
  w.value(type, value);
  return std::move(w.out);
}

Text writeJson(const Record* record, bool indented) {
  Writer w(indented);
  w.record(record);
  return std::move(w.out);
}

}  // namespace G_Fun
