// The residents of a room attack a few times a day, each by a stored job.
#include <algorithm>
#include <cstdlib>

#include "core/random.h"
#include "core/tools.h"
#include "server/battle/versus.h"
#include "server/other_world/room_store.h"
#include "server/other_world/strongholds.h"

namespace server::strongholds {
namespace {

constexpr const char* kResidentAttackJob = "resident attacks";

struct Target {
  Place place;
  bool isSiege = false;
};

Job attackJobOf(const rooms::Member& resident) {
  return {kResidentAttackJob, resident.account, toText(resident.room)};
}

void scheduleAttack(const rooms::Room& room, const rooms::Member& resident) {
  const List<int>& hours = mapNumbers().residentRestHours;
  const int time = now() + chance::next(hours[0] * kHour, hours[1] * kHour);
  if (time < room.endTime()) schedule(time, attackJobOf(resident));
}

// Seats are left to newcomers while the room takes any, and to a player who has kept the peace.
bool isSpared(const rooms::Room& room, const Place& place) {
  if (!place.isLivingSeat()) {
    return place.site().isSeat && now() < room.startTime + rooms::roomNumbers().openDays * kDay;
  }
  const Account founder(place.founder);
  return !founder.isResident() && !hasProvokedResidents(founder);
}

// All that he may attack, the nearest to his seat first; a city, mine or vein counts as nearer.
std::vector<Target> targetsOf(const rooms::Room& room, const rooms::Member& resident) {
  const Front front(resident);
  std::vector<Target> targets;
  for (const auto& [cell, place] : front.places()) {
    const bool isSiege = place.holder == resident.account;
    if (front.objection(place, isSiege).empty() && !isSpared(room, place)) {
      targets.push_back({place, isSiege});
    }
  }
  const Site& home = sites().at(resident.seat);
  std::ranges::stable_sort(targets, {}, [&](const Target& target) {
    const Site& site = target.place.site();
    const bool isRich = site.isCity() || site.mine || site.vein;
    return 2 * (std::abs(site.x - home.x) + std::abs(site.y - home.y)) - (isRich ? 1 : 0);
  });
  return targets;
}

// His own lost seat, else a free place, else a weaker enemy.
std::optional<Target> chooseTarget(Seat& seat, const std::vector<Target>& targets) {
  for (const Target& target : targets) {
    if (target.place.isLivingSeat() && target.place.founder == seat.id()) return target;
  }
  for (const Target& target : targets) {
    if (target.place.holder == 0) return target;
  }
  const int power = versus::powerOf(fights::storedTeamOf(seat));
  for (const Target& target : targets) {
    if (versus::powerOf(defendersOf(seat, target.place, target.isSiege)) < power) return target;
  }
  return std::nullopt;
}

void letResidentAttack(const Job& job) {
  const auto resident = rooms::member(G_Fun::String2Int(job.key), job.account);
  if (!resident || !resident->isInGame()) return;
  const rooms::Room room = rooms::get(resident->room);
  Seat seat(job.account);
  if (const std::optional<Target> target = chooseTarget(seat, targetsOf(room, *resident))) {
    fights::decide(assaultOn(seat, target->place, target->isSiege));
  }
  scheduleAttack(room, *resident);
}

const Feature kStrongholdResidents("stronghold residents", [] {
  onJob(kResidentAttackJob, letResidentAttack);
  hooks::afterRoomJoined.add([](const rooms::Room& room, const rooms::Member& member) {
    if (Account(member.account).isResident()) scheduleAttack(room, member);
  });
  // `server residents-rest`: those of his room attack no more.
  onTestOrder("residents-rest", [](Account& account, const Text&) {
    const std::optional<rooms::Member> he = rooms::memberOf(account);
    if (!he) refuse(kBadRequest);
    for (const rooms::Member& one : rooms::members(he->room)) cancel(attackJobOf(one));
    return Text();
  });
});

}  // namespace
}  // namespace server::strongholds
