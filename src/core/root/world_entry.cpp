// From a saved game to a running one.
#include "base/log.h"
#include "core/json.h"
#include "core/not_built.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/manage_save.h"
#include "net/base_records.h"
#include "persons/manage_person.h"

void Manage::WS_GetSD(const Text& n) {
  m_sCityFreeS = "";
  ManageSave::GI()->Load(false, n);
  notBuilt("purchases kept on the device (BuyInfoManage)");
  // The story's save takes the same way as one that a server sends.
  WS_GetSD_Fun(G_Fun::getObToJosn(make<WS_GetSaveDataRC>()));
}

void Manage::WS_GetSD_Fun(const Text& d) {
  ManageSave& saves = *ManageSave::GI();
  try {
    auto reply = G_Fun::getObFromJosn<WS_GetSaveDataRC>(d);
    m_oF_BaseC = New;
    m_oF_BaseC->xy = reply->xy;
    logInfo("WS_GetSD_Fun 剧情");
    if (saves.m_bIsLoadData) return;
    m_uNowChapter = 1;
    m_uChapterPart = 1;
    ManagePerson& persons = *ManagePerson::GI();
    persons.LoadDataByString(G_Fun::getObToJosn(saves.SD), reply->buyInfo, false);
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
