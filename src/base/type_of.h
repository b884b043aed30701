#pragma once
// How the types of fields are described, for JSON, copying and scene files. This costs much time
// to compile, so it is done once: the build makes a file for each room that includes this header
// and all of the room's own. Any other file needs it only when it declares records of its own (a
// test), or reads and writes a bare list or map as JSON.

#include "base/fields.h"

template <class T>
std::vector<FieldNote> fieldNotesOf() {
  if constexpr (requires { T::fieldNotes_(NoteFor<T>()); }) {
    return T::fieldNotes_(NoteFor<T>());
  } else {
    return {};
  }
}

// Makes a record or component, when its class can be made without arguments. Components become
// known by their names, so that scene files can ask for them.
template <class T>
inline const bool knownComponent = knowComponent(&T::typeInfo);

template <class T>
Record* (*creatorOf())() {
  if constexpr (requires { typename T::IsComponent; }) {
    if constexpr (std::is_same_v<typename T::IsComponent, T>) (void)&knownComponent<T>;
  }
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
      []() -> const Type& { return TypeOf<T>::get(); },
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
      []() -> const Type& { return TypeOf<K>::get(); },
      []() -> const Type& { return TypeOf<V>::get(); },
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
struct TypeOf {
  static const Type& get();
};

template <class T>
const Type& TypeOf<T>::get() {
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

struct FieldEntry {
  uint32_t offset;
  const Type* type;
};
RecordType buildRecordType(const char* name, const RecordType* parent, const char* fieldNames,
                           const std::vector<FieldEntry>& fields,
                           const std::vector<FieldNote>& notes, Record* (*create)());

#define LV_EXPAND_1(...) LV_EXPAND_2(LV_EXPAND_2(LV_EXPAND_2(LV_EXPAND_2(__VA_ARGS__))))
#define LV_EXPAND_2(...) LV_EXPAND_3(LV_EXPAND_3(LV_EXPAND_3(LV_EXPAND_3(__VA_ARGS__))))
#define LV_EXPAND_3(...) LV_EXPAND_4(LV_EXPAND_4(LV_EXPAND_4(LV_EXPAND_4(__VA_ARGS__))))
#define LV_EXPAND_4(...) LV_EXPAND_5(LV_EXPAND_5(LV_EXPAND_5(LV_EXPAND_5(__VA_ARGS__))))
#define LV_EXPAND_5(...) __VA_ARGS__
#define LV_AGAIN() LV_EACH_STEP
#define LV_PARENS ()
#define LV_EACH_STEP(Self, a, ...)                                  \
  {uint32_t(offsetof(Self, a)), &TypeOf<decltype(Self::a)>::get()}, \
      __VA_OPT__(LV_AGAIN LV_PARENS(Self, __VA_ARGS__))
#define LV_EACH(Self, ...) __VA_OPT__(LV_EXPAND_1(LV_EACH_STEP(Self, __VA_ARGS__)))

// Defines the field tables of all records declared from here on. They are kept, though nothing
// here calls them, and never freed: records are still read and written while static objects are
// destroyed.
#undef LV_TYPE_INFO
#define LV_TYPE_INFO(Self, parentType, ...)                                            \
  [[gnu::used]] static const RecordType& typeInfo() {                                  \
    static const RecordType& type = *new RecordType(                                   \
        buildRecordType(#Self, parentType, #__VA_ARGS__, {LV_EACH(Self, __VA_ARGS__)}, \
                        fieldNotesOf<Self>(), creatorOf<Self>()));                     \
    return type;                                                                       \
  }
