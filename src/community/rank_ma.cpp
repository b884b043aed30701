#include "community/rank_ma.h"

#include "battle/mws_battle.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "engine/touch.h"
#include "net/protocol/ranking_messages.h"
#include "net/request.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/scene_tools.h"
#include "ui/ui_manage.h"

namespace {

int rankDayNumber() { return TimeManage::GI().getTimeD()->getNum(); }

void refreshDailyRank() {
  if (const Ref<RankMa> panel = RankMa::GI()) panel->FlushUI();
}

}  // namespace

void RankMa::onStart() {
  m_oDayNumL->setText(TimeManage::GI().getTimeS() + "排行榜");
  m_oStart->setCB([this] { StartRank(); });
  FlushUI();
  if (KV::GI().isAutoRank) delay(0.01f, [this] { StartRank(); });
}

void RankMa::FlushUI() {
  WS_GetN_RankStateC ask;
  ask.day = rankDayNumber();
  request(kGetN_RankState, ask, [this](const WS_GetN_RankStateRC& reply) { SetD(reply); },
          {.owner = this});
}

void RankMa::SetD(const WS_GetN_RankStateRC& rc) {
  m_oRankScoreL->setText("当前积分:" + toText(rc.rankScore));
  m_oNowRankL->setText("当前排名:" + toText(rc.nowIdx));
  m_oRankTimes->setText(toText(rc.uRankTimes));
  m_oRankTimes->object()->parent()->setActive(rc.uRankTimes > 0);
  m_oP->destroyChildren();
  const List<int> places = rc.dicRole.keys();
  for (int i = 0; i < kDailyPlaces; ++i) {
    auto& row = G_Fun::addRow(i, m_oOne, m_oP, {{0, 0}, pitch}).need<RankOne>();
    if (i < places.count()) row.showHolder(places[i], *rc.dicRole[places[i]]);
    else row.showOpen(i + 1);
  }
}

void RankMa::StartRank() {
  if (m_oRankTimes->text() == "0") return showToast("该回合挑战次数已消耗完。");
  challenge(0);
}

void RankMa::ClickOne(int idx, const Text& id) {
  if (id == Manage::m_sID) return showToast("你不能挑战自己。");
  challenge(idx);
}

void RankMa::challenge(int idx) {
  WS_DayStartRankC ask;
  ask.day = rankDayNumber();
  ask.o_idx = idx;
  request(kDayStartRank, ask, [](const WS_DayStartRankRC& reply) {
    const Ref<UIManage> ui = UIManage::GI();
    if (reply.error.empty()) {
      MWS_Battle::doWS_Battle(reply);
    } else if (ui) {
      if (reply.addScore != 0) {
        touch::renewClicked();  // the next place up has a holder, who would fight
        const Text gained = format("你获得了{0}积分。", reply.addScore);
        ui->ShowCenterText(gained, true);
        ui->ShowCenterText(gained);
      }
      ui->ShowCenterText(reply.error);
    }
    // Also beside a fight: no push follows a lost one, and a try is gone.
    refreshDailyRank();
  });
}

void RankOne::showHolder(int place, const RoleBaseC& holder) {
  m_oName->setText(format("{0}.{1}", place, holder.nickName));
  m_oJingJie->setText(XiuLianJingJie::GI()->getColorS(holder.b, holder.x, true));
  m_oClick->setCB([idx = holder.rank_idx, id = holder.id] {
    if (const Ref<RankMa> panel = RankMa::GI()) panel->ClickOne(idx, id);
  });
}

void RankOne::showOpen(int place) {
  constexpr float kGrey = 128 / 255.f;
  m_oName->setText(format("{0}.该名次虚位以待!", place));
  m_oName->setColour({kGrey, kGrey, kGrey, 1});
  m_oJingJie->setText("");
  m_oClick->object()->setActive(false);
}
