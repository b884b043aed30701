#include "community/contests/contest_windows.h"

#include "community/contests/bw_rank_ma.h"
#include "community/contests/bw_rank_ui_ma.h"
#include "community/rank_requests.h"
#include "community/rules/contest_rules.h"
#include "core/kv.h"
#include "net/protocol/contest_messages.h"
#include "net/request.h"
#include "progression/battle_state_menu.h"
#include "ui/next_page.h"
#include "ui/windows.h"

namespace {

constexpr int kSecondsBetweenPolls = 10;

const bool contestWindowsKnown = [] {
  BtnC::addAction("比武战绩详情", [](BtnC&) {
    if (const Ref<ZJ_Rank_UI_Ma> window = ZJ_Rank_UI_Ma::GI()) {
      F_Rank_Ma::WS_FreeRK_One_PD_Info(window->getID());
    }
  });
  NextPage::add("比武战绩", [](bool isNext) {
    if (const Ref<ZJ_Rank_UI_Ma> window = ZJ_Rank_UI_Ma::GI()) window->Next(isNext);
  });
  return true;
}();

Text contestSideText(int idx, const Text& name, int power, const Text& sect) {
  if (idx == contestRules::kDebate) return name;
  const Text side = format("{0}\n战力:{1}", name, power);
  return idx == contestRules::kSectWar ? format("【{0}】\n{1}", sect, side) : side;
}

}  // namespace

void ZJ_FT_Rank_One::setD(const BattleRecC& c, const Text& nick, int jj_idx) {
  const bool stoodLeft = c.l_name == nick;
  const Text left = contestSideText(jj_idx, c.l_name, c.l_ft, c.l_zm_name);
  const Text right = contestSideText(jj_idx, c.r_name, c.r_ft, c.r_zm_name);
  m_oNameL->setText(stoodLeft ? left : right);
  m_oJJ_L->setText(stoodLeft ? right : left);
  m_oResultL->setText(c.l_win == stoodLeft ? "[0ADB0B]主胜[-]" : "[FF0000]客胜[-]");
  object()->need<BtnC>().setCB(
      [id = c.save_id, idx = c.save_idx] { BW_Rank_Ma::WS_FreePK_GetBiWuZJ_Rec(id, idx); });
}

void ZJ_Rank_UI_Ma::Flush(const WS_FreePK_GetBiWuZJ_RC& rc) {
  id = rc.id;
  nick = rc.nick;
  m_oRightTopL->setText(nick);
  showPage<ZJ_FT_Rank_One>(rc.page, rc.listMsg, [&](ZJ_FT_Rank_One& row, const auto& fight) {
    row.setD(*fight, nick, rc.idx);
  });
}

void ZJ_Rank_UI_Ma::Next(bool isN) {
  if (const std::optional<int> page = NextPage::turned(m_uPageNow, isN, INT32_MAX)) {
    BW_Rank_Ma::WS_FreePK_GetBiWuZJ(id, *page, nick);
  }
}

void BW_LD_SettingOne::Init(const Text& name, bool isSet, int idx) {
  m_oNameL->setText(name);
  m_oSettingL->setText(isSet ? "已设定" : "未设定");
  m_oSettingL->setColour(isSet ? palette::jade : palette::cinnabar);
  m_oC->setCB([this, idx] {
    WS_LD_PD_OneC ask;
    ask.idx = idx;
    request(kLD_PD_One, ask,
            [](const WS_LD_PD_OneRC& reply) {
              const Ref<BW_LD_Setting> lineUp = BW_LD_Setting::GI();
              if (!lineUp || !reply.m_oPD) return;
              ShowPD_FT_Win(lineUp->object(), reply.m_oPD, contestRules::kDebateType);
            },
            {.owner = this});
  });
}

void BW_LD_Setting::Reset(const WS_LD_PD_ListRC& rc) {
  int number = 0;
  showPage<BW_LD_SettingOne>(1, rc.list, [&](BW_LD_SettingOne& row, const auto& one) {
    row.Init(one->n, one->is_full_jd, ++number);
  });
}

void BW_PiPei_UI_Ma::Flush(const WS_FreePK_BiWuPiPaiTimeRC& rc, bool isInit) {
  m_oRightTopL->setText(format("战斗中：{0}", rc.battleT));
  m_oRightDownL->setText(format("队列：{0}", int64_t(rc.idx) + 1));
  if (isInit) repeat(1, 1, [this] { TimeAgain(); });
}

void BW_PiPei_UI_Ma::TimeAgain() {
  m_oTimeL->setText(format("时间：{0}秒", ++time));
  if (KV::GI().isTest || time % kSecondsBetweenPolls == 0) {
    BW_Rank_Ma::WS_FreePK_BiWuPiPaiTime(false);
  }
}

void ShowZJ_RankWin(const WS_FreePK_GetBiWuZJ_RC& rc) {
  if (const Ref<ZJ_Rank_UI_Ma> open = ZJ_Rank_UI_Ma::GI()) return open->Flush(rc);
  const Ref<BW_Rank_UI_Ma> list = BW_Rank_UI_Ma::GI();
  openWindow<ZJ_Rank_UI_Ma>(
      {.file = "community/contest_records", .from = list ? list->object() : nullptr},
      [&](ZJ_Rank_UI_Ma& w) { w.Flush(rc); });
}

void ShowLD_Setting(const WS_LD_PD_ListRC& rc) {
  if (const Ref<BW_LD_Setting> open = BW_LD_Setting::GI()) return open->Reset(rc);
  openWindow<BW_LD_Setting>({.file = "community/debate_line_up"},
                            [&](BW_LD_Setting& w) { w.Reset(rc); });
}

void ShowPiPeiWin(const WS_FreePK_BiWuPiPaiTimeRC& rc) {
  if (const Ref<BW_PiPei_UI_Ma> open = BW_PiPei_UI_Ma::GI()) return open->Flush(rc, false);
  openWindow<BW_PiPei_UI_Ma>({.file = "community/contest_queue"},
                             [&](BW_PiPei_UI_Ma& w) { w.Flush(rc, true); });
}
