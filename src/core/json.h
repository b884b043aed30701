#pragma once
#include "base/fields.h"
#include "base/log.h"

// Records, lists and maps as JSON and back, by their field tables. Saves, settings, tables and the
// game server all rely on this one form: members at their default and none are left out, empty
// texts and lists are written; a member that the text doesn't give keeps what construction set.
namespace G_Fun {

// Fills `to`, a value of that type, from JSON. Returns false when the text holds no value.
// Text that isn't valid JSON or doesn't fit throws; `file_tag` names its source in the error.
bool readJson(const Text& data, const Type& type, void* to, const Text& file_tag);
// The same for a new record; none when the text holds no value.
Ptr<Record> readRecord(const Text& data, const RecordType& type, const Text& file_tag);
Text writeJson(const Type& type, const void* value, bool indented);
Text writeJson(const Record* record, bool indented);

// The record, list or map that the text holds: `getObFromJosn<SaveData>(text, "jq_save01")` gives
// a Ptr<SaveData>, `getObFromJosn<Dic<Text, int>>(text)` a map. None when it holds no value.
template <class T>
auto getObFromJosn(const Text& _data, const Text& _file_tag = "") {
  if constexpr (std::is_base_of_v<Record, T>) {
    return Ptr<T>(static_cast<T*>(readRecord(_data, T::typeInfo(), _file_tag).get()));
  } else {
    T out{};
    readJson(_data, TypeOf<T>::get(), &out, _file_tag);
    return out;
  }
}

// The JSON text of a record, list or map; format 0 is compact, 1 indented.
template <class T>
Text getObToJosn(const T& o, int format = 0) {
  if constexpr (std::is_base_of_v<Record, T>) {
    return writeJson(&o, format != 0);
  } else if constexpr (requires {
                         typename T::Target;
                         o.get();
                       }) {
    return writeJson(static_cast<const Record*>(o.get()), format != 0);
  } else {
    return writeJson(TypeOf<T>::get(), &o, format != 0);
  }
}

// The same for bytes, as HTTP replies bring them.
template <class T>
auto Byte2JsonGo(const std::string& b) {
  return getObFromJosn<T>(Text(b));
}
template <class T>
std::string JsonGo2Byte(const T& go) {
  return getObToJosn(go).str();
}

// Writes the object to the log, indented.
template <class T>
void PrintObject(const T& go) {
  logInfo(getObToJosn(go, 1));
}

}  // namespace G_Fun
