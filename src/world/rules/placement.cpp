#include "world/rules/placement.h"

#include "core/session.h"
#include "core/time_manage.h"
#include "data/manage_save.h"
#include "persons/rules/manage_person.h"

namespace {

// Which of a person's entries may hold today, and from which day on the latest of them does.
struct Today {
  int day = -9999;
  List<Text> ids = New;
};

// Online, a companion isn't where he was met.
bool isAway(const Text& person) {
  if (Session::isStory()) return false;
  for (const auto& [slot, member] : player().getDW()) {
    if (member->n == person) return true;
  }
  return false;
}

Today entriesOfToday(const Text& person, const List<Ptr<ExplorePosC_One_D>>& entries, int today) {
  Today out;
  if (isAway(person)) return out;
  const ManageSave& saves = *ManageSave::GI();
  for (const Ptr<ExplorePosC_One_D>& one : entries) {
    if (person == "秦天" && Session::m_uNowChapter == 1) continue;
    if (saves.IsRemovePD(person, one->id)) continue;
    if (one->isRunShow && !saves.IsRunShowPD(person, one->id)) continue;
    if (one->UnShowCondiK && one->isCondi(one->UnShowCondiK, one->UnShowCondiV)) continue;
    if (one->ShowCondiK && !one->isCondi(one->ShowCondiK, one->ShowCondiV)) continue;
    if (one->uDay > today || (one->uDay < today && one->isPassDayRemove)) continue;
    out.day = std::max(out.day, one->uDay);
    out.ids.add(one->id);
  }
  return out;
}

}  // namespace

List<Ptr<ExplorePosC_One_D>> entriesPlacedToday(const ExplorePosC_D& table) {
  const int today = TimeManage::GI().getTimeD()->getNum();
  Dic<Text, Today> persons = New;
  for (const auto& [name, entries] : table.TimeData) {
    persons.set(name, entriesOfToday(name, entries, today));
  }
  List<Ptr<ExplorePosC_One_D>> entries = New;
  Dic<Text, bool> placed = New;
  for (const auto& [id, one] : table.data) {
    const Today* person = persons.find(one->name);
    if (!person || one->uDay != person->day || !person->ids.has(one->id)) continue;
    if (one->isMultiple || placed.tryAdd(one->name, true)) entries.add(one);
  }
  return entries;
}

void markEntryRun(const ExplorePosC_One_D& entry) {
  ManageSave& saves = *ManageSave::GI();
  for (const Text& other : entry.RemovePos) saves.AddRemovePD(entry.name, other);
  if (entry.isRemove) saves.AddRemovePD(entry.name, entry.id);
  if (entry.isRunShow) saves.AddRunShowPos(entry.name, entry.id);
}
