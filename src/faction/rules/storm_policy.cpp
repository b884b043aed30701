#include "faction/rules/storm_policy.h"

#include "data/m_pdata.h"
#include "world/rules/explore_city.h"

const StormPolicy* StormPolicy::named(const Text& name) {
  static constexpr StormPolicy kPolicies[] = {
      {"联合", 10, 0, 10, 0, "当地对联合决定表示十分高兴，人人奔走相告，受此影响，"},
      {"压制", 5, 0, 10, 10, "当地对压制决定表示勉强接受，繁荣度有一定的衰落，受此影响，"},
      {"降服", -5, 1, 8, 15, "当地供给了你部分财物，人们的生活开始变得错乱，受此影响，"},
      {"劫掠", -10, 5, 5, 40, "经过劫掠后，当地人员和繁荣度大幅度减少！受此影响，"},
  };
  for (const StormPolicy& policy : kPolicies) {
    if (name == policy.name) return &policy;
  }
  return nullptr;
}

int64_t StormPolicy::loot(const ExploreCityPosD_One& city) const {
  return int64_t(city.GetPopulation()) * city.GetProsperity() * lootFactor;
}

void StormPolicy::applyTo(ExploreCityPosD_One& city) const {
  if (keptTenths != 10) city.SetPopulation(int(int64_t(city.GetPopulation()) * keptTenths / 10));
  if (decline != 0) city.SetProsperity(city.GetProsperity() - decline);
}

void StormPolicy::reward(M_PData& conqueror, int64_t copper) const {
  conqueror.setXJ(conqueror.getXJ() + mind);
  if (copper != 0) conqueror.saveTongQian(conqueror.m_uTongQian + double(copper));
}
