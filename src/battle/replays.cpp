#include "battle/replays.h"

#include "battle/nested_record.h"
#include "battle/rules/battles.h"
#include "core/compress.h"
#include "core/lifetimes.h"
#include "core/nc.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "net/protocol/battle_messages.h"
#include "net/protocol/contest_messages.h"
#include "net/request.h"

namespace replays {
namespace {

std::function<void()> showOriginAgain;
ENDS_WITH(Game, showOriginAgain);

// None, after a toast, when the record can't be replayed.
Ptr<MB_RecData> unpackReplay(const std::function<Text()>& unpack) {
  Ptr<MB_RecData> rec;
  try {
    rec = readNestedRecord<MB_RecData>(unpack());
  } catch (const std::exception& e) {
    logWarning(e.what());
  }
  if (rec && rec->BattleVersion != Battles::BattleVersion) {
    showToast("战斗系统已更新，不支持回放以前的战斗");
    return nullptr;
  }
  if (rec) rec->rewind();
  if (rec && rec->fault().empty()) return rec;
  showToast("战斗数据有误，无法回放");
  return nullptr;
}

// A fight that the server has begun meanwhile keeps the screen.
bool isScreenFree() {
  return Manage::GI() && ManageSave::GI()->SD && !Manage::GI()->isShowBattle();
}

void playReplay(const Ptr<MB_RecData>& rec) {
  Manage::GI()->showBattleWin();
  NC::DC().Post(NC_Msg::StartOneBattleRec4Save, Manage::GI(), rec);
}

void fetchReplay(const WS_FreePK_GetBiWuZJ_RecC& ask, const Origin& origin) {
  request(kFreePK_GetBiWuZJ_Rec, ask, [origin](const WS_FreePK_GetBiWuZJ_RecRC& reply) {
    if (!isScreenFree()) return;
    const auto rec = unpackReplay([&] { return G_Fun::DecompressBufferLZ4(reply.recD); });
    if (!rec) return;
    if (origin.hide) origin.hide();
    showOriginAgain = origin.showAgain;
    rec->is_Replay = true;
    playReplay(rec);
  });
}

}  // namespace

void showKept(int saveId, int saveIdx, Origin origin) {
  WS_FreePK_GetBiWuZJ_RecC ask;
  ask.save_id = saveId;
  ask.save_idx = saveIdx;
  fetchReplay(ask, origin);
}

void showForAutoTest(int saveIdx) {
  WS_FreePK_GetBiWuZJ_RecC ask;
  ask.save_id = 1;
  ask.save_idx = saveIdx;
  ask.isAutoTest = true;
  fetchReplay(ask, {});
}

void showDuel(int lineId, Origin origin) {
  WS_FreePK_GetBiWuZJ_RecC ask;
  ask.yz_id = lineId;
  fetchReplay(ask, origin);
}

void showStored(const Text& battleId) {
  WS_FreeGetBattleRecC ask;
  ask.id = battleId;
  request(kFreeGetBattleRec, ask, [](const WS_FreeGetBattleRecRC& reply) {
    if (reply.d.empty() || !isScreenFree()) return;  // a refusal has come as a toast
    if (const auto rec = unpackReplay([&] { return G_Fun::DecompressStringLZMA(reply.d); })) {
      playReplay(rec);
    }
  });
}

void onFightScreenLeft() {
  if (const auto showAgain = std::exchange(showOriginAgain, nullptr)) showAgain();
}

}  // namespace replays
