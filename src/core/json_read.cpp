// Records from JSON text.
#include <boost/json.hpp>
#include <charconv>
#include <cmath>
#include <cstring>

#include "core/handle.h"
#include "core/json.h"
#include "core/raw_json.h"

namespace json = boost::json;

namespace {

// Limits how deep lists and objects may nest, and with it the recursion in `read` and `isZero`.
constexpr int kMaxDepth = 100;

[[noreturn]] void unfit(const json::value& v, const char* wanted) {
  std::string shown = json::serialize(v);
  // Only the first 60 bytes of the value are shown, to keep the message short for a large list or
  // object.
  throw GameError(shown.substr(0, 60) + " is no " + wanted);
}

// Text counts as a number only when from_chars uses all of it, so "2.5" is read and "2.5 " is
// refused.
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
    // Checked before the cast: −1 for an unsigned type ends in the error, not in a huge value.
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
    // Takes 3.0 but not 3.5. One above the maximum with a strict `<` also works for 64 bits, where
    // the maximum itself can't be held exactly by a double.
    if (d == std::floor(d) && d >= double(std::numeric_limits<N>::min()) &&
        d < double(std::numeric_limits<N>::max()) + 1) {
      return N(d);
    }
  }
  unfit(v, "whole number of that size");
}

bool toFlag(const json::value& v) {
  // Only these two spellings are true. Other strings give false without an error.
  if (v.is_string()) return v.get_string() == "true" || v.get_string() == "True";
  return toReal(v) != 0;
}

// Declared ahead because members, keys and map entries call it, and it calls them in turn.
void read(const Type& t, void* to, const json::value& v);

// Numbers and flags are accepted as text, too; only a list or an object is refused, since null has
// been dealt with in `read`.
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

void readMembers(const RecordType& type, void* owner, const json::value& v) {
  if (!v.is_object()) unfit(v, type.name);
  for (const auto& [key, value] : v.get_object()) {
    // Null is treated like a missing key: the member keeps its value.
    if (value.is_null()) continue;
    const Field* f = type.find(key, true);
    if (!f || !inJson(*f)) continue;
    try {
      if (f->type->isPlain()) {
        // A value at its default leaves what construction set.
        alignas(8) char probe[8] = {};
        // The value goes to a buffer first, as `read` would otherwise overwrite the member before
        // the default is known. Only `size` bytes are then copied, so the neighbours of a small
        // field stay intact.
        read(*f->type, probe, value);
        if (f->type->number(probe) == f->standard) continue;
        std::memcpy(memberOf(owner, *f), probe, f->type->size);
      } else {
        read(*f->type, memberOf(owner, *f), value);
      }
    } catch (const GameError& e) {
      // Names the field and passes the error on; through nested records this builds the path to
      // the bad value.
      throw GameError(std::string(type.name) + "." + f->name + ": " + e.what());
    }
  }
}

// Resets only plain members, going down into records in place; a handle isn't overwritten here, as
// raw zeros would drop it without releasing it.
void zero(const RecordType& type, void* owner) {
  for (const Field& f : type.fields) {
    if (f.type->isPlain()) std::memset(memberOf(owner, f), 0, f.type->size);
    if (f.type->kind == Type::InPlace) zero(*f.type->record(), memberOf(owner, f));
  }
}

// Goes down into nested objects: {"x":0,"y":{"z":null}} is zero, while {"x":""} isn't.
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
    // Falls back to digits when the name is unknown; a key that is neither throws from `toWhole`.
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
    // A Text key needs a real object with its own lifetime; the other keys are plain bytes and
    // share the small buffer below.
    if (keyType.kind == Type::String) {
      Text k{std::string_view(key)};
      read(valueType, t.dic->need(to, &k), value);
    } else {
      if (!keyType.isPlain()) unfit(v, "map with readable keys");
      alignas(8) char k[8] = {};
      readKey(keyType, k, key);
      read(valueType, t.dic->need(to, k), value);
    }
  }
}

Record* create(const RecordType& type) {
  // Some types have no way to be made, so a handle of such a type can only be filled when it
  // already holds a record.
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
        // A string may hold the enum's name or its number; `readKey` tries them in that order.
        readKey(t, to, v.get_string());
      } else {
        *static_cast<int*>(to) = toWhole<int>(v);
      }
      break;
    case Type::String: readText(*static_cast<Text*>(to), v); break;
    case Type::ListOf: {
      if (!v.is_array()) unfit(v, "list");
      // Comes before the elements, so an empty array reaches it as well.
      t.list->renew(to);
      const Type& item = t.list->item();
      for (const json::value& element : v.get_array()) read(item, t.list->add(to), element);
      break;
    }
    case Type::DicOf: readDic(t, to, v); break;
    case Type::Record:
      if (!handleOf(to)) setHandle(to, create(*t.record()));
      // A RawJson member isn't matched against fields: it takes the whole value, of whatever kind,
      // as compact text. This must come before `readMembers`, which would refuse anything but an
      // object.
      if (t.record() == &RawJson::typeInfo()) {
        static_cast<RawJson*>(recordOf(to))->json = json::serialize(v);
      } else {
        readMembers(recordOf(to)->recordType(), recordOf(to), v);
      }
      break;
    case Type::InPlace:
      // The order matters: an object of zeros returns before anything is cleared, while any other
      // clears the plain members first. Built as (1, 1), {"x":3} gives (3, 0) and {"x":0} leaves
      // (1, 1).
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
  // No text at all is an error, unlike blank text, which yields false.
  if (data.isNone()) throw GameError("no text to read as JSON (" + file_tag.str() + ")");
  std::string_view s = data.str();
  if (s.starts_with("\xEF\xBB\xBF")) s.remove_prefix(3);
  if (s.find_first_not_of(" \t\r\n") == s.npos) return false;

  // One arena for the whole tree, sized from the text: 10,000 bytes start it at 40,000, and short
  // texts at 4096. It outlives `root`, which is declared later.
  json::monotonic_resource memory(std::max<size_t>(4096, s.size() * 4));
  json::parse_options options;
  options.max_depth = kMaxDepth;
  options.allow_invalid_utf8 = true;
  json::stream_parser parser(&memory, options);
  json::error_code error;
  size_t done = parser.write_some(s.data(), s.size(), error);
  // The parser stops at the end of the first value, so the rest is checked by hand: {"a":1}
  // followed by a second object is an error.
  if (!error) {
    s.remove_prefix(done);
    if (s.find_first_not_of(" \t\r\n") != s.npos) error = json::error::extra_data;
  }
  // Only `finish` notices that the text ended too early.
  if (!error) parser.finish(error);
  if (error) {
    size_t line = 1 + size_t(std::count(data.str().begin(), data.str().begin() + long(done), '\n'));
    throw GameError("unreadable JSON in " + file_tag.str() + ", line " + std::to_string(line) +
                    ": " + error.message());
  }
  json::value root = parser.release();
  if (root.is_null()) return false;
  try {
    use(root);
  } catch (const GameError& e) {
    // Without a tag the error passes unchanged, so it doesn't begin with a bare colon.
    if (file_tag.empty()) throw;
    throw GameError(file_tag.str() + ": " + e.what());
  }
  return true;
}

}  // namespace

namespace G_Fun {

bool readJson(const Text& data, const Type& type, void* to, const Text& file_tag) {
  // `to` is filled as the tree is walked, so after an exception it may hold part of the new
  // values.
  return parse(data, file_tag, [&](const json::value& root) { read(type, to, root); });
}

Ptr<Record> readRecord(const Text& data, const RecordType& type, const Text& file_tag) {
  Ptr<Record> out;
  parse(data, file_tag, [&](const json::value& root) {
    out = create(type);
    // If this throws, `out` is unwound with the exception, and the caller never sees a half-filled
    // record.
    readMembers(type, out.get(), root);
  });
  return out;
}

}  // namespace G_Fun
