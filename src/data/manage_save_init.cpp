// Brings a freshly loaded game into agreement with the tables.

#include "base/log.h"
#include "core/cell_key.h"
#include "core/session.h"
#include "data/manage_save.h"
#include "interact/rules/character_registry.h"
#include "persons/rules/manage_person.h"

void ManageSave::init() {
  bool isNewGame = !SD->m_oPlayer;
  SD->m_oPlayer = ManagePerson::GI()->m_oPlayerPD;
  SD->m_oPlayer->learnFirstArts();
  if (Session::isStory()) addFactions();
  dicPD4ShiLi.clear();
  for (const auto& [name, faction] : SD->m_dicShiLiD) {
    for (const auto& [member, place] : faction->dicPD_Name) dicPD4ShiLi.set(member, name);
  }
  for (const auto& [id, pd] : ManagePerson::GI()->getRunningPD()) {
    ManagePerson::GI()->prepare(pd);
    if (Session::isStory() && !pd->m_bIsPlayer) loadArts(*pd);
  }
  LoadMoney(isNewGame);
  LoadLiChang();
}

void ManageSave::addFactions() {
  auto faction = [&](const char* name, const Text& camp,
                     std::initializer_list<const char*> members) {
    if (!SD->m_dicShiLiD.has(name)) {
      Ptr<ShiLiData> one = New;
      for (const char* member : members) one->AddPD(member, camp);
      SD->m_dicShiLiD.add(name, one);
    }
    SD->m_dicShiLiD[name]->BaseCampPosS = camp;
  };
  faction(kPlayerFaction, CellKey::getPosS(0, 0), {kPlayerFaction, "阿飞"});
  faction(kRivalFaction, CellKey::getPosS(0, 2), {kRivalFaction, "薛颜", "罗宇浩"});
}

void ManageSave::LoadMoney(bool isNewGame) {
  for (const auto& [id, pd] : ManagePerson::GI()->getRunningPD()) {
    const Text& name = pd->getName();
    if (const double* money = SD->m_dicTongQian.find(name)) {
      if (!pd->m_bIsPlayer) pd->setTongQian(*money);
    } else if (CharacterRegistry::current && (!pd->m_bIsPlayer || isNewGame) &&
               !(name == Session::m_sNickName)) {
      if (auto known = CharacterRegistry::current->getDByName(name)) {
        pd->setTongQian(known->startMoney);
      } else if (!pd->isFB_PD && !name.has("雷劫")) {
        logError("人物表查询不到 " + name);
      }
    }
  }
}

void ManageSave::LoadLiChang() {
  for (const auto& [id, pd] : ManagePerson::GI()->getRunningPD()) {
    if (!CharacterRegistry::current || pd->m_bIsPlayer || pd->getName().has("雷劫")) continue;
    if (auto known = CharacterRegistry::current->getDByName(pd->getName()))
      pd->m_uLiChang = known->LiChang;
  }
  if (Session::isStory()) SD->m_oPlayer->m_uLiChang = SD->m_uPlayerLiChang;
}
