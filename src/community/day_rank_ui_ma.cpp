#include "community/day_rank_ui_ma.h"

#include "community/page_request.h"
#include "community/rank_windows.h"
#include "community/rules/weekly_ranks.h"
#include "data/manage_setting.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/ranking_messages.h"
#include "ui/next_page.h"
#include "ui/scene_tools.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr const char* kDayRankSetting = "DayRankType";

}  // namespace

void WS_FreeDay_RankList(int page, bool isInit, const Text& type) {
  WS_DR_GetListC ask;
  ask.page = page;
  ask.needMy = isInit;
  ask.type = type;
  const auto show = [](const WS_DR_GetListRC& reply) {
    if (Ref<DayRankUI_Ma> open = DayRankUI_Ma::GI()) return open->Flush(reply);
    ShowDayRankWin(reply);
  };
  requestPage(kDR_GetList, ask, show, DayRankUI_Ma::GI());
}

void ShowDayRankWin(const WS_DR_GetListRC& rc) {
  openWindow<DayRankUI_Ma>({.file = "community/weekly_ranking"},
                           [&](DayRankUI_Ma& w) { w.Init(rc); });
}

void DayRankUI_Ma::Init(const WS_DR_GetListRC& rc) {
  const Text remembered = MS::ManageSetting::GI().GetString(kDayRankSetting);
  Text first = "挖矿";
  for (const Ref<BtnC>& tab : tabs) {
    tab->setCB4Go([this](Object* go) { selType(go->name); });
    if (tab->object()->name == remembered) first = remembered;
  }
  m_oGuiZe->setCB([this] { GZ(); });
  m_oNext->setCB([this] { Next(true); });
  m_oPre->setCB([this] { Next(false); });
  m_oShop->setCB(&ManageWS4Normal::WS_DR_GetShopScore);
  selType(first);
  Flush(rc);
}

void DayRankUI_Ma::selType(const Text& s) {
  MS::ManageSetting::GI().SetString(kDayRankSetting, s);
  type = s;
  m_uPageNow = 1;
  FlushPage();
  for (const Ref<BtnC>& tab : tabs)
    tab->object()->need<Button>().setChosen(tab->object()->name == s);
  m_oTitleL->setText("每周" + s + "榜");
  WS_FreeDay_RankList(1, true, s);
}

void DayRankUI_Ma::Flush(const WS_DR_GetListRC& rc) {
  if (rc.needMy) {
    m_oRightTopL->setText(Text("分数：") + rc.score);
    m_oRightDownL->setText(rc.rank > 999 ? Text("排名：999+") : Text("排名：") + rc.rank);
  }
  m_oNoneL->object()->setActive(rc.list.empty());
  int place = placesBeforePage(rc.page);
  showPage<DayRankOne>(rc.page, rc.list,
                       [&](DayRankOne& row, const auto& one) { row.setD(*one, ++place); });
}

void DayRankUI_Ma::Next(bool isN) {
  if (const auto page = NextPage::turned(m_uPageNow, isN)) WS_FreeDay_RankList(*page, false, type);
}

void DayRankUI_Ma::GZ() {
  const Sprite& button = m_oGuiZe->object()->need<Sprite>();
  UIManage::GI()->ShowExplain(
      G_Fun::getExplainPos(button), {button.width, button.height}, "日常榜规则",
      "日常榜排名由分数决定，分数由每次完成不同类别的行为自动增加，如挖到1个矿物，分数+10，未绑定QQ且无月卡玩家+7，"
      "如果分数相同，则最后一次计算分数时间越靠前，排名越高，本榜一周统计一次，下周上线的时候将会自动发放奖励。",
      {.type = "说明"});
}

void DayRankOne::setD(const WS_DR_GetListRC_One& one, int rank) {
  m_oNameL->setText(format("{0}.{1}", rank, one.n));
  m_oFT_L->setText(toText(one.score));
  Text reward = "";
  if (const int stones = weeklyRanks::getLS(rank)) reward += Text("灵石：") + stones;
  if (const int points = weeklyRanks::getScore(rank)) reward += Text("\n积分：") + points;
  m_oJL_L->setText(reward ? reward : Text("无"));
  object()->need<F_FT_Rank_OneC>().id = one.id;
}
