#include "community/contests/bw_rank_ui_ma.h"

#include <algorithm>
#include <utility>

#include "base/page.h"
#include "community/contests/bw_rank_ma.h"
#include "community/rank_windows.h"
#include "community/rules/contest_rules.h"
#include "community/rules/total_rank.h"
#include "core/toast.h"
#include "data/manage_setting.h"
#include "net/protocol/contest_messages.h"
#include "ui/label_parts.h"
#include "ui/next_page.h"
#include "ui/windows.h"

namespace {

constexpr const char* kContestViewSetting = "BW_Type";

template <void (BW_Rank_UI_Ma::*action)()>
void pressInContestList(BtnC&) {
  if (const Ref<BW_Rank_UI_Ma> window = BW_Rank_UI_Ma::GI()) (window.get()->*action)();
}

const bool contestListKnown = [] {
  BtnC::addAction("比武切换", pressInContestList<&BW_Rank_UI_Ma::Change>);
  BtnC::addAction("比武跳转", pressInContestList<&BW_Rank_UI_Ma::TiaoZhuan>);
  BtnC::addAction("比武排行榜-境界", [](BtnC& tab) {
    if (const Ref<BW_Rank_UI_Ma> window = BW_Rank_UI_Ma::GI()) window->SetIdx(tab.object()->name);
  });
  NextPage::add("比武排行榜", [](bool isNext) {
    if (const Ref<BW_Rank_UI_Ma> window = BW_Rank_UI_Ma::GI()) window->Next(isNext);
  });
  return true;
}();

Text contestRewardText(const BiWuRankMsg& row, int idx, int sum, bool showsPoints) {
  const Text stones = "[0ADB0B]灵石：{0}[-]";
  if (idx == contestRules::kSectWar) {
    const Text post = row.zm_id == 0 ? "[FF0000]【" + row.zm_zw + "】[-]\n" : Text("");
    return post + format(stones, row.zm_pd_ls);
  }
  const contestRules::Prize prize = contestRules::prizeOf(idx, sum, row.rank, row.winT);
  Text text = format(stones, prize.stones);
  if (showsPoints) text += format("\n[FF0000]积分：{0}[-]", prize.points);
  else if (prize.goods > 0) text += format("\n[FF0000]物品：{0}个[-]", prize.goods);
  return text;
}

}  // namespace

void BW_FT_Rank_One::setD(const BiWuRankMsg& row, int idx, int sum, bool isXK_Score) {
  m_oNameL->setText(toText(row.rank) + "." + row.nick);
  m_oFT_L->setText(TotalRank::GI().isTotoalIdx(idx) ? format("{0}\n{1}", row.ft, row.daoling)
                                                    : toText(row.ft));
  m_oJJ_L->setText(format("[0ADB0B]胜利：{0}[-]\n[FF0000]战败：{1}[-]", row.winT, row.lostT));
  m_oJL_L->setText(contestRewardText(row, idx, sum, isXK_Score));
  object()->need<BtnC>().setCB([row, idx] {
    if (idx == contestRules::kSectWar && row.id == 0) {
      BW_Rank_Ma::WS_FreeRK_FT_List(1, true, idx, row.zm_id);
    } else if (row.winT == 0 && row.lostT == 0) {
      showToast("他目前没有参与战斗。");
    } else {
      BW_Rank_Ma::WS_FreePK_GetBiWuZJ(row.id, 1, row.nick);
    }
  });
}

void BW_FT_Rank_One::Change(bool showsResults) {
  m_oJJ_L->object()->setActive(showsResults);
  m_oJL_L->object()->setActive(!showsResults);
}

void BW_Rank_UI_Ma::Init(const WS_FreePK_GetBiWuRankRC& rc) {
  if (const Text view = MS::ManageSetting::GI().GetString(kContestViewSetting)) type = view;
  below_ = std::exchange(m_sBW_Rank_UI_Ma, this);
  Flush(rc);
}

bool BW_Rank_UI_Ma::needsOwnWindow(const WS_FreePK_GetBiWuRankRC& rc) const {
  return rc.idx == contestRules::kSectWar && rc.zm_id != 0 && rc.zm_id != zm_id;
}

void BW_Rank_UI_Ma::Remove() {
  if (GI().get() == this) m_sBW_Rank_UI_Ma = below_;
  TopWinTitleWin::Remove();
}

void BW_Rank_UI_Ma::Flush(const WS_FreePK_GetBiWuRankRC& rc) {
  m_oIdx = rc.idx;
  zm_id = rc.zm_id;
  sum = rc.sum;
  if (rc.needMy) {
    rank = rc.rank;
    WinT = rc.winT;
    m_oNumL->setText(format("第{0}届", rc.BiWuNum));
  }
  flushHead(rc.zm_name);
  m_oNone->setActive(rc.listMsg.empty());
  showPage<BW_FT_Rank_One>(rc.page, rc.listMsg, [&](BW_FT_Rank_One& row, const auto& one) {
    row.setD(*one, m_oIdx, sum, rc.isXK_Score);
  });
  FlushUI();
}

void BW_Rank_UI_Ma::flushHead(const Text& sectName) {
  const Ptr<TotalRankOneD> group = TotalRank::GI().getIdxD(m_oIdx);
  const bool isSectWar = m_oIdx == contestRules::kSectWar;
  const bool hasTiers = !group && !isSectWar && m_oIdx != contestRules::kDebate;
  for (const Ref<Object>& tab : m_oTiers) tab->setActive(hasTiers);
  m_oHint->setActive(!hasTiers);
  FlushBtn(contestRules::tierName(m_oIdx));
  if (!hasTiers) m_oNumL->setText("");
  if (m_oIdx == contestRules::kDebate) m_oTitleL->setText("论道榜");
  if (group) m_oTitleL->setText(group->name + "榜");
  if (isSectWar) m_oTitleL->setText(sectName ? sectName : Text("宗门战"));
  m_oFT_L->setText(group ? "战力/道龄" : "战力");
  for (Object* standing :
       {m_oRightTopL->object(), m_oRightDownL->object(), m_oTiaoZhuan.get(), m_oChangJL1.get()}) {
    standing->setActive(!isSectWar);
  }
  m_oChangJL2->setActive(isSectWar);
}

void BW_Rank_UI_Ma::FlushUI() {
  m_oShengChangL->setText(showsResults() ? "胜场" : "奖励");
  m_oRightDownL->setText(rank == -1     ? "排名:无"
                         : rank >= 1000 ? "排名:999+"
                                        : "排名:" + toText(rank));
  m_oRightTopL->setText(showsResults() ? format("胜利:{0}场", WinT) : format("人数:{0}", sum));
  for (Label* caption : {m_oChangeL.get(), m_oChangeL2.get()}) {
    caption->setText(showsResults() ? "看奖励" : "看战果");
  }
  for (const Ref<Object>& row : listP) row->need<BW_FT_Rank_One>().Change(showsResults());
}

void BW_Rank_UI_Ma::FlushBtn(const Text& s) {
  for (const Ref<Object>& tab : m_oTiers) markTab(*tab, tab->name == s);
}

void BW_Rank_UI_Ma::SetIdx(const Text& s) {
  for (int tier = contestRules::kLowestTier; tier <= contestRules::kHighestTier; ++tier) {
    if (tier != m_oIdx && contestRules::tierName(tier) == s) {
      BW_Rank_Ma::WS_FreeRK_FT_List(1, true, tier);
    }
  }
}

void BW_Rank_UI_Ma::Next(bool isN) {
  if (const std::optional<int> page = NextPage::turned(m_uPageNow, isN)) {
    BW_Rank_Ma::WS_FreeRK_FT_List(*page, false, m_oIdx, zm_id);
  }
}

void BW_Rank_UI_Ma::TiaoZhuan() {
  const int page = (std::max(rank, 1) - 1) / Page::kRows + 1;
  BW_Rank_Ma::WS_FreeRK_FT_List(page, false, m_oIdx);
}

void BW_Rank_UI_Ma::Change() {
  type = showsResults() ? "奖励" : "战果";
  MS::ManageSetting::GI().SetString(kContestViewSetting, type);
  FlushUI();
}

void ShowBW_RankWin(const WS_FreePK_GetBiWuRankRC& rc) {
  const Ref<BW_Rank_UI_Ma> open = BW_Rank_UI_Ma::GI();
  if (open && !open->needsOwnWindow(rc)) return open->Flush(rc);
  if (Ref<LS_Rank_UI_Ma> sects = LS_Rank_UI_Ma::GI()) sects->Remove();
  openWindow<BW_Rank_UI_Ma>(
      {.file = "community/contest_list", .from = open ? open->object() : nullptr},
      [&](BW_Rank_UI_Ma& w) { w.Init(rc); });
}
