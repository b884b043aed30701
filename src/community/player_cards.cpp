// The cards of other players, of their companions, and of the fighters of a replay.
#include "base/type_of.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "community/rank_requests.h"
#include "data/manage_explains.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "interact/popup_layer.h"
#include "net/protocol/ranking_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"

namespace {

// Gives a card's person the arts that a fighter has in his slots.
void takeFightersArts(M_PData& pd, const Dic<Text, Ptr<PDWuGongData>>& arts, Text& first,
                      Text& other) {
  for (const auto& [key, art] : arts) {
    const auto entry = art ? ME::ManageExplains::GI()->getExplainByName(art->lsName) : nullptr;
    if (!entry || art->idx == -1) continue;
    (art->idx == 0 ? first : other) = art->lsName;
    pd.m_dicPD_BagWG.tryAdd(entry->type, New);
    pd.m_dicPD_BagWG[entry->type].add(art);
  }
}

}  // namespace

void F_Rank_Ma::WS_FreeRK_One_PD_Info(int id, const CardChoice& choice) {
  WS_FreeRK_One_PD_InfoC ask;
  ask.id = id;
  ask.sd_name = choice.sd_name;
  ask.isJB = choice.isJB;
  ask.isYJ = choice.isYJ;
  request(kFreeRK_One_PD_Info, ask, &ShowPD_RC);
}

void F_Rank_Ma::ShowPD_RC(const Ptr<WS_FreeRK_One_PD_InfoRC>& rc) {
  Ref<CharacterManage> popups = CharacterManage::GI();
  if (!popups || !rc->pd || rc->pd->getName().empty()) return;
  const Text name = rc->pd->getName();
  popups->AddDWName(name);
  ManagePerson::GI()->AddNetNamePD(rc->pd);
  const CW_TypeEnum mode = rc->isBattleInfo ? CW_TypeEnum::战斗信息_战斗中
                           : rc->isJB       ? CW_TypeEnum::举报
                                            : CW_TypeEnum::战斗信息;
  // The windows' layer doesn't move aside for a fight, so the card needs no shift there.
  liftOverWindows(popups->ShowCharacterWin(
      popups->getDByName(name), {.isAdd = true, .type = mode, .cbd = rc, .isNet = true}));
}

void F_Rank_Ma::ShowPD_FT_4Battle(const Ptr<BattleRoleData>& brd) {
  Ptr<WS_FreeRK_One_PD_InfoRC> card = New;
  card->isBattleInfo = true;
  card->pd = New;
  M_PData& pd = *card->pd;
  takeFightersArts(pd, brd->m_dicPD_NG, pd.m_sZhuNeiG, pd.m_sFuNeiG);
  takeFightersArts(pd, brd->m_dicPD_WG, pd.m_sWaiGong1, pd.m_sWaiGong2);
  pd.setName(brd->name);
  if (brd->name.empty()) return;
  Calculate::setBackBRD(brd);
  ShowPD_RC(card);
}
