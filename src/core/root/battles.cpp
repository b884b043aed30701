// How battles start from the map and what follows them.
#include "battle/manage4battle.h"
#include "battle/manager_battle.h"
#include "battle/mws_battle.h"
#include "battle/player_control.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/mb_init_action.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/manage_explains.h"
#include "data/ui_fun.h"
#include "faction/shi_li_ma.h"
#include "interact/action4.h"
#include "interact/answer.h"
#include "interact/character_manage.h"
#include "interact/rules/manage_character_action.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "story/game_end_win.h"
#include "story/story_windows.h"
#include "ui/chat_window.h"
#include "world/explore_manage.h"

void Manage::ShowBattle(const List<Ptr<CharacterBattleData>>& list_d, const Text& battleType,
                        const Text& pos, const Text& fromID, const Text& toID, bool isFastBattle) {
  if (list_d) {
    m_oShowCharacterBattleData = list_d.get(0);
    m_oSCBD_List = list_d;
  }
  if (!isStory() && battleType == "战斗") {
    return MWS_Battle::WS_FreeFB_StartBattle(fromID, toID, isFastBattle);
  }
  if (!isStory() && (battleType == "进攻据点" || battleType == "围攻据点")) {
    return MWS_Battle::WS_BattleAtkCity(pos, battleType);
  }
  m_sBattleType = battleType;
  m_sBattlePos = pos;
  if (battleEndType == "胜利" || battleEndType == "失败") {
    return BattleEnd(battleEndType == "胜利", false);
  }
  Manage4Battle::testBattle(list_d, battleType, pos);
  showBattleWin();
}

namespace {

void attackEnds(bool isWon) {
  if (isWon) {
    const Ptr<MC_ActionOne_D>& node = Manage::m_oShowCharacterBattleData->m_oData;
    const Text winNode = node ? node->battleEndTo.get(0) : Text();
    return ShiLiMa::AtkCity(Manage::m_sBattlePos, player().getName(), winNode);
  }
  XiuLianManage& training = *XiuLianManage::GI();
  training.subXDL();
  const auto city = ExploreManage::GI()->getCityD_ByPos(Manage::m_sBattlePos, -1);
  ChatWindow::addText(ChatWindow::getDefaltCol(),
                      "你进攻【" + (city ? city->name : Text("据点")) + "】失败了。");
  training.CheckXDL(false);
}

// The rival's last attack, on the day that ends the second chapter.
bool isLastDefence() {
  return Manage::m_sBattleType == "被攻击" &&
         TimeManage::GI().getTimeD()->getNum() == TimeManage::getThiredTD()->getNum();
}

void lastDefenceEnds(bool isWon) {
  if (isWon) ShowHeldGateWin();
  else ShowGameEndWin(true, "第二章Lose");
}

void defenceEnds(bool isWon) {
  const auto& opponent = Manage::m_oShowCharacterBattleData;
  const Text name = opponent ? opponent->name : Text("");
  if (isWon) {
    ChatWindow::addText(ChatWindow::getDefaltCol(), "你抵挡住了【" + name + "】的进攻。");
    ShiLiMa::StormCityFailed(Manage::m_oSCBD_List);
  } else {
    ChatWindow::addText(UI_Fun::cyan, "你没能抵挡住【" + name +
                                          "】的进攻。该地域已经归属该势力。"
                                          "如果自己原本据点被占领，游戏将结束。");
    ShiLiMa::StormCityByOther(Manage::m_sBattlePos, Manage::m_oSCBD_List);
  }
  ShiLiMa::RemoveShiLiAtkPos(Manage::m_sBattlePos);
}

}  // namespace

void Manage::BattleEnd(bool isLeftWin, bool isRecData) {
  // A popup about a fighter goes with the fight.
  if (Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
  if (isRecData) return showExploreWin();
  const Answer::Hearing answer(m_oShowCharacterBattleData ? m_oShowCharacterBattleData->name : "");
  ManagePerson& persons = *ManagePerson::GI();
  if (persons.m_oPlayerPD && persons.m_oPlayerPD->m_uPD_NowHP == 0) {
    persons.m_oPlayerPD->m_uPD_NowHP = 10;
  }
  if (isLastDefence()) {
    lastDefenceEnds(isLeftWin);
    return showExploreWin();
  }
  if (m_sBattleType == "战斗") {
    runBattleResult(isLeftWin);
  } else if (m_sBattleType == "进攻据点") {
    attackEnds(isLeftWin);
  } else if (m_sBattleType == "被攻击") {
    defenceEnds(isLeftWin);
  } else if (m_oShowCharacterBattleData) {
    Action4Win::GI().QingJiao(m_oShowCharacterBattleData->name);
  }
  // Whoever was beaten has recovered by the next meeting.
  for (const auto& [id, pd] : persons.getRunningPD()) {
    if (!pd->m_bIsPlayer && pd->m_uPD_NowHP == 0) pd->m_uPD_NowHP = pd->m_uPD_NowMP = -1;
  }
  m_oSCBD_List = nullptr;
  m_oShowCharacterBattleData = nullptr;
  m_sBattlePos = nullptr;
  showExploreWin();
}

namespace {

// Where a step goes on after a fight; none when it doesn't say.
Text afterFight(const Ptr<MC_ActionOne_D>& step, bool isLeftWin) {
  return step ? step->battleEndTo.get(isLeftWin ? 0 : 1) : Text();
}

}  // namespace

Text Manage::getSpoils(const MB_RecData& ended) {
  const auto& opponent = m_oShowCharacterBattleData;
  Ptr<MC_ActionOne_D> fought;
  if (!ended.bIsNetBattle) {
    if (m_sBattleType == "战斗" && opponent) fought = opponent->m_oData;
  } else if (!ended.sFuBenToID.empty()) {
    fought = ManageCharacterAction::GI()->getActionByID(ended.sFuBenToID, true);
  }
  const Text to = afterFight(fought, ended.isLeftWin);
  const auto step = to ? ManageCharacterAction::GI()->getActionByID(to, true) : nullptr;
  if (!step || step->rewardRand) return "";
  Text words = "";
  for (int i = 0; i < step->rewardName.count(); ++i) {
    const Text& key = step->rewardName[i];
    const int amount = std::max(1, toInt(step->rewardNum.get(i)));
    const auto item = ME::ManageExplains::GI()->getExplainByName(key);
    if (key == "铜钱") words += "  " + VerUI_Ma::GI().getExactMoneyS(amount);
    else if (key == "炼体增加") words += Text("  ") + amount + " 炼体经验";
    else if (key == "修真增加") words += Text("  ") + amount + " 修真经验";
    else if (item && item->type) words += "  " + key + " x" + amount;
  }
  return words;
}

void Manage::NetBattleEnd(bool isLeftWin, const Text& fubenID) {
  if (!fubenID.empty()) {
    const Answer::Hearing answer(m_oShowCharacterBattleData ? m_oShowCharacterBattleData->name
                                                            : "");
    const auto step = ManageCharacterAction::GI()->getActionByID(fubenID);
    if (const Text to = afterFight(step, isLeftWin)) RunResultByID(to);
  }
  showExploreWin();
}

void Manage::StartRunBattle() {
  const Ptr<MB_RecData> rec = std::exchange(m_oRunRecData, nullptr);
  if (!rec) return;
  // The fight before it must still bring its rewards.
  if (const auto hand = PlayerControl::GI(); hand && hand->isShowEnd) hand->BattleEndClick();
  RemoveSubWin();
  if (!MWS_Battle::show(rec)) return;
  // Who speaks after the fight: the owner of the node that led to it, else the first opponent.
  const auto from = rec->sFuBenFromID.empty()
                        ? nullptr
                        : ManageCharacterAction::GI()->getActionByID(rec->sFuBenFromID, true);
  const Text opponent = ManagerBattle::GI()->getFirstIA()->m_ary_R_GO[0]->m_oBRD->name;
  m_oShowCharacterBattleData =
      make<CharacterBattleData>(from && !from->name.empty() ? from->name : opponent, false);
  m_oShowCharacterBattleData->m_oData = from;
}

void Manage::RunResultByID(const Text& id, const Text& type) {
  const Ptr<MC_ActionOne_D> step = ManageCharacterAction::GI()->getActionByID(id);
  if (!step) return;
  const Text speaker = step->name                   ? step->name
                       : m_oShowCharacterBattleData ? m_oShowCharacterBattleData->name
                                                    : Text("");
  if (!step->speakText.empty()) {
    ChatWindow::addText(ChatWindow::getRoleSayS(speaker, step->speakText));
  }
  const Text gained = ChatWindow::getRewardS_4Goods(step, speaker, type, false);
  if (gained) ChatWindow::addText(gained);
}

void Manage::RunResultByID4ZX(const Text& id) {
  if (const auto step = ManageCharacterAction::GI()->getActionByID(id)) step->name = id;
  RunResultByID(id);
}

void Manage::runBattleResult(bool isLeftWin) {
  const auto& opponent = m_oShowCharacterBattleData;
  const Text to = afterFight(opponent ? opponent->m_oData : nullptr, isLeftWin);
  if (to) RunResultByID(to);
}

void Manage::onBattleEndOver(const Notification& n) {
  const MB_RecData& rec = *n.data.get<Ref<MB_InitAction>>()->oRecData;
  if (rec.bIsNetBattle) m_sBattleEndS = rec.sRecBattleName;
}
