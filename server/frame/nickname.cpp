// What a player may call himself.
#include <set>

#include "base/utf8.h"
#include "core/json.h"
#include "data/game_data_load.h"
#include "data/m_pdata.h"
#include "interact/rules/character_one_d.h"
#include "net/protocol/login_messages.h"
#include "server/frame/account.h"
#include "server/frame/refusal.h"

namespace server {
namespace {

// Letters, digits and Chinese characters. That leaves out markup, the "_" that joins names to ids,
// and the mark of the residents.
bool isNicknameCharacter(char16_t c) {
  return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
         (c >= 0x3400 && c <= 0x4DBF) || (c >= 0x4E00 && c <= 0x9FFF);
}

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
  return names;
}

bool isReservedName(const Text& nick) {
  static const std::set<Text> names = readReservedNames();
  return names.contains(nick) || nick.has("之首领") || nick.has("之异兽") || nick.has("雷劫");
}

}  // namespace

void checkNameCharacters(const Text& name) {
  for (const char16_t c : toUtf16(name)) {
    if (!isNicknameCharacter(c)) refuse("名字只能用汉字、字母和数字。");
  }
}

bool isNameTaken(const Text& name) { return isReservedName(name) || Account::named(name); }

void checkNickname(const Text& nick) {
  if (const Text why = objectionToNickname(nick)) refuse(why);
  checkNameCharacters(nick);
  if (isNameTaken(nick)) refuse(kNameTaken);
}

}  // namespace server
