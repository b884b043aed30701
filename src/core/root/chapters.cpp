// Chapters, their parts and the two screens.
#include "activities/li_lian_ma.h"
#include "activities/rules/illusion.h"
#include "base/log.h"
#include "battle/manager_battle.h"
#include "battle/player_control.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "data/game_hooks.h"
#include "data/manage_save.h"
#include "engine/object.h"
#include "engine/touch.h"
#include "faction/abode/li_lian_ma4_dong_fu.h"
#include "interact/character_manage.h"
#include "net/login/start_menu.h"
#include "net/protocol/base_records.h"
#include "net/protocol/instance_records.h"
#include "progression/xiu_lian_ui_ma.h"
#include "ui/fight_gate.h"
#include "ui/main_screen/top_bar.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"
#include "world/rules/fu_ben.h"

namespace {
constexpr float kAway = -20000;  // far out of view
constexpr float kAwayInEditor = 10000;

void moveX(const Ref<Object>& screen, float x) {
  if (screen) screen->setX(x);
}
}  // namespace

void Manage::UpdateChapter(bool isFlush) {
  if (!isStory() || !autoUpdateChapter) return;
  const int chapter = TimeManage::GI().getTimeVerion();
  if (chapter == 1) return;
  const bool fromStart = m_uNowChapter == 1 && m_uChapterPart == 1;
  m_uNowChapter = chapter;
  m_uChapterPart = 1;
  // The new map must be there when the day ends; the morning puts the player on it.
  if (fromStart && isFlush) buildMap();
}

void Manage::SetNowC_Part(const Ptr<PlayerMoveC>& move, bool isReset) {
  m_uChapterPart = move->toPart;
  logInfo(format("SetNowC_Part {0} {1} {2}", m_uChapterPart, move->x, move->y));
  UpdateExplore(move, isReset);
}

void Manage::buildMap() {
  if (Ref<CharacterManage> persons = CharacterManage::GI()) {
    persons->start(m_uNowChapter, m_uChapterPart);
  }
  if (Ref<ExploreManage> map = ExploreManage::GI()) map->Init();
}

void Manage::UpdateExplore(const Ptr<PlayerMoveC>& move, bool isReset) {
  buildMap();
  Ref<ExploreManage> map = ExploreManage::GI();
  if (!map) return;
  // An arrival that slides comes from where the part begins.
  if (isReset && move && move->m_fDelayTime != 0) map->DayStart(make<PlayerMoveC>(move->toPart));
  map->DayStart(move);
}

void Manage::AutoEnterFB(const Ptr<WS_SaveFB_C>& fb_c, bool isFlushTop, bool isRemoveWin) {
  m_oFB_C = fb_c;
  if (fb_c->hjD) F_HuanJing::setHJ_D(fb_c->hjD);
  for (const auto& [id, map] : fb_c->gen_dic_map) {
    if (map && id == LiLianMa4DongFu::kTrialId) LiLianMa4DongFu::Fix4Map(*map);
    LiLianMa::AddToGenMap(id, map);
  }
  if (fb_c->mca) LiLianMa::AddToMCA(fb_c->mca, fb_c->nowFB);
  if (isRemoveWin) RemoveSubWin();
  // Without a cell of its own the player enters where the instance begins.
  auto move = make<PlayerMoveC>(0, fb_c->x, fb_c->y);
  const bool noCell = fb_c->x == -10000 || fb_c->y == -10000;
  if (noCell) move->x = move->y = 0;
  if (Ptr<FuBenOne_D> fb = FuBenD_Ma::GI()->getD4ID(fb_c->nowFB)) {
    move->toPart = fb->CPart;
    if (noCell) {
      move->x = fb->pos.get(0);
      move->y = fb->pos.get(1);
    }
  } else {
    try {
      move->toPart = G_Fun::String2Int(fb_c->nowFB);
    } catch (const GameError&) {
      return logError("no dungeon instance " + fb_c->nowFB.str());
    }
  }
  SetNowC_Part(move, true);
  Ref<StateTopMa> top = StateTopMa::GI();
  if (isFlushTop && top) top->Show(false);
  RunPosTo(fb_c->dicFB_Run, false);
  if (fb_c->nowFB == LiLianMa4DongFu::kTrialId) LiLianMa::WS_SLM_GetDF_Info();
}

void Manage::RunPosTo(const Dic<Text, bool>& dicRun, bool isClear) {
  if (isClear) ManageSave::GI()->ClearRemovePD();
  const auto& places = ExplorePosDataManage::GI();
  const auto& actions = ManageCharacterAction::GI();
  if (!places || !actions) return;
  for (const Text& id : dicRun.keys()) {
    if (id == "999999") continue;
    if (id.has("副本添加_")) actions->AddFuBenCondi("副本_" + id.sub(5));
    const Ptr<MC_ActionOne_D> node = actions->getActionByID(id, true);
    if (!node) continue;
    for (const Text& entry : node->posTo) places->RunPosD(entry, false);
  }
  places->Flush();
}

void Manage::showExploreWin() {
  moveX(m_oBattleGo, KV::GI().isEditMode ? kAwayInEditor : kAway);
  moveX(m_oExploreGo, 0);
  fightGate::open();
}

void Manage::HideExploreWin() { moveX(m_oExploreGo, kAway); }
void Manage::hideBattleWin() { moveX(m_oBattleGo, kAway); }

void Manage::showBattleWin() {
  // A finger that is down on the map has nothing to press there any more.
  const bool isTouchOn = touch::enabled();
  touch::setEnabled(false);
  touch::setEnabled(isTouchOn);
  // The popups that led here lie over both screens.
  if (Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
  fightGate::close();
  if (ManagerBattle* mb = ManagerBattle::GI().get()) mb->reset();
  if (PlayerControl* player = PlayerControl::GI().get()) player->init();
  moveX(m_oBattleGo, 0);
  XiuLianUI_Ma::Close();
  HideExploreWin();
}

bool Manage::isShowBattle() const { return m_oBattleGo && m_oBattleGo->position().x == 0; }

void Manage::RemoveSubWin() {
  if (Ref<UIManage> ui = UIManage::GI()) ui->RemoveAllUI();
}

void Manage::ShowStartWin(bool showNick, bool isHaveFreeSD) {
  HideExploreWin();
  showDamageToasts();
  ::ShowStartWin(showNick, isHaveFreeSD);
}

namespace {

const bool hidesMap = gameHooks::hideMap.set([] {
  if (Ref<Manage> manage = Manage::GI()) manage->HideExploreWin();
});

}  // namespace
