// How battles start from the map and what follows them.
#include "battle/manage4battle.h"
#include "battle/manager_battle.h"
#include "battle/mb_init_action.h"
#include "core/not_built.h"
#include "core/root/manage.h"
#include "interact/manage_character_action.h"
#include "persons/manage_person.h"
#include "ui/chat_window.h"

void Manage::ShowBattle(const List<Ptr<CharacterBattleData>>& list_d, const Text& battleType,
                        const Text& pos, const Text&, const Text&, bool) {
  if (list_d) {
    m_oShowCharacterBattleData = list_d.get(0);
    m_oSCBD_List = list_d;
  }
  bool byServer = battleType == "战斗" || battleType == "进攻据点" || battleType == "围攻据点";
  if (!isStory() && byServer) return notBuiltTap("battles of the online world");
  m_sBattleType = battleType;
  m_sBattlePos = pos;
  if (battleEndType == "胜利" || battleEndType == "失败") {
    return BattleEnd(battleEndType == "胜利", false);
  }
  Manage4Battle::testBattle(list_d, battleType, pos);
  showBattleWin();
}

void Manage::BattleEnd(bool isLeftWin, bool isRecData) {
  if (isRecData) return showExploreWin();
  ManagePerson& persons = *ManagePerson::GI();
  if (persons.m_oPlayerPD && persons.m_oPlayerPD->m_uPD_NowHP == 0) {
    persons.m_oPlayerPD->m_uPD_NowHP = 10;
  }
  if (m_sBattleType == "战斗") {
    runBattleResult(isLeftWin);
  } else if (m_sBattleType == "进攻据点" || m_sBattleType == "被攻击") {
    notBuilt("strongholds that change hands");
  } else {
    notBuilt("what sparring teaches");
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

void Manage::NetBattleEnd(bool, const Text&) { showExploreWin(); }
void Manage::RunResultByID(const Text& id, const Text& type) {
  const Ptr<ManageCharacterAction>& steps = ManageCharacterAction::GI();
  Ptr<MC_ActionOne_D> node = steps ? steps->getActionByID(id) : nullptr;
  if (!node) return;
  Text speaker = node->name;
  if (speaker.empty() && m_oShowCharacterBattleData) speaker = m_oShowCharacterBattleData->name;
  if (!node->speakText.empty()) {
    ChatWindow::addText(ChatWindow::getRoleSayS(speaker, node->speakText));
  }
  (void)type;
  notBuilt("rewards of what follows a battle");
}

void Manage::RunResultByID4ZX(const Text& id) {
  if (Ptr<MC_ActionOne_D> node = ManageCharacterAction::GI()->getActionByID(id)) node->name = id;
  RunResultByID(id);
}

void Manage::runBattleResult(bool isLeftWin) {
  Ptr<MC_ActionOne_D> node =
      m_oShowCharacterBattleData ? m_oShowCharacterBattleData->m_oData : nullptr;
  if (node && node->battleEndTo.count() > 1) RunResultByID(node->battleEndTo[isLeftWin ? 0 : 1]);
}

void Manage::onBattleEndOver(const Notification& n) {
  const MB_RecData& rec = *n.data.get<Ref<MB_InitAction>>()->oRecData;
  if (rec.bIsNetBattle) m_sBattleEndS = rec.sRecBattleName;
}
