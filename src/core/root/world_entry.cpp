// From a saved game to a running one.
#include "base/log.h"
#include "core/json.h"
#include "core/not_built.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/manage_save.h"
#include "persons/manage_person.h"

void Manage::WS_GetSD(const Text& n) {
  m_sCityFreeS = "";
  ManageSave::GI()->Load(false, n);
  notBuilt("purchases kept on the device (BuyInfoManage)");
  WS_GetSD_Fun("");
}

void Manage::WS_GetSD_Fun(const Text& buyInfo) {
  ManageSave& saves = *ManageSave::GI();
  if (saves.m_bIsLoadData) return;
  try {
    m_uNowChapter = 1;
    m_uChapterPart = 1;
    ManagePerson& persons = *ManagePerson::GI();
    persons.LoadDataByString(G_Fun::getObToJosn(saves.SD), buyInfo, false);
    // A new game is a story from its first moment, not from its first write.
    saves.SD->sd_type = SaveDataE::JuQing;
    if (persons.m_oPlayerPD->getXingDongLi() <= 0) persons.m_oPlayerPD->setXDL(3);
    UpdateChapter(false);
    loadEnd();
    saves.Save(false);
  } catch (...) {
    logCaught("story entry");
    ResetData();  // so that another try can begin
  }
}

void Manage::loadEnd() {
  ManageSave::GI()->init();
  TimeManage::GI().Start();
  TimeManage::GI().DayStart();
}
