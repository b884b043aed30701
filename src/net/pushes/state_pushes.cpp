// Pushes that replace or adjust one part of the player's state.
#include "activities/fs_li_lian_ma.h"
#include "activities/fs_ma.h"
#include "activities/task_system_ui.h"
#include "community/rank_ma.h"
#include "community/wo_fang_win.h"
#include "core/root/manage.h"
#include "data/manage_save.h"
#include "data/manage_wu_gong.h"
#include "interact/bao_hu_fei_manage.h"
#include "net/manage_ws.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/state_messages.h"
#include "net/pushes/pushes.h"
#include "trade/jing_ji_win.h"
#include "trade/market_win.h"
#include "trade/score_market_ui_ma.h"

namespace {

// A push without its record changes nothing: the rest of the game counts on having one.
template <class T>
void replaceRecord(Ptr<T>& held, const Ptr<T>& pushed) {
  // For example, setAptitude goes through m_oWH_D without a test, so a null from kWH_Flush must
  // not get in here.
  if (pushed) held = pushed;
}

// The player goes unused, but registering through onGamePush keeps the node from running while no
// online game is loaded.
void runNode(M_PData&, const WS_FreeFlushRunMCA_RC& push) {
  if (Ref<Manage> root = Manage::GI(); root && push.mca_id) root->RunResultByID4ZX(push.mca_id);
}

// These show what a new day changes.
void refreshOpenWindow() {
  if (Ref<FS_LiLianMa> trials = FS_LiLianMa::GI()) trials->onNewDay();
  if (Ref<MarketWin> shop = MarketWin::GI()) shop->onNewDay();
  if (JingJiWin::GI()) FS_Ma::WS_EC_GetInfo();
  if (ScoreMarketUI_Ma::GI()) ManageWS4Normal::WS_DR_GetShopScore();
}

// It comes at the server's midnight, and when a task is done.
void setTasks(M_PData&, const WS_FreeFlushTS_DicRC& push) {
  // Stored before any window is refreshed, so that a window which reads the tasks shows the new
  // ones.
  TaskSystemUI::setTS(push.ts_dic);
  ManageWS::refreshBaseData();
  refreshOpenWindow();
  if (Ref<RankMa> panel = RankMa::GI()) panel->FlushUI();
}

// The push carries the whole set: a name that it leaves out is gone afterwards, and an empty push
// leaves an empty dictionary. SD needs no test, because onlinePlayer gives no player without it.
void setFriendships(M_PData&, const WS_FreeFlushCharacterSaveD_RC& push) {
  Dic<Text, Ptr<CharacterSaveD>> friendships = New;
  for (const auto& [name, one] : push.dic) {
    if (one) friendships.set(name, one);
  }
  ManageSave::GI()->SD->m_dicD = friendships;
}

// Zero stands for "unchanged", so a push with ld_sld 120 and zeros elsewhere changes ld_sld alone.
// A value can't be set to 0 this way.
void setCrafts(M_PData& self, const WS_FreeFlushLS_RC& push) {
  if (!ManageWS4Normal::ShowNormalRC(push)) return;
  LS_Data& crafts = *self.m_oLS;
  if (push.ld_sld != 0) crafts.ld_sld = push.ld_sld;
  if (push.ld_zz != 0) crafts.ld_zz = push.ld_zz;
  if (push.lq_sld != 0) crafts.lq_sld = push.lq_sld;
  if (push.lq_zz != 0) crafts.lq_zz = push.lq_zz;
}

// The slot is handed to the open shop and kept nowhere else; without a MarketWin the push is
// dropped.
void setRandomShopSlot(const WS_FreeFlushRandShopRC& push) {
  Ref<MarketWin> shop = MarketWin::GI();
  if (shop && push.n && push.e_d) shop->FlushRandC(push.n, push.e_d);
}

// The amount has its place inside m_oF_BaseC, so it is dropped until a kFreeFlushBaseC or
// kFreeFlushKa push, or other code, has set that record.
void setJade(const WS_FreeFlushXY_RC& push) {
  if (Manage::m_oF_BaseC) Manage::m_oF_BaseC->xy = push.xy_num;
}

// Replaces the one entry with this name and leaves the others. A null skill or one without a name
// is ignored, since the name is the key.
void setSectSkill(M_PData& self, const WS_FreeFlushZM_SK_OneRC& push) {
  if (!ManageWS4Normal::ShowNormalRC(push) || !push.c || !push.c->name) return;
  self.m_oZM_SK->m_oDic.set(push.c->name, push.c);
}

// `now` is the new value itself and is stored as it is; `add` only decides whether a toast
// appears. So the same push handled twice leaves the same aptitude.
void setAptitude(M_PData& self, const WS_FreeFlushZZ_RC& push) {
  if (!push.n) return;
  if (push.n == "修真") self.m_uX_ZhiZi = push.now;
  if (push.n == "炼体") self.setBodyZhiZi(push.now);
  // The else chain starts here, not at the first test: 修真 and 炼体 go into their own place above and
  // also into m_oZZ_Dic, while 炼丹 and 炼器 go into m_oLS alone.
  if (push.n == "炼丹") self.m_oLS->ld_zz = push.now;
  else if (push.n == "炼器") self.m_oLS->lq_zz = push.now;
  else self.m_oWH_D->m_oZZ_Dic.set(push.n, push.now);
  // Only the wording depends on this: 修真 gives "你的修真天赋增加了", 炼丹 gives "你的炼丹之天赋增加了".
  const bool isTrack = push.n == "修真" || push.n == "炼体";
  if (push.add != 0) showToast("你的" + push.n + (isTrack ? "" : "之") + "天赋增加了");
}

// Both totals are absolute, and add_gx serves the toast alone. With now_gx 150 and add_gx 20, 150
// is stored and 20 is shown; nothing is summed here.
void setSectStanding(M_PData& self, const WS_FreeFlushZM_NPC_D_RC& push) {
  self.m_oZM_NPC_D->zm_gx = push.now_gx;
  self.m_oZM_NPC_D->zm_sw = push.now_sw;
  if (push.add_gx != 0) showToast(format("你获得了{0}宗门贡献", push.add_gx));
  if (Ref<WoFangWin> home = WoFangWin::GI()) home->flushZM_Info();
}

// The push brings only a name and a level. The art itself is looked up by that name, and one that
// ManageWuGong doesn't know is not learned.
void learnPushedArt(M_PData& self, const WS_FreeFlushPlayerOneWG_RC& push) {
  if (!push.wg_d || !push.wg_d->lsName) return;
  const Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(push.wg_d->lsName);
  if (art)
    self.learnNewWG(!art->IsNG(), push.wg_d->lsName, {.lv = push.wg_d->lsLV, .isAddBag = true});
}

// Changes NaiJiu of pieces that m_dicGoodsNum already holds. An entry that is null, has no name or
// names a missing piece is skipped, and the rest still count; no piece is ever added.
void setDurability(M_PData& self, const WS_FreeLS_FlushNJ_RC& push) {
  if (!ManageWS4Normal::ShowNormalRC(push)) return;
  for (const Ptr<WS_FreeLS_FlushNJ_One>& one : push.list) {
    const Ptr<GoodsInfoData> piece = one && one->n ? self.m_dicGoodsNum.get(one->n) : nullptr;
    if (piece) piece->NaiJiu = one->nj;
  }
}

// Building this table registers the handlers while the program's statics are initialised, so
// nothing has to call into this code. Each id may stand in one table only, as AddEnumCB throws on
// a second handler. Entries with onGamePush are dropped without an online player; those with
// onPush also run when no game is loaded, so they may not rely on SD or the player.
const PushHandler kStatePushes[] = {
    onGamePush(kFreeFlushRunMCA, runNode),
    onGamePush(kFreeFlushTS_Dic, setTasks),
    onGamePush(kFreeFlushCharacterSaveD, setFriendships),
    onGamePush(kFreeFlushLS, setCrafts),
    onGamePush(kFreeFlushZM_SK_One, setSectSkill),
    onGamePush(kFreeFlushZZ, setAptitude),
    onGamePush(kFreeFlushZM_NPC_D, setSectStanding),
    onGamePush(kFreeFlushPlayerOneWG, learnPushedArt),
    onGamePush(kFreeLS_FlushNJ, setDurability),
    onGamePush(kFreeFlushLC,
               [](M_PData&, const auto& push) { BaoHuFeiManage::GI().addLiChang(push.add_lc); }),
    onGamePush(kFreeFlushTF,
               [](M_PData& self, const auto& push) { replaceRecord(self.m_oTF_D, push.tf_d); }),
    onGamePush(kFreeFlushCH,
               [](M_PData& self, const auto& push) { replaceRecord(self.m_oCH_D, push.ch_d); }),
    onGamePush(kFreeFlushLingChi,
               [](M_PData& self, const auto& push) { replaceRecord(self.m_oLC_D, push.m_oLC); }),
    onGamePush(kFreeFlushPlayerInfo,
               [](M_PData& self, const auto& push) { replaceRecord(self.m_o_QY_D, push.qy_d); }),
    onGamePush(kWH_Flush,
               [](M_PData& self, const auto& push) { replaceRecord(self.m_oWH_D, push.m_oWH); }),
    onGamePush(kFreeFlushB_AI,
               [](M_PData&, const auto& push) { ManageSave::GI()->SD->m_oB_AI = push.ai; }),
    onPush(kFreeFlushTS_Com, [](const auto& push) { TaskSystemUI::FlushCom(push.com); }),
    onPush(kFreeFlushRandShop, setRandomShopSlot),
    onPush(kFreeFlushXY, setJade),
    onPush(kFreeFlushBaseC,
           [](const auto& push) { replaceRecord(Manage::m_oF_BaseC, push.baseC); }),
    onPush(kFreeFlushKa, [](const auto& push) { replaceRecord(Manage::m_oF_BaseC, push.baseC); }),
};

}  // namespace
