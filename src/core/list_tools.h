#pragma once
#include "core/base_data.h"
#include "core/copy.h"

// Small operations on lists and maps. A map of amounts, lists or maps makes a missing entry first.
namespace G_Fun {

template <class K, class V>
void AddDicIntNum(Dic<K, V>& dic, const std::type_identity_t<K>& k, std::type_identity_t<V> v) {
  dic.need(k) += v;
}
template <class K>
void AddDicDBNum(Dic<K, double>& dic, const std::type_identity_t<K>& k, double v) {
  dic.need(k) += v;
}
inline void addToDicInt(Dic<Text, int>& dic, const Text& s, int v) { dic.need(s) += v; }
template <class K, class V>
List<V> getAddListT4Dic(Dic<K, List<V>>& dic, const std::type_identity_t<K>& key,
                        const std::type_identity_t<V>& value) {
  List<V>& list = dic.need(key);
  list.add(value);
  return list;
}
template <class K, class V>
void addToListDic(const std::type_identity_t<V>& v, const std::type_identity_t<K>& k,
                  Dic<K, List<V>>& dic) {
  getAddListT4Dic(dic, k, v);
}
template <class K, class K2, class V>
void addToDicDic(const std::type_identity_t<K>& k, const std::type_identity_t<V>& v,
                 const std::type_identity_t<K2>& k2, Dic<K, Dic<K2, V>>& dic) {
  dic.need(k).set(k2, v);
}
// How long the lists of a map are, by its first one; and each key with the element at `idx`.
inline int getDicListNum(const Dic<Text, List<Text>>& dic) { return dic.at(0).value.count(); }
inline Dic<Text, Text> getDicListOne(const Dic<Text, List<Text>>& dic, int idx) {
  Dic<Text, Text> out = New;
  for (const auto& [key, list] : dic) out.set(key, list[idx]);
  return out;
}
// The records of a map as a list, copied when asked for; each learns its key as `dicType`.
template <class K, class T>
List<Ptr<T>> Dic2List(const Dic<K, Ptr<T>>& _dic, bool isNewClone = false) {
  List<Ptr<T>> out = New;
  for (const auto& [key, value] : _dic) {
    Ptr<T> element = isNewClone && value ? Copy(value) : value;
    if constexpr (std::is_base_of_v<BaseData, T>) {
      if constexpr (std::is_enum_v<K>) element->dicType = nameOf(key);
      else if constexpr (std::is_arithmetic_v<K>) element->dicType = toText(key);
      else element->dicType = key;
    }
    out.add(element);
  }
  return out;
}
template <class K, class V>
List<K> Dic2List4Key(const Dic<K, V>& _dic) {
  return _dic.keys();
}
// The elements by the text of their field `name`.
template <class T>
Dic<Text, Ptr<T>> getDicByList(const List<Ptr<T>>& tList, std::string_view name) {
  Dic<Text, Ptr<T>> out = New;
  for (const Ptr<T>& element : tList) {
    Text key = getAttributeByName(*element, name);
    if (!key.isNone()) out.add(key, element);
  }
  return out;
}
// The element at `idx`, or a default one behind the end.
template <class T>
T getListD_4Idx(const List<T>& list, int idx) {
  return idx < list.count() ? list[idx] : T();
}
// The position of the last equal element, or −1.
template <class T>
int getListIdx(const List<T>& _list, const std::type_identity_t<T>& _v) {
  int found = -1;
  for (int i = 0; i < _list.count(); ++i) {
    if (_list[i] == _v) found = i;
  }
  return found;
}
// Equal lengths, or both none.
template <class A, class B>
bool CompareListNum(const List<A>& _list1, const List<B>& _list2) {
  return _list1.isNone() == _list2.isNone() && _list1.count() == _list2.count();
}

}  // namespace G_Fun
