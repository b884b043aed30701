#include "data/pd_sd.h"

#include "base/log.h"
#include "core/copy.h"
#include "core/time_manage.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "interact/rules/character_registry.h"
#include "progression/rules/zm_skill_ma.h"

namespace {

int or60(int aptitude) { return aptitude ? aptitude : 60; }

}  // namespace

Ptr<PD_SD> PD_SD::CreatePD_MPD(const Ptr<M_PData>& d) {
  Ptr<PD_SD> sd = New;
  sd->m_body = d->m_uBodyExp;
  sd->m_uXiuZhen = d->m_uXiuZhenExp;
  sd->b_zz = d->m_uB_ZhiZi;
  sd->x_zz = d->m_uX_ZhiZi;
  sd->m = d->GetMeiLi();
  sd->wg1 = d->getWG_LV(d->m_sWaiGong1);
  sd->wg2 = d->getWG_LV(d->m_sWaiGong2);
  sd->ng1 = d->getWG_LV(d->m_sZhuNeiG);
  sd->ng2 = d->getWG_LV(d->m_sFuNeiG);
  sd->m_oJD = d->m_oJD->Clone();
  sd->m_oWH_D = d->m_oWH_D->Clone();
  sd->m_oTF_D = G_Fun::Copy(d->m_oTF_D);
  sd->m_o_SL_D = G_Fun::Copy(d->m_o_SL_D);
  sd->m_o_QY_D = G_Fun::Copy(d->m_o_QY_D);
  sd->isFemale = d->isFeMale;
  sd->n = d->getName();
  sd->nowSD_HP = d->m_uPD_NowHP;
  sd->nowSD_MP = d->m_uPD_NowMP;
  sd->ld_zz = or60(d->m_oLS->ld_zz);
  sd->lq_zz = or60(d->m_oLS->lq_zz);
  return sd;
}

Ptr<M_PData> PD_SD::toPD(const Ptr<M_PData>& player) const {
  Ptr<M_PData> pd = New;
  pd->m_uBodyExp = m_body;
  pd->m_uXiuZhenExp = m_uXiuZhen;
  pd->m_uB_ZhiZi = b_zz;
  pd->m_uX_ZhiZi = x_zz;
  pd->m_uMeiLi = m;
  pd->m_sWaiGong1 = wg1;
  pd->m_sWaiGong2 = wg2;
  pd->m_sZhuNeiG = ng1;
  pd->m_sFuNeiG = ng2;
  pd->m_oLS->ld_zz = ld_zz;
  pd->m_oLS->lq_zz = lq_zz;
  pd->m_uPD_NowHP = nowSD_HP;
  pd->m_uPD_NowMP = nowSD_MP;
  pd->m_oTF_D = G_Fun::Copy(m_oTF_D);
  pd->m_o_SL_D = G_Fun::Copy(m_o_SL_D);
  pd->m_o_QY_D = G_Fun::Copy(m_o_QY_D);
  pd->isFeMale = isFemale;
  if (player) {
    pd->m_uJJ_Idx = player->m_uJJ_Idx;
    for (const auto& [key, skill] : player->m_oZM_SK->m_oDic) {
      Ptr<ZM_SkillOneD> row;
      if (skill && ZM_Skill_Ma::GI()) row = ZM_Skill_Ma::GI()->getDByName(skill->name);
      if (row && row->type == "修炼") pd->m_oZM_SK->m_oDic.set(key, skill->Clone());
    }
  }
  pd->m_oJD = m_oJD->Clone();
  pd->m_oWH_D = m_oWH_D->Clone();
  if (CharacterRegistry::current) {
    if (auto known = CharacterRegistry::current->getDByName(n)) pd->m_uLiChang = known->LiChang;
  }
  pd->setName(n);
  giveArts(pd);
  return pd;
}

void PD_SD::giveArts(const Ptr<M_PData>& pd) const {
  for (const auto& [name, art] : m_dicNameWG) {
    Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(art->lsName);
    if (!e) {
      logError("no such art in the catalogue: " + art->lsName);
      continue;
    }
    art->idx = -1;
    pd->AddWuGong4Bag(e->type, art->lsName, art->lsLV, art);
  }
  pd->initWG();
  int slot = 0;
  for (const Text& text : {wg1, wg2}) {
    if (Ptr<PDWuGongData> art = text ? getWG_Name(text) : nullptr) {
      pd->learnNewWG(true, art->lsName, {.idx = slot, .lv = art->lsLV, .isAddBag = true});
    }
    ++slot;
  }
  pd->m_dicPDED = getED(pd);
  for (const auto& [kind, art] : m_dicWG) {
    for (const Ptr<PDWuGongData>& own : pd->m_dicPD_BagWG.get(kind)) {
      if (own->lsName == art->lsName) own->exp = art->exp;
    }
  }
}

void PD_SD::setWG(const Text& type, int lv, const Text& n) {
  const Text text = textOfWG(n, lv);
  if (type == "武技") wg1 = text;
  if (type == "法术") wg2 = text;
  if (type == "内功") ng1 = text;
  if (type == "心法") ng2 = text;
}

void PD_SD::initWG() {
  if (wg1) addWG("武技", wg1);
  if (wg2) addWG("法术", wg2);
  if (ng1) addWG("内功", ng1);
  if (ng2) addWG("心法", ng2);
}

void PD_SD::addWG(const Text& type, const Text& n) {
  if (m_dicWG.has(type)) return;
  Text name;
  int lv;
  if (!readArtText(n, name, lv)) return;
  const auto art = make<PDWuGongData>(name, lv, -1, -1);
  if (const auto known = m_dicNameWG.get(name)) art->exp = known->exp;
  m_dicWG.add(type, art);
}

Ptr<PDWuGongData> PD_SD::getWG_Name(const Text& s) {
  Text name;
  int lv;
  return readArtText(s, name, lv) ? make<PDWuGongData>(name, lv, -1, 0) : nullptr;
}

Dic<Text, Ptr<PDEquipData>> PD_SD::getED(const Ptr<M_PData>& pd) const {
  Dic<Text, Ptr<PDEquipData>> worn = New;
  for (const auto& [place, item] : m_dicGoods) {
    auto slot = make<PDEquipData>(item->bagKey());
    slot->setGID(item);
    worn.add(place, slot);
    pd->addGoods4Bag(item->bagKey(), 1, {.lv = item->lv, .gi = item->gi_id ? item : nullptr});
  }
  return worn;
}

int PD_SD::getNowAge(int startT, int nowY) const {
  return nowY - TimeManage::getTimeD_ByIntNum(BirthT - startT)->GetY();
}
