#pragma once
#include "base/fields.h"

// Copies of records by their field tables. Only fields that stand in the table are copied.
namespace G_Fun {

// Fills `dest` from `src`, or a new record of its class when none is given, and returns it.
void copyInto(const Record& src, Record& dest);
Ptr<Record> copyOf(const Record& src);

// A deep copy, with these exceptions, on which callers
// rely: the values of a map with plain or text keys stay shared; so do objects of the scene.
// What the source reaches twice is one object in the copy, too.
template <class T>
Ptr<T> Copy(const Ptr<T>& src, const Ptr<T>& dest = nullptr) {
  if (!dest) return copyOf(*src).template as<T>();
  copyInto(*src, *dest);
  return dest;
}

// The same, but the values of every map are copied, too.
Ptr<Record> deepCopyOf(const Record& src);
template <class T>
Ptr<T> DeepCopy(const Ptr<T>& src) {
  return deepCopyOf(*src).template as<T>();
}

// The same for a list or map: `Copy(list)`.
void copyValue(const Type& type, const void* src, void* dest);
template <class T>
requires(std::is_default_constructible_v<T> && !requires { typename T::Target; }) T
    Copy(const T& src) {
  T out;
  copyValue(TypeOf<T>::get(), &src, &out);
  return out;
}

// The value of a record's field by its name, as text; none when there is no such field.
Text getAttributeByName(const Record& _o, std::string_view _name);

}  // namespace G_Fun

namespace CloneHelper {

// Copies the plain values (numbers, flags, texts, points) of the fields that `type` knows, by
// name; lists, maps and records of `dst` stay as they are.
void Copy(Record& dst, const Record& src, const RecordType& type);
inline void Copy(Record& dst, const Record& src) { Copy(dst, src, src.recordType()); }

// A new record with the plain values of `obj`. Records with an id of their own (BaseData) are
// never cloned: the same one comes back.
Ptr<Record> cloneOf(const Ptr<Record>& obj);
template <class T>
Ptr<T> Clone(const Ptr<T>& obj) {
  return cloneOf(obj).template as<T>();
}

// Gives `dst` the values of `src`, with a `Clone` of each record and of those in lists and maps.
// What `src` lacks stays as it is.
void clone(Record& dst, const Record& src);

// A copy of everything below the record, none for none.
template <class T>
Ptr<T> CopyObj(const Ptr<T>& obj) {
  return obj ? G_Fun::DeepCopy(obj) : nullptr;
}

}  // namespace CloneHelper
