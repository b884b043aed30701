#include "trade/auction/pm_find_d.h"

#include "craft/rules/lian_qi_ma.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "net/request.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "trade/auction/pm_ui_buy_ma.h"

namespace {

constexpr const char* kAnyGoods = "所有物品";

// A grade's position is its `br_lv` + 1.
List<Text> searchGrades() { return {"所有等阶", "普通", "地阶", "天阶"}; }

// The major realms by their short names.
Dic<Text, int> searchRealms() {
  Dic<Text, int> realms = New;
  for (const auto& [name, stage] : XiuLianJingJie::GI()->getDicNameD()) {
    if (stage->type == 1) realms.tryAdd(stage->name.sub(0, 2), stage->JJ_Idx);
  }
  return realms;
}

}  // namespace

void PM_FindD::Init() {
  AddOne("所有类别", {kByRealm}, 1);
  AddOne(kByName, New, 1);
  for (const char* key : {"图纸类", "装备类"}) AddOne(key, {kByRealm}, 1);
  for (const char* key : {"功法类", "碎片类"}) AddOne(key, {kByGrade, kByRealm}, 1);
  for (const char* key : {"丹药类", "矿石类", "植物类"}) AddOne(key, {kByRealm}, 1);
  for (const char* key : {kByRealm, kByGrade}) AddOne(key, New, 2);
}

void PM_FindD::AddOne(const Text& key, const List<Text>& next_s, int idx) {
  dic_oneD.set(key, {getTypeList(key), next_s, idx});
}

List<Text> PM_FindD::getTypeList(const Text& type) {
  if (type == kByGrade) return searchGrades();
  List<Text> values = New;
  const auto addOnce = [&](const Text& value) {
    if (!values.has(value)) values.add(value);
  };
  if (type == kByName) {
    values.add(kTypedName);
    values.add(kWantedByTask);
  } else if (type == kByRealm) {
    values.add("所有境界");
    values.addAll(searchRealms().keys());
  } else if (type == "装备类") {
    for (const auto& [id, recipe] : LianQi_Ma::GI()->getD()) addOnce(recipe->type);
  } else if (type == "功法类") {
    for (const auto& [id, art] : ManageWuGong::GI()->getAllDicByID()) {
      if (const auto e = ME::ManageExplains::GI()->getExplainByName(art->m_sName)) addOnce(e->type);
    }
  } else {
    values.add(kAnyGoods);
  }
  return values;
}

List<Text> PM_FindD::getList4Idx(int idx, const Text& pre_name) const {
  List<Text> keys = New;
  if (pre_name) {
    keys.addAll(dic_oneD.get(pre_name).next_s);
    return keys;
  }
  for (const auto& [key, one] : dic_oneD) {
    if (one.m_uIdx == idx) keys.add(key);
  }
  return keys;
}

Ptr<WS_FreePM_GID_Type4Find> PM_FindD::toFindD(const WS_PM_FindOne4SaveD& saveD) {
  Ptr<WS_FreePM_GID_Type4Find> find = New;
  find->is_js = saveD.is_js;
  find->br_lv = -1;
  for (int i = 0; i < saveD._list_s.count(); ++i) {
    const Text &key = saveD._list_s[i], &value = saveD._next_s[i];
    if (key == kByRealm) find->jj_idx = searchRealms().get(value);
    else if (key == kByGrade) find->br_lv = searchGrades().indexOf(value) - 1;
    else if (key == kByName) find->name = value;
    else if (value != kAnyGoods) find->o_type = value;
    else if (key != "所有类别") find->o_type = key.sub(0, 2);
  }
  return find;
}

bool PM_UI_BuyMa_FindOne::init(int idx, const PM_FindD& findD, const Text& pre_type) {
  if (!m_oFindD) {
    m_oFirst->changed.add([this] { PopChange1(); });
    m_oSecond->changed.add([this] { PopChange2(); });
  }
  m_oIdx = idx;
  m_oFindD = &findD;
  m_oFirst->items = findD.getList4Idx(idx, pre_type);
  if (m_oFirst->items.empty()) return false;
  setQuietly(*m_oFirst, m_oFirst->items.first());
  PopChange1();
  return true;
}

void PM_UI_BuyMa_FindOne::setQuietly(DropDown& list, const Text& value) {
  isHide2 = true;
  list.setValue(value);
  isHide2 = false;
}

void PM_UI_BuyMa_FindOne::SetV(const Text& v) { setQuietly(*m_oSecond, v); }

void PM_UI_BuyMa_FindOne::PopChange1() {
  if (isHide2) return;
  const Text key = m_oFirst->value();
  const List<Text> values = m_oFindD->valuesOf(key);
  m_oSecond->items = values;
  SetV(key == PM_FindD::kByRealm && values.has(lastRealm_) ? lastRealm_ : values.get(0));
  if (m_oIdx == 1) object()->above<PM_UI_BuyMa>()->ChooseFind1(key);
  PopChange2();
}

void PM_UI_BuyMa_FindOne::PopChange2() {
  if (isHide2) return;
  const Text key = m_oFirst->value(), value = m_oSecond->value();
  if (key == PM_FindD::kByRealm) lastRealm_ = value;
  const bool isByName = key == PM_FindD::kByName;
  const bool isWanted = isByName && value == PM_FindD::kWantedByTask;
  object()->above<PM_UI_BuyMa>()->ShowGoodNameInput(isByName && !isWanted);
  if (!isWanted) return;
  request(kFreePM_GetLastFB_CostN,
          [this](const WS_FreePM_GetLastFB_CostN_RC& reply) { SetV(reply.n); }, {.owner = this});
}

void PM_UI_BuyMa_FindOne::AddToSaveD(WS_PM_FindOne4SaveD& saveD) const {
  saveD._list_s.add(m_oFirst->value());
  saveD._next_s.add(m_oSecond->value());
}
