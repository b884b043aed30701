#pragma once
#include "base/fields.h"

// Ptr, List and Dic all are one pointer to something counted. Code that works on field tables
// reaches it here without knowing the type.
inline Counted*& handleOf(void* field) { return *static_cast<Counted**>(field); }
inline Counted* handleOf(const void* field) { return *static_cast<Counted* const*>(field); }

inline void setHandle(void* field, Counted* to) {
  if (to) to->retain();
  Counted* old = std::exchange(handleOf(field), to);
  if (old) old->release();
}

static_assert(std::is_standard_layout_v<Ptr<Counted>> && sizeof(Ptr<Counted>) == sizeof(void*));
static_assert(std::is_standard_layout_v<List<int>> && sizeof(List<int>) == sizeof(void*));
static_assert(std::is_standard_layout_v<Dic<int, int>> && sizeof(Dic<int, int>) == sizeof(void*));

// The record behind a Ptr field.
inline Record* recordOf(const void* field) { return static_cast<Record*>(handleOf(field)); }

inline void* memberOf(void* owner, const Field& f) { return static_cast<char*>(owner) + f.offset; }
inline const void* memberOf(const void* owner, const Field& f) {
  return static_cast<const char*>(owner) + f.offset;
}

// Whether JSON has the field at all.
inline bool inJson(const Field& f) { return !(f.flags & NotInJson) && f.type->kind < Type::Link; }
