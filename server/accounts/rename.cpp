#include "server/accounts/rename.h"

#include "server/frame/refusal.h"
#include "server/frame/seat.h"

namespace server {
namespace {

template <class Value>
void refile(Dic<Text, Value>& byName, const Text& former, const Text& nick) {
  if (!byName.has(former)) return;
  const Value value = byName[former];
  byName.remove(former);
  byName.set(nick, value);
}

void renameInSave(SaveData& save, const Text& former, const Text& nick) {
  if (save.m_dicPD_SD.has(nick)) refuse(kNameTaken);
  const auto rename = [&](Text& name) {
    if (name == former) name = nick;
  };
  if (save.m_oPlayer->getName() == former) save.m_oPlayer->setName(nick);
  for (const auto& [slot, member] : save.m_oPlayer->m_dicPD_DW) rename(member->n);
  for (const auto& [name, person] : save.m_dicPD_SD) {
    rename(person->dad);
    rename(person->mom);
  }
  for (const Text& city : save.m_dicCityAppertain.keys())
    rename(save.m_dicCityAppertain.need(city));
  refile(save.m_dicTongQian, former, nick);
  refile(save.m_dicShiLiD, former, nick);
  for (const auto& [name, faction] : save.m_dicShiLiD) refile(faction->dicPD_Name, former, nick);
}

}  // namespace

void renamePlayer(Account& account, const Text& nick) {
  checkNickname(nick);
  const Text former = account.nick();
  for (const SaveDataE kind : {SaveDataE::YueKa_Son, SaveDataE::YueKa_FS, SaveDataE::Pk_Son,
                               SaveDataE::PK_FS, SaveDataE::Free_JuQing}) {
    if (!account.hasSave(kind)) continue;
    Seat seat(account.id(), kind);
    renameInSave(seat.save(), former, nick);
  }
  account.setNick(nick);
  hooks::afterRename(account, former);
}

bool namesPlayer(Call& c, const Text& name) {
  return !name || name == c.player().getName() || name == c.sessionRecord<NameAtEntry>().name;
}

}  // namespace server
