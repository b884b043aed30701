/*
 * Keeps the state of each room's map, one database row per cell, and joins it with the fixed sites
 * read from the number tables. A room's start lays out the rows, a joining member founds his seat
 * on one, and fights, departures and the end of the room change them. Changes of holder go through
 * handOver, which stores the row, calls back the former holder's posted members and tells the
 * players of the room. Yield is credited to whoever holds a place when it is settled, so
 * settleYield has to run before a holder changes.
 */
#include "server/other_world/strongholds.h"

#include "core/cell_key.h"
#include "core/json.h"
#include "core/online_parts.h"
#include "data/manage_explains.h"
#include "net/protocol/city_messages.h"
#include "net/protocol/entry_messages.h"
#include "world/rules/explore_city.h"
#include "world/rules/special_res.h"

namespace server::strongholds {
namespace {

Text cellOf(const List<int>& pos) { return CellKey::getPosS(pos[0], pos[1]); }

std::map<Text, Site> readSites() {
  const MapNumbers& table = mapNumbers();
  std::map<Text, Site> all;
  // The map is a square around the origin: a radius of 1 gives x and y from -1 to 1, so 9 cells.
  // Each starts as a village, and the tables below then mark single cells. They use at(), which
  // throws if a table names a cell outside the square.
  for (int x = -table.radius; x <= table.radius; ++x) {
    for (int y = -table.radius; y <= table.radius; ++y) {
      all[CellKey::getPosS(x, y)] = {.x = x, .y = y, .city = table.village};
    }
  }
  for (const Ptr<CityRow>& city : table.cities) all.at(cellOf(city->pos)).city = city;
  for (const Ptr<VeinRow>& vein : table.veins) all.at(cellOf(vein->pos)).vein = vein;
  for (const Ptr<MineRow>& mine : table.mines) all.at(cellOf(mine->pos)).mine = mine;
  for (const List<int>& pos : table.righteousSeats) all.at(cellOf(pos)).isSeat = true;
  for (const List<int>& pos : table.evilSeats) all.at(cellOf(pos)).isSeat = true;
  return all;
}

// Reads by position from SELECT *, so the order must match the columns of CREATE TABLE below, as
// must the values in store.
Place placeOfRow(const Row& row) {
  return {.room = row.integer(0),
          .cell = row.text(1),
          .holder = row.integer(2),
          .stock = row.real(3),
          .founder = row.integer(4),
          .truceStart = row.integer(5),
          .hasFallen = row.integer(6) != 0,
          .isEnded = row.integer(7) != 0};
}

Text ownerText(int account) { return Account(account).nick() + "_" + toText(account); }

Ptr<ShiLiEndInfo> founderInfo(const Place& place) {
  // A place without a founder was never a family seat. An ended seat still has its founder and is
  // sent with isEnd set.
  if (place.founder == 0) return nullptr;
  const Ptr<ShiLiEndInfo> info = New;
  info->sl_id = place.founder;
  info->n = Account(place.founder).nick();
  info->m_uLastT = place.truceStart;
  info->isEnd = place.isEnded;
  return info;
}

// Rooms that follow each other have different elements.
Text elementOf(const rooms::Room& room, const VeinRow& vein) {
  const List<Text>& elements = mapNumbers().elements;
  // With 5 elements, a vein of element 4 gets index (7 + 4) % 5 = 1 in room 7 and 2 in room 8.
  return elements[(room.id + vein.element) % elements.count()];
}

void layOutMap(const rooms::Room& room) {
  for (const auto& [cell, site] : sites()) {
    // The one stock column holds copper for a mine and stones for any other place. Only the stones
    // grow with the room's realm.
    const int stock = site.mine ? site.mine->copper : site.city->stones * room.realm;
    sql("INSERT INTO strongholds (room, cell, stock) VALUES (?, ?, ?)", room.id, cell, stock);
  }
}

// Those on the camp's own side of the map come first.
void addFreeSeats(const rooms::Room& room, int camp, List<Text>& seats) {
  const MapNumbers& table = mapNumbers();
  const bool isRighteous = camp == rooms::kRighteous;
  for (const List<List<int>>& side : {isRighteous ? table.righteousSeats : table.evilSeats,
                                      isRighteous ? table.evilSeats : table.righteousSeats}) {
    for (const List<int>& pos : side) {
      const Place place = placeAt(room.id, cellOf(pos));
      // Both tests are needed: a living seat may have no holder, and a seat whose game has ended
      // may still be held by its conqueror. Once it is ended and free, a newcomer can have it.
      if (place.holder == 0 && !place.isLivingSeat()) seats.add(place.cell);
    }
  }
}

void foundSeat(const rooms::Room& room, const rooms::Member& member) {
  // Must come before handOver, or the newcomer would be credited with the time before he came.
  settleYield(room);
  Place seat = placeAt(room.id, member.seat);
  seat.founder = member.account;
  // The truce protects the new seat from everybody but its founder. The fallen and ended marks are
  // cleared because an earlier founder may have left them on this cell.
  seat.truceStart = now();
  seat.hasFallen = seat.isEnded = false;
  handOver(seat, member.account);
  rooms::tellCamp(member, format("【{0}】在{1}立了家族据点，是自己人。",
                                 Account(member.account).nick(), seat.site().city->name));
}

// A client learns that its game is over from the end of its own seat.
void endSeats(const rooms::Room& room) {
  for (auto& [cell, place] : placesOf(room.id)) {
    if (!place.isLivingSeat()) continue;
    place.isEnded = true;
    // The holder stays the same, so nobody is recalled; the call stores the end and pushes it to
    // the players.
    handOver(place, place.holder);
  }
}

Ptr<ExploreCityPosD_One> cityOf(const Place& place) {
  const Site& site = place.site();
  const Ptr<ExploreCityPosD_One> city = New;
  city->name = site.city->name;
  city->pos = {site.x, site.y};
  city->C_Part = onlinePart::kWorldMap;
  city->ToPart = -1;
  city->Population = site.city->population;
  city->Prosperity = site.city->prosperity;
  city->slei = founderInfo(place);
  if (place.holder != 0) city->appertain = {ownerText(place.holder)};
  return city;
}

Ptr<FreeSpecialResOne> resourceOf(const rooms::Room& room, const Place& place) {
  const Site& site = place.site();
  const Ptr<FreeSpecialResOne> resource = New;
  resource->x = site.x;
  resource->y = site.y;
  resource->jj = room.realm;
  // Expects a place with a mine or a vein, which describeMap checks; without a mine the vein is
  // read unconditionally. A mine shows what is left of its copper, while a vein has no stock and
  // shows its stones of a day.
  if (site.mine) {
    resource->name = site.mine->name;
    resource->AddKey = "铜钱";
    resource->num = place.stock;
    resource->initNum = site.mine->copper;
  } else {
    resource->wh = elementOf(room, *site.vein);
    resource->name = resource->wh + "灵脉";
    resource->AddKey = stoneOf(room, *site.vein);
    resource->num = resource->initNum = site.vein->stonesADay;
  }
  return resource;
}

void describeMap(Call&, const rooms::Room& room, WS_GetFreeSaveDataRC& reply) {
  const Ptr<ExploreCityPosD> table = New;
  reply.resD = New;
  for (const auto& [cell, place] : placesOf(room.id)) {
    table->PosData.add(cell, cityOf(place));
    if (place.site().mine || place.site().vein) reply.resD->dic.add(cell, resourceOf(room, place));
  }
  reply.CityD = G_Fun::getObToJosn(table);
}

// X Y
Text holdByOrder(Account& account, const Text& rest) {
  const std::optional<rooms::Member> he = rooms::memberOf(account);
  const List<Text> xy = split(rest, " ");
  if (!he || xy.count() != 2) refuse(kBadRequest);
  // The order skips the fight but not the settlement, so the former holder still gets his yield up
  // to now.
  settleYield(rooms::get(he->room));
  handOver(placeAt(he->room, format("x_{0}_y_{1}", xy[0], xy[1])), he->account);
  return {};
}

const Feature kStrongholds("strongholds", [] {
  schema("strongholds",
         {"CREATE TABLE strongholds (room INTEGER NOT NULL, cell TEXT NOT NULL, "
          "holder INTEGER NOT NULL DEFAULT 0, stock REAL NOT NULL, "
          "founder INTEGER NOT NULL DEFAULT 0, truce_start INTEGER NOT NULL DEFAULT 0, "
          "has_fallen INTEGER NOT NULL DEFAULT 0, is_ended INTEGER NOT NULL DEFAULT 0, "
          "PRIMARY KEY (room, cell)) WITHOUT ROWID"});
  hooks::afterRoomStarted.add(layOutMap);
  hooks::listFreeSeats.add(addFreeSeats);
  hooks::afterRoomJoined.add(foundSeat);
  hooks::describeRoom.add(describeMap);
  hooks::beforeRoomEnds.add(endSeats);
  hooks::beforeRoomLeft.add([](const rooms::Room&, const rooms::Member& he) { dissolve(he); });
  hooks::beforeRoomDeleted.add(
      [](const rooms::Room& room) { sql("DELETE FROM strongholds WHERE room = ?", room.id); });
  hooks::countPlaces.add(
      [](const rooms::Member& he, int& count) { count = int(placesHeldBy(he).size()); });
  hooks::listRoomElements.add([](const rooms::Room& room, List<Text>& elements) {
    for (const Ptr<VeinRow>& vein : mapNumbers().veins) {
      // Several veins can share an element, and each element is to be listed once.
      if (!elements.has(elementOf(room, *vein))) elements.add(elementOf(room, *vein));
    }
  });
  // `server hold -1 4` gives him that place without a fight.
  onTestOrder("hold", holdByOrder);
});

}  // namespace

const MapNumbers& mapNumbers() { return numbers<MapNumbers>("strongholds"); }

const std::map<Text, Site>& sites() {
  // Read once at the first call and kept. Place::site and the loops over the map rely on these
  // entries, so the number tables are not read again for them.
  static const std::map<Text, Site> all = readSites();
  return all;
}

Places placesOf(int room) {
  Places all;
  for (const Row& row : sql("SELECT * FROM strongholds WHERE room = ?", room)) {
    all.emplace(row.text(1), placeOfRow(row));
  }
  return all;
}

std::vector<Place> placesHeldBy(const rooms::Member& member) {
  std::vector<Place> held;
  for (const Row& row : sql("SELECT * FROM strongholds WHERE room = ? AND holder = ? ORDER BY cell",
                            member.room, member.account)) {
    held.push_back(placeOfRow(row));
  }
  return held;
}

Place placeAt(int room, const Text& cell) {
  const auto row = sqlRow("SELECT * FROM strongholds WHERE room = ? AND cell = ?", room, cell);
  // Cells come from requests as well, so an unknown one is refused here and callers get a real
  // place.
  if (!row) refuse("没有这个地方。");
  return placeOfRow(*row);
}

void store(const Place& place) {
  // Replaces the whole row, so the Place must have been read after the last change. An old copy
  // would undo a newer stock or holder.
  sql("REPLACE INTO strongholds VALUES (?, ?, ?, ?, ?, ?, ?, ?)", place.room, place.cell,
      place.holder, place.stock, place.founder, place.truceStart, place.hasFallen, place.isEnded);
}

// Takes the place by value: the caller's copy keeps its old holder, while the other fields he
// changed, such as isEnded, are stored along with the new one.
void handOver(Place place, int holder) {
  const int former = std::exchange(place.holder, holder);
  store(place);
  // Members posted here by the former holder must not go on guarding a place he lost. Nothing is
  // recalled if the place was free, if the holder stays the same, or if the former holder has no
  // descendant's save.
  if (former != 0 && former != holder && Account(former).hasSave(rooms::kDescendant)) {
    Seat loser(former, rooms::kDescendant);
    strongholdRules::recallFrom(*loser.save().m_dicShiLiD[loser.nick()], place.cell);
  }
  WS_FreeChangeCityC change;
  change.pos = place.cell;
  // Left unset for a place that becomes free, so the client gets a change without an owner.
  if (holder != 0) change.name = ownerText(holder);
  change.slei = founderInfo(place);
  for (Account& player : rooms::playing(place.room)) player.pushToAccount(kFreeChangeCity, change);
}

void dissolve(const rooms::Member& member) {
  settleYield(rooms::get(member.room));
  Place seat = placeAt(member.room, member.seat);
  // The seat may belong to a conqueror by now, or have ended before; then it is not ended again.
  if (seat.isLivingSeat() && seat.founder == member.account) {
    seat.isEnded = true;
    // Ends the seat but takes it only from the member himself: a conqueror who holds it keeps it.
    // The loop below then frees his remaining places, read after this change.
    handOver(seat, seat.holder == member.account ? 0 : seat.holder);
  }
  for (const Place& place : placesHeldBy(member)) handOver(place, 0);
}

Text stoneOf(const rooms::Room& room, const VeinRow& vein) {
  return ME::ManageExplains::getWH_LS_Name(elementOf(room, vein), room.realm);
}

SaveDataE saveOf(int account) {
  // Residents keep their people in another save than players, so whoever loads a defender has to
  // ask here which one to open.
  return Account(account).isResident() ? SaveDataE::YueKa_FS : rooms::kDescendant;
}

rooms::Member needMemberInGame(Call& c) {
  const rooms::Member he = rooms::needMember(c);
  if (!he.isInGame()) refuse("你游戏已经结束。");
  return he;
}

}  // namespace server::strongholds
