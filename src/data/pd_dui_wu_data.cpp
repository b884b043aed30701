#include "data/pd_dui_wu_data.h"

#include "persons/rules/manage_person.h"

Ptr<M_PData> PDDuiWuData::getPD() const {
  if (n) return ManagePerson::GI()->getPDByName(n, true, false, true);
  return ManagePerson::GI()->getPDByID(toText(id));
}
