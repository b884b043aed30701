#include "craft/rules/lj_gen.h"

#include <algorithm>

#include "base/log.h"
#include "base/number.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/game_data_load.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "progression/rules/wu_xing_data.h"

namespace Game_LJ {
namespace {

constexpr float kFusionShare = 0.5f, kMostAptitudeFactor = 1.1f, kPlainAptitude = 60;
constexpr float kSharePerSkillLevel = 0.01f;
constexpr int kArtBase = 20, kPlantBase = 10, kOreBase = 25, kPlainPill = 10;
constexpr int kPlantsPerFusion = 2, kOresPerFusion = 5;
constexpr std::array<int, 3> kGradeFactors = {1, 5, 15};
constexpr std::array<int LJ_GenOneD::*, 5> kAmounts = {
    &LJ_GenOneD::jin, &LJ_GenOneD::mu, &LJ_GenOneD::shui, &LJ_GenOneD::huo, &LJ_GenOneD::tu};

// What one point of an attribute of equipment is worth.
constexpr struct {
  const char *attribute, *element;
  float weight;
} kAttributeWeights[] = {
    {"物伤", "金", 1},     {"物防", "土", 1},     {"魔伤", "火", 1},     {"魔防", "木", 1},
    {"气血", "金", 0.5f},  {"气血", "土", 0.5f},  {"真气", "火", 0.5f},  {"真气", "木", 0.5f},
    {"速度", "水", 2},     {"速度", "金", 1},     {"速度", "火", 1},     {"神识攻击", "火", 8},
    {"神识攻击", "金", 8}, {"神识防御", "木", 8}, {"神识防御", "土", 8},
};

Ptr<explainsData> catalogued(const Text& name) {
  return ME::ManageExplains::GI()->getExplainByName(name);
}

bool isWithoutEssence(const Text& art) {
  return art == "天诛斩" || art == "无尽天雷" || art == "待机";
}

Ptr<LJ_GenOneD> emptyEssence(const explainsData& e) {
  Ptr<LJ_GenOneD> entry = New;
  entry->name = e.name;
  entry->skill_lv = 10 * e.JJ_Idx;
  return entry;
}

int skillFactor(const explainsData& e) { return e.skill_k ? 2 : 1; }

}  // namespace

void LJ_GenOneD::init() const {
  if (std::min({jin, mu, shui, huo, tu}) < 0 || skill_lv < 1) logError("LJ_GenOneD init 1 " + name);
  if (getCostDicS(false).empty()) logError("LJ_GenOneD init 2 " + name);
  if (!catalogued(name)) logError("LJ_GenOneD init 3 " + name);
}

int LJ_GenOneD::get(const Text& element) const {
  for (size_t i = 0; i < kElements.size(); ++i) {
    if (element == kElements[i]) return this->*kAmounts[i];
  }
  return 0;
}

void LJ_GenOneD::add(const Text& element, int amount) {
  for (size_t i = 0; i < kElements.size(); ++i) {
    if (element == kElements[i]) this->*kAmounts[i] += amount;
  }
}

void LJ_GenOneD::setOneRate(const Text& element, float rate) {
  add(element, roundToInt(float(get(element)) * rate) - get(element));
}

Dic<Text, int> LJ_GenOneD::getCostDicS(bool isSH) const {
  Dic<Text, int> amounts = New;
  for (const char* element : kElements) {
    const int amount = isSH ? toInt(kFusionShare * float(get(element))) : get(element);
    if (amount != 0) amounts.add(element, amount);
  }
  return amounts;
}

Text LJ_GenOneD::getShowCostString(bool isAdd, bool isSH) const {
  List<Text> lines = New;
  for (const auto& [element, amount] : getCostDicS(isSH)) {
    const Text sign = amount < 0 ? "" : isAdd ? "+" : "消耗 ";
    lines.add(format("{0}灵气{1}{2}", element, sign, amount));
  }
  return join(lines, "\n");
}

LJ_Gen& LJ_Gen::GI() {
  static LJ_Gen m_sLJ_Gen;
  return m_sLJ_Gen;
}

void LJ_Gen::init() {
  if (!m_oData->name_data.empty()) return;
  m_oData = G_Fun::loadTable<LJ_GenD>("/General/config_game_LJ_GenD.json");
  for (const auto& [id, entry] : m_oData->data) enter(entry);
  deriveArts();
  deriveEquipment();
  deriveMaterials();
  for (const auto& [name, entry] : m_oData->name_data) {
    const Ptr<explainsData> e = catalogued(name);
    if (e && !isWithoutEssence(name)) m_oData->type_name_data.need(e->type).add(entry);
  }
}

void LJ_Gen::enter(const Ptr<LJ_GenOneD>& entry) {
  if (m_oData->name_data.tryAdd(entry->name, entry)) entry->init();
}

void LJ_Gen::deriveArts() {
  for (const auto& [id, art] : ManageWuGong::GI()->getAllDicByID()) {
    const Ptr<explainsData> e = art->m_sName ? catalogued(art->m_sName) : nullptr;
    if (!e || isWithoutEssence(e->name) || art->getWXType(0) == BR_WXType::无) continue;
    const int realm = 5 * e->JJ_Idx + (e->JJ_Idx >= 7 ? 2 : 0);
    const int grade = size_t(art->br_lv) < kGradeFactors.size() ? kGradeFactors[art->br_lv] : 0;
    const int total = realm * grade * kArtBase;
    const Text element = nameOf(art->getWXType(0));
    const Ptr<LJ_GenOneD> entry = emptyEssence(*e);
    if (const auto mix = WuXingData::GI()->getDByName(element)) {
      for (int i = 0; i < mix->n_list.count(); ++i) {
        entry->add(mix->n_list[i], toInt(float(mix->n_rate[i] * total) / 100));
      }
    } else {
      entry->add(element, total);
    }
    enter(entry);
  }
}

void LJ_Gen::deriveEquipment() {
  for (const auto& [id, recipe] : LianQi_Ma::GI()->getD()) {
    const Ptr<explainsData> e = catalogued(recipe->name);
    if (!e) continue;
    const Ptr<LJ_GenOneD> entry = emptyEssence(*e);
    for (int i = 0; i < recipe->AddK.count(); ++i) {
      for (const auto& row : kAttributeWeights) {
        if (recipe->AddK[i] != row.attribute) continue;
        entry->add(row.element, toInt(float(recipe->AddMMD[i]->max) * row.weight));
      }
    }
    enter(entry);
  }
}

// Pills take the essence of their plants; ores come last, so that they add nothing to a pill.
void LJ_Gen::deriveMaterials() {
  const ME::ManageExplains& catalogue = *ME::ManageExplains::GI();
  for (const Ptr<explainsData>& plant : catalogue.getTypeList("植物")) {
    const Ptr<LJ_GenOneD> entry = emptyEssence(*plant);
    entry->mu = entry->shui = entry->tu = kPlantBase * plant->JJ_Idx * skillFactor(*plant);
    add_sub_rate_dic.set(plant->name, kPlantsPerFusion);
    enter(entry);
  }
  for (const Ptr<explainsData>& pill : catalogue.getTypeList("丹药")) {
    const Text& name = pill->name;
    if (name == "养气丹" || name == "淬体丹" || name == "疗伤丹" || pill->AddKey.has("资质"))
      continue;
    const Ptr<LJ_GenOneD> entry = emptyEssence(*pill);
    if (pill->MatK.isNone()) entry->mu = entry->shui = entry->tu = kPlainPill;
    for (const Text& material : pill->MatK) {
      const Ptr<LJ_GenOneD> part = m_oData->name_data.get(material);
      if (!part) continue;
      for (const char* element : kElements) {
        entry->add(element, part->get(element) * skillFactor(*pill));
      }
    }
    enter(entry);
  }
  for (const Ptr<explainsData>& ore : catalogue.getTypeList("矿石")) {
    const Ptr<LJ_GenOneD> entry = emptyEssence(*ore);
    entry->jin = entry->huo = kOreBase * ore->JJ_Idx * skillFactor(*ore);
    add_sub_rate_dic.set(ore->name, kOresPerFusion);
    enter(entry);
  }
}

Ptr<LJ_GenOneD> LJ_Gen::getD4Name(const Text& n) const {
  const Ptr<LJ_GenOneD> entry = m_oData->name_data.get(n);
  return entry ? entry->Clone() : nullptr;
}

Ptr<LJ_GenOneD> LJ_Gen::getD4WH(const Text& n, const M_PData& pd) const {
  const Ptr<LJ_GenOneD> entry = getD4Name(n);
  if (!entry) return nullptr;
  const float skill = 1 + kSharePerSkillLevel * float(pd.getZM_SK_LV("炼金"));
  for (const char* element : kElements) {
    const int* aptitude = pd.m_oWH_D->m_oZZ_Dic.find(element);
    const float factor = aptitude ? float(*aptitude) / kPlainAptitude : 1;
    entry->setOneRate(element,
                      skill * std::clamp(factor, 1 / kMostAptitudeFactor, kMostAptitudeFactor));
  }
  return entry;
}

List<Ptr<LJ_GenOneD>> LJ_Gen::getListD(const Text& type) const {
  List<Ptr<LJ_GenOneD>> entries = New;
  for (const auto& entry : m_oData->type_name_data.get(type)) entries.add(entry);
  return entries;
}

int LJ_Gen::getRate(const Text& n, const M_PData& pd) const {
  const Dic<Text, int> needs = getD4Name(n)->getCostDicS(false);
  float least = needs.empty() ? 0 : 1;
  for (const auto& [element, need] : needs) {
    least = std::min(least, float(pd.m_oLC_D->getD(element)->getEffectNum()) / float(need));
  }
  return roundToInt(std::max(least, 0.f) * 1000);
}

bool LJ_Gen::isCanGen(const Text& n) const {
  const Ptr<explainsData> e = m_oData->name_data.has(n) ? catalogued(n) : nullptr;
  if (!e || e->un_learn || e->type == "碎片" || explainsData::isEquipment(e->type)) return false;
  const auto art = ManageWuGong::GI()->getBRByName(n);
  return !(art && art->br_lv == 2 && e->JJ_Idx > 6);
}

int LJ_Gen::booksFor(const Text& n, const Text& book) {
  const auto art = ManageWuGong::GI()->getBRByName(n);
  if (!art) return 0;
  if (book == "天书1") return art->br_lv;
  return book == "天书2" || (book == "天书3" && catalogued(n)->JJ_Idx == 7) ? 2 * art->br_lv : 0;
}

}  // namespace Game_LJ
