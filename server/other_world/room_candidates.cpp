// The search for a descendant (302 to 304), and the sons of the last one (418).
#include "base/type_of.h"
#include "core/random.h"
#include "data/tou_xiang_d.h"
#include "net/protocol/family_messages.h"
#include "net/protocol/room_messages.h"
#include "server/accounts/privileges.h"
#include "server/goods/bag.h"
#include "server/other_world/room_store.h"

namespace server::rooms {
namespace {

struct LastDescendantsSons : Record {
  List<Ptr<PD_SD>> sons = New;
  FIELDS(LastDescendantsSons, sons)
};

DB_YJ_CreateRole& searchOf(Account& player) { return player.accountRecord<DB_YJ_CreateRole>(); }

Ptr<PD_SD> candidateNamed(const List<Ptr<PD_SD>>& candidates, const Text& name) {
  for (const Ptr<PD_SD>& one : candidates) {
    if (one->n == name) return one;
  }
  return nullptr;
}

WS_GetRole4YJ_RC listCandidates(Call& c) {
  DB_YJ_CreateRole& search = searchOf(c);
  if (search.times == 0 && search.list_pd_sd.empty() && !memberOf(c)) search.times = 1;
  WS_GetRole4YJ_RC reply;
  reply.role_d = make<DB_YJ_CreateRole>(search);
  return reply;
}

WS_CreateRole4YJ_RC searchCandidate(Call& c) {
  DB_YJ_CreateRole& search = searchOf(c);
  if (search.times < 1) refuse("寻找次数不足。");
  WS_CreateRole4YJ_RC reply;
  reply.pd_sd = drawCandidate(search.list_pd_sd);
  reply.times = --search.times;
  search.add(reply.pd_sd);
  return reply;
}

WS_AddRole4YJ_TimesRC buySearches(Call& c, const WS_AddRole4YJ_TimesC& ask) {
  DB_YJ_CreateRole& search = searchOf(c);
  if (ask.type == "仙玉") {
    c.takeJade(bag::checkedCount(ask.num, DB_YJ_CreateRole::kMostJadeAtOnce));
    search.times += ask.num * roomNumbers().searchesPerJade;
  } else if (ask.type == "广告") {
    search.times += bag::checkedCount(ask.num, 1);
    privileges::countVideo(c);
  } else {
    refuse(kBadRequest);
  }
  WS_AddRole4YJ_TimesRC reply;
  reply.times = search.times;
  return reply;
}

const Feature kRoomCandidates("room candidates", [] {
  const Handling withoutSave{.needs = Needs::Account};
  on(kGetRole4YJ, withoutSave, listCandidates);
  on(kCreateRole4YJ, withoutSave, searchCandidate);
  on(kAddRole4YJ_Times, withoutSave, buySearches);
  on(kPD_GetSonSave, withoutSave, [](Call& c) {
    WS_PD_GetSonSaveRC reply;
    reply.list = c.accountRecord<LastDescendantsSons>().sons;
    return reply;
  });
});

}  // namespace

Ptr<PD_SD> drawCandidate(const List<Ptr<PD_SD>>& others) {
  const RoomNumbers& table = roomNumbers();
  const auto oneOf = [](const List<Text>& all) { return all[chance::next(0, all.count())]; };
  const Ptr<M_PData> person = New;
  person->learnFirstArts();
  const Ptr<PD_SD> candidate = PD_SD::CreatePD_MPD(person);
  do {
    candidate->n = oneOf(table.surnames);
    candidate->n += oneOf(table.givenNames);
  } while (candidateNamed(others, candidate->n));
  for (int* gift :
       {&candidate->b_zz, &candidate->x_zz, &candidate->ld_zz, &candidate->lq_zz, &candidate->m}) {
    *gift = chance::next(table.leastGift, table.mostGift + 1);
  }
  candidate->m_body = candidate->m_uXiuZhen = table.experience;
  candidate->m_oTF_D->m_sTX = TouXiangD::GI()->getPD_TX_N(candidate->m);
  return candidate;
}

Ptr<PD_SD> takeCandidate(Account& player, const Text& name) {
  DB_YJ_CreateRole& search = searchOf(player);
  const Ptr<PD_SD> chosen = candidateNamed(search.list_pd_sd, name);
  if (!chosen) refuse("请先选择要派遣的人物。");
  search.list_pd_sd.clear();
  return chosen;
}

void rememberSons(Account& player, const SaveData& save) {
  List<Ptr<PD_SD>>& sons = player.accountRecord<LastDescendantsSons>().sons;
  sons.clear();
  for (const auto& [name, one] : save.m_dicPD_SD) {
    if (one->e == PD_SD_E::PD_Son || one->preE == PD_SD_E::PD_Son) sons.add(one);
  }
}

}  // namespace server::rooms
