// The words of trials and personal dungeons. They also run after a fight, without a popup.
#include "activities/li_lian_ma.h"
#include "activities/rules/trial_rules.h"
#include "base/log.h"
#include "core/session.h"
#include "core/tools.h"
#include "data/game_tools.h"
#include "interact/character_manage.h"
#include "interact/words/words.h"
#include "net/manage_ws4_normal.h"
#include "ui/ui_manage.h"

namespace {

constexpr char kEnterDungeon[] = "副本-进入_";

void enterDungeon(Press& p) {
  ManageWS4Normal::WS_F_PDFB_Enter_Left(true, G_Fun::getBehindString(p.word, kEnterDungeon), {});
}

void enterRandomMap(Press& p) {
  if (!p.node) return logError(p.word.str() + " has no node");
  ManageWS4Normal::WS_F_Rand_Enter_Left(p.node->id, toText(Session::m_uChapterPart));
}

void leaveDungeon(Press&) {
  ManageWS4Normal::WS_F_PDFB_Enter_Left(false, toText(Session::m_uChapterPart), {});
}

// Runs a word that is about the trial attached to the popup.
template <void (*run)(const FuBenOne_D&)>
void withDungeon(Press& p) {
  if (p.dungeon) run(*p.dungeon);
  else logError(p.word.str() + ": the popup carries no trial");
}

void trainHere(const FuBenOne_D& d) { ManageWS4Normal::WS_TA_AutoLiLian(d.id); }
void sweepOnce(const FuBenOne_D& d) { ManageWS4Normal::WS_FreeFB_SaoDang(d.id, {}, 1); }
void claimPassReward(const FuBenOne_D& d) { ManageWS4Normal::WS_F_PDFB_GetReward(d.id); }
void resetDungeons(const FuBenOne_D& d) { ManageWS4Normal::WS_F_PDFB_Reset(d.pd_fb_n); }
void raiseByGoods(const FuBenOne_D& d) { ManageWS4Normal::WS_F_PDFB_UP_FT("物品", d); }
void raiseByJade(const FuBenOne_D& d) { ManageWS4Normal::WS_F_PDFB_UP_FT("灵玉", d); }

void claimTraining(const FuBenOne_D& d) {
  UIManage::GI()->ShowConfirmWin(
      "你确定要领取历练奖励么，至少历练一个小时才有奖励，奖励最多只累计12个小时。",
      [id = d.id] { ManageWS4Normal::WS_FreeFB_SaoDang(id, trialRules::kTrainingClaim, 1); });
}

// Its only button leaves the dungeon.
void showDungeonEnd(const Ptr<CharacterOne_D>& about, CW_TypeEnum mode, const Any& attached) {
  if (!about) return logError("no record for the popup " + nameOf(mode).str());
  Ref<CharacterManage> popups = CharacterManage::GI();
  popups->RemoveAllCharacterWin();
  popups->ShowCharacterWin(about, {.type = mode, .cbd = attached, .isCanClickBG = false});
}

void passDungeon(Press&) {
  showToast("已通关，在进入副本处可领取奖励");
  const FuBenD_Ma& table = *FuBenD_Ma::GI();
  const Ptr<FuBenOne_D> base = table.getD4ID(table.getBaseP(toText(Session::m_uChapterPart)));
  showDungeonEnd(base ? G_Fun::getOneD(*base) : nullptr, CW_TypeEnum::副本通过, base);
}

void failDungeon(Press&) {
  showDungeonEnd(CharacterManage::GI()->getDByName("副本失败"), CW_TypeEnum::副本失败, {});
}

void offerToRaiseState(Press& p) {
  if (!p.dungeon || !p.about) return logError(p.word.str() + ": the popup carries no trial");
  CharacterManage::GI()->ShowCharacterWin(
      p.about, {.isAdd = true, .type = CW_TypeEnum::人物副本_提升, .cbd = p.dungeon});
}

constexpr Word kDungeonRows[] = {
    // Idle trials and sweeping.
    {"副本-领取奖励", withDungeon<claimTraining>, Word::Close},
    {"副本挂机", withDungeon<trainHere>},
    {"副本设定", withDungeon<ManageWS4Normal::WS_TA_SetTarget_Show>},
    {"副本-扫荡", withDungeon<sweepOnce>},
    // Within a personal dungeon.
    {"副本-修真", [](Press&) { ManageWS4Normal::WS_F_PDFB_XiuLian("心法", false); }},
    {"副本-炼体", [](Press&) { ManageWS4Normal::WS_F_PDFB_XiuLian("内功", false); }},
    {"副本-休息", [](Press&) { ManageWS4Normal::WS_F_PDFB_XiuLian({}, true); }},
    // Leaving a trial.
    {"副本-退出", [](Press&) { LiLianMa::Leave(); }, Word::CloseAll},
    // The ends of a personal dungeon.
    {"副本-通过", passDungeon},
    {"副本-领取通关奖励", withDungeon<claimPassReward>, Word::CloseAll},
    {"副本-重置", withDungeon<resetDungeons>},
    {"副本-失败", failDungeon},
    // Raising the person's state.
    {"副本-提升状态", offerToRaiseState},
    {"副本-给予物品", withDungeon<raiseByGoods>},
    {"副本-给予灵玉", withDungeon<raiseByJade>},
    // Entering and leaving.
    {containing(kEnterDungeon), enterDungeon},
    {containing("副本-进入Rand"), enterRandomMap},
    {"副本-离开", leaveDungeon},
};

}  // namespace

constinit const Words kWords4FB = kDungeonRows;
