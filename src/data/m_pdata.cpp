#include "data/m_pdata.h"

#include <algorithm>

#include "base/log.h"
#include "base/number.h"
#include "battle/battle_role_data_a.h"
#include "battle/calculate.h"
#include "core/copy.h"
#include "core/loom.h"
#include "core/rand_name.h"
#include "core/root/game_tools.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/player_action.h"
#include "progression/tian_fu_data.h"
#include "progression/xiu_lian_jing_jie.h"

namespace {

std::vector<std::function<void()>>& bagListeners() {
  static std::vector<std::function<void()>> all;
  return all;
}

}  // namespace

// ---- identity and copies ----------------------------------------------------------------------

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

// ---- goods and money --------------------------------------------------------------------------

void M_PData::onBagChange(std::function<void()> listener) {
  bagListeners().push_back(std::move(listener));
}

void M_PData::addGoods4Bag(const Text& k, double v, bool, int lv, const Text&,
                           const Ptr<GoodsInfoData>& gi, bool isBD) {
  Ptr<GoodsInfoData> entry;
  if (gi) {
    v = gi->num;
    if (!m_dicGoodsNum.tryAdd(gi->gi_id, gi)) return;
    entry = gi;
    ME::ManageExplains::GI()->addExp4LianQi(gi);
  } else if (Ptr<GoodsInfoData>* have = m_dicGoodsNum.find(k)) {
    entry = *have;
    entry->num += v;
  } else {
    entry = New;
    entry->num = v;
    entry->lv = lv;
    int plus = k.indexOf("+");
    entry->baseN = plus < 0 ? k : k.sub(0, plus);
    m_dicGoodsNum.add(k, entry);
  }
  if (isBD) entry->bd_num += v;
  // Whoever adds less than nothing must not leave an empty entry.
  if (!gi && !(entry->num > 0)) m_dicGoodsNum.remove(k);
}

void M_PData::subGoods4Bags(const Text& k, double v, bool isBD_Sub) {
  if (Ptr<GoodsInfoData> entry = m_dicGoodsNum.get(k)) {
    if (isBD_Sub) entry->bd_num = std::max(entry->bd_num - v, 0.0);
    if (entry->num - v > 0) {
      entry->num -= v;
    } else {
      m_dicGoodsNum.remove(k);
      // What is gone can't be worn.
      for (const Text& place : m_dicPDED.keys()) {
        const Ptr<PDEquipData> worn = m_dicPDED[place];
        if (worn && !worn->m_oGid && worn->lsName == k) m_dicPDED.remove(place);
      }
    }
  }
  if (!m_bIsPlayer) return;
  for (const auto& listener : bagListeners()) listener();
}

double M_PData::getGoodsNum(const Text& d) const {
  if (d == "铜钱") return m_uTongQian;
  Ptr<GoodsInfoData> entry = m_dicGoodsNum.get(d);
  return entry ? entry->num : 0;
}

double M_PData::getLS_Num() const { return getGoodsNum("灵石"); }

double M_PData::getBD_LS() const { return getGoodsNum("灵石") + getGoodsNum("绑定灵石"); }

List<Ptr<GoodsInfoData>> M_PData::getGoodsList4Type(const Text& typeN) const {
  List<Ptr<GoodsInfoData>> out = New;
  for (const auto& [key, entry] : m_dicGoodsNum) {
    if (entry->baseN == typeN) out.add(entry);
  }
  out.sort(GoodsInfoData::GID_Sort);
  return out;
}

List<Ptr<GoodsInfoData>> M_PData::getGoodsList4ED_Type(const Text& type) const {
  List<Ptr<GoodsInfoData>> out = New;
  for (const auto& [key, entry] : m_dicGoodsNum) {
    entry->Name = key;
    Ptr<explainsData> e = entry->toED("", false);
    if (e && e->type == type) out.add(entry);
  }
  return out;
}

void M_PData::saveTongQian(double v) { ManageSave::GI()->SaveTongQian(getName(), v); }

// ---- growth and standing ----------------------------------------------------------------------

template <class T>
void M_PData::show(const char* key, T value) {
  if (!view()) return;
  Ref<Counted> shown = m_oCPD;
  Loom::QueueOnMainThread(
      [shown, key, value] {
        if (auto* v = dynamic_cast<PersonView*>(shown.get())) v->updateLabel(key, toText(value));
      },
      1);
}

void M_PData::setBodyExp(double v) {
  if (v == m_uBodyExp) return;
  m_uBodyExp = v;
  show("m_uBodyExp", v);
}

void M_PData::setXiuZhenExp(double v) {
  if (v == m_uXiuZhenExp) return;
  m_uXiuZhenExp = v;
  show("m_uXiuZhenExp", v);
}

void M_PData::setSpar(int v) {
  m_uSpar = v;
  show("m_uSpar", v);
}

void M_PData::setBodyZhiZi(int v) {
  m_uB_ZhiZi = v;
  show("ZhiZi", v);
}

void M_PData::setYiLi(int v) { show("YiLi", v); }

void M_PData::setJiaZu(int v) { show("JiaZu", v); }

void M_PData::AddBodyExp(double v) {
  setBodyExp(m_uBodyExp + v);
  if (!m_bIsPlayer) ManageSave::GI()->SaveXiuLian(getName(), JJEnum::炼体, m_uBodyExp);
}

void M_PData::AddXiuZhenExp(double v) {
  setXiuZhenExp(m_uXiuZhenExp + v);
  if (!m_bIsPlayer) ManageSave::GI()->SaveXiuLian(getName(), JJEnum::修真, m_uXiuZhenExp);
}

int M_PData::getXingDongLi() const { return toInt(m_uXingDongLi); }

bool M_PData::subXingDongLi() {
  if (m_uXingDongLi <= 0) return false;
  m_uXingDongLi -= 1;
  return true;
}

void M_PData::setXJ(int v) { m_uXinJing = std::clamp(v, -100, 100); }

void M_PData::setLiChang(int v) {
  m_uLiChang = v;
  if (m_bIsPlayer) ManageSave::GI()->SetLiChang(v);
}

int M_PData::getYaoQingNum(int meiLi) const {
  double price = (m_uBodyExp + m_uXiuZhenExp) * 500 * m_uB_ZhiZi * m_uX_ZhiZi / 10000 * 0.8f;
  float discount = 1 / (float(meiLi) / 60);
  return toInt(price * discount);
}

int M_PData::JD_getAdd() const {
  int sum = 0;
  for (const auto& [name, points] : m_oJD->m_oDicJD) sum += points;
  return sum;
}

int M_PData::JD_getMax() const {
  return 3 * std::min(m_uJJ_Idx, XiuLianJingJie::GI()->getMax()->sub_jj - 18);
}

bool M_PData::JD_addPJ_Num(int n) {
  if (m_oJD->m_uPJ_Num + n > JD_getMax()) return false;
  m_oJD->m_uPJ_Num += n;
  return true;
}

bool M_PData::JD_isCanAdd(const Text&, int d) const {
  return JD_getAdd() + d <= std::min(JD_getMax(), m_oJD->m_uPJ_Num);
}

int M_PData::JD_getPD(const Text& s) const {
  int sum = m_uJJ_Idx + JD_get(s);
  for (const auto& [slot, name] : m_oTF_D->learn_d->m_oIdxDic) {
    Ptr<TianFuDataOneD> talent = TianFuData::GI()->getDByName(name);
    Ptr<LearnSkillOneD> learned = m_oTF_D->learn_d->m_oHaveDic.get(name);
    if (!talent || !learned) continue;
    for (int i = 0; i < talent->AddK.count(); ++i) {
      if (talent->AddK[i] == s) sum += toInt(talent->AddV[i] * float(learned->lv));
    }
  }
  return sum;
}

int M_PData::getZM_SK_LV(const Text& n) const {
  Ptr<ZM_SkillC> skill = m_oZM_SK->m_oDic.get(n);
  return skill ? skill->lv : 0;
}

int M_PData::getBaseFT() { return uFT = Calculate::getBattleFT(*this); }

int M_PData::getSumFT(bool isReForceCal) {
  if (m_uSumFT == 0 || isReForceCal) m_uSumFT = Calculate::getBRD_ByPData(this, true)->getFT();
  return m_uSumFT;
}

int M_PData::getTeamFT() {
  int sum = getSumFT(true);
  for (const Ptr<PDDuiWuData>& member : getAryDW()) {
    if (Ptr<M_PData> pd = member->getPD()) sum += Calculate::getBRD_ByPData(pd, true)->getFT();
  }
  return sum;
}

int M_PData::getWG_FT() {
  Ptr<BattleRoleData> fighter = Calculate::getBRD_ByPData(this, true);
  int sum = 0;
  for (const auto& [name, action] : fighter->getAction()->getActions()) {
    if (action->fA_ID != BattleRoleData_A::kBasicAttack) {
      sum += Calculate::getBattleFT4WG(*fighter, *action);
    }
  }
  return sum;
}

void M_PData::printM_PData() {
  logInfo("Name " + getName());
  logInfo(Text("FT ") + getBaseFT());
  logInfo(Text("BodyExp ") + m_uBodyExp);
  logInfo(Text("Energy ") + 0);
  logInfo(Text("JiaZu ") + getJiaZu());
  logInfo(Text("Spar ") + m_uSpar);
  logInfo(Text("XiuZhenExp ") + m_uXiuZhenExp);
  logInfo(Text("YiLi ") + getYiLi());
  logInfo(Text("ZhiZi ") + m_uB_ZhiZi);
}

// ---- view, rewards ----------------------------------------------------------------------------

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
}

void M_PData::addGoods4FromPlot(const Ptr<PlayerAction>& pa, goodsEnum key, int value,
                                const Text& condi, const Text& good_id, ADFromType fromType) {
  Ptr<ActionData> gain = G_Fun::addPA_NewKeyValue(*pa, key, value, condi, good_id, fromType);
  if (PersonView* v = view()) {
    v->addToDayActionData(gain->condi, gain->key, gain->value, gain->actionName,
                          gain->uSuccessType, gain->fromType, gain->goods_id, gain->uAddValueType);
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
