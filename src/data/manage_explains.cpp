#include "data/manage_explains.h"

#include "base/log.h"
#include "core/numerals.h"
#include "core/random.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/game_data_load.h"
#include "data/m_pdata.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/sever_info.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "trade/rules/ed_cs.h"

namespace ME {

using Entry = Ptr<explainsData>;

namespace {

const char* const kRealmColours[] = {"BABABA", "1CBC00", "00C3C3", "C3B100", "C36B00",
                                     "EF00A1", "C33600", "A200C3", "7386C6"};

}  // namespace

Ptr<ManageExplains> ManageExplains::GI() {
  static Ptr<ManageExplains> one = New;
  return one;
}

void ManageExplains::onStart() {
  // A second start-up in one process begins from nothing, too.
  oExplainsDataList = G_Fun::loadTable<explainsDataList>("/config_explain.json");
  typeDic = New;
  typeJJDic = New;
  subJJ_Type = New;
  dicYao = New;
  list_jj = New;
  maxJJ = 0;
  for (const auto& [id, e] : oExplainsDataList->data) {
    if (!oExplainsDataList->name_data.tryAdd(e->name, e)) {
      logError("config_explain.json has two entries named " + e->name);
      continue;
    }
    for (const Text& seller : e->sellName) AddED_ToSellName(seller, e);
    for (int i = 0; i < e->placeFrom.count(); ++i) {
      Entry found = e->Clone();
      found->now_P_Rate = e->placeRate.get(i);
      oExplainsDataList->place_name_data.need(e->placeFrom[i]).add(found);
    }
  }
  auto price = [&](const Text& name) {
    Entry e = oExplainsDataList->name_data.get(name);
    if (!e) logError("the catalogue needs an entry " + name);
    return e ? e->buyLS : 0;
  };
  lcBuyLS = price("灵草");
  ytBuyLS = price("陨铁");
  InitZhongZhi();
  initSubType();
  Init4SuiPian();
  Init4DanYao();
}

void ManageExplains::InitEnd() {
  Init4TuZhi();
  initTalents();
  for (const auto& [name, e] : oExplainsDataList->name_data) {
    if (e->type.isNone()) continue;
    typeDic.need(e->type).add(e);
    for (int tier : e->bigJJ) typeJJDic.need(tier).need(e->type).add(e);
  }
  initJJ_Type();
}

void ManageExplains::GameInitEnd() {
  maxJJ = getBigJJ(XiuLianJingJie::GI()->getMaxKey(), true);
  InitWH_LS();
  InitBuTianShi();
  InitShiCai();
  InitLQF();
  initColor();
  initExpain();
  Init4SXG();
  ED_CS::initAll();
}

void ManageExplains::initSubType() {
  subTypeDic = {{"武器", "武器"}, {"鞋子", "防具"}, {"铠甲", "防具"},
                {"头盔", "防具"}, {"灵器", "饰品"}, {"饰品", "饰品"}};
  for (const char* kind :
       {"丹药", "内功", "心法", "武技", "碎片", "法术", "丹方", "天赋", "精魄"}) {
    subTypeDic.add(kind, "修炼");
  }
}

void ManageExplains::initJJ_Type() {
  subJJ_Type = {{"装备", {"武器", "铠甲", "鞋子", "头盔", "饰品", "灵器"}},
                {"功法", {"内功", "心法", "武技", "法术", "碎片"}}};
  bigJJ_Dic = {{"炼气", 1}, {"筑基", 2}, {"金丹", 3}, {"元婴", 4}};
}

Entry ManageExplains::getExplainByName(const Text& name) const {
  static const Text basicAttack = "普通攻击";
  Entry e = oExplainsDataList->name_data.get(name == "普攻" ? basicAttack : name);
  if (!e || !name.has("无字天书1")) return e;
  // Only regions where players fight each other have it on ordinary days.
  e = e->Clone();
  const SeverInfo::Region region = SeverInfo::GI().getNowD();
  if (!region || !region->isPK) e->explain += "此物只会在周末或节日期间才会出现。";
  return e;
}

List<Entry> ManageExplains::getTypeList(const Text& type) const {
  List<Entry> list = typeDic.get(type);
  return list ? list : List<Entry>(New);
}

List<Entry> ManageExplains::getTypeJJList(int tier, const Text& type) const {
  return typeJJDic.get(tier).get(type);
}

List<Entry> ManageExplains::getShiWuList() const {
  List<Entry> food = New;
  for (const Entry& e : getTypeList("食物")) {
    if (e->buyXY == 0) food.add(e);
  }
  return food;
}

bool ManageExplains::isTeShuDanYao(const Text& n) const {
  return bool(getYaoTypeList("特殊").find([&](const Entry& e) { return e->name == n; }));
}

Text ManageExplains::getParentType(const Text& sub) const {
  Text parent = subTypeDic.get(sub);
  return parent.isNone() ? sub : parent;
}

bool ManageExplains::isSubType(const Text& m_sNowType, const Text& g_type) const {
  Text parent = subTypeDic.get(g_type);
  return parent.isNone() ? m_sNowType == "其他" : parent == m_sNowType;
}

Text ManageExplains::getSubJJType(const Text& s) const {
  for (const auto& [group, kinds] : subJJ_Type) {
    if (kinds.has(s)) return group;
  }
  return s;
}

List<Entry> ManageExplains::getGF(int jj, const List<int>& br_list) const {
  List<Entry> out = New;
  for (const auto& [name, e] : oExplainsDataList->name_data) {
    if (e->JJ_Idx != jj || e->un_learn || e->type == "碎片") continue;
    if (!(getSubJJType(e->type) == "功法")) continue;
    Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(name);
    if (art && br_list.has(art->br_lv)) out.add(e);
  }
  return out;
}

Entry ManageExplains::getRandJJ_Goods(const List<Entry>& list) const {
  return list.get(chance::next(0, list.count()));
}

double ManageExplains::getLS_Num(const Entry& e_d) const {
  double sum = 0;
  for (int i = 0; i < e_d->MatK.count(); ++i) {
    const Text& material = e_d->MatK[i];
    double price = material == "灵石"   ? 1
                   : material == "灵草" ? lcBuyLS
                   : material == "陨铁" ? ytBuyLS
                                        : 0;
    sum += e_d->MatV.get(i) * price;
  }
  return sum;
}

Text ManageExplains::getColorByJJ(int jj) const {
  return jj >= 1 && jj <= 9 ? kRealmColours[jj - 1] : "FFFFFF";
}

int ManageExplains::getBigJJ(int nowJJ, bool isForceMax) {
  int tier = nowJJ ? (nowJJ - 1) / 9 + 3 : chance::next(0, 2);
  int cap = GI()->getMaxJJ(isForceMax);
  return cap != 0 && tier > cap ? cap : tier;
}

Text ManageExplains::getDJ_S(int dj) {
  return dj == 0 ? "人阶" : dj == 1 ? "地阶" : dj == 2 ? "天阶" : "";
}
Text ManageExplains::getLQF_Name(int lv) { return numToString(lv) + "阶炼器符"; }
Text ManageExplains::getSC_Name(int jj) { return numToString(jj) + "阶食材"; }
Text ManageExplains::getBTS_Name(int jj) { return numToString(jj) + "阶补天石"; }
Text ManageExplains::getWH_LS_Name(const Text& wh, int jj) {
  return numToString(jj) + "阶" + wh + "灵石";
}
Text ManageExplains::getWH_LS_KeyName(const Text& wh, int jj) {
  return numToString(jj) + "阶" + wh + "之钥";
}

Text ManageExplains::nextId() const { return toText(oExplainsDataList->data.count() + 1000000); }

void ManageExplains::enter(const Entry& ed) {
  if (oExplainsDataList->name_data.has(ed->name)) {
    logError("the catalogue already has " + ed->name);
    return;
  }
  ed->id = nextId();
  oExplainsDataList->data.add(ed->id, ed);
  oExplainsDataList->name_data.add(ed->name, ed);
}

void ManageExplains::addExp4LianQi(const Ptr<GoodsInfoData>& gi) {
  if (oExplainsDataList->name_data.has(gi->gi_id)) return;
  Entry ed = gi->toED("", false);
  if (!ed) {
    logError("no recipe for the crafted piece " + gi->gi_id);
    return;
  }
  oExplainsDataList->data.add(nextId(), ed);
  oExplainsDataList->name_data.add(gi->gi_id, ed);
}

void ManageExplains::addExp4LianQi(const Ptr<LianQiOne_D>& d) {
  if (oExplainsDataList->name_data.has(d->name)) return;  // 青钢剑 is also the story's plain blade
  Entry ed = d->toED(false);
  oExplainsDataList->data.add(nextId(), ed);
  oExplainsDataList->name_data.add(d->name, ed);
}

void ManageExplains::Init4Bag() {
  for (const auto& [key, gi] : ManagePerson::GI()->m_oPlayerPD->m_dicGoodsNum) {
    if (gi->gi_id) addExp4LianQi(gi);
  }
}

void ManageExplains::AddED_ToSellName(const Text& sell, const Entry& ed) {
  oExplainsDataList->sell_name_data.need(sell).add(ed);
}

}  // namespace ME
