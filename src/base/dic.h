#pragma once
#include <initializer_list>
#include <vector>

#include "base/list.h"
#include "base/text.h"

// A map that can be none and, like a list, is shared when copied. Entries are walked in the
// order in which they came; a new entry takes the place of the last removed one.
// Walking none is walking nothing; setting an entry of none makes the map first.
template <class K, class V>
class Dic {
 public:
  using Key = K;
  using Value = V;
  struct Entry {
    K key;
    V value;
  };

 private:
  struct Slot {
    Entry entry;
    size_t hash = 0;
    int next = -1;  // in the chain of its bucket, or of the free places
    bool used = false;
  };
  struct Rep : Counted {
    std::vector<Slot> slots;
    std::vector<int> buckets;  // empty while the map is small enough to search through
    int free = -1;
    int count = 0;
  };
  static constexpr int kSmall = 8;

 public:
  Dic() = default;
  Dic(std::nullptr_t) {}
  Dic(NewTag) : rep_(New) {}
  Dic(std::initializer_list<Entry> entries) : rep_(New) {
    for (const Entry& e : entries) set(e.key, e.value);
  }

  bool isNone() const { return !rep_; }
  int count() const { return rep_ ? rep_->count : 0; }
  bool empty() const { return count() == 0; }
  explicit operator bool() const { return bool(rep_); }

  // The value under a key, or null when there is none. Valid until the next entry is added.
  V* find(const K& key) const {
    int i = place(key);
    return i < 0 ? nullptr : &rep_->slots[size_t(i)].entry.value;
  }
  bool has(const K& key) const { return place(key) >= 0; }
  // The value under a key; a missing key throws.
  V& operator[](const K& key) const {
    if (V* v = find(key)) return *v;
    throw GameError("no such key in the map");
  }
  // The value under a key, or a default one.
  V get(const K& key) const {
    V* v = find(key);
    return v ? *v : V();
  }
  // The value under a key, created as a default one first when missing.
  V& need(const K& key) {
    if (V* v = find(key)) return *v;
    return insert(key, V());
  }
  void set(const K& key, V value) {
    if (V* v = find(key)) {
      *v = std::move(value);
    } else {
      insert(key, std::move(value));
    }
  }
  // Adds an entry; a key that is already there throws.
  void add(const K& key, V value) {
    if (has(key)) {
      std::string name;
      if constexpr (std::is_same_v<K, Text>) name = key.str() + " ";
      if constexpr (std::is_integral_v<K>) name = std::to_string(key) + " ";
      throw GameError("the key " + name + "is already in the map");
    }
    insert(key, std::move(value));
  }
  // Adds an entry unless the key is there; says whether it did.
  bool tryAdd(const K& key, V value) {
    if (has(key)) return false;
    insert(key, std::move(value));
    return true;
  }
  bool remove(const K& key);
  void clear() {
    if (!rep_) return;
    rep_->slots.clear();
    rep_->buckets.clear();
    rep_->free = -1;
    rep_->count = 0;
  }

  List<K> keys() const {
    List<K> out = New;
    for (const Entry& e : *this) out.add(e.key);
    return out;
  }
  List<V> values() const {
    List<V> out = New;
    for (const Entry& e : *this) out.add(e.value);
    return out;
  }
  // The entry at a position of the walk; throws when there are fewer.
  Entry& at(int index) const {
    int i = 0;
    for (Entry& e : *this) {
      if (i++ == index) return e;
    }
    throwIndex(index, count());
  }
  // A new map with the same entries; none when this one is none.
  Dic copy() const {
    Dic out;
    if (rep_) {
      out.rep_ = New;
      for (const Entry& e : *this) out.insert(e.key, e.value);
    }
    return out;
  }
  bool same(const Dic& o) const { return rep_ == o.rep_; }

  // Keeps the entries alive; entries added meanwhile are walked too, when they come behind.
  class Walk {
   public:
    explicit Walk(Ptr<Rep> rep) : rep_(std::move(rep)) { skip(); }
    Entry& operator*() const { return rep_->slots[index_].entry; }
    Walk& operator++() {
      ++index_;
      skip();
      return *this;
    }
    bool operator==(std::nullptr_t) const { return !rep_ || index_ >= rep_->slots.size(); }

   private:
    void skip() {
      while (rep_ && index_ < rep_->slots.size() && !rep_->slots[index_].used) ++index_;
    }
    Ptr<Rep> rep_;
    size_t index_ = 0;
  };
  Walk begin() const { return Walk(rep_); }
  std::nullptr_t end() const { return nullptr; }

 private:
  static size_t hashOf(const K& key) {
    size_t h = std::hash<K>()(key);
    return h ^ (h >> 32) * 0x9E3779B97F4A7C15u;
  }
  int place(const K& key) const;
  V& insert(const K& key, V value);
  void rebuild(size_t size);
  Ptr<Rep> rep_;
};

template <class K, class V>
int Dic<K, V>::place(const K& key) const {
  if (!rep_) return -1;
  const std::vector<Slot>& slots = rep_->slots;
  if (rep_->buckets.empty()) {
    for (size_t i = 0; i < slots.size(); ++i) {
      if (slots[i].used && slots[i].entry.key == key) return int(i);
    }
    return -1;
  }
  size_t hash = hashOf(key);
  int i = rep_->buckets[hash % rep_->buckets.size()];
  while (i >= 0 && !(slots[size_t(i)].hash == hash && slots[size_t(i)].entry.key == key)) {
    i = slots[size_t(i)].next;
  }
  return i;
}

template <class K, class V>
V& Dic<K, V>::insert(const K& key, V value) {
  if (!rep_) rep_ = New;
  Rep& r = *rep_;
  int i = r.free;
  if (i >= 0) {
    r.free = r.slots[size_t(i)].next;
  } else {
    i = int(r.slots.size());
    r.slots.emplace_back();
  }
  r.slots[size_t(i)] = Slot{{key, std::move(value)}, hashOf(key), -1, true};
  ++r.count;
  if (r.slots.size() > kSmall && r.slots.size() > r.buckets.size()) {
    rebuild(r.slots.size() * 2 + 1);
  } else if (!r.buckets.empty()) {
    Slot& slot = r.slots[size_t(i)];
    int& head = r.buckets[slot.hash % r.buckets.size()];
    slot.next = head;
    head = i;
  }
  return r.slots[size_t(i)].entry.value;
}

template <class K, class V>
void Dic<K, V>::rebuild(size_t size) {
  Rep& r = *rep_;
  r.buckets.assign(size, -1);
  for (size_t i = 0; i < r.slots.size(); ++i) {
    Slot& slot = r.slots[i];
    if (!slot.used) continue;
    int& head = r.buckets[slot.hash % size];
    slot.next = head;
    head = int(i);
  }
}

template <class K, class V>
bool Dic<K, V>::remove(const K& key) {
  int i = place(key);
  if (i < 0) return false;
  Rep& r = *rep_;
  Slot& slot = r.slots[size_t(i)];
  if (!r.buckets.empty()) {
    int* link = &r.buckets[slot.hash % r.buckets.size()];
    while (*link != i) link = &r.slots[size_t(*link)].next;
    *link = slot.next;
  }
  Entry gone =
      std::exchange(slot.entry, Entry());  // destroyed last: its destructor may read this map
  slot.used = false;
  slot.next = r.free;
  r.free = i;
  --r.count;
  return true;
}
