#pragma once
#include "base/text.h"

// Which words of a node's `rewardName` a row of a word table answers to. A plain text is that very
// word; a function decides by itself.
class WordKey {
 public:
  enum Match { Exact, Contains, Begins };

  constexpr WordKey(const char* text, Match match = Exact) : text_(text), match_(match) {}
  constexpr WordKey(bool (*test)(const Text& word)) : test_(test) {}

  bool matches(const Text& word) const {
    if (!word) return false;
    if (test_) return test_(word);
    if (match_ == Exact) return word == text_;
    return match_ == Contains ? word.has(text_) : word.indexOf(text_) == 0;
  }

 private:
  const char* text_ = nullptr;
  Match match_ = Exact;
  bool (*test_)(const Text&) = nullptr;
};

constexpr WordKey containing(const char* text) { return {text, WordKey::Contains}; }
constexpr WordKey beginning(const char* text) { return {text, WordKey::Begins}; }

// Whether a table has a row for the word.
template <class Table>
bool hasRowFor(const Table& table, const Text& word) {
  for (const auto& row : table) {
    if (row.key.matches(word)) return true;
  }
  return false;
}
