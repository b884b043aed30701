#include "progression/rules/wu_xing_data.h"

#include "base/number.h"
#include "core/list_tools.h"
#include "core/numerals.h"
#include "data/game_data_load.h"
#include "progression/rules/xiu_lian_jing_jie.h"

void WuXingData::WuXingDataOneD::init() {
  if (!G_Fun::CompareListNum(n_rate, n_list)) logError("WuXingDataOneD Init");
}

Text WuXingData::WuXingDataOneD::getShowName() const {
  Text name = "";
  int best = 0;
  for (int i = 0; i < n_rate.count() && i < n_list.count(); ++i) {
    if (n_rate[i] <= best) continue;
    best = n_rate[i];
    name = n_list[i];
  }
  return name;
}

Ptr<WuXingData> WuXingData::GI() {
  static Ptr<WuXingData> one = New;
  return one;
}

void WuXingData::Init() {
  m_oData = G_Fun::loadTable<WuXingDataD>("/General/config_wuhang.json", &WuXingDataOneD::name);
  listWH = {"金", "木", "水", "火", "土"};
  for (const auto& [id, row] : m_oData->data) {
    row->init();
    listWH.add(row->name);
  }
}

Colour WuXingData::getWH_Color(const Text& s) {
  Text base = s;
  if (auto row = GI()->getDByName(s)) base = row->getShowName();
  Colour c;
  if (base == "金") c = {1, 1, 0, 1};
  if (base == "木") c = {0, 1, 0, 1};
  if (base == "水") c = {0, 1, 1, 1};
  if (base == "火") c = {1, 0, 0, 1};
  if (base == "土") c = {1, 0.627451f, 0, 1};
  return c * Colour{0.9f, 0.9f, 0.9f, 0.9f};
}

Ptr<WuXingFixC> WuXingData::getWH_FixC(const Dic<Text, int>& pd_wh, const Text& s) const {
  Ptr<WuXingFixC> fix = New;
  fix->wh_num = pd_wh.get(s);
  int e = toInt(double(int64_t(fix->wh_num) * 10 / 3));  // on the scale of the realms
  const XiuLianJingJie& realms = *XiuLianJingJie::GI();
  Ptr<JingJieOneData> row = realms.getD(e, JJEnum::修真, true, false);
  Ptr<JingJieOneData> top = realms.getMax();
  fix->isMax = e >= top->to;
  int stage = fix->isMax ? row->sub_jj : row->sub_jj - 1;
  fix->jj_s = numToString(stage / 9 + 1);
  fix->lv_up_exp = int(int64_t(row->to - row->from) * 3 / 10);
  fix->add_rate = stage % 9 + stage / 9 * 10;
  return fix;
}
