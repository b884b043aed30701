// The operations of persons and tables that answer only while there is a `DayPlanSource`.
#include "data/dormant/day_plan_source.h"

#include "core/dormant/day_clock.h"
#include "data/m_pdata.h"

Ptr<goodsEnumData> MG::ManageGoods::getEDByName(const Text& name) const {
  DayPlanSource* source = DayPlanSource::GI();
  return source ? source->getEDByName(name) : nullptr;
}

Ptr<goodsEnumData> MG::ManageGoods::getED4TypeByEnum(int key, goodsTypeEnum type,
                                                     bool can2Base) const {
  DayPlanSource* source = DayPlanSource::GI();
  return source ? source->getED4TypeByEnum(goodsEnum(key), type, can2Base) : nullptr;
}

Ptr<goodsEnumData> MG::ManageGoods::getEDByEnum(int key) const {
  DayPlanSource* source = DayPlanSource::GI();
  return source ? source->getEDByEnum(goodsEnum(key)) : nullptr;
}

Dic<Text, Ptr<goodsData>> MG::ManageGoods::getDicGoods4Name() const {
  DayPlanSource* source = DayPlanSource::GI();
  return source ? source->getDicGoods4Name() : nullptr;
}

Ptr<goodsData> MG::ManageGoods::getGoodsByEnum(int key) const {
  const Ptr<goodsEnumData> record = getEDByEnum(key);
  return record ? getDicGoods4Name().get(record->name) : nullptr;
}

Ptr<goodsData> MG::ManageGoods::getGoodsByID(const Text& id) const {
  const Ptr<QoxGoodsData> row = oGoodsDataList->data.get(id);
  return row ? getDicGoods4Name().get(row->name) : nullptr;
}

goodsEnum MG::ManageGoods::keyOf(const Text& name) const {
  const Ptr<goodsEnumData> record = getEDByName(name);
  return record ? record->uEnum : goodsEnum::NullEnum;
}

Text MG::ManageGoods::nameOfKey(goodsEnum key) const {
  const Ptr<goodsEnumData> record = getEDByEnum(int(key));
  return record ? record->name : nameOf(key);
}

bool ManageLifeSkills::getIsCanDo4Data(const Ptr<lifeSkillData>& skill, const Ptr<M_PData>& person,
                                       const Ptr<TimeBase>&, bool) const {
  DayPlanSource* source = DayPlanSource::GI();
  return source && skill && person && source->getIsCanDo4Data(*skill, *person);
}

int M_PData::getProcess(const Text& art) const {
  DayPlanSource* source = DayPlanSource::GI();
  return source ? source->getProcess(*this, art) : 0;
}

int M_PData::getProcessUpLvExp(goodsEnum k) const {
  DayPlanSource* source = DayPlanSource::GI();
  return source ? source->getProcessUpLvExp(*this, k) : -1;
}

void M_PData::addProcess(const Text& art, int v) {
  if (DayPlanSource* source = DayPlanSource::GI()) source->addProcess(*this, art, v);
}

int M_PData::getKeyValue(goodsEnum k) const {
  DayPlanSource* source = DayPlanSource::GI();
  return source ? source->getKeyValue(*this, k) : -1;
}

Dic<Text, Ptr<PDLifeSkillData>> M_PData::getLSD() const {
  DayPlanSource* source = DayPlanSource::GI();
  return source ? source->getLSD(*this) : nullptr;
}

Ptr<PDLifeSkillData> M_PData::getLSDByName(const Text& name) const {
  DayPlanSource* source = DayPlanSource::GI();
  return source ? source->getLSDByName(*this, name) : nullptr;
}

void M_PData::learnLSD(const Text& name, int lv) {
  if (DayPlanSource* source = DayPlanSource::GI()) source->learnLSD(*this, name, lv);
}

void M_PData::completeAction4LifeSkill(const Ptr<PlayerAction>& pa) {
  if (DayPlanSource* source = DayPlanSource::GI()) source->completeAction4LifeSkill(*this, pa);
}

Dic<int, Ptr<DayPlayerAction>> M_PData::getDPA() const {
  DayPlanSource* source = DayPlanSource::GI();
  return source ? source->getDPA(*this) : nullptr;
}

Ptr<DayPlayerAction> M_PData::getDPAByTB(float day) const { return getDPA().get(int(day)); }

Ptr<DayPlayerAction> M_PData::getNowDPA() const {
  const DayClock* clock = DayClock::running();
  return clock ? getDPAByTB(clock->getNowTimeNumber()) : nullptr;
}

Dic<Text, Ptr<PlayerAction>> M_PData::getDicPAD() const {
  const Ptr<DayPlayerAction> today = getNowDPA();
  return today ? today->m_dicPA : nullptr;
}

Ptr<PlayerAction> M_PData::getAction(const Text& title) const { return getDicPAD().get(title); }

Ptr<PlayerAction> M_PData::getAllocPAByTB(const TimeBase& tb) {
  Dic<int, Ptr<DayPlayerAction>> plans = getDPA();
  if (!plans) return nullptr;
  const int day = int(tb.toNumber());
  if (plans.tryAdd(day, New)) plans[day]->m_uDay = day;
  const Ptr<PlayerAction> slot = New;
  plans[day]->m_dicPA.set(DayClock::getPartTimeSByTB(tb), slot);
  return slot;
}

bool M_PData::getIsFullDefaultAction4Day(int day) const {
  const Ptr<DayPlayerAction> plan = getDPAByTB(float(day));
  return plan && plan->m_dicPA.count() == ManageKV::getActionTimeTitle().count();
}

void M_PData::completeAllAction4Battle() {
  if (DayPlanSource* source = DayPlanSource::GI()) source->completeAllAction4Battle(*this);
}

void M_PData::completeAllAction() {
  if (DayPlanSource* source = DayPlanSource::GI()) source->completeAllAction(*this);
}
