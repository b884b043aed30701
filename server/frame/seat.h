#pragma once
#include "data/m_pdata.h"
#include "data/manage_save.h"
#include "server/frame/account.h"

class CharacterRegistry;

namespace server {

struct LoadedSave;

// Where a save stands in chapter 100. The cell is the last one that the client has named.
struct Position {
  int part = 0, x = 0, y = 0;
};

struct Giving {
  int level = 1;
  bool bound = false;
  Tell tell = Tell::Shown;
};

struct Taking {
  bool unboundOnly = false;  // else bound pieces go first
  Tell tell = Tell::Shown;
};

// One save of one player, online or not. The rules know one player at a time: while a seat lives,
// `player()`, `ManageSave`, `Session` and the calendar are its own, and at its end they return to
// the seat before it. The operations of a seat work on its own save at any time.
//
//   Seat seller(lot.seller);
//   seller.give("灵石", lot.price);
//
// A save is loaded once in a transaction, and written at the commit if it has changed. What a seat
// returns by reference is valid until then.
class Seat : public Account {
 public:
  // Refuses when there is no such save.
  explicit Seat(int account, SaveDataE kind = SaveDataE::YueKa_FS);
  ~Seat();
  Seat(const Seat&) = delete;
  Seat& operator=(const Seat&) = delete;

  SaveDataE kind() const;
  SaveData& save();
  M_PData& player();
  // The save as the client downloads it, with today's date.
  Text saveText();

  const Position& position();
  void moveTo(const Position& position);
  // The persons and the expanded nodes of his part, read at first use.
  CharacterRegistry& map();

  // A feature's record beside this save; it works like `accountRecord`.
  template <class R>
  R& record() {
    return static_cast<R&>(record(R::typeInfo()));
  }
  // A limit that counts for this save alone.
  Limit dailyOfSave(const Text& name);

  // Giving and taking books the change and pushes it. A count of 0 does nothing; a negative one or
  // one that is no number refuses. Taking refuses, with a tip, when he has too little.

  // `name` is an item of the catalogue, or "铜钱", "仙玉" or "行动力".
  double count(const Text& name);
  void give(const Text& name, double count, const Giving& how = {});
  void take(const Text& name, double count, const Taking& how = {});
  // The two columns of a reward or a cost in a table.
  template <class N>
  void give(const List<Text>& names, const List<N>& counts, const Giving& how = {}) {
    for (int i = 0; i < names.count(); ++i) give(names[i], double(counts[i]), how);
  }
  template <class N>
  void take(const List<Text>& names, const List<N>& counts, const Taking& how = {}) {
    for (int i = 0; i < names.count(); ++i) take(names[i], double(counts[i]), how);
  }
  // A crafted piece; `take` finds it by its `gi_id`.
  void givePiece(const Ptr<GoodsInfoData>& piece, const Giving& how = {});

  void giveCopper(double count, Tell tell = Tell::Shown);
  void takeCopper(double count, Tell tell = Tell::Shown);
  void giveActionPoints(int count, Tell tell = Tell::Shown);
  void takeActionPoints(double count, Tell tell = Tell::Shown);
  // Gives experience up to the player's cap, and returns how much that was.
  double giveExperience(JJEnum track, double amount, Tell tell = Tell::Shown);
  void takeExperience(JJEnum track, double amount, Tell tell = Tell::Shown);

  // Reports a deed to tasks and scores: see `hooks::onDeed`.
  void report(const Text& deed, double count = 1, const Text& subject = {});

  // Pushes a change of this save after the commit, if the client has the save. While the client
  // keeps it aside for a trial, the push waits.
  template <class Body>
  void push(const Push<Body>& push, const Body& body) {
    this->push(push.id, body);
  }
  void push(WS_Enum id, const Record& body);

 protected:
  // A seat whose save, if any, is loaded at first use.
  struct Later {};
  Seat(Later, int account, std::optional<SaveDataE> kind);
  void switchTo(SaveDataE kind);

 private:
  LoadedSave& loaded();
  Record& record(const RecordType& type);

  std::optional<SaveDataE> kind_;
  LoadedSave* before_;
};

}  // namespace server
