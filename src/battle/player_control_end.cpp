// The end of a fight: what the player is told, and the way back.
#include "activities/rules/illusion.h"
#include "battle/manager_battle.h"
#include "battle/player_control.h"
#include "battle/replays.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/mb_init_action.h"
#include "battle/rules/trial_wounds.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"
#include "engine/tween.h"
#include "persons/rules/manage_person.h"
#include "ui/click_guide.h"

namespace {

bool isDuel(const MB_RecData& rec) {
  return rec.m_oRecType == MB_RecTypeE::YueZhanPK || rec.m_oRecType == MB_RecTypeE::BiWuPK;
}

Text timeOutReason(const MB_RecData& rec) {
  return isDuel(rec) ? "由于战斗超时，气血比例多的一方自动获胜" : "由于战斗超时，你已经失败";
}

}  // namespace

void PlayerControl::onBattleEnd(MB_InitAction& ended, bool isTimedOut) {
  if (isShowEnd) return;
  isShowEnd = true;
  clearButtons();
  // The last blow is still being seen.
  delay(
      0.8f, [this] { showEnd(); }, "showEnd");
  const MB_RecData& rec = *ended.oRecData;
  isRecSaveData = rec.bIsLoadRecData;
  sFuBenToID = rec.sFuBenToID;
  isLeftWin = rec.isLeftWin;
  bool isWon = isLeftWin;
  if (isDuel(rec)) {
    isWon = announceDuelEnd(rec);
  } else if (rec.m_oRecType == MB_RecTypeE::Fuben) {
    BattleEnd4FuBen(rec);
    // Under the same name, so that it can't close the next battle.
    const auto close = [this] { BattleEndClick(); };
    if (isLeftWin && rec.bIsFastBattle) delay(0.9f, close, "showEnd");
  }
  if (m_oEndL) m_oEndL->setText(isWon ? "战斗胜利:" : "战斗失败:");
  if (m_oSumL) m_oSumL->setText(summary(ended, isTimedOut));
  if (m_oStampL) {
    m_oStampL->setText(isWon ? "胜" : "败");
    m_oStampL->setColour(isWon ? palette::gold : palette::cinnabar);
  }
  ended.FlushRoleV();
  if (!KV::GI().isAutoTest) return;
  // Not at once: the hit that ended the fight is still being shown.
  delay(0, [this] { BattleEndClick(); });
  if (Manage::isStory() || rec.L_ID == testRecID) return;
  testRecID = rec.L_ID;
  postDelay(5, [next = testRecID + 1] { replays::showForAutoTest(next); });
}

bool PlayerControl::announceDuelEnd(const MB_RecData& rec) const {
  const int me = std::atoi(Manage::m_sID.c_str());
  if (rec.L_ID != me && rec.r_ID != me) return isLeftWin;  // he only watches
  const bool isContest = rec.m_oRecType == MB_RecTypeE::BiWuPK;
  const bool isWon = (isLeftWin ? rec.L_ID : rec.r_ID) == me;
  if (isWon && isContest) showToast("恭喜你比武胜利，可以在排行榜中查询回放。");
  if (!isWon && !isContest) showToast("你已挑战他人失败。");
  if (!isWon && isContest && rec.bIsNetBattle) showToast("你已经战败，可以在排行榜中查询回放。");
  return isWon;
}

Text PlayerControl::summary(const MB_InitAction& ended, bool isTimedOut) {
  const MB_RecData& rec = *ended.oRecData;
  Text text = isTimedOut ? timeOutReason(rec) + "。"
                         : format("出手 {0} 次，见了分晓。", ended.getNowStep());
  if (rec.bIsLoadRecData && !rec.bIsNetBattle) return text;
  if (Text spoils = Manage::getSpoils(rec); !spoils.empty()) {
    text += "\n得到" + UI_Fun::getUILabelString(palette::gold, spoils);
  }
  if (rec.leavesWounds && player().m_uPD_NowHP == 0) text += "\n你只剩一口气了，先找地方歇歇。";
  return text;
}

void PlayerControl::showEnd() {
  ShowP(m_oBattleEndP);
  if (!m_oBattleEndP) return;
  ClickGuide::offer(m_oBattleEndP->find("返回"), XXYD_AddType::战斗界面, "结束");
  ClickGuide::happened("战斗结束");
  m_oBattleEndP->setScale({0.9f, 0.9f});
  Tween::scale(m_oBattleEndP.get(), {1, 1}, 0.2f);
  if (!m_oStampL) return;
  m_oStampL->object()->setScale({2.6f, 2.6f});
  Tween::scale(m_oStampL->object(), {1, 1}, 0.28f)->ease = Tween::EaseIn;
}

void PlayerControl::BattleEnd4FuBen(const MB_RecData& rec) {
  if (!rec.bIsNetBattle) return;  // a replay changes nothing
  SaveDataE kind = SaveDataE(rec.l_s_e);
  if (kind != SaveDataE::YueKa_FS && kind != SaveDataE::Free_JuQing) return;
  if (F_HuanJing::isHJ()) F_HuanJing::countFight();
  bookTrialWounds(*ManageSave::GI()->SD, rec);
}

void PlayerControl::ShowChaoShiEnd(MB_InitAction& battle, bool isLeftWin, int now, int max) {
  const MB_RecData& rec = *battle.oRecData;
  showToast(timeOutReason(rec));
  if (isDuel(rec)) showToast(Text(isLeftWin ? "左方" : "右方") + "获胜");
  battle.battleEnd(isLeftWin, false);
  if (!m_sPlayerControl) return;
  m_sPlayerControl->SetHuiHe(now, max);
  m_sPlayerControl->onBattleEnd(battle, true);
}

void PlayerControl::BattleEndClick() {
  if (isClickEnd) return;
  isClickEnd = true;
  cancel("showEnd");
  clearButtons();
  replays::onFightScreenLeft();
  ManagerBattle::GI()->onBattleEnd(m_sBattleName);
  if (!Manage::GI()) return;
  if (isNetBattle) {
    Manage::GI()->NetBattleEnd(isLeftWin, sFuBenToID);
  } else {
    Manage::GI()->BattleEnd(isLeftWin, isRecSaveData);
  }
}
