#include "data/manage_wu_gong.h"

#include <cmath>

#include "base/number.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/calculate.h"
#include "core/copy.h"
#include "core/nc.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/manage_goods.h"
#include "persons/rules/manage_person.h"

namespace {
constexpr char kArtsTable[] = "/Battle/config_wugong.json";
constexpr char kInnerArtValuesTable[] = "/Battle/config_ng_shuxing.json";
}  // namespace

Ptr<ManageWuGong> ManageWuGong::GI() {
  static Ptr<ManageWuGong> one = New;
  return one;
}

void ManageWuGong::onStart() {
  oWuGongDataList = G_Fun::loadTable<wuGongDataList>(kArtsTable);
  oNG_ShuXingDataList = G_Fun::loadTable<NG_ShuXingDataList>(kInnerArtValuesTable);
  for (const auto& [key, values] : oNG_ShuXingDataList->data) {
    float x = G_Fun::String2Float(key);
    if (x == std::trunc(x) || oNG_ShuXingDataList->data_lv.tryAdd(toText(toInt(x)), values))
      continue;
    G_Fun::reportRow(kInnerArtValuesTable, key, "a second row of values per level");
  }
  index();
}

void ManageWuGong::index() {
  wuGongDataList& t = *oWuGongDataList;
  Dic<Text, Ptr<BR_BaseAction>> rows = t.data;
  t.data = New;
  for (const auto& [key, row] : rows) {
    if (!row || t.data.has(toText(row->fA_ID)) || t.name_data.has(row->m_sName)) {
      G_Fun::reportRow(kArtsTable, key,
                       row ? "the id or the name is taken: " + row->m_sName : Text("null"));
      continue;
    }
    Ptr<BR_BaseAction> art = row;
    art->dicType = key;
    art->init4New();
    const Text id = toText(art->fA_ID);
    if (art->m_sType == BR_BAType::内功) {
      Ptr<BR_NG> inner = New;
      G_Fun::copyInto(*art, *inner);
      inner->dicType = key;
      inner->m_oNameColor = art->m_oNameColor;
      if (auto added = oNG_ShuXingDataList->data.get(id)) inner->setAddBRD(added);
      if (auto added = oNG_ShuXingDataList->data_lv.get(id)) inner->m_oAddPerLVBRD = added;
      art = inner;
      t.ng_data.add(id, art);
      t.list_ng_data.add(art);
    } else {
      t.wg_data.add(id, art);
      t.list_wg_data.add(art);
    }
    t.list_lv_data.need(toText(toInt(art->fA_ID))).add(art);
    t.data.add(id, art);
    t.name_data.add(art->m_sName, art);
  }
  auto isBase = [](const Ptr<BR_BaseAction>& art) { return art->fA_ID == std::trunc(art->fA_ID); };
  for (const Ptr<BR_BaseAction>& art : t.list_ng_data) {
    if (isBase(art)) t.run_list_ng_data.add(art);
  }
  for (const Ptr<BR_BaseAction>& art : t.list_wg_data) {
    if (isBase(art) && art->fA_ID != 1) t.run_list_wg_data.add(art);
  }
  t.run_list_all_wg_data.addAll(t.run_list_ng_data);
  t.run_list_all_wg_data.addAll(t.run_list_wg_data);
}

void ManageWuGong::GameInitEnd() {
  for (const auto& [id, art] : oWuGongDataList->data) {
    Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(art->m_sName);
    if (!e) continue;
    if (e->type == "武技" && art->isMoFaAction) {
      logError("GameInitEnd ManageWuGong" + art->m_sName);
    }
    if (e->type == "法术" && !art->isMoFaAction) {
      logError("GameInitEnd ManageWuGong " + art->m_sName);
    }
  }
}

Ptr<BR_BaseAction> ManageWuGong::getWGByID_LV(const Text& id, BR_BALVType lv) const {
  return oWuGongDataList->list_lv_data.get(id).get(int(lv) - 1);
}

float ManageWuGong::getWG_Realization(const Ptr<M_PData>& person, int ge) const {
  const Ptr<goodsData> book = MG::ManageGoods::GI()->getGoodsByEnum(ge);
  if (!book) return 0;
  float rate = float(book->getSuccessRate(0));
  for (int i = 0; i < book->effectSR_Value.count(); ++i) {
    const int usual = book->effectSR_Value[i];
    if (usual == 0) continue;
    rate *= float(person->getKeyValue(goodsEnum(book->getEffectSR_Key(i)))) / float(usual);
  }
  return rate;
}

void ManageWuGong::ShowWGWin4Name(const Text& name) {
  Ptr<BR_BaseAction> art = getBRByName(name);
  if (!art) return;
  Ptr<M_PData> person = ManagePerson::GI()->m_oStandardPD;
  bool isWG = !art->IsNG();
  // Into the first slot whatever its kind: that is the one shown.
  person->learnNewWG(isWG, name, {.idx = 0, .isAddBag = !person->getWGData(name)});
  Ptr<BattleRoleData> fighter = Calculate::getBRD_ByPData(person, true);
  const BattleRoleData_A& actions = *fighter->getAction();
  NC::DC().Post(NC_Msg::Show_PersonWGInfoWin, Any(Ptr<ManageWuGong>(this)),
                Any(isWG ? actions.getWGByIdx(0) : actions.getNGByIdx(0)));
}
