// The wanderers who stay at a descendant's seat (412 to 417): three in each game year, the same for
// a whole room. He befriends one, pays him and invites him; each step is kept for the next visit.
#include <algorithm>

#include "base/number.h"
#include "base/type_of.h"
#include "core/tools.h"
#include "net/protocol/companion_messages.h"
#include "net/protocol/state_messages.h"
#include "persons/rules/manage_person.h"
#include "persons/rules/party_rules.h"
#include "server/other_world/strongholds.h"
#include "server/persons/companion_goods.h"
#include "server/persons/party.h"

namespace server::wanderers {

struct WandererNumbers : Record {
  List<List<Text>> ranks;  // cheap to dear; one of each is a guest
  int secondsToBefriend = 0;
  FIELDS(WandererNumbers, ranks, secondsToBefriend)
};

struct WandererBonds : Record {
  Dic<Text, int> friendsAt = New;  // when each friendship is or was complete
  List<Text> paid = New;
  FIELDS(WandererBonds, friendsAt, paid)
};

namespace {

constexpr const char *kGuestsChangeJob = "guests change", *kBefriendedJob = "wanderer befriended";
constexpr int kStoredFriendship = 70;  // reads 90

const WandererNumbers& wandererNumbers() { return numbers<WandererNumbers>("wanderers"); }

int yearOf(const rooms::Room& room) { return (now() - room.startTime) / kSecondsPerGameYear; }
int endOfYear(const rooms::Room& room) {
  return room.startTime + (yearOf(room) + 1) * kSecondsPerGameYear;
}

// Without those whom he has won already.
List<Text> guestsOf(Call& c) {
  const rooms::Room room = rooms::get(rooms::needMember(c).room);
  const ShiLiData& faction = *c.save().m_dicShiLiD[c.nick()];
  List<Text> guests = New;
  int first = room.id - 1;  // its digits give each room its own order
  for (const List<Text>& rank : wandererNumbers().ranks) {
    const Text& name = rank[(first + yearOf(room)) % rank.count()];
    if (!faction.dicPD_Name.has(name) && !c.save().m_dicPD_SD.has(name)) guests.add(name);
    first /= rank.count();
  }
  return guests;
}

void needGuest(Call& c, const Text& name) {
  strongholds::needMemberInGame(c);
  if (!name || !guestsOf(c).has(name)) refuse("此人已经不在聚义厅了。");
}

WS_FreeGetDWListRC listGuests(Call& c) {
  WS_FreeGetDWListRC reply;
  reply.n = New;
  if (c.kind() != rooms::kDescendant) return reply;
  for (const Text& name : guestsOf(c)) reply.n.add(make<DW_Friend_C>())->name = name;
  return reply;
}

WS_FreeGetDW_JieJiaoRC befriendGuest(Call& c, const WS_FreeGetDW_JieJiaoC& ask) {
  needGuest(c, ask.name);
  Dic<Text, int>& friendsAt = c.record<WandererBonds>().friendsAt;
  if (friendsAt.tryAdd(ask.name, now() + wandererNumbers().secondsToBefriend)) {
    schedule(friendsAt[ask.name], {kBefriendedJob, c.id(), ask.name});
  }
  const Ptr<CharacterSaveD> known = c.save().m_dicD.get(ask.name);
  WS_FreeGetDW_JieJiaoRC reply;
  reply.n = ask.name;
  reply.t = std::max(0, friendsAt[ask.name] - now());
  reply.f = known ? toInt(known->m_uFriend) : 0;
  return reply;
}

bool isBefriended(Seat& seat, const Text& name) {
  const int* since = seat.record<WandererBonds>().friendsAt.find(name);
  return since && *since <= now();
}

void completeFriendship(const Job& job) {
  if (!Account(job.account).hasSave(rooms::kDescendant)) return;
  Seat seat(job.account, rooms::kDescendant);
  if (!isBefriended(seat, job.key)) return;  // it was an earlier descendant's
  ManageSave::GI()->SaveFriend(job.key, kStoredFriendship);
  WS_FreeFlushCharacterSaveD_RC friendships;
  friendships.dic = seat.save().m_dicD;
  seat.push(kFreeFlushCharacterSaveD, friendships);
  if (seat.currentSave() == rooms::kDescendant) {
    seat.log("【" + job.key + "】已经把你当朋友了，可以去聚义厅问问他的价钱。");
  }
}

// The client books the copper and the friendship on the reply.
WS_FreeGetDW_ZengSongRC payGuest(Call& c, const WS_FreeGetDW_ZengSongC& ask) {
  needGuest(c, ask.name);
  if (!isBefriended(c, ask.name)) refuse("交情还不够，先结交吧。");
  WS_FreeGetDW_ZengSongRC reply;
  reply.name = ask.name;
  List<Text>& paid = c.record<WandererBonds>().paid;
  if (paid.has(ask.name)) return reply;
  const int price = ManagePerson::GI()->getPDByName(ask.name)->getYaoQingNum(c.player().GetMeiLi());
  if (c.player().m_uTongQian < price) {
    reply.sub = -1;
    return reply;
  }
  c.takeCopper(price, Tell::Silent);
  ManageSave::GI()->AddFriend(ask.name, partyRules::kFriendshipOfAGift, false);
  paid.add(ask.name);
  reply.sub = price;
  reply.now = toInt(c.player().m_uTongQian);
  return reply;
}

// The client adds him to the faction on the reply.
WS_FreeGetDW_YaoQingRC inviteGuest(Call& c, const WS_FreeGetDW_YaoQingC& ask) {
  needGuest(c, ask.name);
  WS_FreeGetDW_YaoQingRC reply;
  reply.name = ask.name;
  reply.b = c.record<WandererBonds>().paid.has(ask.name);
  if (!reply.b) return reply;
  c.record<WandererBonds>().paid.remove(ask.name);
  const Ptr<PD_SD> member = party::savedFormOf(ManagePerson::GI()->getPDByName(ask.name));
  c.save().m_dicPD_SD.set(ask.name, member);
  ManageSave::GI()->AddShiLiPD(ask.name, c.nick());
  companionGoods::pushPerson(c, member);
  c.push(kFreeGetDW_Flush, NoBody());
  return reply;
}

void scheduleChange(const rooms::Room& room) {
  if (endOfYear(room) < room.endTime()) {
    schedule(endOfYear(room), {kGuestsChangeJob, 0, toText(room.id)});
  }
}

void changeGuests(const Job& job) {
  const std::optional<rooms::Room> room = rooms::find(G_Fun::String2Int(job.key));
  if (!room) return;
  for (Account& player : rooms::playing(room->id)) {
    player.pushToAccount(kFreeGetDW_Flush, NoBody());
    player.pushToAccount(kFreeFlushMap, NoBody());
  }
  scheduleChange(*room);
}

const Feature kWanderers("wanderers", [] {
  on(kFreeGetDWList, listGuests);
  on(kFreeGetDW_JieJiao, befriendGuest);
  on(kFreeGetDW_ZengSong, payGuest);
  on(kFreeGetDW_YaoQing, inviteGuest);
  on(kFreeGetDW_JieJiaoT, [](Call& c) {
    WS_FreeGetDW_JieJiaoT_RC reply;
    reply.t = endOfYear(rooms::get(rooms::needMember(c).room)) - now();
    return reply;
  });
  onJob(kBefriendedJob, completeFriendship);
  onJob(kGuestsChangeJob, changeGuests);
  hooks::afterRoomStarted.add(scheduleChange);
});

}  // namespace
}  // namespace server::wanderers
