// From a saved game to a running one.
#include "core/not_built.h"
#include "core/root/manage.h"
#include "core/time_manage.h"

void Manage::WS_GetSD(const Text&) {
  m_sCityFreeS = "";
  notBuilt("story entry");
}

void Manage::WS_GetSD_Fun(const Text&) { notBuilt("story entry"); }

void Manage::loadEnd() {
  TimeManage::GI().Start();
  TimeManage::GI().DayStart();
}
