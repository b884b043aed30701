// What the places yield. It accrues by the second, and is settled for a whole room at once, since a
// vein is shared by everybody in its holder's camp.
#include <algorithm>
#include <cmath>

#include "base/number.h"
#include "base/type_of.h"
#include "net/protocol/city_messages.h"
#include "server/other_world/strongholds.h"

namespace server::strongholds {

// What waits for a player's next request 600.
struct YieldDue : Record {
  // Fractions stay here between requests: settleYield adds to them, and takeDue removes only what
  // can be paid out.
  double copper = 0, stones = 0;
  Dic<Text, double> veinStones = New;  // kept for his ancestor already; only to be reported
  FIELDS(YieldDue, copper, stones, veinStones)
};

namespace {

constexpr double kCopperOfALiang = 1000;
// The cast keeps the fraction, which an integer division would cut off.
constexpr double kYearsOfADay = double(kDay) / kSecondsPerGameYear;

struct Estate {
  rooms::Member member;
  std::vector<Place> places;
  int weight = 0;  // his score of a day
};

std::vector<Estate> estatesOf(const rooms::Room& room) {
  std::vector<Estate> estates;
  for (const rooms::Member& member : rooms::members(room.id)) {
    Estate estate{member, placesHeldBy(member)};
    for (const Place& place : estate.places) {
      // Every held place adds to the weight, and a place that is no city counts as a village. The
      // weight is both the score of a day and the measure for shares in a vein.
      estate.weight += place.site().isCity() ? mapNumbers().cityScore : mapNumbers().villageScore;
    }
    // Members without places are left out, so each estate has a positive weight and shareVein
    // can't divide by zero.
    if (estate.weight > 0) estates.push_back(std::move(estate));
  }
  return estates;
}

// Residents' cities are dug out too, but nobody gets their stones.
void accrueEstate(const rooms::Room& room, const Estate& estate, double days) {
  int income = 0;
  double stones = 0;
  for (Place place : estate.places) {
    const CityRow& city = *place.site().city;
    income += strongholdRules::incomeOf(city.population, city.prosperity);
    // Digging can't go below the stock. With 1000 stones, realm 2, a daily share of 0.01 and 3
    // days, 60 would be dug, but a stock of 50 gives only 50.
    const double dug =
        std::min(place.stock, city.stones * room.realm * mapNumbers().shareDugADay * days);
    if (dug <= 0) continue;
    stones += dug;
    place.stock -= dug;
    store(place);
  }
  rooms::addScore(estate.member, estate.weight * days);
  Account holder(estate.member.account);
  // The score and the lowered stock above apply to residents too; only the payment is skipped.
  if (holder.isResident()) return;
  YieldDue& due = holder.accountRecord<YieldDue>();
  due.copper += strongholdRules::yearlyIncome(income) * kCopperOfALiang * kYearsOfADay * days;
  due.stones += stones;
}

void shareVein(const std::vector<Estate>& estates, const rooms::Member& holder, const Text& stone,
               double count) {
  const auto shares = [&](const Estate& one) {
    return one.member.account == holder.account ||
           strongholdRules::areAllied(one.member.camp, holder.camp);
  };
  // Residents of the camp count in the sum, although the loop below gives them nothing, so their
  // part of the stones is lost and not spread over the others.
  int weightOfCamp = 0;
  for (const Estate& one : estates) weightOfCamp += shares(one) ? one.weight : 0;
  for (const Estate& one : estates) {
    Account account(one.member.account);
    if (!shares(one) || account.isResident()) continue;
    // With 10 stones and allied weights of 30 and 10, the shares are 7.5 and 2.5.
    const double share = count * one.weight / weightOfCamp;
    rooms::keepStones(one.member, stone, share);
    account.accountRecord<YieldDue>().veinStones.need(stone) += share;
  }
}

// Takes the whole copper coins, or hundredths of a stone, out of what is due.
double takeDue(double& due, double partsOfOne) {
  // Keeps a value just under a whole step from losing that step: 0.29 * 100 comes out slightly
  // below 29 and would be floored to 28. As this can pay a trace more than is due, the rest is
  // held at 0 or above.
  constexpr double kRoundingError = 1e-6;
  const double paid = std::floor(due * partsOfOne + kRoundingError) / partsOfOne;
  due = std::max(0.0, due - paid);
  return paid;
}

// The client adds the stones itself, but only shows the copper.
WS_FreeSL_GetCityAddRC payYield(Call& c, const WS_FreeSL_GetCityAddC& ask) {
  // Brings the dues up to this second before they are paid out.
  settleYield(rooms::get(rooms::needMember(c).room));
  YieldDue& due = c.accountRecord<YieldDue>();
  WS_FreeSL_GetCityAddRC reply;
  reply.IsC = ask.IsC;
  reply.nowT = now();
  reply.addNum = toInt(takeDue(due.copper, 1));
  reply.addLS = takeDue(due.stones, 100);
  c.giveCopper(reply.addNum, Tell::Quiet);
  c.give("灵石", reply.addLS, {.tell = Tell::Silent});
  reply.addWH_LS = New;
  for (auto& stone : due.veinStones) {
    // Only the report is reduced here. shareVein has already handed these stones over through
    // keepStones, so giving them again would pay twice.
    if (const double count = takeDue(stone.value, 100); count > 0) {
      reply.addWH_LS.add(stone.key, count);
    }
  }
  return reply;
}

// His cities for "灵石", his mines for "铜钱".
std::vector<Place> stocksOf(const rooms::Member& member, const Text& kind) {
  if (kind != "灵石" && kind != "铜钱") refuse(kBadRequest);
  // The stock has to be current before it is listed or dug, and the places must be read after
  // settling, which rewrites their rows.
  settleYield(rooms::get(member.room));
  std::vector<Place> places = placesHeldBy(member);
  std::erase_if(places, [&](const Place& place) {
    return kind == "灵石" ? !place.site().isCity() : !place.site().mine;
  });
  return places;
}

WS_FreeSL_GetCityLS_RC listStocks(Call& c, const WS_FreeSL_GetCityLS_C& ask) {
  WS_FreeSL_GetCityLS_RC reply;
  reply.list = New;
  for (const Place& place : stocksOf(rooms::needMember(c), ask.type)) {
    const Ptr<WS_FreeSL_GetCityLS_RC_One> row = New;
    row->n = place.site().mine ? place.site().mine->name : place.site().city->name;
    row->pos = place.cell;
    row->lave = place.stock;
    reply.list.add(row);
  }
  return reply;
}

void digStocks(Call& c, const WS_FreeSL_GetWaJueLS_C& ask) {
  double dug = 0;
  for (Place& place : stocksOf(needMemberInGame(c), ask.type)) {
    // Whole units only: at a share of 0.1, a stock of 7.6 gives ceil(0.76) = 1, while a stock of
    // 0.4 gives floor(0.4) = 0. All matching places are dug by one request, for one action point
    // in total.
    const double share =
        std::min(std::floor(place.stock), std::ceil(place.stock * mapNumbers().shareOfADig));
    dug += share;
    place.stock -= share;
    store(place);
  }
  if (dug == 0)
    refuse(ask.type == "灵石" ? "你没有还挖得出灵石的城市。" : "你没有还炼得出铜钱的铜矿。");
  c.takeActionPoints(1);
  c.give(ask.type, dug);
}

// What is still due goes into his save, which an ascension takes along.
void closeAccount(const rooms::Room& room, const rooms::Member& member) {
  // The last stretch must be booked before the dues are emptied. Fractions too small to pay are
  // dropped, and the vein stones need no payment because they are already kept for the ancestor.
  settleYield(room);
  YieldDue& due = Account(member.account).accountRecord<YieldDue>();
  Seat descendant(member.account, rooms::kDescendant);
  descendant.giveCopper(takeDue(due.copper, 1), Tell::Silent);
  descendant.give("灵石", takeDue(due.stones, 100), {.tell = Tell::Silent});
  due.copper = due.stones = 0;
  due.veinStones.clear();
}

const Feature kStrongholdYield("stronghold yield", [] {
  schema("stronghold yield",
         {"CREATE TABLE room_yields (room INTEGER PRIMARY KEY, settled_until INTEGER NOT NULL)"});
  on(kFreeSL_GetCityAdd, payYield);
  on(kFreeSL_GetCityLS, listStocks);
  on(kFreeSL_GetWaJueLS, digStocks);
  hooks::afterRoomStarted.add([](const rooms::Room& room) {
    // The row that settleYield reads and moves forward; the first settlement counts from the start
    // of the room.
    sql("INSERT INTO room_yields VALUES (?, ?)", room.id, room.startTime);
  });
  hooks::settleRoom.add(settleYield);
  hooks::beforeRoomEnds.add(settleYield);
  hooks::beforeRoomLeft.add(closeAccount);
  hooks::beforeRoomDeleted.add(
      [](const rooms::Room& room) { sql("DELETE FROM room_yields WHERE room = ?", room.id); });
});

}  // namespace

void settleYield(const rooms::Room& room) {
  const int since = sqlNumber("SELECT settled_until FROM room_yields WHERE room = ?", room.id);
  // Nothing accrues after the room's end, however late the settlement comes. A second call within
  // the same second finds no time left and returns, so callers may settle freely.
  const int until = std::min(now(), room.endTime());
  if (until <= since) return;
  sql("UPDATE room_yields SET settled_until = ? WHERE room = ?", until, room.id);
  const double days = double(until - since) / kDay;
  // The whole span is credited to those who hold the places now. Any code that changes a holder or
  // a camp must therefore call settleYield first.
  const std::vector<Estate> estates = estatesOf(room);
  for (const Estate& estate : estates) {
    // accrueEstate works on copies of the places, so the stocks in estates are out of date
    // afterwards. The vein shares below use only weights, members and cells.
    accrueEstate(room, estate, days);
    for (const Place& place : estate.places) {
      if (const Ptr<VeinRow>& vein = place.site().vein) {
        shareVein(estates, estate.member, stoneOf(room, *vein), vein->stonesADay * days);
      }
    }
  }
}

}  // namespace server::strongholds
