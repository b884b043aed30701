#include "data/goods_info_data.h"

#include "base/log.h"
#include "core/copy.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/game_hooks.h"
#include "data/manage_explains.h"
#include "persons/rules/manage_person.h"

namespace {

// A fault of the tables recurs in every row that is drawn, so it is logged only once.
void reportOnce(const Text& fault) {
  static List<Text> known = New;  // the program's
  if (known.has(fault)) return;
  known.add(fault);
  logError(fault);
}

}  // namespace

Ptr<GoodsInfoData> GoodsInfoData::Clone() const { return G_Fun::copyOf(*this).as<GoodsInfoData>(); }

Ptr<GoodsInfoData> GoodsInfoData::sample(const Text& name) {
  Ptr<GoodsInfoData> one = New;
  one->baseN = name;
  one->lv = 1;
  return one;
}

Ptr<LianQiOne_D> GoodsInfoData::getLQD() const {
  return gi_id ? LianQi_Ma::GI()->getByGI_ID(gi_id, gi_type) : nullptr;
}

bool GoodsInfoData::isInBag() const {
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  if (!player) return false;
  for (const auto& [place, worn] : player->m_dicPDED) {
    if (worn->getGID(player).get() == this) return true;
  }
  return false;
}

Text GoodsInfoData::kind() const {
  const auto e = ME::ManageExplains::GI()->getExplainByName(GetN(Name));
  return e ? e->type : Text("");
}

bool GoodsInfoData::SortGID(const Ptr<GoodsInfoData>& a, const Ptr<GoodsInfoData>& b) {
  auto realm = [](const GoodsInfoData& one) {
    const auto e = ME::ManageExplains::GI()->getExplainByName(one.GetN(one.Name));
    return e ? e->JJ_Idx : 0;
  };
  return realm(*a) < realm(*b);
}

bool GoodsInfoData::GoodsInfoDataSort4Type(const Ptr<GoodsInfoData>& a,
                                           const Ptr<GoodsInfoData>& b) {
  const bool isWorn = a->isInBag();
  return isWorn != b->isInBag() ? isWorn : a->kind() < b->kind();
}

Ptr<explainsData> GoodsInfoData::toED(const Text& key, bool is_Add_Sell) const {
  if (!gi_id) return ME::ManageExplains::GI()->getExplainByName(baseN ? baseN : key);
  Ptr<LianQiOne_D> recipe = getLQD();
  if (!recipe) return {};
  Ptr<explainsData> ed = recipe->toED(is_Add_Sell);
  ed->N_AddK = addKey;
  ed->N_AddV = addValue;
  return ed;
}

float GoodsInfoData::getN_LV_Rate(int lv) {
  if (lv == 10) return 0.5f;
  return float(lv < 10 ? lv - 1 : lv) * 0.05f;
}

List<int> GoodsInfoData::getSumAddV(const Text& key) const {
  List<int> out = New;
  if (!gi_id) {
    Ptr<explainsData> e = toED(key, false);
    if (e) out.add(e->getAddV(lv));
    return out;
  }
  Ptr<LianQiOne_D> recipe = getLQD();
  if (!recipe) reportOnce("no recipe for the crafted piece " + gi_id);
  const float rate = getN_LV_Rate(lv);
  for (int i = 0; i < addValue.count(); ++i) {
    Ptr<MinMaxD> range = recipe ? recipe->AddMMD.get(i) : nullptr;
    if (recipe && recipe->AddMMD && !range) {
      reportOnce("ranges are missing in the recipe " + recipe->name);
    }
    const int mid = range ? (range->max + range->min) / 2 : 0;
    out.add(addValue[i] + int(rate * float(mid)));
  }
  return out;
}

Text GoodsInfoData::getAddKeyV_S(const Text& key, int lineNum, bool isAddSkip) const {
  if (!gi_id) {
    Ptr<explainsData> e = toED(key, false);
    return e ? e->getAddKV(lv, 0, lineNum, nullptr, isAddSkip) : Text();
  }
  const List<int> values = getSumAddV(key);
  List<Text> lines = New;
  for (int i = 0; i < addKey.count() && (lineNum == -1 || i < lineNum); ++i) {
    lines.add(addKey[i] + (addKey[i] == "炼器品质" ? "：" : "+") + values.get(i));
  }
  return join(lines, "\n");
}

void GoodsInfoData::ClickShow(const Widget& l, const Ptr<GoodsInfoData>& _gid,
                              const GoodsClickOptions& options) {
  gameHooks::explainGoods(l, _gid, options);
}
