#pragma once
#include <deque>
#include <functional>
#include <map>
#include <memory>

#include "persons/rules/manage_person.h"
#include "server/frame/seat.h"

struct TimeData;
#include "world/rules/explore_pos.h"

namespace server {

// A save in memory, with the state of the rules that belongs to it.
struct LoadedSave {
  int account = 0;
  SaveDataE kind{};
  Position position;
  Text storedJson;
  bool hasMoved = false, isDeleted = false;

  Ptr<SaveData> data;
  ManagePerson persons;
  Dic<Text, Text> factionOfPerson;
  Ptr<TimeData> date;
  Ptr<F_BaseC> base;
  std::shared_ptr<CharacterRegistry> map;
  Ptr<ExplorePosDataManage> positions;                         // who stands where on `map`
  std::vector<std::shared_ptr<CharacterRegistry>> formerMaps;  // a handler may still refer to them
};

// Whose a feature's record is: a save's, an account's (no kind) or the world's (account 0).
struct RecordOwner {
  int account = 0;
  std::optional<SaveDataE> kind;
  int slot() const { return kind ? int(*kind) : -1; }
};

// One unit of work: a request, a job, a login. It holds what has been loaded and what is to be
// sent, and forgets both at its end. Without `commit` it rolls back. Only one exists at a time.
class Transaction {
 public:
  Transaction();
  ~Transaction();
  static Transaction& current();
  // Remembers the rules as they are with nobody seated. Call it once, after the tables are read.
  static void rememberIdleRules();

  // Writes the saves and records that have changed, and commits.
  void commit();
  // Sends the pushes; call it after `commit`. Those of `except` are returned instead.
  List<Text> deliver(int except = 0);

  // A save that this transaction has loaded, or null.
  LoadedSave* findSave(int account, SaveDataE kind);
  // Loads a save and leaves it seated; refuses when there is none.
  LoadedSave& loadSave(int account, SaveDataE kind);
  // Turns the globals of the rules to a save, or to nobody.
  void seat(LoadedSave* save);
  LoadedSave* seated() const { return seated_; }

  Record& record(const RecordOwner& owner, const RecordType& type);
  void forgetRecords(const RecordOwner& owner);

  // With `isHeld`, it waits in the session until the client returns from a trial's save.
  void push(int account, WS_Enum id, const Record& body, bool isHeld = false);
  void afterCommit(std::function<void()> action) { afterCommit_.push_back(std::move(action)); }

  // Off for a look at a save as it is stored: `hooks::afterSaveLoaded` doesn't run.
  bool settlesSaves = true;

 private:
  struct LoadedRecord {
    Ptr<Record> record;
    Text storedJson;
  };
  struct Outgoing {
    int account;
    Text envelope;
    bool isHeld;
  };
  void writeSave(LoadedSave& save);

  std::deque<LoadedSave> saves_;
  LoadedSave* seated_ = nullptr;
  std::map<std::tuple<int, int, std::string>, LoadedRecord> records_;  // account, slot, name
  std::vector<Outgoing> outbox_;
  std::vector<std::function<void()>> afterCommit_;
  int changedRowsBefore_, catalogueNamesBefore_, catalogueIdsBefore_;
  bool isCommitted_ = false;
};

// Runs `work` as one transaction and sends its pushes. What it throws is passed on.
void transact(const std::function<void()>& work);

// The date of the online calendar.
Ptr<TimeData> worldDate();

}  // namespace server
