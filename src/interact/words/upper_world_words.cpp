// The words of the upper world's services, of the person sheet and of the online illusion realm.
#include <ctime>

#include "activities/fs_ma.h"
#include "activities/illusion_requests.h"
#include "activities/li_lian_ma.h"
#include "community/contests/bw_rank_ma.h"
#include "community/wo_fang_win.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "craft/lian_jin_ui.h"
#include "craft/ling_chi_ui.h"
#include "faction/abode/li_lian_ma4_dong_fu.h"
#include "interact/character_manage.h"
#include "interact/words/card_words.h"
#include "interact/words/contest_words.h"
#include "interact/words/words.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/duel_messages.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "progression/zm_xue_xi_sel.h"
#include "promo/bang_ding_shou_ji.h"
#include "promo/manage_ads.h"
#include "trade/auction/pm_ma.h"
#include "trade/dian_dang_pu_ui.h"
#include "trade/market_win.h"
#include "ui/chat_window.h"
#include "ui/update_win.h"
#include "world/ask_from_cell.h"
#include "world/explore_manage.h"

namespace {

void showCompanionsPanel(Press& p) {
  for (const Ptr<PDDuiWuData>& member : player().getAryDW()) {
    if (member->n == p.person()) ShowPD_FT_Win(nullptr, member->getPD());
  }
}

void tellWorldStart(Press&) {
  const std::tm start = G_Fun::getDT_ByInt(Session::m_uSeverStartT);
  char date[64];
  std::strftime(date, sizeof date, "%y年%m月%d日%H点%M分。", &start);
  ChatWindow::addText(
      ChatWindow::getRoleSayS("迎新使者", Text("这位道友你好，本修真界开辟于公元历") + date));
}

void openDuelAppointment(Press& p) {
  const auto standing = p.attached<WS_FreeHD_GetZDL_RankRC>();
  FS_Ma::WS_YueZhanWin(standing ? standing->rank_num : 0);
}

void showFixedJadeShop() { ShowMarket("神秘商人2", MarketTypeE::XianYu); }

template <void (*open)()>
void openJadeShop(Press&) {
  if (ManageAds::isAvailable()) showToast("在多人模式中观看广告可获得仙玉");
  open();
}

void sendGroupCode(Press& p) {
  if (int code = 0; G_Fun::readInt(p.win->getInputS(), code)) FS_Ma::WS_FreeBuy_JiaQun(code);
}

void offerGifts(Press& p) {
  const Ptr<CharacterOne_D> person = p.about;
  p.win->startRemove(false);
  CharacterManage::GI()->ShowCharacterWin(person,
                                          {.isAdd = true, .type = CW_TypeEnum::free_赠送物品});
}

constexpr Word kUpperWorldRows[] = {
    // The descendants' spirit stones.
    {"fs_拿取", [](Press&) { FS_Ma::WS_NaQuSonLS(); }, Word::Close},
    // The contest of all regions.
    {"界石_报名", contestWords::signUpAtStone},
    {"界石_战绩", contestWords::showListOfStone},
    {"界石_匹配", contestWords::matchAtStone},
    {"界石_奖励", contestWords::claimAtStone},
    {"界石_积分", contestWords::showPointsOfStone},
    {"界石_称号", contestWords::tellTitlesOfStone},
    // Back from it.
    {"跨服战_返回", [](Press&) { Manage::BackPort(); }},
    // The years of practice.
    {"跨服战_查询道龄", [](Press&) { BW_Rank_Ma::WS_XK_GetDaoLing(); }},
    // Searching for spirit stones.
    {"fs_探寻灵石", [](Press&) { FS_Ma::WS_TanXunLS(); }, Word::Close},
    // Heaven's way.
    {"fs_天道", [](Press&) { ManageWS4Normal::WS_TD_Get(false); }},
    // Trials.
    {"fs_历练", [](Press&) { FS_Ma::WS_FreeFB_FB_Info(false); }, Word::Close},
    {"fs_五行之境", [](Press&) { FS_Ma::WS_FreeFB_FB_Info(true); }, Word::Close},
    // The shop of arts.
    {"fs_买功法", [](Press&) { ShowMarket("三界商人", MarketTypeE::LingShi); }, Word::Close},
    // The void peak.
    {"fs_虚空之巅_确定", [](Press&) { ManageWS4Normal::WS_XK_Enter(); }},
    {"fs_虚空之巅", contestWords::offerSummit},
    // The shops of blueprints and pills.
    {"fs_买图纸", [](Press&) { ShowMarket("三界商人2", MarketTypeE::LingShi); }, Word::Close},
    {"fs_买丹药", [](Press&) { ShowMarket("三界商人3", MarketTypeE::LingShi); }, Word::Close},
    // Jade for money.
    {"fs_购买仙玉", [](Press&) { showToast("该版本暂未开放。"); }, Word::Close},
    // The jade shops.
    {"fs_仙玉商城", openJadeShop<FS_Ma::WS_EC_GetXY_Rate>, Word::Close},
    {"fs_仙玉商城2", openJadeShop<showFixedJadeShop>, Word::Close},
    {"fs_灵玉商城", openJadeShop<FS_Ma::BuyTongBao>, Word::Close},
    {"fs_装备商城", openJadeShop<FS_Ma::BuyEquip>, Word::Close},
    // Privileges and the group's gift.
    {"fs_累充", [](Press&) { FS_Ma::ShowLeiChong(); }, Word::Close},
    {"fs_加群确定", sendGroupCode},
    // Fragments, the pawnshop and the store of spirit stones.
    {"fs_买碎片", [](Press&) { FS_Ma::BuySuiPian(); }, Word::Close},
    {"fs_回收物品", [](Press&) { ShowDianDangPu(); }, Word::Close},
    {"free_灵石仓库", [](Press&) { FS_Ma::WS_EC_GetInfo(); }, Word::Close},
    // The spirit pool.
    {"free_灵池", [](Press&) { ShowLingChiWin(nullptr, true); }},
    {"free_开始炼金", [](Press&) { LianJinUI::GI().LianJin(); }},
    // Down to the other world.
    {"free_切换下界", [](Press&) { Manage::ChangePortPre(false); }},
    // The guides.
    {"free_入门指南", [](Press&) { ShowUpdate(nullptr, "入门教程"); }},
    {"free_进阶指南", [](Press&) { ShowUpdate(nullptr, "进阶教程"); }},
    // Binding a phone.
    {"free_绑定手机", [](Press&) { ShowBangDingWin("手机"); }},
    // The update notes.
    {"free_更新内容", [](Press&) { ShowUpdate(nullptr, ""); }},
    // Binding an outside account.
    {"free_绑定QQ", [](Press&) { ShowBangDingWin("QQ"); }},
    // The storage room and the hall of arts.
    {"free_储藏室", [](Press&) { ManageWS4Normal::WS_MI_GetChangKu(); }},
    {"free_升仙阁", [](Press&) { ManageWS4Normal::WS_Mi_Buy4SXG(true, {}, 1, false); }},
    // Attribute points.
    {"free_重置点数", [](Press&) { ManageWS4Normal::WS_MI_ChongZhiJiaDian(); }},
    // Comprehending an art.
    {"free_参悟功法", [](Press&) { ShowZongMenXueXiSel("天机参悟"); }},
    // The world's age.
    {"free_开服时间", tellWorldStart},
    // Duels.
    {"fs_切磋", [](Press&) { FS_Ma::WS_QieCuo(); }, Word::Close},
    {"fs_约战", openDuelAppointment, Word::Close},
    {"fs_挑战他人", [](Press&) { FS_Ma::WS_FreeHD_TiaoZhan_List(); }, Word::Close},
    // The shop for challenge points.
    {"fs_积分商城", [](Press&) { FS_Ma::WS_FreeHD_TZ_ScoreInfo(); }, Word::Close},
    // The sword art.
    {"fs_参悟", [](Press&) { FS_Ma::WS_CanWuJS(); }},
    // The five elements.
    {"free_鉴定五行", [](Press&) { FS_Ma::WS_WH_JianDing(); }},
    // The home screen.
    {"free_返回卧房", [](Press&) { OpenHome(); }},
    // The cave abode.
    {"free_洞府", [](Press&) { LiLianMa::EnterFuBen4ID(LiLianMa4DongFu::kTrialId); },
     Word::CloseAll},
    // The contest of the region.
    {"fs_比武领取", contestWords::claim},
    {"fs_报名", contestWords::offerTiers},
    {"fs_匹配", [](Press&) { BW_Rank_Ma::WS_FreePK_BiWuPiPai(); }},
    // The duel permit.
    {"fs_决斗许可", [](Press&) { FS_Ma::WS_FreeFS_JueDouXuKe(true, true); }},
    // The auction house.
    {"free_竞拍", [](Press&) { PM_Ma::JingPai(); }},
    {"free_pm_出售", [](Press&) { PM_Ma::Sell(); }},
    {"free_关于我", [](Press&) { PM_Ma::GuanZhuWin(); }},
    // The pages of a person's sheet.
    {"ft_简介", [](Press& p) { p.win->ShowState(false, "默认"); }},
    {"ft_装备", [](Press& p) { p.win->ShowState(true, "装备"); }},
    {"ft_基础属性", [](Press& p) { p.win->ShowState(true, "默认"); }},
    {"ft_战斗属性", [](Press& p) { p.win->ShowState(true, "战力"); }},
    // Gifts to a companion.
    {"ft_赠送物品", offerGifts},
    {"ft_赠送装备", [](Press& p) { ShowMarket(p.person(), MarketTypeE::GiveZhuangBei); }},
    // A companion of another player.
    {"ft_查看队友详细", cardWords::showCompanion},
    // A companion of one's own.
    {"ft_我方_战斗属性", showCompanionsPanel, Word::Close},
    // Another player's party.
    {"ft_查看队友", cardWords::listCompanions},
};

WS_FB_BaseInfo realmCellOf(const Press& p) {
  auto cell = askFromCell<WS_FB_BaseInfo>();
  cell.p_id = toText(Manage::m_uChapterPart);
  cell.f_id = p.win->getMCA_OneD()->id;
  cell.to_id = p.node->id;
  return cell;
}

constexpr Word kOnlineIllusionRows[] = {
    {"fs_幻境放弃", [](Press& p) { illusionRequests::WS_HJ_FQ(realmCellOf(p)); }},
    {"fs_幻境答题", [](Press& p) { illusionRequests::WS_HJ_DaTi(realmCellOf(p)); }},
    {"fs_幻境给予", [](Press& p) { illusionRequests::WS_HJ_GeiYu(realmCellOf(p)); }},
    {"fs_幻境打开木箱", [](Press& p) { illusionRequests::WS_HJ_OpenBox(realmCellOf(p)); }},
    {"fs_幻境时间修炼", [](Press& p) { illusionRequests::WS_HJ_ShiZhiJ(realmCellOf(p)); }},
};

}  // namespace

constinit const Words kWords4FS = kUpperWorldRows;
constinit const Words kWords4FS_HJ = kOnlineIllusionRows;
