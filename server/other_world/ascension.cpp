// Ascension (1000): the descendant takes his ancestor's place. The ancestor's save is changed in
// place, so that his party, children, sect, abode and tasks stay as they are.
#include "activities/rules/descendant_rules.h"
#include "core/copy.h"
#include "net/protocol/entry_messages.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/battle/fights.h"
#include "server/goods/bag.h"
#include "server/other_world/room_store.h"
#include "server/trials/trials.h"

namespace server::rooms {
namespace {

void inheritPerson(M_PData& ancestor, const M_PData& heir) {
  ancestor.m_uBodyExp = heir.m_uBodyExp + ancestor.m_uBodyExp / 2;
  ancestor.m_uXiuZhenExp = heir.m_uXiuZhenExp + ancestor.m_uXiuZhenExp / 2;
  ancestor.m_uJJ_Idx = std::max(ancestor.m_uJJ_Idx, heir.m_uJJ_Idx);
  ancestor.m_sLastXiuLian = heir.m_sLastXiuLian;
  ancestor.m_uB_ZhiZi = heir.m_uB_ZhiZi;
  ancestor.m_uX_ZhiZi = heir.m_uX_ZhiZi;
  ancestor.m_uMeiLi = heir.m_uMeiLi;
  ancestor.setLiChang(heir.m_uLiChang);
  ancestor.m_oTF_D = G_Fun::Copy(heir.m_oTF_D);

  LS_Data& crafts = *ancestor.m_oLS;
  crafts.ld_zz = heir.m_oLS->ld_zz;
  crafts.lq_zz = heir.m_oLS->lq_zz;
  crafts.ld_sld = std::max(crafts.ld_sld, heir.m_oLS->ld_sld);
  crafts.lq_sld = std::max(crafts.lq_sld, heir.m_oLS->lq_sld);
  for (const auto& [element, level] : heir.m_oWH_D->m_oDic) {
    ancestor.m_oWH_D->m_oDic.set(element, std::max(ancestor.GetWH(element), level));
  }
  for (const auto& [element, aptitude] : heir.m_oWH_D->m_oZZ_Dic) {
    ancestor.m_oWH_D->m_oZZ_Dic.set(element, aptitude);
  }

  JD_Data& points = *ancestor.m_oJD;
  points.m_oDicJD.clear();
  points.m_uPJ_Num = std::max(
      points.m_uPJ_Num, std::min(points.m_uPJ_Num + heir.JD_getPJ_Num(), ancestor.JD_getMax()));
}

// The heir keeps the arts that he has equipped, and learns the others.
void inheritArts(M_PData& ancestor, const M_PData& heir) {
  const auto former = std::exchange(ancestor.m_dicPD_BagWG, heir.m_dicPD_BagWG);
  for (const auto& [kind, arts] : former) {
    for (const Ptr<PDWuGongData>& art : arts) {
      const Ptr<PDWuGongData> own = ancestor.getWGData(art->lsName);
      if (!own) {
        art->idx = -1;
        ancestor.AddWuGong4Bag(kind, art->lsName, art->lsLV, art);
      } else if (std::pair(art->lsLV, art->exp) > std::pair(own->lsLV, own->exp)) {
        own->lsLV = art->lsLV;
        own->exp = art->exp;
      }
    }
  }
  ancestor.m_dicPD_WG = heir.m_dicPD_WG;
  ancestor.m_dicPD_NG = heir.m_dicPD_NG;
  for (const auto slot : {&M_PData::m_sWaiGong1, &M_PData::m_sWaiGong2, &M_PData::m_sWaiGong3,
                          &M_PData::m_sZhuNeiG, &M_PData::m_sFuNeiG}) {
    ancestor.*slot = heir.*slot;
  }
}

// He wears what he wore. His people stay behind, but hand back what he gave them to wear.
void inheritGoods(Seat& ancestor, const SaveData& below) {
  const M_PData& heir = *below.m_oPlayer;
  for (const auto& [key, goods] : heir.m_dicGoodsNum) bag::putIn(ancestor, goods, Tell::Silent);
  for (const auto& [name, person] : below.m_dicPD_SD) {
    for (const auto& [place, worn] : person->m_dicGoods) bag::putIn(ancestor, worn, Tell::Silent);
  }
  ancestor.giveCopper(heir.m_uTongQian, Tell::Silent);
  ancestor.player().m_dicPDED = heir.m_dicPDED;
}

// Only his own: those of the ancestor's companions and debaters stay.
void inheritBattleRules(SaveData& above, const SaveData& below) {
  const Text name = above.m_oPlayer->getName();
  if (!above.m_oB_AI) above.m_oB_AI = New;
  above.m_oB_AI->dicAI.remove(name);
  if (const Ptr<Battle_PD_AI> own = below.m_oB_AI ? below.m_oB_AI->dicAI.get(name) : nullptr) {
    above.m_oB_AI->dicAI.set(name, own);
  }
}

WS_FreeFS_StartFeiShengRC ascend(Call& c) {
  const Member he = needMember(c);
  const Room room = get(he.room);
  if (!descendantRules::canAscend(c.player(), room.realm)) {
    refuse(
        format("修为到了【{0}】才能飞升。", descendantRules::stageOfAscension(room.realm)->name));
  }
  if (fights::isFighting(c)) refuse("战斗还没有结束。");
  if (trials::runOf(c)) refuse("请先离开历练。");

  c.enter(SaveDataE::YueKa_FS);
  const Ptr<SaveData> below = retire(he);
  hooks::beforeSuccession(c);
  inheritPerson(c.player(), *below->m_oPlayer);
  inheritArts(c.player(), *below->m_oPlayer);
  inheritGoods(c, *below);
  inheritBattleRules(c.save(), *below);
  c.save().m_oBirthT = below->m_oBirthT;
  chat::post(channel(room.id, ChatMode::SystemE),
             {.text = format("【{0}】飞升上界了。", c.nick())});

  WS_FreeFS_StartFeiShengRC reply;
  reply.s_e = c.kind();
  reply.sd = c.saveText();
  return reply;
}

const Feature kAscension("ascension", [] { on(kFreeFS_StartFeiSheng, ascend); });

}  // namespace
}  // namespace server::rooms
