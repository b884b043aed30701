#pragma once
// One table of the fields of each record: JSON, copying, scene files and look-ups by name all
// read it. A record declares it once, next to its members:
//
//   struct NameData : Record {
//     Text SurName, Name, fullName;
//     bool isFeMale = false;
//     FIELDS(NameData, SurName, Name, isFeMale, fullName)
//   };
//
// Members that are neither saved nor sent stand below the list: tools/check_fields.py names any
// other that it lacks. A record derived from another one says so: FIELDS_OF(Child, Parent, its own
// members …). A small value held in place (a point) uses VALUE_FIELDS. What is special about a
// field stands in FIELD_NOTES(NameData, {"fullName", NotInJson}) behind it.

#include <functional>
#include <type_traits>
#include <vector>

#include "base/dic.h"

struct EnumNames {
  // Parses the text of the declaration: "早上, 中午, 晚上 = 7".
  EnumNames(const char* type, const char* members);
  const char* type;
  std::vector<std::pair<int, Text>> members;
  // The member's name, or its number when it has none.
  Text name(int value) const;
  // Finds a member by name; false when there is none.
  bool value(std::string_view name, int& out) const;
};

// Declares an enumeration that knows the names of its members: they are keys of saved files,
// captions and log words.
#define ENUM(Name, ...)                                \
  enum class Name : int { __VA_ARGS__ };               \
  inline const EnumNames& enumNames(Name) {            \
    static const EnumNames names(#Name, #__VA_ARGS__); \
    return names;                                      \
  }

template <class E>
requires std::is_enum_v<E> Text nameOf(E value) { return enumNames(E()).name(int(value)); }
// The member of that name; `fallback` when there is none.
template <class E>
E enumOf(std::string_view name, E fallback = E()) {
  int v = 0;
  return enumNames(E()).value(name, v) ? E(v) : fallback;
}

struct RecordType;

// What a field can be, as data.
struct Type {
  enum Kind : uint8_t {
    Bool,
    I8,
    U8,
    I16,
    U16,
    I32,
    U32,
    I64,
    U64,
    F32,
    F64,
    Enum,    // plain values
    String,  // a Text
    ListOf,
    DicOf,
    Record,    // a Ptr to a record
    InPlace,   // a small value with fields of its own
    Link,      // a Ref, or a Ptr to something that is no record; never in JSON
    Callback,  // a std::function: never in JSON, none in a deep copy
    Other,     // anything else: copied with its record, never in JSON
  };
  Kind kind;
  uint32_t size;
  // Gives one field the value of another one of the same type; what is shared stays shared.
  void (*assign)(void* to, const void* from) = nullptr;
  // Points a link to `target`; false when that is of another class.
  bool (*link)(void* field, Counted* target) = nullptr;
  // What a link leads to, or null; for a callback, whether there is one.
  Counted* (*target)(const void* field) = nullptr;
  bool (*isSet)(const void* field) = nullptr;
  const EnumNames* (*names)() = nullptr;
  const RecordType* (*record)() = nullptr;
  const struct ListAccess* list = nullptr;
  const struct DicAccess* dic = nullptr;

  // Numbers, flags and members of enumerations.
  bool isPlain() const { return kind <= Enum; }
  // Carried over as it is by a copy; everything else is an object of its own.
  bool isValue() const { return kind <= String || kind == InPlace; }
  // A plain value as a number; 1 for any other.
  double number(const void* field) const;
  // A plain value or a text as text: members of enumerations by their names, flags as True, False.
  Text text(const void* field) const;
};

// `TypeOf<T>::get()` describes a type. Only files that include base/type_of.h can call it.
template <class T>
struct TypeOf;

// Lists and maps of any type, reached through a pointer to the field.
struct ListAccess {
  const Type& (*item)();
  bool (*isNone)(const void* field);
  void (*renew)(void* field);  // gives the field a new, empty list
  int (*count)(const void* field);
  void* (*at)(const void* field, int index);
  void* (*add)(void* field);  // adds a default element
};
struct DicAccess {
  const Type& (*key)();
  const Type& (*value)();
  bool (*isNone)(const void* field);
  void (*renew)(void* field);
  // Calls `each` for every entry, in order.
  void (*walk)(const void* field, const std::function<void(const void* key, void* value)>& each);
  // The value under the key that `key` points to, made first when missing.
  void* (*need)(void* field, const void* key);
};

enum FieldFlag : uint8_t {
  InJson = 0,
  NotInJson = 1,
  AlwaysWritten = 2,
  OwnDefault = 4,     // left out when it equals `standard`, written when it is 0
  SharedItems = 8,    // an array: its copy is a new list of the same elements
  NeverWritten = 16,  // read from JSON only
};

struct Field {
  const char* name;
  uint32_t offset;
  const Type* type;
  uint8_t flags = InJson;
  double standard = 0;  // the own default of a number
};

// A value that JSON shows and never reads: computed when the record is written.
struct ShownValue {
  const char* name;
  double (*value)(const void* record);
  bool isBool = false;
};

struct FieldNote {
  const char* name;
  uint8_t flags = InJson;
  double standard = 0;
  double (*value)(const void* record) = nullptr;  // set: not a field, a shown value
  bool isBool = false;
};

class Record;

struct RecordType {
  const char* name;
  const RecordType* parent;
  std::vector<Field> fields;  // its own ones; those of the parent come first
  std::vector<ShownValue> shown;
  Record* (*create)();  // null for values held in place and abstract records

  // The field of that name, here or in a parent; null when there is none. With `anyCase`, a
  // name that differs only in letter case serves when no exact one does.
  const Field* find(std::string_view name, bool anyCase = false) const;
  // Every field, those of the parents first.
  void walk(const std::function<void(const Field&)>& each) const;
};

// Base of every record that is saved, sent, copied or shown by its fields.
class Record : public Counted {
 public:
  virtual const RecordType& recordType() const = 0;
};

template <class T>
struct NoteFor {};

// The component classes of the program; each is registered before main begins.
using TypeGetter = const RecordType& (*)();
bool knowComponent(TypeGetter type);
const std::vector<TypeGetter>& knownComponents();

// Only declares the field table. base/type_of.h defines it, for the few files that include that.
#define LV_TYPE_INFO(Self, parentType, ...) static const RecordType& typeInfo();

#define FIELDS(Self, ...)                                              \
 public:                                                               \
  const RecordType& recordType() const override { return typeInfo(); } \
  LV_TYPE_INFO(Self, nullptr __VA_OPT__(, ) __VA_ARGS__)

#define FIELDS_OF(Self, Parent, ...)                                   \
 public:                                                               \
  const RecordType& recordType() const override { return typeInfo(); } \
  LV_TYPE_INFO(Self, &Parent::typeInfo() __VA_OPT__(, ) __VA_ARGS__)

#define VALUE_FIELDS(Self, ...) LV_TYPE_INFO(Self, nullptr, __VA_ARGS__)

#define FIELD_NOTES(Self, ...) \
  static std::vector<FieldNote> fieldNotes_(NoteFor<Self>) { return {__VA_ARGS__}; }
