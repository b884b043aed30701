#include "world/rules/explore_city.h"

#include "core/cell_key.h"
#include "core/session.h"
#include "data/camps.h"
#include "data/game_data_load.h"
#include "data/manage_save.h"
#include "faction/rules/strongholds.h"
#include "persons/rules/manage_person.h"

namespace {

int campOf(const Text& id) {
  const int* camp = Session::dic_ZY.find(id);
  return camp ? *camp : camps::kIndependent;
}

void indexCity(const Ptr<ExploreCityPosD>& table, const Ptr<ExploreCityPosD_One>& city) {
  if (city->pos.count() < 2) return logError("the city " + city->id.str() + " has no place");
  const Text key = city->getPosS();
  if (!table->PosData.tryAdd(key, city)) logError("two cities at " + key.str());
}
}  // namespace

Text cityOwnerName(const Text& owner) {
  const int end = owner.lastIndexOf("_");
  return end < 0 ? owner : owner.sub(0, end);
}

Text cityOwnerID(const Text& owner) { return owner.sub(owner.lastIndexOf("_") + 1); }

List<Text> ExploreCityPosD_One::getApperatain() const {
  if (const Text saved = ManageSave::GI()->GetAppertain(getPosS())) return {saved};
  return appertain;
}

int ExploreCityPosD_One::getAddMoney() const {
  const int owners = getApperatain().count();
  if (owners == 0) return 0;
  return strongholdRules::incomeOf(GetPopulation(), GetProsperity(), owners);
}

int ExploreCityPosD_One::GetPopulation() const {
  const Ptr<City_SD> saved = ManageSave::GI()->GetCitySD(getPosS());
  return saved ? saved->sd_Population : Population;
}

int ExploreCityPosD_One::GetProsperity() const {
  const Ptr<City_SD> saved = ManageSave::GI()->GetCitySD(getPosS());
  return saved ? saved->sd_Prosperity : Prosperity;
}

void ExploreCityPosD_One::SetPopulation(int v) {
  const int prosperity = GetProsperity();
  Population = std::max(100, v);
  ManageSave::GI()->AddCitySD(getPosS(), Population, prosperity);
}

void ExploreCityPosD_One::SetProsperity(int v) {
  const int population = GetPopulation();
  Prosperity = std::max(10, v);
  ManageSave::GI()->AddCitySD(getPosS(), population, Prosperity);
}

List<Text> ExploreCityPosD_One::getDefend() const {
  const Text key = getPosS();
  if (Session::m_uNowChapter == 2 && key == CellKey::getPosS(0, 0)) {
    const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
    List<Text> out{player->getName()};
    for (const Ptr<PDDuiWuData>& member : player->getAryDW()) out.add(member->n);
    return out;
  }
  const Text owner = ManageSave::GI()->GetAppertain(key);
  const Ptr<ShiLiData> faction = owner ? ManageSave::GI()->getSLD_ByName(owner) : nullptr;
  if (!faction) return defend;
  List<Text> out = New;
  for (const auto& [name, place] : faction->dicPD_Name) {
    if (place == key && out.count() < strongholdRules::kMostDefenders) out.add(name);
  }
  if (out.empty()) out.add(strongholdRules::kLocals);
  return out;
}

Text ExploreCityPosD_One::getPosS() const { return CellKey::getPosS(pos[0], pos[1]); }

bool ExploreCityPosD_One::isPlayerShiLi() const {
  const List<Text> owners = getApperatain();
  if (owners.empty()) return false;
  if (Session::isStory()) return owners.has(ManagePerson::GI()->m_oPlayerPD->getName());
  const Text id = cityOwnerID(owners[0]);
  return id == Session::m_sID ||
         strongholdRules::areAllied(campOf(id), campOf(toText(ManageSave::GI()->SD->db_id)));
}

Ptr<ExploreCityPosD> ExploreCityDManage::loadData(const Text& fileName) {
  m_oData = G_Fun::loadTable<ExploreCityPosD>("/" + fileName);
  for (const auto& [id, city] : m_oData->data) indexCity(m_oData, city);
  return m_oData;
}

Ptr<ExploreCityPosD> ExploreCityDManage::loadString(const Text& s) {
  m_oData = G_Fun::getObFromJosn<ExploreCityPosD>(s, "cities");
  if (!m_oData) m_oData = New;
  for (const auto& [key, city] : m_oData->PosData) {
    if (!city->getApperatain()) city->defend = strongholdRules::localDefendersOf(city->name);
  }
  const Ptr<ShiLiData> own = ManageSave::GI()->getSLD_ByName(Session::m_sNickName);
  if (const Ptr<ExploreCityPosD_One> camp =
          own ? m_oData->PosData.get(own->BaseCampPosS) : nullptr) {
    camp->ToPart = 1;
  }
  return m_oData;
}

Ptr<ExploreCityPosD_One> cityAt(const Text& key, int p) {
  if (!m_oECD || (Session::isStory() && Session::m_uNowChapter >= 3)) return nullptr;
  const Ptr<ExploreCityPosD_One> city = m_oECD->PosData.get(key);
  return city && city->C_Part == (p == -1 ? Session::m_uChapterPart : p) ? city : nullptr;
}
