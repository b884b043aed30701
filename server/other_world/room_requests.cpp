// The list of rooms, and the way into one and out of it.
#include "activities/rules/descendant_rules.h"
#include "base/type_of.h"
#include "core/json.h"
#include "core/tools.h"
#include "data/game_tools.h"
#include "net/protocol/room_messages.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/accounts/privileges.h"
#include "server/battle/fights.h"
#include "server/goods/bag.h"
#include "server/other_world/room_store.h"
#include "server/trials/trials.h"

namespace server::rooms {
namespace {

// By player id.
Dic<Text, int> campsOf(const Room& room) {
  Dic<Text, int> camps = New;
  for (const Member& one : members(room.id)) camps.add(toText(one.account), one.camp);
  return camps;
}

Ptr<WS_GetRoomListRC_One> rowOfRoom(const Room& room, bool isHis) {
  const Ptr<WS_GetRoomListRC_One> row = New;
  row->id = room.id;
  row->jj_idx = room.realm;
  row->startTime = room.hasStarted() ? room.startTime : now();
  row->p_in = isHis;
  row->dicZY_PD = campsOf(room);
  row->wh_list = New;
  hooks::listRoomElements(room, row->wh_list);
  return row;
}

// His own room comes first.
WS_GetRoomListRC listRooms(Call& c) {
  WS_GetRoomListRC reply;
  reply.now = now();
  reply.yj_score = privileges::score(c);
  reply.listR = New;
  const std::optional<Member> he = memberOf(c);
  if (he) reply.listR.add(rowOfRoom(get(he->room), true));
  for (const Ptr<RoomKind>& kind : roomNumbers().kinds) {
    const Room room = openRoom(kind->realm);
    if (!he || he->room != room.id) reply.listR.add(rowOfRoom(room, false));
  }
  return reply;
}

void joinRoom(Call& c, const WS_CreateRoleSaveData4FreeC& ask) {
  bag::needAncestor(c);
  if (ask.zy != kRighteous && ask.zy != kEvil) refuse("请选择阵营");
  if (!ask.ChooseSonList.empty()) refuse(kBadRequest);
  const Room room = get(ask.r_id);
  if (const int needed = kindOf(room).ancestorsRealm; G_Fun::getPD_JJ_Idx(c.player()) < needed) {
    refuse(
        format("先祖自己到了{0}，才能送子嗣去这一界。", XiuLianJingJie::GI()->realmWord(needed)));
  }
  const List<Text> objections =
      descendantRules::objectionsToCarrying(c.player(), ask.ChooseGoodsDic, room.realm);
  if (!objections.empty()) refuse(::join(objections, "\n"));
  if (memberOf(c)) refuse("请退出其他修真界，在进入。");
  join(c, ask.r_id, ask.zy, *takeCandidate(c, ask.yj_pd_name));

  Seat descendant(c.id(), kDescendant);
  for (const auto& [key, count] : ask.ChooseGoodsDic) {
    bag::putIn(descendant, bag::takeOut(c, key, count, {.tell = Tell::Quiet}), Tell::Silent);
  }
  c.report("下界");
}

WS_GetFreeSaveDataRC enterRoom(Call& c) {
  const std::optional<Member> he = memberOf(c);
  if (!he || he->isAscended) {
    WS_GetFreeSaveDataRC backToRegion;
    backToRegion.isNoneSD = true;
    refuse(he ? "你的子嗣已经飞升，此界结束后可以领取积分。" : "你并没有异界子嗣。", backToRegion);
  }
  if (c.port() != Port::Other) refuse(kBadRequest);
  const Room room = get(he->room);
  c.enter(kDescendant);
  WS_GetFreeSaveDataRC reply;
  hooks::describeRoom(c, room, reply);
  reply.sd = c.saveText();
  reply.dicZY = G_Fun::getObToJosn(campsOf(room));
  reply.now = now();
  reply.startTime = room.startTime;
  reply.r_id = room.id;
  reply.isGameOver = !he->isInGame();
  reply.fb_c = trials::sceneOf(c);
  reply.rec_data = fights::runningRecord(c);
  return reply;
}

void leaveRoom(Call& c) {
  bag::needAncestor(c);
  const std::optional<Member> he = memberOf(c);
  if (!he) refuse("你并没有异界子嗣。");
  // A fight that has lost its save could never be booked.
  if (fights::isFighting(c)) refuse("战斗还没有结束。");
  c.daily("leave room").use(1, "一天只能退出一次修真界。");
  leave(*he);
}

Text timeLeftIn(const Room& room) {
  if (room.isOver) return "此界已经散场，回上界点“进入”领积分";
  const int minutes = (room.endTime() - now() + kMinute - 1) / kMinute, hours = minutes / 60;
  if (hours >= 24) return format("还剩{0}天{1}小时", hours / 24, hours % 24);
  return format("还剩{0}小时{1}分", hours, minutes % 60);
}

void tellOfRoom(Call& c) {
  const Room room = get(needMember(c).room);
  c.log(format("这里是第{0}号修真界，修到{1}即可飞升。{2}。", room.id,
               descendantRules::stageOfAscension(room.realm)->name, timeLeftIn(room)));
}

// [CAMP [REALM]]
Text descendByOrder(Account& account, const Text& rest) {
  const List<Text> words = split(rest, " ");
  const int camp = rest ? G_Fun::String2Int(words[0]) : kRighteous;
  const int realm =
      words.count() > 1 ? G_Fun::String2Int(words[1]) : roomNumbers().kinds.first()->realm;
  join(account, openRoom(realm).id, camp, *drawCandidate());
  return {};
}

const Feature kRoomRequests("room requests", [] {
  const Handling withoutSave{.needs = Needs::Account};
  on(kGetRoomList, withoutSave, listRooms);
  on(kCreateRole, joinRoom);
  on(kGetFreeSaveData, withoutSave, enterRoom);
  on(kResetRole4Room, leaveRoom);
  on(kFreeGetXZJ_Info, tellOfRoom);
  // `server descend`, or `server descend -1 3` with camp and realm; then `port son`.
  onTestOrder("descend", descendByOrder);
});

}  // namespace
}  // namespace server::rooms
