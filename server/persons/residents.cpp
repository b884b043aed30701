#include "server/persons/residents.h"

#include "data/manage_wu_gong.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/accounts/entry.h"
#include "server/frame/start_up.h"
#include "server/frame/transaction.h"

namespace server {
namespace {

// The stage whose cap has the key 0; later ones count on from it.
constexpr int kStageOfFirstCap = 18;

struct Furnishing {
  const char* step;
  std::function<void(Seat&, const Resident&)> furnish;
};

std::vector<Furnishing>& furnishings() {
  static std::vector<Furnishing> all;
  return all;
}

const List<Ptr<Resident>>& residentRows() { return numbers<ResidentTable>("residents").rows; }

// Somewhere inside the stage, so that no two residents are quite alike. Both tracks have the same
// bounds. The first stage starts at nothing, so that a new player finds an equal.
double experienceInStage(int stage, int aptitude) {
  const Ptr<JingJieOneData> bounds = XiuLianJingJie::GI()->getSubJJ4Idx(stage);
  return bounds->from + (bounds->to - bounds->from) / 12 * ((stage > 1) + aptitude % 10);
}

void setExperience(M_PData& person, const Resident& row) {
  person.m_uXiuZhenExp = experienceInStage(row.stage, row.aptitude);
  person.m_uBodyExp = experienceInStage(row.bodyStage, row.aptitude);
}

Ptr<SaveData> residentSave(const Resident& row) {
  const Ptr<SaveData> save = newAncestor(row.nick());
  M_PData& person = *save->m_oPlayer;
  person.isFeMale = row.isFemale;
  person.m_uB_ZhiZi = person.m_uX_ZhiZi = row.aptitude;
  setExperience(person, row);
  person.m_uJJ_Idx = std::max(0, std::max(row.stage, row.bodyStage) - kStageOfFirstCap);
  for (const Text& name : row.arts) {
    const Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(name);
    if (!art) throw GameError("the resident " + row.name.str() + " knows no art " + name.str());
    person.learnNewWG(!art->IsNG(), name, {.lv = row.artLevel, .isAddBag = true});
  }
  person.addGoods4Bag("灵石", row.aptitude * row.realm() * row.realm());
  return save;
}

void moveIn(const Resident& row) {
  std::optional<Account> account = Account::named(row.nick());
  if (!account) {
    account = Account::createResident(row.nick());
    account->createSave(SaveDataE::YueKa_FS, *residentSave(row), kUpperWorld);
  }
  for (const Furnishing& one : furnishings()) {
    const bool isNew =
        sqlRow("INSERT OR IGNORE INTO resident_steps (account, step) VALUES (?, ?) RETURNING 1",
               account->id(), one.step)
            .has_value();
    if (!isNew) continue;
    Seat seat(account->id());
    one.furnish(seat, row);
  }
}

// A transaction keeps every save that it has loaded, so each resident gets his own transaction.
void moveResidentsIn() {
  for (const Ptr<Resident>& row : residentRows()) transact([&] { moveIn(*row); });
}

const Feature kResidents("residents", [] {
  schema("residents", {"CREATE TABLE resident_steps (account INTEGER NOT NULL, step TEXT NOT NULL, "
                       "PRIMARY KEY (account, step)) WITHOUT ROWID"});
  // In an older world they have grown as players do.
  furnishResidents("experience",
                   [](Seat& seat, const Resident& row) { setExperience(seat.player(), row); });
  beforeStart.add(moveResidentsIn);
  hooks::atStart.add([] { hooks::afterResidents(); });
});

}  // namespace

std::vector<Account> residents(int lowestRealm, int highestRealm) {
  std::vector<Account> found;
  for (const Ptr<Resident>& row : residentRows()) {
    if (row->realm() < lowestRealm || row->realm() > highestRealm) continue;
    if (const std::optional<Account> account = Account::named(row->nick()))
      found.push_back(*account);
  }
  return found;
}

const Resident* residentRow(const Account& account) {
  if (!account.isResident()) return nullptr;
  const Text nick = account.nick();
  for (const Ptr<Resident>& row : residentRows()) {
    if (row->nick() == nick) return row.get();
  }
  return nullptr;
}

void furnishResidents(const char* step, std::function<void(Seat&, const Resident&)> furnish) {
  furnishings().push_back({step, std::move(furnish)});
}

}  // namespace server
