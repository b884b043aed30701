#include "data/m_pdata.h"

#include "base/log.h"
#include "core/copy.h"
#include "core/rand_name.h"
#include "core/toast.h"
#include "data/dormant/day_plan_source.h"
#include "data/game_tools.h"
#include "data/manage_save.h"
#include "data/player_action.h"
#include "persons/rules/manage_person.h"

const Text& M_PData::getName() {
  if (!fullName) flushFullName();
  return fullName;
}

void M_PData::setName(const Text& s) { Name = fullName = s; }

void M_PData::setName(const NameData& v) {
  Name = v.Name;
  SurName = v.SurName;
  isFeMale = v.isFeMale;
}

void M_PData::flushFullName() { fullName = Text("") + SurName + Name; }

Ptr<M_PData> M_PData::DeepClone() const { return G_Fun::copyOf(*this).as<M_PData>(); }

void M_PData::init() {
  if (m_oLS->ld_zz == 0) m_oLS->ld_zz = LD_ZZ;
  if (m_oLS->lq_zz == 0) m_oLS->lq_zz = LQ_ZZ;
}

void M_PData::initFromData() {
  if (m_sXG4Data) m_oTF_D->m_sTF_XG = m_sXG4Data;
}

bool M_PData::AddDW(int id, bool CheckHave, const Text& n) {
  auto refuse = [](const char* why) {
    showToast(why);
    return false;
  };
  if (m_dicPD_DW.count() >= 3) return refuse("队伍人数已超出上限");
  for (const auto& [slot, member] : m_dicPD_DW) {
    if (CheckHave && ((id != -1 && member->id == id) || (n && member->n == n))) {
      return refuse("队友已存在该人物");
    }
  }
  if (m_dicPD_DW.has("0") && m_dicPD_DW.has("1")) return refuse("队伍人数已超出上限");
  AddDW(m_dicPD_DW.has("0") ? "1" : "0", id, n);
  return true;
}

void M_PData::AddDW(const Text& idx, int id, const Text& n) {
  if (m_dicPD_DW.has(idx)) return;
  if (Ptr<SaveData> sd = ManageSave::GI()->SD; sd && n) {
    Ptr<PD_SD> saved = sd->m_dicPD_SD.get(n);
    if (!saved) {
      if (Ptr<M_PData> pd = ManagePerson::GI()->getPDByName(n, true, false, true)) {
        saved = PD_SD::CreatePD_MPD(pd);
        sd->m_dicPD_SD.set(n, saved);
      }
    }
    if (saved) saved->initWG();
  }
  m_dicPD_DW.add(idx, make<PDDuiWuData>(toInt(std::strtol(idx.c_str(), nullptr, 10)), id, n));
  flushPlayerUI();
}

void M_PData::SubDW(int id, const Text& n) {
  for (const auto& [slot, member] : m_dicPD_DW) {
    if (member->n == n || member->id == id) return subDW(Text(slot));
  }
  logError(Text("SubDW Error ") + id);
}

void M_PData::subDW(const Text& idx) {
  m_dicPD_DW.remove(idx);
  flushPlayerUI();
}

void M_PData::updata4CPD() {
  setSpar(m_uSpar);
  setBodyZhiZi(m_uB_ZhiZi);
  setJiaZu(0);
  setYiLi(0);
}

void M_PData::flushPlayerUI() {
  if (PersonView* v = view()) v->flushPlayerInfoUI();
}

void M_PData::AddKeyValue(goodsEnum k, int v, const Text& condi) {
  switch (k) {
    case goodsEnum::晶石: AddSpar(v); break;
    case goodsEnum::境界: AddXiuZhenExp(v); break;
    case goodsEnum::家族: AddJiaZu(v); break;
    case goodsEnum::炼体: AddBodyExp(v); break;
    case goodsEnum::主内功:
    case goodsEnum::辅内功:
      if (PersonView* shown = view()) shown->addProcess(k, v, condi);
      break;
    default: break;
  }
  if (DayPlanSource* source = DayPlanSource::GI()) source->addKeyValue(*this, k, v);
}

void M_PData::addGoods4FromPlot(const Ptr<PlayerAction>& pa, goodsEnum key, int value,
                                const Text& condi, const Text& good_id, ADFromType fromType) {
  Ptr<ActionData> gain = G_Fun::addPA_NewKeyValue(*pa, key, value, condi, good_id, fromType);
  if (PersonView* v = view()) {
    v->addToDayActionData(gain->condi, gain->key, gain->value, gain->actionName, gain->uSuccessType,
                          gain->fromType, gain->goods_id, gain->uAddValueType);
  }
}

bool M_PData::checkHaveSpar(const PlayerAction& pa) const {
  bool costs = false;
  int left = m_uSpar;
  for (const Ptr<ActionData>& result : pa.m_oAD) {
    if (result->key != goodsEnum::晶石) continue;
    costs = true;
    left += result->value;
  }
  return !costs || left > 0;
}

Text M_PData::getProcessName(goodsEnum k) const {
  if (k == goodsEnum::主内功 || k == goodsEnum::主内功等级) return m_sZhuNeiG;
  if (k == goodsEnum::辅内功 || k == goodsEnum::辅内功等级) return m_sFuNeiG;
  logError("no inner art goes with " + nameOf(k));
  return {};
}
