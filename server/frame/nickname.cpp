// What a player may call himself.
#include "net/protocol/nickname.h"

#include <set>

#include "core/json.h"
#include "data/game_data_load.h"
#include "data/m_pdata.h"
#include "interact/rules/character_one_d.h"
#include "server/frame/account.h"
#include "server/frame/refusal.h"
#include "server/frame/reserved_names.h"

namespace server {
namespace {

// The rules find persons by name, so a player must not share one with them.
std::set<Text> readReservedNames() {
  std::set<Text> names = {"系统", "标准人物", "没有用户名"};
  for (const auto& [path, json] : GameDataLoad::GI().getFileDicS()) {
    const Text file = path.sub(path.lastIndexOf("/") + 1);
    if (file.startsWith("config_persons")) {
      const auto table = G_Fun::getObFromJosn<M_PDataList>(json, file);
      for (const auto& [key, person] : table->data) names.insert(person->getName());
    } else if (file.startsWith("config_character_") && !file.has("_action") && !file.has("_pos")) {
      const auto table = G_Fun::getObFromJosn<Character_D>(json, file);
      for (const auto& [key, person] : table->data) names.insert(person->name);
    }
  }
  hooks::reserveNames(names);
  return names;
}

bool isReservedName(const Text& nick) {
  static const std::set<Text> names = readReservedNames();
  return names.contains(nick) || nick.has("之首领") || nick.has("之异兽") || nick.has("雷劫");
}

}  // namespace

void checkNameCharacters(const Text& name) {
  if (const Text why = objectionToNameCharacters(name)) refuse(why);
}

bool isNameTaken(const Text& name) { return isReservedName(name) || Account::named(name); }

void checkNickname(const Text& nick) {
  if (const Text why = objectionToNickname(nick)) refuse(why);
  if (isNameTaken(nick)) refuse(kNameTaken);
}

}  // namespace server
