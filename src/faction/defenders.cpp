#include "faction/defenders.h"

#include "battle/rules/post_cb_data.h"
#include "core/cell_key.h"
#include "faction/rules/strongholds.h"
#include "interact/character_win.h"
#include "net/protocol/city_messages.h"
#include "net/pushes/pushes.h"
#include "persons/rules/manage_person.h"

namespace MWS_Battle {
namespace {

template <class Ask>
void fetchDefenders(Message<Ask, WS_FreeGetB_GetDefendRC> message, const Text& pos,
                    const Battle4CW& cw, bool isWeiGong) {
  Ask ask;
  ask.pos = pos;
  request(message, ask, [pos, cw, isWeiGong](const WS_FreeGetB_GetDefendRC& reply) {
    const Ptr<ExploreCityPosD_One> city = cityAt(pos);
    // A refusal has no defenders. The entry moves with the player, who may have walked on.
    if (!onlinePlayer() || !city || reply.def.empty()) return;
    if (CellKey::getPosS(cw.m_oCOD->m_vPos) != pos) return;
    // The popup reads the city's list while it is filled.
    const List<Text> known = std::exchange(city->defend, reply.def);
    B_GetDefend(reply.def, cw, true, isWeiGong);
    city->defend = known;
  });
}

}  // namespace

void WS_FreeGetB_GetDefend(const Text& pos, const Battle4CW& cw) {
  fetchDefenders(kFreeGetB_GetDefend, pos, cw, false);
}

void WS_FreeGetB_WeiGongGetDef(const Text& pos, const Battle4CW& cw) {
  fetchDefenders(kFreeGetB_WeiGongGetDef, pos, cw, true);
}

void B_GetDefend(const List<Text>& def, const Battle4CW& cw, bool isNet, bool isWeiGong) {
  const Ptr<PostCB_Data> post = New;
  for (const Text& name : def) {
    const auto fighter = make<CharacterBattleData>(name, false);
    fighter->m_oData = cw.d;
    post->listCBD.add(fighter);
  }
  for (const Text& ally : cw.m_MCA_One_D->joinNames) {
    post->listCBD.add(make<CharacterBattleData>(ally, true));
  }
  post->resultTo = cw.m_MCA_One_D->resultTo[cw.idx];
  post->d_type = isWeiGong ? strongholdRules::kSiegeLineUp : strongholdRules::kAttackLineUp;
  CharacterManage::GI()->ShowCharacterWin(
      cw.m_oC_D,
      {.isAdd = true, .COD = cw.m_oCOD, .type = CW_TypeEnum::驻守, .cbd = post, .isNet = isNet});
}

void WS_FreeGetB_GetPD(const Text& pos, const Text& name, const Text& type) {
  WS_FreeGetB_GetPD_C ask;
  ask.pos = pos;
  ask.n = name;
  ask.type = type;
  request(kFreeGetB_GetPD, ask, [](const WS_FreeGetB_GetPD_RC& reply) {
    const Ref<CharacterManage> popups = CharacterManage::GI();
    if (!onlinePlayer() || !popups || !reply.name) return;
    popups->AddDWName(reply.name);
    ManagePerson::GI()->AddNetNamePD(reply.name, reply.x, reply.b, reply.m, reply.zy);
    popups->ShowCharacterWin(popups->getDByName(reply.name),
                             {.isAdd = true, .type = CW_TypeEnum::仅返回});
  });
}

}  // namespace MWS_Battle
