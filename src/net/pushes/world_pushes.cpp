// Pushes about the world around the player.
#include "community/rank_ma.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "faction/abode/li_lian_ma4_dong_fu.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "net/manage_ws.h"
#include "net/protocol/abode_messages.h"
#include "net/protocol/auction_messages.h"
#include "net/protocol/ranking_messages.h"
#include "net/protocol/state_messages.h"
#include "net/pushes/pushes.h"
#include "persons/dw_ma.h"
#include "persons/jia_zu_ui_ma.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "trade/auction/pm_ma.h"
#include "ui/ui_manage.h"

namespace {

// Zero means that no camp is set. Pushes about the map and the factions are ignored then.
bool hasCamp() { return Manage::m_uZY != 0; }

// Without his record he can stay neither in the party nor in the faction.
void forgetPerson(M_PData& self, const Text& name) {
  const auto isHe = [&](const Ptr<PDDuiWuData>& member) { return member->n == name; };
  if (self.getAryDW().find(isHe)) DW_Ma::GI()->LeftDW4Net(name);
  ManageSave& saves = *ManageSave::GI();
  // The push gives only his name, not his faction, so he is taken out of all of them. His record
  // goes last, after the entries that refer to him.
  for (const auto& [owner, faction] : saves.SD->m_dicShiLiD) faction->dicPD_Name.remove(name);
  saves.RemovePD_SD(name);
}

// Takes in changed persons and forgets removed ones, then refreshes what shows them. The early
// return drops the whole push, removals included; for Pk_Son it depends on the camp, for other
// kinds it doesn't.
void storePersons(M_PData& self, const WS_FreePD_SD_FlushRC& push) {
  const SaveDataE kind = ManageSave::getSDE();
  if (kind == SaveDataE::JuQing || (kind == SaveDataE::Pk_Son && !hasCamp())) return;
  ManageSave& saves = *ManageSave::GI();
  for (const Ptr<PD_SD>& person : push.l_sd) {
    if (person && person->n) saves.SavePD_SD(person);
  }
  // Removals come after the saves, so a name that is in both lists ends up removed.
  for (const Text& name : push.remove_sd) {
    if (name) forgetPerson(self, name);
  }
  if (const Ref<JiaZuUI_Ma> family = JiaZuUI_Ma::GI()) family->Init();
  if (!push.isUnFlushMap) ManageWS::FlushNowMap();
}

void rebuildMap(M_PData&, const NoBody&) {
  if (hasCamp()) ManageWS::FlushNowMap();
}

// The push names only the faction; the one who joins it is the player himself, under his nickname.
void addToFaction(M_PData&, const WS_FreeFlushAddToSL_RC& push) {
  if (hasCamp() && push.n) ManageSave::GI()->AddShiLiPD(push.n, Manage::m_sNickName);
}

// For bidder 甲, 500 and 灵草 the toast reads "甲刚才以500灵石竞拍了灵草". In any other kind of save neither the
// toast nor the refresh happens.
void tellOutbid(M_PData&, const WS_FreePM_FlushJP_RC& push) {
  if (ManageSave::getSDE() != SaveDataE::YueKa_FS) return;
  showToast(format("{0}刚才以{1}灵石竞拍了{2}", push.pd_n, push.ls, push.gid_n));
  PM_Ma::refreshIfShown(push.pm_id);
}

// Without a UIManage it returns before the ranking panel is refreshed, too.
void tellLadderWin(const WS_RankWinResultC& push) {
  Ref<UIManage> ui = UIManage::GI();
  if (!ui) return;
  ui->ShowCenterText(format("你获得了{0}积分。", push.addSocre), true);
  ui->ShowCenterText(format("你已经上升到第{0}名。", push.WinIdx), true);
  if (const Ref<RankMa> panel = RankMa::GI()) panel->FlushUI();
}

// Empty when there is nothing to tell.
Text legionLossText(const Sub4ZhanShunRC& losses) {
  // Type 1 is answered with a fixed sentence, and dic_sub isn't looked at.
  if (losses.type == 1) return "因为是今日第一次使用领地弟子灵气，所以并无消耗。";
  Text rows = "";
  for (const auto& [key, count] : losses.dic_sub) {
    // The keys are realm indexes written as text. A key that is no number, or has no realm, gives
    // no row; if no row is left, the result is empty and showLegionLosses opens no popup. Key "3"
    // with count 12 gives "【name of realm 3】弟子 12人".
    int index = 0;
    const auto realm =
        G_Fun::readInt(key, index) ? XiuLianJingJie::GI()->getSubJJ4Idx(index) : nullptr;
    if (realm) rows += format("【{0}】弟子 {1}人\n", realm->name, count);
  }
  return rows ? "这次战斗领地内战损如下（境界越高的弟子死亡几率越低）：\n\n" + rows : rows;
}

void showLegionLosses(M_PData&, const WS_SLM_JT_ShowZS_WinRC& push) {
  Ref<CharacterManage> popups = CharacterManage::GI();
  if (!push.sz_rc || !popups) return;
  const auto report = make<CharacterOne_D>();
  report->name = "领地弟子战损";
  report->explain = legionLossText(*push.sz_rc);
  if (!report->explain) return;
  // The popup is handed to the callback when the button is pressed, and may be none by then.
  report->AddMCA({"查看弟子"}, [](const Text&, Ref<CharacterWin> popup) {
    LiLianMa4DongFu::YWC();
    if (popup) popup->close();
  });
  popups->ShowCharacterWin(
      report, {.isBattleShow = true, .c_setting = {.btn_direction = "d2u", .click_sv = true}});
}

// Registers the handlers during static initialisation. Only tellLadderWin is registered without
// the need for an online player, and it touches no save.
const PushHandler kWorldPushes[] = {
    onGamePush(kFreePD_SD_Flush, storePersons),       onGamePush(kFreeFlushMap, rebuildMap),
    onGamePush(kFreeFlushAddToSL, addToFaction),      onGamePush(kFreePM_FlushJP, tellOutbid),
    onGamePush(kSLM_JT_ShowZS_Win, showLegionLosses), onPush(kRankWinResult, tellLadderWin),
};

}  // namespace
