// "fight 黄鼠狼 癞皮狗" in a script: a fight against these persons, as if they had been challenged.
#include "battle/player_control.h"
#include "core/root/manage.h"
#include "engine/script.h"
#include "interact/character_battle_data.h"

namespace {

const bool known = registerScriptWord("fight", [](ScriptPlayer&, const Text& rest) {
  if (!Manage::GI()) throw ScriptFault("there is no game to fight in");
  List<Ptr<CharacterBattleData>> enemies = New;
  for (const Text& name : split(rest, " ")) enemies.add(make<CharacterBattleData>(name, false));
  Manage::GI()->ShowBattle(enemies, "战斗", "", "", "", false);
});

}  // namespace
