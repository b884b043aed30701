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
// A record derived from another one says so: FIELDS_OF(Child, Parent, its own members …).
// A small value held in place (a point) uses VALUE_FIELDS. What is special about a field stands
// in FIELD_NOTES(NameData, {"fullName", NotInJson}) behind it.

#include <functional>
#include <type_traits>
#include <vector>

#include "base/dic.h"

struct EnumNames {
  // Reads the declaration's own words: "早上, 中午, 晚上 = 7".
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
#define ENUM(Name, ...)                                      \
  enum class Name : int { __VA_ARGS__ };                     \
  inline const EnumNames& enumNames(Name) {                  \
    static const EnumNames names(#Name, #__VA_ARGS__);       \
    return names;                                            \
  }

template <class E>
  requires std::is_enum_v<E>
Text nameOf(E value) {
  return enumNames(E()).name(int(value));
}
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
    Bool, I8, U8, I16, U16, I32, U32, I64, U64, F32, F64, Enum,  // plain values
    String,    // a Text
    ListOf, DicOf,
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
};

template <class T>
const Type& typeOf();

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
  OwnDefault = 4,  // left out when it equals `standard`, written when it is 0
  SharedItems = 8,  // an array: its copy is a new list of the same elements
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

// ---- how the table is built ------------------------------------------------------------------

struct FieldEntry {
  uint32_t offset;
  const Type* type;
};
RecordType buildRecordType(const char* name, const RecordType* parent, const char* fieldNames,
                           const std::vector<FieldEntry>& fields,
                           const std::vector<FieldNote>& notes, Record* (*create)());

template <class T>
struct NoteFor {};

template <class T>
std::vector<FieldNote> fieldNotesOf() {
  if constexpr (requires { T::fieldNotes_(NoteFor<T>()); }) {
    return T::fieldNotes_(NoteFor<T>());
  } else {
    return {};
  }
}

template <class T>
constexpr Record* (*creatorOf())() {
  if constexpr (std::is_base_of_v<Record, T> && std::is_default_constructible_v<T> &&
                !std::is_abstract_v<T>) {
    return [] { return static_cast<Record*>(new T); };
  } else {
    return nullptr;
  }
}

template <class T>
struct ContainerTraits {
  static constexpr Type::Kind kind = Type::Other;
};

template <class T>
struct ContainerTraits<List<T>> {
  using L = List<T>;
  static constexpr Type::Kind kind = Type::ListOf;
  static inline const ListAccess list{
      [] () -> const Type& { return typeOf<T>(); },
      [](const void* f) { return static_cast<const L*>(f)->isNone(); },
      [](void* f) { *static_cast<L*>(f) = New; },
      [](const void* f) { return static_cast<const L*>(f)->count(); },
      [](const void* f, int i) -> void* { return &(*static_cast<const L*>(f))[i]; },
      [](void* f) -> void* { return &static_cast<L*>(f)->add(T()); },
  };
};

template <class K, class V>
struct ContainerTraits<Dic<K, V>> {
  using D = Dic<K, V>;
  static constexpr Type::Kind kind = Type::DicOf;
  static inline const DicAccess dic{
      [] () -> const Type& { return typeOf<K>(); },
      [] () -> const Type& { return typeOf<V>(); },
      [](const void* f) { return static_cast<const D*>(f)->isNone(); },
      [](void* f) { *static_cast<D*>(f) = New; },
      [](const void* f, const std::function<void(const void*, void*)>& each) {
        for (auto& e : *static_cast<const D*>(f)) each(&e.key, &e.value);
      },
      [](void* f, const void* key) -> void* {
        return &static_cast<D*>(f)->need(*static_cast<const K*>(key));
      },
  };
};

template <class T>
struct ContainerTraits<Ptr<T>> {
  static constexpr Type::Kind kind = std::is_base_of_v<Record, T> ? Type::Record : Type::Link;
};

template <class T>
struct ContainerTraits<Ref<T>> {
  static constexpr Type::Kind kind = Type::Link;
};

template <class R, class... Args>
struct ContainerTraits<std::function<R(Args...)>> {
  static constexpr Type::Kind kind = Type::Callback;
};

template <class L>
bool setLink(void* field, Counted* target) {
  auto* t = dynamic_cast<typename L::Target*>(target);
  if (t) *static_cast<L*>(field) = L(t);
  return t != nullptr;
}

template <class T>
const Type& typeOf() {
  static const Type type = [] {
    Type t{Type::Other, uint32_t(sizeof(T))};
    t.assign = [](void* to, const void* from) {
      *static_cast<T*>(to) = *static_cast<const T*>(from);
    };
    if constexpr (std::is_same_v<T, bool>) t.kind = Type::Bool;
    else if constexpr (std::is_same_v<T, int8_t>) t.kind = Type::I8;
    else if constexpr (std::is_same_v<T, uint8_t>) t.kind = Type::U8;
    else if constexpr (std::is_same_v<T, int16_t>) t.kind = Type::I16;
    else if constexpr (std::is_same_v<T, uint16_t>) t.kind = Type::U16;
    else if constexpr (std::is_same_v<T, int32_t>) t.kind = Type::I32;
    else if constexpr (std::is_same_v<T, uint32_t>) t.kind = Type::U32;
    else if constexpr (std::is_same_v<T, float>) t.kind = Type::F32;
    else if constexpr (std::is_same_v<T, double>) t.kind = Type::F64;
    else if constexpr (std::is_integral_v<T>) t.kind = std::is_signed_v<T> ? Type::I64 : Type::U64;
    else if constexpr (std::is_same_v<T, Text>) t.kind = Type::String;
    else if constexpr (std::is_enum_v<T>) {
      t.kind = Type::Enum;
      t.names = [] { return &enumNames(T()); };
    } else if constexpr (ContainerTraits<T>::kind != Type::Other) {
      t.kind = ContainerTraits<T>::kind;
      if constexpr (ContainerTraits<T>::kind == Type::ListOf) t.list = &ContainerTraits<T>::list;
      if constexpr (ContainerTraits<T>::kind == Type::DicOf) t.dic = &ContainerTraits<T>::dic;
      if constexpr (ContainerTraits<T>::kind == Type::Record) {
        t.record = [] { return &T::Target::typeInfo(); };
      }
      if constexpr (ContainerTraits<T>::kind == Type::Link) {
        t.link = &setLink<T>;
        t.target = [](const void* f) -> Counted* { return static_cast<const T*>(f)->get(); };
      }
      if constexpr (ContainerTraits<T>::kind == Type::Callback) {
        t.isSet = [](const void* f) { return bool(*static_cast<const T*>(f)); };
      }
    } else if constexpr (requires { T::typeInfo(); }) {
      t.kind = Type::InPlace;
      t.record = [] { return &T::typeInfo(); };
    }
    return t;
  }();
  return type;
}

#define LV_EXPAND_1(...) LV_EXPAND_2(LV_EXPAND_2(LV_EXPAND_2(LV_EXPAND_2(__VA_ARGS__))))
#define LV_EXPAND_2(...) LV_EXPAND_3(LV_EXPAND_3(LV_EXPAND_3(LV_EXPAND_3(__VA_ARGS__))))
#define LV_EXPAND_3(...) LV_EXPAND_4(LV_EXPAND_4(LV_EXPAND_4(LV_EXPAND_4(__VA_ARGS__))))
#define LV_EXPAND_4(...) LV_EXPAND_5(LV_EXPAND_5(LV_EXPAND_5(LV_EXPAND_5(__VA_ARGS__))))
#define LV_EXPAND_5(...) __VA_ARGS__
#define LV_AGAIN() LV_EACH_STEP
#define LV_PARENS ()
#define LV_EACH_STEP(Self, a, ...) \
  {uint32_t(offsetof(Self, a)), &typeOf<decltype(Self::a)>()}, \
  __VA_OPT__(LV_AGAIN LV_PARENS(Self, __VA_ARGS__))
#define LV_EACH(Self, ...) __VA_OPT__(LV_EXPAND_1(LV_EACH_STEP(Self, __VA_ARGS__)))

#define LV_TYPE_INFO(Self, parentType, ...)                                               \
  static const RecordType& typeInfo() {                                                   \
    static const RecordType type =                                                        \
        buildRecordType(#Self, parentType, #__VA_ARGS__, {LV_EACH(Self, __VA_ARGS__)},     \
                        fieldNotesOf<Self>(), creatorOf<Self>());                         \
    return type;                                                                          \
  }

#define FIELDS(Self, ...)                                                \
 public:                                                                 \
  const RecordType& recordType() const override { return typeInfo(); }   \
  LV_TYPE_INFO(Self, nullptr __VA_OPT__(,) __VA_ARGS__)

#define FIELDS_OF(Self, Parent, ...)                                     \
 public:                                                                 \
  const RecordType& recordType() const override { return typeInfo(); }   \
  LV_TYPE_INFO(Self, &Parent::typeInfo() __VA_OPT__(,) __VA_ARGS__)

#define VALUE_FIELDS(Self, ...) LV_TYPE_INFO(Self, nullptr, __VA_ARGS__)

#define FIELD_NOTES(Self, ...) \
  static std::vector<FieldNote> fieldNotes_(NoteFor<Self>) { return {__VA_ARGS__}; }
