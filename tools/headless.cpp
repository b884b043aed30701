// Links the rules without a screen, and runs them.
#include <cstdio>

#include "base/log.h"
#include "base/platform.h"
#include "battle/rules/battles.h"
#include "battle/rules/calculate.h"
#include "core/random.h"
#include "core/session.h"
#include "data/game_data_load.h"
#include "data/manage_save.h"
#include "data/start_up.h"
#include "interact/rules/character_registry.h"
#include "persons/rules/manage_person.h"

static Ptr<MB_RecData> duel(const Text& name, bool atOnce) {
  Ptr<MB_RecData> rec = New;
  rec->sRecBattleName = name;
  rec->isImmediatelyEnd = atOnce;
  for (const char* who : {"阿飞", "邱铁头"}) {
    auto d = Calculate::getBRD_ByPData(ManagePerson::GI()->getPDByName(who), true);
    d->m_bIsPlayerC = false;
    d->m_bIsLeft = rec->m_aryRunRoleD.empty();
    d->m_uIdx = 0;
    rec->m_aryRunRoleD.add(d);
  }
  return rec;
}

int main(int, char** words) {
  setLogLevel(LogLevel::Error);
  platform::setDataFolder(words[1]);
  startStores();
  GameDataLoad::GI().Again();
  startManagers([] {});
  Session::m_uNowChapter = 1;
  ManagePerson::GI()->LoadDataByString("", "", false);
  CharacterRegistry map;
  CharacterRegistry::current = &map;
  map.start(1, 1);
  map.m_oMCA->initOver();
  ManageSave::GI()->init();
  Battles battles;
  battles.begin(duel("waits", false));
  const Ptr<MB_RecData> rec = duel("at once", true);
  battles.begin(rec);
  std::printf("persons %d, nodes %d, battles %d, actions %d, errors %d\n",
              ManagePerson::GI()->getRunningPD().count(), map.m_oMCA->getNowD()->data.count(),
              battles.dicInitAction.count(), rec->m_arySequenceAction.count(), errorCount());
  return errorCount() || rec->m_arySequenceAction.empty();
}
