#include "core/random.h"
#include "core/tools.h"
#include "server/abode/abode.h"
#include "server/accounts/entry.h"
#include "server/other_world/room_store.h"
#include "server/persons/cultivation.h"
#include "server/persons/residents.h"

namespace server::rooms {
namespace {

constexpr const char* kRoomEndJob = "end room";

Room roomOfRow(const Row& row) {
  return {row.integer(0), row.integer(1), row.integer(2), row.integer(3) != 0};
}

Member memberOfRow(const Row& row) {
  return {.room = row.integer(0),
          .account = row.integer(1),
          .camp = row.integer(2),
          .seat = row.text(3),
          .isEnded = row.integer(4) != 0,
          .isAscended = row.integer(5) != 0,
          .score = row.real(6),
          .isScorePaid = row.integer(7) != 0};
}

Text scopeOfRoom(int room) { return "room " + toText(room); }

std::optional<chat::Channel> campChannel(const Member& member) {
  if (member.camp == kIndependent) return std::nullopt;
  return channel(member.room, member.camp == kRighteous ? ChatMode::ZhengYi : ChatMode::XieE);
}

List<Text> freeSeats(const Room& room, int camp) {
  List<Text> seats = New;
  hooks::listFreeSeats(room, camp, seats);
  return seats;
}

bool takesPlayers(const Room& room) {
  if (!room.hasStarted()) return true;
  return now() < room.startTime + roomNumbers().openDays * kDay &&
         !freeSeats(room, kRighteous).empty() && !freeSeats(room, kEvil).empty();
}

Member addMember(const Room& room, int account, int camp) {
  const List<Text> seats = freeSeats(room, camp);
  if (seats.empty()) refuse("该修真界已经没有空余的据点。");
  sql("INSERT INTO room_members (room, account, camp, seat) VALUES (?, ?, ?, ?)", room.id, account,
      camp, seats.first());
  return *member(room.id, account);
}

void seatResidents(const Room& room) {
  std::vector<Account> pool = residents(room.realm, room.realm);
  for (int i = 0; i < 2 * roomNumbers().residentsPerCamp && !pool.empty(); ++i) {
    const auto drawn = pool.begin() + chance::next(0, int(pool.size()));
    hooks::afterRoomJoined(room, addMember(room, drawn->id(), i % 2 == 0 ? kRighteous : kEvil));
    pool.erase(drawn);
  }
}

void startRoom(Room& room) {
  room.startTime = now();
  sql("UPDATE rooms SET start_time = ? WHERE id = ?", room.startTime, room.id);
  schedule(room.endTime(), {kRoomEndJob, 0, toText(room.id)});
  hooks::afterRoomStarted(room);
  seatResidents(room);
}

// He bears the player's nickname, as the ancestor does.
Ptr<SaveData> newDescendant(const Text& nick, const PD_SD& person, const Text& seat) {
  const Ptr<SaveData> save = newAncestor(nick);
  M_PData& he = *save->m_oPlayer;
  he.m_uBodyExp = person.m_body;
  he.m_uXiuZhenExp = person.m_uXiuZhen;
  he.m_uB_ZhiZi = person.b_zz;
  he.m_uX_ZhiZi = person.x_zz;
  he.m_oLS->ld_zz = person.ld_zz;
  he.m_oLS->lq_zz = person.lq_zz;
  he.m_uMeiLi = person.m;
  he.m_oTF_D->m_sTX = person.m_oTF_D->m_sTX;
  he.m_uTongQian = roomNumbers().copper;
  he.m_uXingDongLi = roomNumbers().actionPoints;
  he.m_dicGoodsNum.clear();
  ShiLiData& faction = *save->m_dicShiLiD[nick];
  faction.BaseCampPosS = seat;
  faction.dicPD_Name.set(nick, seat);
  save->m_oBirthT = now();
  return save;
}

// Books his growth, which loading the save does, and his abode at the rate that has held until now.
void settleDescendant(const Member& member) {
  if (!Account(member.account).hasSave(kDescendant)) return;
  Seat seat(member.account, kDescendant);
  abode::settle(seat);
}

void deleteIfDeserted(const Room& room) {
  const std::vector<Member> all = members(room.id);
  for (const Member& one : all) {
    if (!Account(one.account).isResident()) return;
  }
  hooks::beforeRoomDeleted(room);
  for (const Member& one : all) chat::forget(familyChannel(one).scope);
  chat::forget(scopeOfRoom(room.id));
  sql("DELETE FROM room_members WHERE room = ?", room.id);
  sql("DELETE FROM rooms WHERE id = ?", room.id);
}

void endRoom(const Job& job) {
  const Room room = get(G_Fun::String2Int(job.key));
  hooks::beforeRoomEnds(room);
  for (const Member& one : members(room.id)) {
    settleDescendant(one);
    chat::postTo(Account(one.account),
                 {.text = "下界那七天到头了。攒下的积分，到家门口的“下界子嗣”里点“进入”领。"});
  }
  sql("UPDATE rooms SET is_over = 1 WHERE id = ?", room.id);
  const Text notice = "此修真界的时间已经结束，请回上界领取积分。";
  chat::post(channel(room.id, ChatMode::SystemE), {.text = notice});
  for (Account& player : playing(room.id)) player.toast(notice);
  deleteIfDeserted(get(room.id));
}

void applyRoomRate(Seat& seat, double& rate) {
  const std::optional<Member> he = seat.kind() == kDescendant ? memberOf(seat) : std::nullopt;
  if (he) rate *= he->isInGame() ? kindOf(get(he->room)).rate : 0;
}

void addRoomChannels(Account& account, SaveDataE kind, chat::Membership& his) {
  const std::optional<Member> he = kind == kDescendant ? memberOf(account) : std::nullopt;
  if (!he) return;
  his.camp = he->camp;
  his.channels = {channel(he->room, ChatMode::World), channel(he->room, ChatMode::SystemE),
                  familyChannel(*he)};
  if (const auto camp = campChannel(*he)) his.channels.push_back(*camp);
}

const Feature kRooms("rooms", [] {
  // Clients file their kept chat under a room's id, so none is used twice.
  schema("rooms",
         {"CREATE TABLE rooms (id INTEGER PRIMARY KEY AUTOINCREMENT, realm INTEGER NOT NULL, "
          "start_time INTEGER NOT NULL DEFAULT 0, is_over INTEGER NOT NULL DEFAULT 0)",
          "CREATE TABLE room_members (room INTEGER NOT NULL, account INTEGER NOT NULL, "
          "camp INTEGER NOT NULL, seat TEXT NOT NULL, is_ended INTEGER NOT NULL DEFAULT 0, "
          "is_ascended INTEGER NOT NULL DEFAULT 0, score REAL NOT NULL DEFAULT 0, "
          "is_score_paid INTEGER NOT NULL DEFAULT 0, UNIQUE (account, room))",
          "CREATE INDEX room_members_by_room ON room_members (room)"});
  onJob(kRoomEndJob, endRoom);
  hooks::multiplyWorldRate.add(applyRoomRate);
  hooks::describeChannels.add(addRoomChannels);
  hooks::describeGrowth.add([](Call& c, WS_FreeGetPD_BaseRC& reply) {
    const std::optional<Member> he = c.kind() == kDescendant ? memberOf(c) : std::nullopt;
    if (he) reply.start = get(he->room).startTime;
  });
});

}  // namespace

const RoomNumbers& roomNumbers() { return numbers<RoomNumbers>("rooms"); }

const RoomKind& kindOf(const Room& room) {
  return *roomNumbers().kinds.find(
      [&](const Ptr<RoomKind>& kind) { return kind->realm == room.realm; });
}

int Room::endTime() const { return startTime + roomNumbers().days * kDay; }

bool Member::isInGame() const { return !isEnded && !isAscended && !get(room).isOver; }

std::optional<Room> find(int id) {
  const auto row = sqlRow("SELECT id, realm, start_time, is_over FROM rooms WHERE id = ?", id);
  return row ? std::optional(roomOfRow(*row)) : std::nullopt;
}

Room get(int id) {
  const std::optional<Room> room = find(id);
  if (!room) refuse("该修真界已经不存在。");
  return *room;
}

std::vector<Member> members(int room) {
  std::vector<Member> all;
  for (const Row& row : sql("SELECT * FROM room_members WHERE room = ? ORDER BY rowid", room)) {
    all.push_back(memberOfRow(row));
  }
  return all;
}

std::optional<Member> member(int room, int account) {
  const auto row =
      sqlRow("SELECT * FROM room_members WHERE room = ? AND account = ?", room, account);
  return row ? std::optional(memberOfRow(*row)) : std::nullopt;
}

std::optional<Member> memberOf(const Account& player) {
  const auto row = sqlRow("SELECT * FROM room_members WHERE account = ?", player.id());
  return row ? std::optional(memberOfRow(*row)) : std::nullopt;
}

Member needMember(Seat& seat) {
  const std::optional<Member> he = seat.kind() == kDescendant ? memberOf(seat) : std::nullopt;
  if (!he) refuse("该功能仅在异界开放。");
  return *he;
}

std::vector<Account> playing(int room) {
  std::vector<Account> players;
  for (const Member& one : members(room)) {
    if (Account(one.account).currentSave() == kDescendant) players.emplace_back(one.account);
  }
  return players;
}

void setCamp(const Member& member, int camp) {
  sql("UPDATE room_members SET camp = ? WHERE room = ? AND account = ?", camp, member.room,
      member.account);
}

void endGame(const Member& member) {
  settleDescendant(member);
  sql("UPDATE room_members SET is_ended = 1 WHERE room = ? AND account = ?", member.room,
      member.account);
}

void addScore(const Member& member, double score) {
  sql("UPDATE room_members SET score = score + ? WHERE room = ? AND account = ?", score,
      member.room, member.account);
}

void markScorePaid(const Member& member) {
  sql("UPDATE room_members SET is_score_paid = 1 WHERE room = ? AND account = ?", member.room,
      member.account);
}

void keepStones(const Member& member, const Text& name, double count) {
  Account owner(member.account);
  if (!owner.isResident()) owner.accountRecord<KeptStones>().counts.need(name) += count;
}

void tellCamp(const Member& member, const Text& news) {
  if (const auto camp = campChannel(member)) chat::post(*camp, {.text = news});
}

chat::Channel channel(int room, ChatMode mode) { return {mode, scopeOfRoom(room)}; }

chat::Channel familyChannel(const Member& member) {
  return {ChatMode::JiaZu, format("room {0} account {1}", member.room, member.account)};
}

Room openRoom(int realm) {
  const int newest = sqlNumber("SELECT MAX(id) FROM rooms WHERE realm = ?", realm);
  if (const std::optional<Room> room = find(newest); room && takesPlayers(*room)) return *room;
  return get(sqlNumber("INSERT INTO rooms (realm) VALUES (?) RETURNING id", realm));
}

Member join(Account& player, int roomId, int camp, const PD_SD& person) {
  if (memberOf(player)) refuse("请退出其他修真界，在进入。");
  Room room = get(roomId);
  if (!takesPlayers(room)) refuse("该修真界已经不再接纳新人，请重新打开列表。");
  if (!room.hasStarted()) startRoom(room);
  const Member he = addMember(room, player.id(), camp);
  player.createSave(kDescendant, *newDescendant(player.nick(), person, he.seat), kFamilySeat);
  settleDescendant(he);  // starts his clock
  hooks::afterRoomJoined(room, he);
  return he;
}

Ptr<SaveData> retire(const Member& member) {
  Account player(member.account);
  hooks::beforeRoomLeft(get(member.room), member);
  const Ptr<SaveData> save(&Seat(member.account, kDescendant).save());
  rememberSons(player, *save);
  player.deleteSave(kDescendant);
  sql("UPDATE room_members SET is_ascended = 1 WHERE room = ? AND account = ?", member.room,
      member.account);
  return save;
}

void leave(const Member& member) {
  if (!member.isAscended) retire(member);
  Account(member.account).accountRecord<KeptStones>().counts.clear();
  chat::forget(familyChannel(member).scope);
  sql("DELETE FROM room_members WHERE room = ? AND account = ?", member.room, member.account);
  if (const Room room = get(member.room); room.isOver) deleteIfDeserted(room);
}

}  // namespace server::rooms
