// The map of a room: twelve seats, held by their founders.
#include "core/cell_key.h"
#include "core/json.h"
#include "net/protocol/entry_messages.h"
#include "server/rooms.h"
#include "world/rules/explore_city.h"

namespace server::rooms {
namespace {

constexpr int kSeatsOnMap = 12;

Text seatCell(int index) { return CellKey::getPosS(index % 4, index / 4); }

void addFreeSeats(const Room& room, int, List<Text>& seats) {
  for (int i = 0; i < kSeatsOnMap; ++i) seats.add(seatCell(i));
  for (const Member& one : members(room.id)) seats.remove(one.seat);
}

void addCities(Call&, const Room& room, WS_GetFreeSaveDataRC& reply) {
  const Ptr<ExploreCityPosD> table = New;
  for (int i = 0; i < kSeatsOnMap; ++i) {
    const Ptr<ExploreCityPosD_One> city = New;
    city->name = "村庄";
    city->pos = {i % 4, i / 4};
    city->C_Part = 2;
    city->ToPart = -1;
    table->PosData.add(seatCell(i), city);
  }
  for (const Member& one : members(room.id)) {
    table->PosData[one.seat]->appertain = {Account(one.account).nick() + "_" + toText(one.account)};
  }
  reply.CityD = G_Fun::getObToJosn(table);
}

const Feature kRoomMap("room map", [] {
  hooks::listFreeSeats.add(addFreeSeats);
  hooks::describeRoom.add(addCities);
});

}  // namespace
}  // namespace server::rooms
