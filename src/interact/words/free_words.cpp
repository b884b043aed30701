// The words of the online maps: the household, the shops and the crafts.
#include "activities/fs_ma.h"
#include "activities/li_lian_ma.h"
#include "activities/other_world/yj_zhen_yin.h"
#include "base/log.h"
#include "core/cell_key.h"
#include "core/online_parts.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "craft/lian_dan_ui.h"
#include "craft/lian_qi_ui.h"
#include "craft/lq_qiang_hua_ma.h"
#include "craft/planting.h"
#include "data/manage_save.h"
#include "faction/shi_li_ma.h"
#include "faction/shi_li_res_ma.h"
#include "interact/words/card_words.h"
#include "interact/words/family_words.h"
#include "interact/words/words.h"
#include "minigames/kuang_ma.h"
#include "net/manage_ws.h"
#include "net/manage_ws4_dw.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/sever_info.h"
#include "persons/jia_zu_ma.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/tribulation.h"
#include "progression/xiu_lian_manage.h"
#include "progression/xiu_lian_ui_ma.h"
#include "story/story_windows.h"
#include "trade/market_win.h"
#include "ui/ui_manage.h"
#include "world/rules/player_move.h"

namespace {

void ChuanSongOK() {
  const int cap = player().m_uJJ_Idx;
  if (const Text why = tribulation::objectionTo(cap)) return showToast(why);
  LiLianMa::EnterFuBen4ID(toText(tribulation::partOf(cap)));
}

void askForTribulation(Press&) {
  UIManage::GI()->ShowConfirmWin(SeverInfo::GI().isYJ()
                                     ? "前往渡劫将消耗一点行动力，你确定要尝试渡劫吗？"
                                     : "你确定要开始渡劫么？渡劫成功将会影响比武大会中的分组。",
                                 &ChuanSongOK);
}

void enterAttachedTrial(Press& p) {
  const Ptr<FuBenOne_D> trial = p.attached<FuBenOne_D>();
  if (!trial) return logError("进入副本: the popup carries no trial");
  const auto enter = [trial, win = Ref(p.win)] {
    LiLianMa::EnterFuBen(*trial);
    if (win) win->close();
  };
  const char* question = nullptr;
  if (p.win->getE() != CW_TypeEnum::人物副本) {
    if (trial->isDayOne) {
      question = "此类副本一天只能进入一次，并且副本获得的道具离开后就会消失，你确定要进入么？";
    }
  } else if (trial->isFT_RateFB() && trial->ft_rate <= 1) {
    question = "当前战力发挥较低，可以给予物品提升状态，你确定直接进入吗？";
  }
  if (question) UIManage::GI()->ShowConfirmWin(question, enter);
  else enter();
}

void buySeeds(Press&) {
  const bool isUpperWorld = Manage::m_uChapterPart == onlinePart::kUpperWorld;
  ShowMarket(isUpperWorld ? "炼丹童子" : "青龙-材料 Lv.1", MarketTypeE::LingShi);
}

void offerArts(Press& p) {
  if (Ref<ShiLiMa> faction = ShiLiMa::GI()) faction->Close();
  if (Ref<YJ_ZhenYin> camps = YJ_ZhenYin::GI()) camps->Remove();
  ShowMarket(p.person(), MarketTypeE::GiveGongFa);
}

void walkToBaseCamp(Press&) {
  const Ptr<ShiLiData> faction = ManageSave::GI()->getSLD_ByName(Manage::m_sNickName);
  if (!faction || !faction->BaseCampPosS) return logError("Free_Out: the player has no base camp");
  const Vec2 camp = CellKey::getVecFromS(faction->BaseCampPosS);
  Manage::GI()->SetNowC_Part(make<PlayerMoveC>(onlinePart::kWorldMap, toInt(camp.x), toInt(camp.y)),
                             true);
  XiuLianUI_Ma::Close();
}

constexpr Word kFreeMapRows[] = {
    // Between the worlds.
    {"Free_Out", walkToBaseCamp},
    {"free_先祖", [](Press&) { Manage::BackPort(); }},
    // Reporting a player.
    {"free_举报查看", cardWords::showReported},
    {"free_举报", cardWords::report},
    // About this world.
    {"free_此修真界", [](Press&) { ManageWS4Normal::WS_FreeGetXZJ_Info(); }},
    // Idle cultivation.
    {"Free_炼体", [](Press&) { ManageWS::WS_SetLastXL("内功"); }, Word::Close},
    {"Free_修真", [](Press&) { ManageWS::WS_SetLastXL("心法"); }, Word::Close},
    // The duel permit.
    {"Free_小乞丐", [](Press&) { FS_Ma::WS_FreeFS_JueDouXuKe(true, false); }},
    // Making friends.
    {"开始结交", [](Press& p) { ManageWS4DW::WS_FreeGetDW_JieJiao(p.person()); }, Word::Close},
    // The list of trials.
    {"Free_历练", [](Press&) { ShowLiLianwin(); }, Word::Close},
    // Entering a dungeon.
    {"进入副本", enterAttachedTrial},
    // Winning companions.
    {"游历", [](Press& p) { ShiLiMa::YouLiPD(p.person()); }, Word::Close},
    {"邀请花费", [](Press& p) { ShiLiMa::YaoQingHuaFei(p.person()); }, Word::Close},
    {"邀请赠送", [](Press& p) { ManageWS4DW::WS_FreeGetDW_ZengSong(p.person()); }, Word::Close},
    {"聚义厅-邀请", [](Press& p) { ManageWS4DW::WS_FreeGetDW_YaoQing(p.person()); }, Word::Close},
    // The family.
    {"同房", [](Press& p) { JiaZuMa::TongFang(p.person()); }, Word::Close},
    {"隐居", [](Press& p) { JiaZuMa::YinJu(p.person()); }, Word::Close},
    {"传承", [](Press& p) { JiaZuMa::ChuanCheng(p.person()); }, Word::Close},
    {"身怀六甲", [](Press& p) { JiaZuMa::HuaiYun(p.person()); }, Word::Close},
    {"儿子对话", [](Press& p) { JiaZuMa::SonSpeek(p.person()); }, Word::Close},
    {"儿子给予", [](Press& p) { JiaZuMa::SonGeiYu(p.person()); }, Word::Close},
    {"儿子改名", familyWords::askForName},
    {"确定改名", familyWords::rename},
    // The territory's income.
    {"查看财务", [](Press&) { ManageWS::WS_FreeSL_GetCityAdd(true, true); }, Word::Close},
    {"挖掘灵石", [](Press&) { ShiLiResMa::WaJueLS("灵石"); }, Word::Close},
    {"提炼铜钱", [](Press&) { ShiLiResMa::WaJueLS("铜钱"); }, Word::Close},
    // Shops.
    {"买丹药", [](Press&) { ShowMarket("青龙-丹药 Lv.1"); }, Word::Close},
    {"买装备", [](Press&) { ShowMarket("青龙-装备 Lv.1"); }, Word::Close},
    {"买功法", [](Press&) { ShowMarket("青龙-功法 Lv.1"); }, Word::Close},
    {"买材料", buySeeds, Word::Close},
    // Giving an art.
    {"赠送功法", offerArts},
    // The story of the world's beginning.
    {"僧人_咨询详细", [](Press&) { ShowFreeStartWin(); }},
    // Pills for the tribulation.
    {"查看渡劫丹", [](Press&) { XiuLianManage::GI()->ChaKanDJD(); }},
    // Crafts.
    {"free_炼丹", [](Press&) { ShowLianDan(); }},
    {"free_烹饪", [](Press&) { ShowLianQi("烹饪"); }},
    {"free_炼器", [](Press&) { ShowLianQi("炼器"); }},
    // Selling herbs and ore.
    {"free_灵草回收", [](Press&) { ManageWS4Normal::WS_FreeHuiShou("灵草"); }},
    {"free_陨石回收", [](Press&) { ManageWS4Normal::WS_FreeHuiShou("陨铁"); }},
    // Planting.
    {"free_浇水", [](Press&) { Planting::WS_ZZ_Action(ZZ_E::浇水); }},
    {"free_施肥", [](Press&) { Planting::WS_ZZ_Action(ZZ_E::施肥); }},
    {"free_除虫", [](Press&) { Planting::WS_ZZ_Action(ZZ_E::除虫); }},
    {"free_收获", [](Press&) { Planting::WS_ZZ_Action(ZZ_E::收获); }},
    // Mining.
    {"free_开采", [](Press&) { ShowWK_Win(); }},
    // Hired care of the fields.
    {"free_委托照顾", [](Press&) { Planting::WS_ZZ_Auto("委托"); }},
    {"free_全部收取", [](Press&) { Planting::WS_ZZ_Auto("收获"); }},
    // Enhancement and talismans.
    {"free_强化", [](Press&) { ShowQiangHua(); }},
    {"free_炼器符", [](Press&) { AskToMakeTalisman(); }},
    // The tribulation.
    {"free_传送", askForTribulation},
    {"渡劫结束", [](Press&) { LiLianMa::isLeiJi_Lose = true; }},
    // Ascension.
    {"开始飞升", [](Press&) { XiuLianManage::GI()->FeiSheng(); }},
};

}  // namespace

constinit const Words kWords4Free = kFreeMapRows;
