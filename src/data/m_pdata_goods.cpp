// What a person owns and wears.
#include <algorithm>

#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"

void M_PData::addGoods4Bag(const Text& k, double v, const GoodsOptions& options) {
  Ptr<GoodsInfoData> entry;
  if (const Ptr<GoodsInfoData>& gi = options.gi) {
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
    entry->lv = options.lv;
    int plus = k.indexOf("+");
    entry->baseN = plus < 0 ? k : k.sub(0, plus);
    m_dicGoodsNum.add(k, entry);
  }
  if (options.isBD) entry->bd_num += v;
  // Adding a negative count must not leave an empty entry.
  if (!options.gi && !(entry->num > 0)) m_dicGoodsNum.remove(k);
  if (m_bIsPlayer) bagChanged.call();
}

void M_PData::subGoods4Bags(const Text& k, double v, bool isBD_Sub) {
  // Pills are used up in fractions, whose rounding must leave no stack of nothing.
  constexpr double kDust = 1e-6;
  if (Ptr<GoodsInfoData> entry = m_dicGoodsNum.get(k)) {
    if (isBD_Sub) entry->bd_num = std::max(entry->bd_num - v, 0.0);
    if (entry->num - v > kDust) {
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
  if (m_bIsPlayer) bagChanged.call();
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

void M_PData::AddPD_ED(const Text& type, const Text& name, int) {
  if (Ptr<PDEquipData> worn = m_dicPDED.get(type)) {
    worn->lsName = name;
    worn->m_oGid = nullptr;
  } else {
    m_dicPDED.set(type, make<PDEquipData>(name));
  }
}

Ptr<PDEquipData> M_PData::getPDEDByName(const Text& name) const {
  for (const auto& [type, worn] : m_dicPDED) {
    if (worn->lsName == name) return worn;
  }
  return {};
}

int M_PData::getTZNum(const Text& TZ_N) {
  int count = 0;
  for (const auto& [type, worn] : m_dicPDED) {
    Ptr<GoodsInfoData> item = worn->getGID(this);
    if (TZ_N && item && item->TZ_N == TZ_N) ++count;
  }
  return count;
}
