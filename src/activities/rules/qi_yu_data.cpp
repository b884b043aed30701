#include "activities/rules/qi_yu_data.h"

#include "base/log.h"
#include "data/game_data_load.h"
#include "data/manage_explains.h"
#include "progression/rules/wu_xing_data.h"

namespace {

constexpr int kFirstAptitudeAdventure = 10033;

Ptr<QiYuDataOneD> aptitudeAdventure(int id, const Text& kind, bool isElement) {
  Ptr<QiYuDataOneD> one = New;
  one->id = toText(id);
  one->name = kind + "★悟道";
  one->addType = "天赋添加";
  one->AddKey = {kind};
  one->AddV = New;
  one->AddV.add(1);
  one->weight = 2;
  one->content =
      "突然你感觉到一股浓厚的气息，你好像悟到了什么，是否寻找个合适的地方去感悟天道呢？"
      "需注意天赋上限为120。";
  one->type = {"日常"};
  one->showAdd = "提升" + kind + (isElement ? "之天赋" : "天赋");
  return one;
}

}  // namespace

void QiYuDataOneD::Init() const {
  if (AddKey.isNone() != AddV.isNone() || AddKey.count() != AddV.count()) {
    logError("QiYuDataOneD Init");
  }
}

Text QiYuDataOneD::specialKind() const {
  const Text key = AddKey.get(0);
  return key == kEquipmentMerchant || key == kPillMerchant || key == kInsight ? key : Text();
}

QiYuData& QiYuData::GI() {
  static QiYuData one;
  return one;
}

void QiYuData::Init() {
  m_oData = G_Fun::loadTable<QiYuDataD>("/General/config_f_qiyu.json");
  int nextId = kFirstAptitudeAdventure;
  const auto generate = [&](const Text& kind, bool isElement) {
    const Ptr<QiYuDataOneD> one = aptitudeAdventure(nextId++, kind, isElement);
    if (!m_oData->data.tryAdd(one->id, one))
      logError("two adventures have the id " + one->id.str());
  };
  for (const Text& element : WuXingData::GI()->getWH_List()) generate(element, true);
  for (const char* track : {"炼体", "修真", "炼器", "炼丹"}) generate(track, false);
  for (const auto& [id, one] : m_oData->data) {
    one->Init();
    for (const Text& type : one->type) m_oData->type_data.need(type).add(one);
  }
}

Ptr<QiYuDataOneD> QiYuData::getD(const Text& id) const {
  return id.empty() ? nullptr : m_oData->data.get(id);
}

int QiYuData::priceOf(const Text& merchant, const explainsData& e) {
  if (merchant == QiYuDataOneD::kEquipmentMerchant) return e.buyLS4YJ_QY;
  return merchant == QiYuDataOneD::kPillMerchant ? e.buyTQ4YJ_QY : 0;
}

Dic<Text, List<Ptr<explainsData>>> QiYuData::getDicED(const Text& specialKind) {
  Dic<Text, List<Ptr<explainsData>>> offered = New;
  for (const auto& [name, e] : ME::ManageExplains::GI()->getDicExplains()) {
    const bool belongs = specialKind == QiYuDataOneD::kInsight ? bool(e->m_oExt->m_oQY)
                                                               : priceOf(specialKind, *e) > 0;
    if (belongs) offered.need(e->type).add(e);
  }
  return offered;
}
