#pragma once
#include <algorithm>
#include <initializer_list>
#include <vector>

#include "base/ptr.h"
#include "base/text.h"

// A list that can be none. Copying it shares the elements, as with any record: what one
// holder adds, the other sees. `copy()` makes a list of its own.
// Walking none is walking nothing; adding to none makes the list first.
// A walk may add elements and goes on into them; take elements by value in such a loop.
template <class T>
class List {
  struct Slot {
    T value;
  };
  struct Rep : Counted {
    std::vector<Slot> slots;
  };

 public:
  using Item = T;

  List() = default;
  List(std::nullptr_t) {}
  List(NewTag) : rep_(New) {}
  List(std::initializer_list<T> items) : rep_(New) {
    for (const T& item : items) rep_->slots.push_back({item});
  }
  template <class It>
  List(It from, It to) : rep_(New) {
    for (; from != to; ++from) rep_->slots.push_back({*from});
  }

  bool isNone() const { return !rep_; }
  int count() const { return rep_ ? int(rep_->slots.size()) : 0; }
  bool empty() const { return count() == 0; }
  explicit operator bool() const { return bool(rep_); }

  T& operator[](int index) const {
    if (index < 0 || index >= count()) throwIndex(index, count());
    return rep_->slots[size_t(index)].value;
  }
  T& first() const { return (*this)[0]; }
  T& last() const { return (*this)[count() - 1]; }
  // The element, or a default one when the index is out of range.
  T get(int index) const { return index >= 0 && index < count() ? (*this)[index] : T(); }

  T& add(T item) {
    own().push_back({std::move(item)});
    return rep_->slots.back().value;
  }
  void addAll(const List& more) {
    for (T item : more.copy()) add(std::move(item));
  }
  void insert(int index, T item) {
    if (index < 0 || index > count()) throwIndex(index, count());
    own().insert(rep_->slots.begin() + index, {std::move(item)});
  }
  void removeAt(int index) {
    if (index < 0 || index >= count()) throwIndex(index, count());
    rep_->slots.erase(rep_->slots.begin() + index);
  }
  // Removes the first equal element; false when there is none.
  bool remove(const T& item) {
    int i = indexOf(item);
    if (i >= 0) removeAt(i);
    return i >= 0;
  }
  template <class Test>
  void removeIf(Test test) {
    if (rep_) std::erase_if(rep_->slots, [&](const Slot& s) { return test(s.value); });
  }
  void clear() {
    if (rep_) rep_->slots.clear();
  }
  void resize(int count, T filler = T()) { own().resize(size_t(count), {std::move(filler)}); }

  int indexOf(const T& item) const {
    for (int i = 0; i < count(); ++i) {
      if (rep_->slots[size_t(i)].value == item) return i;
    }
    return -1;
  }
  bool has(const T& item) const { return indexOf(item) >= 0; }
  // The first element that passes the test, or a default one.
  template <class Test>
  T find(Test test) const {
    for (const T& item : *this) {
      if (test(item)) return item;
    }
    return T();
  }
  // Stable: equal elements keep their order.
  template <class Less>
  void sort(Less less) {
    if (!rep_) return;
    std::stable_sort(rep_->slots.begin(), rep_->slots.end(),
                     [&](const Slot& a, const Slot& b) { return less(a.value, b.value); });
  }
  void sort() {
    sort([](const T& a, const T& b) { return a < b; });
  }
  void reverse() {
    if (rep_) std::reverse(rep_->slots.begin(), rep_->slots.end());
  }
  // A new list with the same elements; none when this one is none.
  List copy() const {
    List out;
    if (rep_) {
      out.rep_ = New;
      out.rep_->slots = rep_->slots;
    }
    return out;
  }
  // True when both share their elements.
  bool same(const List& o) const { return rep_ == o.rep_; }

  // Keeps the elements alive and looks at the length anew before each step.
  class Walk {
   public:
    explicit Walk(Ptr<Rep> rep) : rep_(std::move(rep)) {}
    T& operator*() const { return rep_->slots[index_].value; }
    Walk& operator++() {
      ++index_;
      return *this;
    }
    bool operator==(std::nullptr_t) const { return !rep_ || index_ >= rep_->slots.size(); }

   private:
    Ptr<Rep> rep_;
    size_t index_ = 0;
  };
  Walk begin() const { return Walk(rep_); }
  std::nullptr_t end() const { return nullptr; }

 private:
  std::vector<Slot>& own() {
    if (!rep_) rep_ = New;
    return rep_->slots;
  }
  Ptr<Rep> rep_;
};

// The pieces between the separators; one piece when there is none.
List<Text> split(const Text& text, std::string_view separator);
// The texts of a list with `separator` between them.
Text join(const List<Text>& parts, std::string_view separator);
