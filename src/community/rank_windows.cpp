#include "community/rank_windows.h"

#include <algorithm>

#include "base/page.h"
#include "community/contests/bw_rank_ma.h"
#include "community/page_request.h"
#include "community/sect_requests.h"
#include "net/protocol/ranking_messages.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/next_page.h"
#include "ui/windows.h"

namespace {

template <class Window>
bool addRankButtons(const char* tag) {
  return NextPage::add(tag, [](bool isNext) {
    if (Ref<Window> window = Window::GI()) window->Next(isNext);
  });
}

const bool rankButtonsKnown =
    addRankButtons<F_Rank_UI_Ma>("排行榜") && addRankButtons<LS_Rank_UI_Ma>("灵石排行榜");

const bool emptyRankingKnown =
    addScriptOpener("ShowF_RankZongM", [](const List<Text>&) { ShowF_RankZongM(); });

constexpr WindowKind kPowerRanking{.file = "community/power_ranking"};
constexpr WindowKind kStoneRanking{.file = "community/stone_ranking"};

}  // namespace

void ShowF_RankWin(const WS_FreeRK_FT_ListRC& rc) {
  openWindow<F_Rank_UI_Ma>(kPowerRanking, [&](F_Rank_UI_Ma& w) { w.Init(rc); });
}

void ShowF_RankZongM() { openWindow<F_Rank_UI_Ma>(kPowerRanking); }

void ShowLS_RankWin(const WS_Free_GetLS_RankRC& rc) {
  openWindow<LS_Rank_UI_Ma>(kStoneRanking, [&](LS_Rank_UI_Ma& w) { w.Init(rc); });
}

void ShowZM_RankWin(const WS_Free_GetZM_RankRC& rc) {
  openWindow<LS_Rank_UI_Ma>(kStoneRanking, [&](LS_Rank_UI_Ma& w) { w.InitZM(rc); });
}

int placesBeforePage(int page) { return (std::clamp(page, 1, 1000000) - 1) * Page::kRows; }

void F_Rank_Ma::WS_FreeRK_FT_List(int page, bool isInit) {
  WS_FreeRK_FT_ListC ask;
  ask.page = page;
  ask.needMy = isInit;
  const auto show = [](const WS_FreeRK_FT_ListRC& reply) {
    if (Ref<F_Rank_UI_Ma> open = F_Rank_UI_Ma::GI()) return open->Flush(reply);
    ShowF_RankWin(reply);
  };
  requestPage(kFreeRK_FT_List, ask, show, F_Rank_UI_Ma::GI());
}

void F_Rank_Ma::WS_Free_GetZM_Rank(int page) {
  WS_Free_GetZM_RankC ask;
  ask.page = page;
  const auto show = [](const WS_Free_GetZM_RankRC& reply) {
    if (Ref<LS_Rank_UI_Ma> open = LS_Rank_UI_Ma::GI()) return open->FlushZM(reply);
    ShowZM_RankWin(reply);
  };
  requestPage(kFree_GetZM_Rank, ask, show, LS_Rank_UI_Ma::GI());
}

void LS_Rank_Ma::WS_Free_GetLS_Rank(int page, bool isInit) {
  WS_Free_GetLS_RankC ask;
  ask.page = page;
  ask.needMy = isInit;
  const auto show = [](const WS_Free_GetLS_RankRC& reply) {
    if (Ref<LS_Rank_UI_Ma> open = LS_Rank_UI_Ma::GI()) return open->Flush(reply);
    ShowLS_RankWin(reply);
  };
  requestPage(kFree_GetLS_Rank, ask, show, LS_Rank_UI_Ma::GI());
}

void F_Rank_UI_Ma::Flush(const WS_FreeRK_FT_ListRC& rc) {
  if (rc.rank != 0) rank = rc.rank;
  m_oRightTopL->setText(Text("战力:") + player().getTeamFT());
  m_oRightDownL->setText(rank > 999 ? Text("排名:999+") : Text("排名:") + rank);
  showPage<F_FT_Rank_One>(rc.page, rc.list,
                          [](F_FT_Rank_One& row, const auto& one) { row.setD(*one); });
}

void F_Rank_UI_Ma::Next(bool isN) {
  if (const auto page = NextPage::turned(m_uPageNow, isN))
    F_Rank_Ma::WS_FreeRK_FT_List(*page, false);
}

void F_FT_Rank_One::setD(const WS_FreeRK_FT_OneC& one) {
  Ptr<M_PData> person = New;
  person->m_uBodyExp = one.b;
  person->m_uXiuZhenExp = one.x;
  m_oNameL->setText(format("{0}.{1}", one.rank, one.n));
  m_oJJ_L->setText(XiuLianJingJie::GI()->getColorS4Line(person));
  m_oFT_L->setText(toText(one.ft));
  object()->need<F_FT_Rank_OneC>().id = one.id;
}

void LS_Rank_UI_Ma::Init(const WS_Free_GetLS_RankRC& rc) {
  m_oZM_Battle->object()->setActive(false);
  Flush(rc);
}

void LS_Rank_UI_Ma::Flush(const WS_Free_GetLS_RankRC& rc) {
  if (rc.rank != 0) {
    m_oRightTopL->setText(Text("灵石总额：") + rc.sumLS);
    m_oRightDownL->setText(Text("排名：") + rc.rank);
  }
  showPage<LS_Rank_One>(rc.page, rc.listMsg,
                        [](LS_Rank_One& row, const auto& one) { row.setD(*one); });
}

void LS_Rank_UI_Ma::InitZM(const WS_Free_GetZM_RankRC& rc) { FlushZM(rc); }

void LS_Rank_UI_Ma::FlushZM(const WS_Free_GetZM_RankRC& rc) {
  showsSects_ = true;
  m_oZM_Battle->object()->setActive(true);
  m_oZM_Battle->setCB([this] { ZM_B(); });
  m_oTitleL->setText("宗门排行榜");
  m_oLS_Num->setText("已学技能");
  m_oRightTopL->setText("");
  m_oRightDownL->setText("");
  int place = placesBeforePage(rc.page);
  showPage<LS_Rank_One>(rc.page, rc.list_rc,
                        [&](LS_Rank_One& row, const auto& one) { row.setZM_D(*one, ++place); });
}

void LS_Rank_UI_Ma::ZM_B() { BW_Rank_Ma::WS_FreeRK_FT_List(1, true, 100); }

void LS_Rank_UI_Ma::Next(bool isN) {
  const auto page = NextPage::turned(m_uPageNow, isN, 100);
  if (!page) return;
  if (showsSects_) F_Rank_Ma::WS_Free_GetZM_Rank(*page);
  else LS_Rank_Ma::WS_Free_GetLS_Rank(*page, false);
}

void LS_Rank_One::setD(const LS_RankMsg& msg) {
  m_oNameL->setText(format("{0}.{1}", msg.rank, msg.nick));
  m_oFT_L->setText(toText(msg.ft));
  m_oJJ_L->setText(toText(msg.sumLS));
  id = msg.id;
}

void LS_Rank_One::setZM_D(const WS_Free_GetZM_RankOne& c, int idx) {
  m_oNameL->setText(format("{0}.{1}", idx, c.name));
  m_oFT_L->setText(toText(c.ft));
  m_oJJ_L->setText(toText(c.skill_num) + "个");
  zm_id = c.id;
}

void LS_Rank_One::onClick() {
  if (zm_id != 0) sectRequests::WS_ZM_ChaKan(zm_id);
  else F_Rank_Ma::WS_FreeRK_One_PD_Info(id);
}
