#pragma once
#include <span>

#include "interact/character_win.h"
#include "interact/rules/word_key.h"

struct FuBenOne_D;

// What the words of a node's `rewardName` make happen. Each family of words has one ordered table
// in this folder; every row that matches a word runs. The content check asks the same tables.
//
// To add a word, add its row:
//
//   {"free_灵池", [](Press&) { ShowLingChiWin(nullptr, true); }},
//   {"fs_买功法", [](Press&) { ShowMarket("三界商人", MarketTypeE::LingShi); }, Word::Close},
//
// What a word books in the save stands in interact/rules/node_rewards.cpp, for the server too. A
// word that costs something by itself needs a row in `kPriceRows` (interact/rules/node_costs.cpp),
// or its button shows no price.

// One word of the node that a button has reached.
struct Press {
  // Valid while the word runs; a callback keeps `Ref(press.win)`. Null only for the dungeon words
  // that follow a fight or a reply.
  CharacterWin* win = nullptr;
  Text word;
  float num = -1;             // the word's amount; −1 when the node has none
  int idx = 0;                // the button
  Ptr<MC_ActionOne_D> node;   // the node reached
  Ptr<CharacterOne_D> about;  // whom or what the popup shows
  Ptr<FuBenOne_D> dungeon;    // the one attached to the popup, or none

  const Text& person() const { return win->getCharacterName(); }
  // What the player has typed into the popup.
  const Text& input() const { return win->getInputS(); }
  // The popup's attached record; none when it is of another type.
  template <class T>
  Ptr<T> attached() const {
    const Any& data = win->getPostD();
    return data.is<Ptr<T>>() ? data.get<Ptr<T>>() : nullptr;
  }
};

// A row of a word table.
struct Word {
  // What becomes of the popup after the word has run.
  enum After { Stay, Close, CloseAll };

  WordKey key;
  void (*run)(Press&);
  After after = Stay;
};
using Words = std::span<const Word>;

// The tables, in the order in which a word meets them.
extern const Words kWords4Local;      // the story's words, and those that all chapters share
extern const Words kWords4ThirdPart;  // chapter 3
extern const Words kWords4Free;       // household, shops and crafts of the online maps
extern const Words kWords4Friend;     // master and disciple
extern const Words kWords4FS;         // services of the upper world
extern const Words kWords4FS_HJ;      // the online illusion realm
extern const Words kWords4ZM;         // sects
extern const Words kWords4LD;         // the debate contest
extern const Words kWords4QY;         // adventures
extern const Words kWords4XG;         // personalities
extern const Words kWords4FB;         // trials and personal dungeons
std::span<const Words> allWordTables();

// Runs the rows of one table that match the word.
void runWords(Words table, Press& press);

// Whether any table knows the word, or it names an item.
bool isKnownWord(const Text& word);
// Whether the word has its effect without a popup too: after a fight, or on a reply.
bool isOutcomeWord(const Text& word);
