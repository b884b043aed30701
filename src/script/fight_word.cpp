// Words for scripts: "party 阿飞" takes companions along; "train 500" gives the player so much
// experience on both tracks; "fight 黄鼠狼 癞皮狗" begins a fight against these persons, as if they
// had been challenged; "strike" plays on, by the same taps as a player, until the fight is over;
// "buff 黄鼠狼 隐身" puts a fighter into a state for the rest of the fight; "chances 25 28 15"
// fails unless the player's own fighter has these chances of a critical blow and spell, and to
// protect.
#include "battle/action_btn.h"
#include "battle/battle_role_v.h"
#include "battle/manager_battle.h"
#include "battle/player_control.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/character_battle_data.h"
#include "battle/rules/mb_init_action.h"
#include "core/root/manage.h"
#include "engine/script.h"
#include "persons/dw_ma.h"
#include "persons/rules/manage_person.h"

namespace {

const bool knowsParty = registerScriptWord("party", [](ScriptPlayer&, const Text& rest) {
  for (const Text& name : split(rest, " ")) DW_Ma::GI()->JoinDW(name, {});
});

const bool knowsTrain = registerScriptWord("train", [](ScriptPlayer&, const Text& rest) {
  player().AddBodyExp(std::atoi(rest.c_str()));
  player().AddXiuZhenExp(std::atoi(rest.c_str()));
});

const bool knowsFight = registerScriptWord("fight", [](ScriptPlayer&, const Text& rest) {
  if (!Manage::GI()) throw ScriptFault("there is no game to fight in");
  List<Ptr<CharacterBattleData>> enemies = New;
  for (const Text& name : split(rest, " ")) enemies.add(make<CharacterBattleData>(name, false));
  Manage::GI()->ShowBattle(enemies, "战斗", "", "", "", false);
});

const bool knowsBuff = registerScriptWord("buff", [](ScriptPlayer&, const Text& rest) {
  const List<Text> words = split(rest, " ");
  if (!PlayerControl::GI() || words.count() != 2) throw ScriptFault("buff NAME STATE, in a fight");
  const Text& battle = PlayerControl::GI()->m_sBattleName;
  for (const Ptr<BattleRoleC>& c : ManagerBattle::GI()->getAllRoles(battle, true)) {
    if (c->m_oBRD->getD_Name().startsWith(words[0])) c->addBuff(words[1], 1000);
  }
});

const bool knowsChances = registerScriptWord("chances", [](ScriptPlayer&, const Text& rest) {
  const Ptr<MB_InitAction> battle = ManagerBattle::GI()->getFirstIA();
  if (!battle) throw ScriptFault("nobody fights");
  const BattleRoleData& own = *battle->getRoleDic()[player().getName() + "_l_0"]->m_oBRD;
  const Text has =
      format("{0} {1} {2}", own.m_uBaoJiRate, own.m_uMoFaBaoJiRate, own.m_uProtectRate);
  if (!(has == rest)) throw ScriptFault("his chances are " + has.str());
});

void strike(ScriptPlayer& script, PlayerControl& player) {
  ActionBtn* can = nullptr;
  for (const auto& e : player.dicBtns) {
    if (e.value && e.value->m_bCan && (!can || e.key != "普攻")) can = e.value.get();
  }
  if (!can) return script.wait(0.2f);
  script.tapAt(can->object()->worldPosition());
  script.wait(0.2f);
  for (const Ptr<BattleRoleC>& c : ManagerBattle::GI()->getAllRoles(player.m_sBattleName, true)) {
    BattleRoleV* v = c->m_oBRV.get();
    if (!v || !v->object()->activeInTree()) continue;
    script.tapAt(v->m_oTouXiangS->object()->worldPosition());
    return script.wait(0.2f);
  }
}

const bool knowsStrike = registerScriptWord("strike", [](ScriptPlayer& script, const Text&) {
  // The words before a fight are read first.
  for (int i = 0; i < 20 && !ManagerBattle::GI()->getFirstIA(); ++i) script.wait(0.1f);
  PlayerControl* player = PlayerControl::GI().get();
  if (!player || !ManagerBattle::GI()->getFirstIA()) throw ScriptFault("nobody fights");
  for (int i = 0; i < 5000 && !player->isShowEnd; ++i) strike(script, *player);
  if (!player->isShowEnd) throw ScriptFault("the fight doesn't end");
});

}  // namespace
