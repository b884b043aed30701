/*
 * Keeps the weekly contests in database tables, and derives places and shares from them by query.
 * `openList` is the gate: the first call for a list in a week enters its residents through `enter`
 * and lets them fight, and later calls return at once. A fight gets a row in `contest_fights`
 * before it begins, and the row's id travels with the bout as its data. When the bout ends,
 * `bookContestFight` takes that id to store the result and to add to the win and loss counts that
 * `ranked` and `rankedSects` sort by.
 */
#include "server/community/contest_lists.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "community/rules/contest_rules.h"
#include "community/rules/total_rank.h"
#include "core/random.h"
#include "core/tools.h"
#include "server/abode/abode.h"
#include "server/battle/versus.h"
#include "server/community/debate.h"
#include "server/community/summit.h"
#include "server/persons/residents.h"
#include "server/sects/sects.h"

namespace server::contests {
namespace {

using contestRules::kDebate;
using contestRules::kSectWar;

// Ties a bout to its booking: `newContestBout` puts this word in the bout, and the feature below
// registers `bookContestFight` under the same one.
constexpr const char* kContestOutcome = "contest";
constexpr int kWeeksKept = 2;

// Reads by position, so the row must come from `SELECT *` or `RETURNING *` on `contest_entries`.
// The last column, `is_paid`, isn't carried over.
Entry entryOfRow(const Row& row) {
  return {.id = row.integer(0),
          .week = row.integer(1),
          .idx = row.integer(2),
          .account = row.integer(3),
          .wins = row.integer(4),
          .losses = row.integer(5),
          .power = row.integer(6),
          .daoAge = row.integer(7),
          .sect = row.integer(8),
          .post = row.text(9)};
}

std::vector<Entry> entriesOfRows(const std::vector<Row>& rows) {
  std::vector<Entry> entries;
  for (const Row& row : rows) entries.push_back(entryOfRow(row));
  return entries;
}

// Notes a fight that is about to begin. It counts for the right side only with `countsForBoth`.
versus::Bout newContestBout(const Entry& left, const Entry& right, bool countsForBoth) {
  // Week and list come from the left entry alone, so both entries must belong to the same list.
  // The row has no replay yet, which is what makes `runningFights` count it.
  const int fight = sqlNumber(
      "INSERT INTO contest_fights (week, list, left_entry, right_entry, counts_for_both) "
      "VALUES (?, ?, ?, ?, ?) RETURNING id",
      left.week, left.idx, left.id, right.id, countsForBoth);
  return {.left = left.account,
          .right = right.account,
          .type = MB_RecTypeE::BiWuPK,
          .outcome = kContestOutcome,
          .data = toText(fight),
          .keepsReplay = true,
          .isDebate = left.idx == kDebate};
}

void bookContestant(int entryId, bool isWon, int power) {
  // The flags are bound as 1 and 0: a win adds 1 to `wins` and 0 to `losses`, a loss the reverse.
  // The power is replaced, not summed. `value()` throws if the entry no longer exists.
  const Row entry = sqlRow(
                        "UPDATE contest_entries SET wins = wins + ?, losses = losses + ?, "
                        "power = ? WHERE id = ? RETURNING account, list",
                        isWon, !isWon, power, entryId)
                        .value();
  // A resident's counts are already written at this point; what follows is for players.
  if (Account(entry.integer(0)).isResident()) return;
  Seat seat(entry.integer(0));
  seat.report(entry.integer(1) == kDebate ? "论道" : "比武");
  // A sect war fight is reported twice, as "比武" above and as "宗门战" here.
  if (entry.integer(1) == kSectWar) seat.report("宗门战");
}

void bookContestFight(const versus::Result& result) {
  const std::optional<Row> fight = sqlRow(
      "UPDATE contest_fights SET left_power = ?, right_power = ?, is_left_win = ?, replay = ? "
      "WHERE id = ? RETURNING left_entry, right_entry, counts_for_both",
      result.leftPower, result.rightPower, result.isLeftWin, result.replay,
      G_Fun::String2Int(result.data));
  // No row comes back when the fight has been deleted meanwhile; then nothing is booked for either
  // side.
  if (!fight) return;
  bookContestant(fight->integer(0), result.isLeftWin, result.leftPower);
  // The right side's result is the left's turned round. Without the flag its entry stays as it
  // was, which keeps the residents' standings fixed while players fight them.
  if (fight->integer(2)) bookContestant(fight->integer(1), !result.isLeftWin, result.rightPower);
}

// For the sect war it also enters the sects that residents are in charge of.
std::vector<Account> residentContestants(int idx) {
  if (idx == kDebate) return debate::residentDebaters();
  std::vector<Account> field;
  if (idx == kSectWar) {
    for (const sects::Ranked& sect : sects::ranking()) {
      std::vector<sects::Member> members = sects::members(sect.id);
      // Players are dropped before the test for somebody in charge, so a sect led by players alone
      // isn't entered here and has to sign up through one of them.
      std::erase_if(members, [](const auto& one) { return !Account(one.account).isResident(); });
      if (std::ranges::none_of(members, &sects::Member::isInCharge)) continue;
      enterSect(sect.id);
      for (const sects::Member& member : members) field.emplace_back(member.account);
    }
  }
  for (const Ptr<ResidentField>& row : contestNumbers().residents) {
    if (row->idx != idx) continue;
    const std::vector<Account> all = residents(row->lowestRealm, row->highestRealm);
    const size_t count = std::min(size_t(row->count), all.size());
    // Picks at even distances: of 10 residents with a count of 4 it takes the indexes 0, 2, 5 and
    // 7. As `count` is at most `all.size()`, no index comes twice, and with a count of 0 the
    // division isn't reached.
    for (size_t i = 0; i < count; ++i) field.push_back(all[i * all.size() / count]);
  }
  return field;
}

// Pairs the field until everybody has had his fights. Taking those first who have most left, and
// whose camp has, leaves nobody over. In the sect war a sect is a camp; else everybody is his own.
void fightResidentsWeek(std::vector<Entry> field) {
  // Shuffles the field. Among equals `next` takes the one who stands first, so without this the
  // order of entering would settle the pairs.
  for (int i = int(field.size()) - 1; i > 0; --i) {
    std::swap(field[size_t(i)], field[size_t(chance::next(0, i + 1))]);
  }
  // Outside the sect war the camp is the negated entry id, which can't collide with a positive
  // sect id.
  const auto campOf = [](const Entry& one) { return one.sect != 0 ? one.sect : -one.id; };
  std::map<int, int> left, leftInCamp;
  std::map<std::pair<int, int>, int> meetings;
  // Gives each entry its full number of fights and adds the same number to its camp: with 10
  // fights, a sect of three starts at 30.
  for (const Entry& one : field) leftInCamp[campOf(one)] += left[one.id] = contestNumbers().fights;

  // Called with nullptr it finds the first fighter, called with him it finds his opponent from
  // another camp. It returns nullptr when nobody suitable has a fight left.
  const auto next = [&](const Entry* against) {
    const auto urgency = [&](const Entry& one) {
      const int met = against ? meetings[std::minmax(one.id, against->id)] : 0;
      // Compared from left to right: the camp's remaining fights, then his own, then how seldom
      // the two have met. With the first two equal, 0 meetings beat 1, because 0 is greater than
      // −1.
      return std::tuple(leftInCamp[campOf(one)], left[one.id], -met);
    };
    const Entry* best = nullptr;
    for (const Entry& one : field) {
      if (left[one.id] == 0 || (against && campOf(one) == campOf(*against))) continue;
      if (!best || urgency(one) > urgency(*best)) best = &one;
    }
    return best;
  };
  while (const Entry* first = next(nullptr)) {
    const Entry* second = next(first);
    // Whoever still has fights left has them against his own camp alone, so the week ends short. A
    // field of one has no fight.
    if (!second) return;
    ++meetings[std::minmax(first->id, second->id)];
    for (const Entry* one : {first, second}) {
      --left[one->id];
      --leftInCamp[campOf(*one)];
    }
    // A coin decides the sides, since the order of picking would put the more urgent one on the
    // left each time.
    if (chance::next(0, 2) == 0) std::swap(first, second);
    versus::decide(newContestBout(*first, *second, true));
  }
}

// An old list stays for as long as somebody has a reward to claim in it.
void forgetOldContests() {
  // In week 10 this is 8, so the fights of weeks 8 and 9 stay beside the present ones.
  const int oldest = thisWeek() - kWeeksKept;
  sql("DELETE FROM contest_fights WHERE week < ?", oldest);
  // A list goes or stays as a whole, because a place and its prize depend on the other entries
  // too. Residents are marked as paid on entering and so don't hold a list back.
  sql("DELETE FROM contest_entries WHERE week < ? AND (week, list) NOT IN "
      "(SELECT week, list FROM contest_entries WHERE NOT is_paid AND wins + losses > 0)",
      oldest);
}

const Feature kContestLists("contest lists", [] {
  schema("contests",
         {"CREATE TABLE contest_lists (week INTEGER, list INTEGER, PRIMARY KEY (week, list))",
          // `entryOfRow` reads the columns in this order.
          "CREATE TABLE contest_entries (id INTEGER PRIMARY KEY AUTOINCREMENT, week INTEGER, "
          "list INTEGER, account INTEGER, wins INTEGER DEFAULT 0, losses INTEGER DEFAULT 0, "
          "power INTEGER, dao_age INTEGER, sect INTEGER, post TEXT, is_paid INTEGER, "
          "UNIQUE (week, list, account))",
          "CREATE INDEX contest_entries_by_account ON contest_entries (account, week)",
          "CREATE TABLE contest_sects (id INTEGER PRIMARY KEY, week INTEGER, sect INTEGER, "
          "name TEXT, UNIQUE (week, sect))",
          // `replay` is NULL while the fight runs.
          "CREATE TABLE contest_fights (id INTEGER PRIMARY KEY AUTOINCREMENT, week INTEGER, "
          "list INTEGER, left_entry INTEGER, right_entry INTEGER, counts_for_both INTEGER, "
          "left_power INTEGER, right_power INTEGER, is_left_win INTEGER, replay INTEGER)",
          "CREATE INDEX contest_fights_by_list ON contest_fights (week, list)"});
  versus::onEnd(kContestOutcome, bookContestFight);
  // `contest_sects` has its own copy of the name, so a renaming must be carried over. It changes
  // the rows of past weeks too.
  hooks::afterSectRenamed.add([](int sect, const Text& name) {
    sql("UPDATE contest_sects SET name = ? WHERE sect = ?", name, sect);
  });
});

}  // namespace

int WarringSect::shareOf(const Entry& member) const {
  // The product is taken in 64 bits, as 1,000,000 stones times 3,000 wins would overflow an int.
  // The division rounds down: 3 of 7 wins in 1,000 stones give 428, so the shares may add up to
  // less than the whole.
  return wins == 0 ? 0 : int(int64_t(stones) * member.wins / wins);
}

bool isList(int idx) {
  // `openList` doesn't check its index, so one that comes from a client has to pass here first.
  return contestRules::isTier(idx) || idx == kDebate || idx == kSectWar ||
         TotalRank::GI().isTotoalIdx(idx);
}

void openList(int idx) {
  // The insert returns a row just when the list is new, which lets one caller a week go on to fill
  // it.
  if (!sqlRow("INSERT OR IGNORE INTO contest_lists VALUES (?, ?) RETURNING 1", thisWeek(), idx)) {
    return;
  }
  forgetOldContests();
  std::vector<Entry> field;
  // The whole field is entered before the first fight, as the pairing needs to know everybody's
  // camp.
  for (const Account& resident : residentContestants(idx)) field.push_back(enter(resident, idx));
  fightResidentsWeek(std::move(field));
}

std::vector<Entry> ranked(int week, int idx) {
  // More wins come first, then fewer losses, then the earlier entry: 7 to 2 stands before 7 to 3.
  // The id settles ties, so the places don't vary between two calls.
  return entriesOfRows(sql(
      "SELECT * FROM contest_entries WHERE week = ? AND list = ? ORDER BY wins DESC, losses, id",
      week, idx));
}

std::vector<WarringSect> rankedSects(int week) {
  std::vector<WarringSect> all;
  // The left join keeps a sect for which nobody has entered, and `total` gives it 0.0 where `sum`
  // would give NULL. That is why the sums are read as reals.
  for (const Row& row :
       sql("SELECT s.sect, s.name, total(e.wins) AS won, total(e.losses) AS lost, total(e.power) "
           "FROM contest_sects s LEFT JOIN contest_entries e "
           "ON e.week = s.week AND e.list = ? AND e.sect = s.sect "
           "WHERE s.week = ? GROUP BY s.id ORDER BY won DESC, lost, s.id",
           kSectWar, week)) {
    const int wins = toInt(row.real(2));
    // The rows arrive in order of place, so the number of sects collected so far is this one's
    // place counted from 0. A sect without a win earns nothing, wherever it stands.
    const int stones = wins > 0 ? contestNumbers().sectWarStones.get(int(all.size())) : 0;
    all.push_back(
        {row.integer(0), row.text(1), wins, toInt(row.real(3)), toInt(row.real(4)), stones});
  }
  return all;
}

std::vector<Entry> entriesOf(int account) {
  return entriesOfRows(
      sql("SELECT * FROM contest_entries WHERE account = ? AND week = ?", account, thisWeek()));
}

std::optional<Entry> entryById(int id) {
  const std::optional<Row> row = sqlRow("SELECT * FROM contest_entries WHERE id = ?", id);
  return row ? std::optional(entryOfRow(*row)) : std::nullopt;
}

Entry enter(const Account& account, int idx) {
  const int power = idx == kDebate ? versus::powerOf(debate::teamOf(account))
                                   : versus::standingOf(account.id()).power;
  // The sect is looked up for the war alone, where `value()` throws for an account without one.
  // Elsewhere the empty `Member` stands in, and `campOf` then treats the entry as its own camp.
  const sects::Member member =
      idx == kSectWar ? sects::membership(account).value() : sects::Member();
  // Doesn't look for an earlier entry: a second one for the same week, list and account breaks the
  // table's UNIQUE rule. The last value sets `is_paid` for residents, who have nothing to claim.
  return entryOfRow(
      sqlRow(
          "INSERT INTO contest_entries (week, list, account, power, dao_age, sect, post, is_paid) "
          "VALUES (?, ?, ?, ?, ?, ?, ?, ?) RETURNING *",
          thisWeek(), idx, account.id(), power, summit::listedAge(account, idx), member.sect,
          member.post, account.isResident())
          .value());
}

void enterSect(int sect) {
  // A repeated call changes nothing, so the sect keeps its row and id, which break ties in
  // `rankedSects`.
  sql("INSERT OR IGNORE INTO contest_sects (week, sect, name) VALUES (?, ?, ?)", thisWeek(), sect,
      sects::find(sect).value().name);
}

bool isSectEntered(int sect) {
  return sqlNumber("SELECT 1 FROM contest_sects WHERE week = ? AND sect = ?", thisWeek(), sect);
}

void startFight(const Entry& left, const Entry& right) {
  // One test on the right side settles two things: whether the result counts for him, and whether
  // he plays live. The left side is booked in either case, so a player who meets a resident must
  // stand there.
  const bool isPlayer = !Account(right.account).isResident();
  versus::Bout bout = newContestBout(left, right, isPlayer);
  bout.isRightLive = isPlayer;
  if (!bout.isDebate) {
    bout.prepare = [](const Account& owner, fights::Side& side) {
      Seat seat(owner.id());
      abode::addAura(seat, side);
    };
  }
  versus::start(bout);
}

int runningFights(int week, int idx) {
  // `bookContestFight` sets `replay` at the end, so NULL means still running. `claimRewards` waits
  // for this to reach 0.
  return sqlNumber(
      "SELECT count(*) FROM contest_fights WHERE week = ? AND list = ? AND replay IS NULL", week,
      idx);
}

}  // namespace server::contests
