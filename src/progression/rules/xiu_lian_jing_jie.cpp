#include "progression/rules/xiu_lian_jing_jie.h"

#include <algorithm>

#include "base/number.h"
#include "data/game_data_load.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/ui_fun.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_zhi_zi.h"

Ptr<XiuLianJingJie> XiuLianJingJie::m_sXiuLianJingJie;

namespace {

using Row = Ptr<JingJieOneData>;

// Rows from this experience on hold a person back.
constexpr int kFirstCap = 10000;

void initColor(JingJieOneData& row) {
  row.color = ME::ManageExplains::GI()->getColorByJJ(row.JJ_Idx);
}

Text colourOf(const JingJieOneData& row) {
  return row.color ? row.color : UI_Fun::color2String(UI_Fun::green);
}

void keepHighest(Row& best, const Row& row) {
  if (!best || row->to > best->to) best = row;
}

}  // namespace

Text JingJieOneData::getColS(const Text& insertS, bool isName) const {
  return "[" + colourOf(*this) + "]" + (isName ? name : Text("")) + insertS + "[-]";
}

void XiuLianJingJie::onStart() {
  m_sXiuLianJingJie = this;
  m_oData = G_Fun::loadTable<JingJieDataList>("/config_jingjie.json", &JingJieOneData::name);
  dicB_JJ_YaZhi = New;
  dicX_JJ_YaZhi = New;
  for (const auto& [id, row] : m_oData->data) {
    bool isX = row->getType() == JJEnum::修真;
    if (row->from >= kFirstCap && (isX || row->getType() == JJEnum::炼体)) {
      Caps& caps = isX ? dicX_JJ_YaZhi : dicB_JJ_YaZhi;
      caps.add(caps.count(), row);
      keepHighest(isX ? m_oData->max_x_d : m_oData->max_b_d, row);
    }
    if (isX) {
      m_oData->jj_idx_data.tryAdd(row->JJ_Idx, row);
      m_oData->sub_jj_idx_data.add(row->sub_jj, row);
    }
    initColor(*row);
  }
  // The first stages of the two realms below the first cap have keys of their own.
  if (Row row = m_oData->name_data.get("炼气一重天")) dicX_JJ_YaZhi.add(-17, row);
  if (Row row = m_oData->name_data.get("筑基一重天")) dicX_JJ_YaZhi.add(-8, row);
}

Row XiuLianJingJie::getD(int num, JJEnum type, bool allowMax, bool isTo) const {
  for (const auto& [id, row] : m_oData->data) {
    if (row->getType() != type || num < row->from) continue;
    if (num < row->to || (isTo && num == row->to)) return row;
  }
  if (!allowMax) return {};
  if (type == JJEnum::修真) return m_oData->max_x_d;
  return type == JJEnum::炼体 ? m_oData->max_b_d : Row();
}

Row XiuLianJingJie::realmOf(const M_PData& d, JJEnum e) const {
  return rowOf(toInt(e == JJEnum::修真 ? d.m_uXiuZhenExp : d.m_uBodyExp), e);
}

Row XiuLianJingJie::rowOf(int exp, JJEnum e) const { return getD(std::max(exp, 0), e, true, true); }

Row XiuLianJingJie::getSubJJ4Idx(int idx) const {
  Row row = m_oData->sub_jj_idx_data.get(idx);
  return row ? row : getMax();
}

Row XiuLianJingJie::getJJ4Idx(int idx) const {
  Row row = m_oData->jj_idx_data.get(idx);
  return row ? row : getMax();
}

Row XiuLianJingJie::getSubJJ_D_4Exp(int exp) const {
  Row row = getD(exp, JJEnum::修真, false, false);
  return row ? row : getMax();
}

Row XiuLianJingJie::getCanToJJ(int jjIdx, bool isB, bool isHaveMax) const {
  const Caps& caps = isB ? dicB_JJ_YaZhi : dicX_JJ_YaZhi;
  Row row = caps.get(jjIdx);
  return row || !isHaveMax ? row : getMax(caps);
}

Row XiuLianJingJie::getMax(const Caps& caps) {
  Row best;
  for (const auto& [key, row] : caps) {
    if (row->from > (best ? best->from : 0)) best = row;
  }
  return best;
}

int XiuLianJingJie::getMaxKey() const {
  Row best = getMax();
  for (const auto& [key, row] : dicX_JJ_YaZhi) {
    if (best && row == best) return key;
  }
  return 0;
}

Text XiuLianJingJie::realmWord(int JJ_Idx) const {
  if (JJ_Idx <= 1) return "炼气期";
  if (JJ_Idx == 2) return "筑基期";
  Row first = getCanToJJ(JJ_Idx * 9 - 26, false, true);
  return first ? first->name.sub(0, 2) + "期" : Text("");
}

Text XiuLianJingJie::getFullString(bool isB, int k) const {
  Text lead = k != 0 ? "你需要渡劫突破，目前最高可至" : "你已到达瓶颈，此修真界最高可到达";
  Text tail = "【" + getCanToJJ(k, isB, true)->name + "巅峰】。";
  return UI_Fun::getUILabelString(UI_Fun::logColour(), lead) +
         UI_Fun::getUILabelString(UI_Fun::cyan, tail);
}

Text XiuLianJingJie::getFullString(bool isB) const {
  return getFullString(isB, ManagePerson::GI()->m_oPlayerPD->m_uJJ_Idx);
}

Text XiuLianJingJie::getZhiZiColorS(const Ptr<M_PData>& d, JJEnum e, bool isEnd) const {
  const Row row = realmOf(*d, e);
  const int aptitude = e == JJEnum::修真 ? d->m_uX_ZhiZi : d->m_uB_ZhiZi;
  const Text band = isEnd ? "，" + XiuLianZhiZi::GI()->getD(aptitude, e)->name : Text("");
  return "[" + colourOf(*row) + "]" + row->name + band + "[-]。";
}

Text XiuLianJingJie::getColorS4Line(const Ptr<M_PData>& d) const {
  return realmOf(*d, JJEnum::炼体)->getColS("\n", true) +
         realmOf(*d, JJEnum::修真)->getColS("", true);
}

Text XiuLianJingJie::getColorS(const Ptr<M_PData>& d, bool isHaveEnd) const {
  return getColorS(toInt(d->m_uBodyExp), toInt(d->m_uXiuZhenExp), isHaveEnd);
}

Text XiuLianJingJie::getColorS(int b, int x, bool isHaveEnd) const {
  return getColorS(rowOf(b, JJEnum::炼体), rowOf(x, JJEnum::修真), isHaveEnd);
}

Text XiuLianJingJie::getColorS(const Row& body, const Row& xiuZhen, bool isHaveEnd) const {
  return body->getColS("，", true) + xiuZhen->getColS("", true) + (isHaveEnd ? "。" : "");
}
