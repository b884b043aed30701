#include "battle/rules/manager_object.h"

#include "battle/rules/battle_role_c.h"

ManagerObject& ManagerObject::MO() {
  static Ptr<ManagerObject> m_sManagerObject = New;  // the program's
  return *m_sManagerObject;
}

void ManagerObject::addRoleGo(BattleRoleC& o) {
  Fighters& fighters = m_dicObjs.need(o.m_sRecName);
  const Text key = o.m_oBRD->getD_Name();
  // A battle without a view that ended with its scene has left its keys behind.
  if (!fighters.get(key)) fighters.remove(key);
  fighters.add(key, &o);
}

void ManagerObject::subRoleGo(BattleRoleC& o) {
  Fighters* fighters = m_dicObjs.find(o.m_sRecName);
  if (!fighters) return;
  Text key = o.m_oBRD->getD_Name();
  if (const Ref<BattleRoleC>* known = fighters->find(key); known && known->get() == &o) {
    fighters->remove(key);
  }
  if (fighters->empty()) m_dicObjs.remove(o.m_sRecName);
}

Ref<BattleRoleC> ManagerObject::getRoleGo(const Text& name, const Text& recName) const {
  return m_dicObjs.get(recName).get(name);
}
