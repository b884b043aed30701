/*
 * Runs one unit of work at a time against the database and the global state of the rules. The
 * constructor begins an SQL transaction; seating a save then puts its persons, date, map and data
 * into the globals that the rules work on, while records are kept by owner and name. `commit`
 * finds changes by comparing JSON with what was loaded, and `deliver` sends the queued pushes
 * afterwards. The destructor turns the globals back to nobody and rolls back what wasn't
 * committed. `transact` goes through these steps in their order.
 */
#include "server/frame/transaction.h"

#include "base/log.h"
#include "core/json.h"
#include "core/lifetimes.h"
#include "core/online_parts.h"
#include "core/session.h"
#include "core/time_manage.h"
#include "data/manage_explains.h"
#include "interact/rules/character_registry.h"
#include "net/protocol/base_records.h"
#include "net/protocol/frames.h"
#include "server/frame/connection.h"

namespace server {
namespace {

Transaction* runningTransaction = nullptr;

// The rules with nobody seated.
struct IdleRules {
  ManagePerson persons;
  CharacterRegistry sharedPersons;  // stands in for a map that nobody has asked for
};
// Not deleted at exit, so `CharacterRegistry::current` can still point into it while other statics
// are destroyed.
IdleRules& idleRules() {
  static auto* rules = new IdleRules;
  return *rules;
}

// Shows a loaded save to a hook.
struct SeatOfSave : Seat {
  explicit SeatOfSave(const LoadedSave& save) : Seat(Later{}, save.account, save.kind) {}
};

// An ancestor who has come through the other port is on the ranking server.
int partShown(const LoadedSave& save) {
  const Connection* session = sessionOf(save.account);
  const bool isRanking = session && session->port == Port::Other &&
                         session->state.save == SaveDataE::YueKa_FS &&
                         save.kind == SaveDataE::YueKa_FS;
  // Only the part that is shown differs; `save.position`, which `writeSave` stores, stays as it
  // is.
  return isRanking ? onlinePart::kRanking : save.position.part;
}

// Every variable of the rules that ends with a game ends here, too, so that nothing of the player
// before is left; then those that belong to the save are set.
void installRules(const LoadedSave* save) {
  endLife(Life::Game);
  *ManagePerson::GI() = save ? save->persons : idleRules().persons;
  CharacterRegistry* map = save ? save->map.get() : nullptr;
  // A save has no map until one is asked for, and the shared registry keeps this pointer from
  // being null meanwhile.
  CharacterRegistry::current = map ? map : &idleRules().sharedPersons;
  ManageCharacterAction::m_oManageCharacterAction = map ? map->m_oMCA : nullptr;
  ExplorePosDataManage::m_sExplorePosDataManage = map ? save->positions : nullptr;
  const Ptr<TimeData> date = save ? save->date : worldDate();
  TimeManage::GI().SetTime(date->GetY(), date->GetM(), date->GetD());
  if (!save) return;
  ManageSave::GI()->SD = save->data;
  ManageSave::GI()->dicPD4ShiLi = save->factionOfPerson;
  Session::m_uChapterPart = partShown(*save);
  Session::m_sID = toText(save->account);
  Session::m_sNickName = Account(save->account).nick();
  Session::m_oF_BaseC = save->base;
}

explainsDataList& catalogue() { return *ME::ManageExplains::GI()->oExplainsDataList; }

// The rules enter a player's crafted pieces at the end of the catalogue.
void forgetEntriesAfter(Dic<Text, Ptr<explainsData>>& entries, int count) {
  // Relies on the keys coming in the order of insertion. With 120 entries before and 123 now, the
  // keys at 120, 121 and 122 go.
  if (entries.count() <= count) return;
  const List<Text> keys = entries.keys();
  for (int i = count; i < keys.count(); ++i) entries.remove(keys[i]);
}

}  // namespace

// Game days count from 1: at the start of the world the quotient is 0 and the date is that of day
// 1; two full game days later it is day 3.
Ptr<TimeData> worldDate() {
  return TimeData::NumToTD((now() - worldStart()) / kSecondsPerGameDay + 1);
}

void Transaction::rememberIdleRules() {
  idleRules().persons = *ManagePerson::GI();
  CharacterRegistry::current = &idleRules().sharedPersons;
}

Transaction::Transaction()
    : changedRowsBefore_(changedRowCount()),
      catalogueNamesBefore_(catalogue().name_data.count()),
      catalogueIdsBefore_(catalogue().data.count()) {
  // A throw here skips the destructor, so the transaction that is already running keeps its
  // globals and isn't rolled back. For the same reason the pointer is set only after BEGIN has
  // succeeded.
  if (runningTransaction) throw GameError("a transaction is running already");
  sql("BEGIN");
  runningTransaction = this;
}

Transaction::~Transaction() {
  runningTransaction = nullptr;
  // Must happen while `saves_` still exists, because the globals may point to the map of a seated
  // save. The members are destroyed only after this body.
  installRules(nullptr);
  forgetEntriesAfter(catalogue().name_data, catalogueNamesBefore_);
  forgetEntriesAfter(catalogue().data, catalogueIdsBefore_);
  try {
    if (!isCommitted_) sql("ROLLBACK");
  } catch (...) {
    logCaught("rollback");  // SQLite has rolled back by itself, as on a full disk
  }
}

Transaction& Transaction::current() {
  if (!runningTransaction) throw GameError("no transaction is running");
  return *runningTransaction;
}

LoadedSave* Transaction::findSave(int account, SaveDataE kind) {
  for (LoadedSave& save : saves_) {
    // A save that is still being read counts as deleted, so a rule that asks for it meanwhile gets
    // null.
    if (save.account == account && save.kind == kind && !save.isDeleted) return &save;
  }
  return nullptr;
}

// Doesn't look for a copy in memory, so call `findSave` first: two copies of one save would both
// be written by `commit`.
LoadedSave& Transaction::loadSave(int account, SaveDataE kind) {
  const std::optional<Row> row =
      sqlRow("SELECT json, part, x, y FROM saves WHERE account = ? AND kind = ?", account, kind);
  if (!row) refuse("没有找到存档。");
  const Ptr<F_BaseC> base = Account(account).base();
  // The save seated before must take its state back now, since `installRules` below overwrites the
  // globals without storing them.
  seat(nullptr);

  // A deque keeps its elements in place when it grows at the end, so `seated_` and the references
  // handed out earlier stay good.
  LoadedSave& save = saves_.emplace_back();
  save.account = account;
  save.kind = kind;
  save.storedJson = row->text(0);
  save.position = {row->integer(1), row->integer(2), row->integer(3)};
  save.persons.m_oStandardPD = idleRules().persons.m_oStandardPD;
  save.factionOfPerson = New;
  save.date = worldDate();
  save.base = base;
  save.isDeleted = true;  // until it has been read: a damaged save is never written

  // The same steps as in the client.
  installRules(&save);
  ManagePerson::GI()->LoadDataByString(save.storedJson, "", false);
  if (!ManageSave::GI()->SD->m_oPlayer) {
    throw GameError("the save of account " + std::to_string(account) + " can't be read");
  }
  ManageSave::GI()->init();
  // Loading has worked on the globals. Their state is taken into the save before `seat` installs
  // it from these fields again; otherwise it would be lost.
  save.data = ManageSave::GI()->SD;
  save.persons = *ManagePerson::GI();
  save.isDeleted = false;

  seat(&save);
  if (settlesSaves) {
    SeatOfSave owner(save);
    hooks::afterSaveLoaded(owner);
  }
  return save;
}

void Transaction::seat(LoadedSave* save) {
  if (save == seated_) return;
  if (seated_) {
    // While a save is seated, its persons and date change in the globals and the copies here are
    // out of date. They are brought back only when another save, or nobody, takes the seat.
    seated_->persons = *ManagePerson::GI();
    seated_->date = make<TimeData>(*TimeManage::GI().getTimeD());
  }
  seated_ = save;
  installRules(save);
  // A deleted save still gets its globals, but no listener hears of it.
  if (!save || save->isDeleted) return;
  SeatOfSave owner(*save);
  hooks::whenSeated(owner);
}

Record& Transaction::record(const RecordOwner& owner, const RecordType& type) {
  // The entry is made before the read. If the read throws, it stays without a record, and the next
  // call tries again.
  LoadedRecord& loaded = records_[{owner.account, owner.slot(), type.name}];
  if (loaded.record) return *loaded.record;
  if (const auto row =
          sqlRow("SELECT json FROM records WHERE account = ? AND slot = ? AND name = ?",
                 owner.account, owner.slot(), type.name)) {
    loaded.storedJson = row->text(0);
    loaded.record = G_Fun::readRecord(loaded.storedJson, type, type.name);
  } else {
    // The JSON of the fresh record counts as stored, so one that is only looked at and never
    // changed adds no row.
    loaded.record = type.create();
    loaded.storedJson = G_Fun::getObToJosn(loaded.record);
  }
  return *loaded.record;
}

void Transaction::forgetRecords(const RecordOwner& owner) {
  sql("DELETE FROM records WHERE account = ? AND slot = ?", owner.account, owner.slot());
  // Without this, `commit` would write changed records back after their rows were deleted.
  std::erase_if(records_, [&](const auto& entry) {
    return std::get<0>(entry.first) == owner.account && std::get<1>(entry.first) == owner.slot();
  });
}

void Transaction::writeSave(LoadedSave& save) {
  if (save.isDeleted) return;
  const Text json = G_Fun::getObToJosn(save.data);
  if (json == save.storedJson && !save.hasMoved) return;
  sql("UPDATE saves SET json = ?, part = ?, x = ?, y = ? WHERE account = ? AND kind = ?", json,
      save.position.part, save.position.x, save.position.y, save.account, save.kind);
  // The listeners run after the UPDATE, so what they change in this save's data isn't stored by
  // it. Their changes to records are, because `commit` writes those after the saves.
  seat(&save);
  SeatOfSave owner(save);
  hooks::afterSaveWritten(owner);
}

void Transaction::commit() {
  // By index: a listener may load further saves.
  for (size_t i = 0; i < saves_.size(); ++i) writeSave(saves_[i]);
  // Follows the saves, whose listeners may still load or change records.
  for (const auto& [key, loaded] : records_) {
    const Text json = G_Fun::getObToJosn(loaded.record);
    if (!loaded.record || json == loaded.storedJson) continue;
    const auto& [account, slot, name] = key;
    sql("REPLACE INTO records VALUES (?, ?, ?, ?)", account, slot, Text(name), json);
  }
  // Work that has only read leaves the clock alone and writes nothing. Otherwise the clock goes
  // into the same commit as the changes, and `openWorld` continues from it.
  if (changedRowCount() != changedRowsBefore_) sql("UPDATE world SET clock = ?", exactNow());
  sql("COMMIT");
  // Set before the actions run: if one throws, the destructor must not roll back a transaction
  // that has ended.
  isCommitted_ = true;
  // This object is still the running transaction, so an action can't call `transact`, and what it
  // changes in loaded saves or records is no longer written.
  for (const auto& action : afterCommit_) action();
}

void Transaction::push(int account, WS_Enum id, const Record& body, bool isHeld) {
  // The body is made into an envelope at once, so later changes to it don't reach the client.
  outbox_.push_back({account, frames::envelope(id, 0, frames::body(body)), isHeld});
}

// Each account gets its envelopes in one send, in the order of the pushes. With two pushes for
// account 7 and one for 9, `deliver(7)` sends one to 9 and returns the two. The outbox isn't
// emptied, so call it once.
List<Text> Transaction::deliver(int except) {
  std::map<int, List<Text>> byAccount;
  for (const Outgoing& push : outbox_) {
    Connection* session = sessionOf(push.account);
    // Pushes to an account without a session are dropped.
    if (!session) continue;
    if (push.isHeld) session->state.heldPushes.push_back(push.envelope);
    else byAccount[push.account].add(push.envelope);
  }
  for (const auto& [account, envelopes] : byAccount) {
    Connection* session = sessionOf(account);
    // The session is looked up again, so one that has ended since the grouping is skipped.
    if (session && account != except) session->send(envelopes);
  }
  return byAccount[except];
}

// When `work` or the commit throws, nothing is sent and the destructor cleans up. It can't be
// nested: the inner constructor throws.
void transact(const std::function<void()>& work) {
  Transaction transaction;
  work();
  transaction.commit();
  transaction.deliver();
}

}  // namespace server
