// Cities that change hands: the player's conquests and the rival's attacks.
#include "base/log.h"
#include "battle/rules/character_battle_data.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"
#include "faction/rules/storm_policy.h"
#include "faction/shi_li_ma.h"
#include "interact/character_win.h"
#include "persons/rules/manage_person.h"
#include "progression/mind_line.h"
#include "progression/xiu_lian_manage.h"
#include "story/story_windows.h"
#include "ui/chat_window.h"
#include "world/explore_manage.h"

namespace {

constexpr const char* kAttackerId = "10000000";  // of his map entry and of his node
constexpr int kCountryChapter = 2, kCountryPart = 2;
constexpr Vec2 kHomeCity{0, 0}, kVillage{0, 1}, kRivalCity{0, 2};

void showOwners() {
  Ref<ExploreManage> map = ExploreManage::GI();
  if (!map) return;
  map->initPlacePersonNum();
  map->initPlaceNameCol();
}

void buildCountry() { Manage::GI()->SetNowC_Part(make<PlayerMoveC>(kCountryPart), true); }

Ptr<ExplorePosC_One_D> attackerEntry(Vec2 cell) {
  Ptr<ExplorePosC_One_D> entry = New;
  entry->id = kAttackerId;
  entry->name = ManageSave::kRivalFaction;
  entry->SetPos(cell);
  entry->isStopAction = entry->isRemove = true;
  return entry;
}

Ptr<MC_ActionOne_D> attackerNode(const ShiLiData& rivals) {
  Ptr<MC_ActionOne_D> node = New;
  node->id = kAttackerId;
  node->name = ManageSave::kRivalFaction;
  node->maxFriend = 100;
  node->roleNames = rivals.dicPD_Name.keys();
  node->roleNames.remove(ManageSave::kRivalFaction);
  node->actionText = {"谈话", "迎战"};
  node->resultTo = {"110001", "110002"};
  return node;
}

}  // namespace

void ShiLiMa::AtkCity(const Text& posS, const Text& pd_name, const Text& toNum) {
  if (Manage::m_uNowChapter == kCountryChapter && posS == CellKey::getPosS(kRivalCity)) {
    return Show3StartWin("Atk");
  }
  ManageSave::GI()->AddCityAppertain(posS, pd_name);
  showOwners();
  CharacterManage& popups = *CharacterManage::GI();
  if (Manage::battleEndType == "胜利") popups.StartRemoveCharacterWin();
  if (!Manage::isStory()) return;
  const Ptr<ExplorePosC_One_D> entry = ExplorePosDataManage::GI()->getDById("1");
  if (!entry) return logError("the map has no entry \"1\" for the city at " + posS.str());
  entry->SetPos(CellKey::getVecFromS(posS));
  popups.ShowCharacterWin(popups.getDByName(entry->name), {.isAdd = true,
                                                           .COD = entry,
                                                           .type = CW_TypeEnum::攻陷,
                                                           .cbd = toNum,
                                                           .isCanClickBG = false});
}

void ShiLiMa::StormCity(const Text& posS, const Text& action, const Text& runNumResult) {
  XiuLianManage& points = *XiuLianManage::GI();
  points.subXDL();
  const Ptr<ExploreCityPosD_One> city = cityAt(posS);
  const StormPolicy* policy = StormPolicy::named(action);
  if (city && policy) {
    const int64_t copper = policy->loot(*city);
    policy->applyTo(*city);
    if (policy->lootFactor != 0) {
      ChatWindow::addText(UI_Fun::yellow, "你获得了" + VerUI_Ma::GI().getMoneyS(copper) + "。");
    }
    ChatWindow::addText(mindLine(policy->told, policy->mind));
    if (runNumResult) Manage::GI()->RunResultByID(runNumResult);
    policy->reward(player(), copper);
  }
  points.CheckXDL(false);
}

void ShiLiMa::DayStart(bool isInit, int type) {
  ClearShiLiData();
  ManageSave& saves = *ManageSave::GI();
  const Vec2 cell = type == 1 ? kVillage : kHomeCity;
  const Text key = CellKey::getPosS(cell);
  if (type == 1 && saves.GetAppertain(key) != ManageSave::kPlayerFaction) {
    saves.AddCityAppertain(key, ManageSave::kRivalFaction);
    if (Manage::m_uNowChapter == kCountryChapter && Manage::m_uChapterPart == kCountryPart) {
      buildCountry();
    }
    return ChatWindow::addText(UI_Fun::yellow,
                               "阿飞：帮主，vod已经进攻下城北村庄，也许不久就会来攻打我们了。");
  }
  const Ptr<ShiLiData> rivals = saves.getSLD_ByName(ManageSave::kRivalFaction);
  for (const Text& name : rivals->dicPD_Name.keys()) rivals->dicPD_Name.set(name, key);
  dicShiLiAtkPos.set(key, attackerEntry(cell));
  dicShiLiAtkAction.set(ManageSave::kRivalFaction, attackerNode(*rivals));
  if (!isInit) buildCountry();
  ChatWindow::addText(UI_Fun::yellow, "阿飞：帮主，vod已经来进攻我们了，还请速去查看！");
  ExploreManage::GI()->goToPos(
      cell, {.isCheckMoveTo = true, .isCheckSame = true, .isAni = true, .isCheckStop = true});
}

void ShiLiMa::StormCityFailed(const List<Ptr<CharacterBattleData>>& fighters) {
  for (const Ptr<CharacterBattleData>& fighter : fighters) {
    if (!fighter->isPlayerTeam) PD_BackBaseCamp(fighter->name);
  }
  showOwners();
}

void ShiLiMa::StormCityByOther(const Text& posS, const List<Ptr<CharacterBattleData>>& fighters) {
  ManageSave& saves = *ManageSave::GI();
  if (posS == CellKey::getPosS(kHomeCity)) {
    GameEnd();
  } else {
    const Ptr<ShiLiData> own = saves.getSLD_ByName(ManageSave::kPlayerFaction);
    const List<Text> posted = getCityDic(own).get(posS);
    for (const Text& name : posted) own->dicPD_Name.set(name, own->BaseCampPosS);
  }
  saves.AddCityAppertain(posS, fighters[0]->name);
  showOwners();
}

void ShiLiMa::GameEnd() { logDebug("GameEnd"); }

void ShiLiMa::RemoveShiLiAtkPos(const Text& posS) {
  if (const Ptr<ExplorePosC_One_D> attacker = dicShiLiAtkPos.get(posS)) {
    ExplorePosDataManage::GI()->RunPosD(attacker->id, true);
  }
}

bool ShiLiMa::refusesNight() {
  const bool isLastDay =
      TimeManage::GI().getTimeD()->getNum() == TimeManage::getThiredTD()->getNum();
  if (!isLastDay || !dicShiLiAtkPos.has(CellKey::getPosS(kHomeCity))) return false;
  showToast("vod还在门外，今夜谁也睡不着。");
  return true;
}

void ShiLiMa::DayEnd() {
  for (const auto& [attacker, node] : dicShiLiAtkAction) {
    PD_BackBaseCamp(attacker);
    for (const Text& name : node->roleNames) PD_BackBaseCamp(name);
  }
  ClearShiLiData();
}

void ShiLiMa::ClearShiLiData() {
  dicShiLiAtkPos.clear();
  dicShiLiAtkAction.clear();
}
