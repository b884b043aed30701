/*
 * Builds teams of debaters from a table of numbers and turns them into sides for fights. A
 * player's persons are made on first use, stay in his account record and are renamed at each
 * reading; the handlers list them, show one or reset one. `teamOf` joins those persons with battle
 * rules from the player's save, whereas a resident's team is built anew at each call from named
 * builds, which also supply its rules. The `lineUpDebaters` hook hands the finished side to the
 * fights.
 */
#include "server/community/debate.h"

#include "base/type_of.h"
#include "battle/rules/battle_ai.h"
#include "battle/rules/calculate.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/contest_messages.h"
#include "progression/rules/person_growth.h"
#include "server/battle/versus.h"
#include "server/persons/residents.h"

namespace server::debate {

// One way to set up a debater.
struct DebaterBuild : Record {
  List<Text> attacks, innerArts, talents;
  Dic<Text, int> points;
  Battle_OneAI_E target = Battle_OneAI_E::默认选择目标;
  int healsBelow = 0;  // percent of health; 0 for no rule
  FIELDS(DebaterBuild, attacks, innerArts, talents, points, target, healsBelow)
};

struct DebateNumbers : Record {
  List<Text> seconds;  // the names of the two debaters beside the player's own
  double experience = 0;
  int capIndex = 0, points = 0, artLevel = 0, talentLevel = 0;
  List<Text> arts, talents;  // to choose from
  // The build that a player's debaters start from, before he has changed anything.
  Ptr<DebaterBuild> unset;
  Dic<Text, Ptr<DebaterBuild>> builds;
  Dic<Text, List<Text>> teams;  // a resident's name → his three builds
  FIELDS(DebateNumbers, seconds, experience, capIndex, points, artLevel, talentLevel, arts, talents,
         unset, builds, teams)
};

// Place in the list is what identifies a person: place 0 is the player's own debater, and place n
// takes the name `seconds[n - 1]`.
struct Debaters : Record {
  List<Ptr<M_PData>> persons = New;
  FIELDS(Debaters, persons)
};

namespace {

const DebateNumbers& debateNumbers() { return numbers<DebateNumbers>("debate"); }

Text debaterName(const Account& account, int place) {
  return place == 0 ? account.nick() : debateNumbers().seconds[place - 1];
}
int debaterCount() { return 1 + debateNumbers().seconds.count(); }

// Everything taken from `table` is the same for each debater; only the name and the choices in
// `build` differ.
Ptr<M_PData> newDebater(const Text& name, const DebaterBuild& build) {
  const DebateNumbers& table = debateNumbers();
  const Ptr<M_PData> pd = New;
  pd->setName(name);
  pd->m_uBodyExp = pd->m_uXiuZhenExp = table.experience;
  pd->m_uJJ_Idx = table.capIndex;
  pd->JD_addPJ_Num(table.points);
  // The whole choice of arts goes into the bag, whether or not the build uses them.
  for (const Text& art : table.arts) {
    pd->AddWuGong4Bag(ME::ManageExplains::GI()->getExplainByName(art)->type, art, table.artLevel);
  }
  for (const Text& talent : table.talents) {
    pd->m_oTF_D->learn_d->LearnOne4LV("-1", talent, table.talentLevel);
  }
  for (int slot = 0; slot < build.attacks.count(); ++slot) {
    pd->learnNewWG(true, build.attacks[slot], {.idx = slot, .lv = table.artLevel});
  }
  for (const Text& art : build.innerArts) {
    pd->learnNewWG(false, art, {.lv = table.artLevel});
  }
  // Attacks count their slots from 0, talents by a text key from "1": the third attack has idx 2,
  // the third talent the key "3".
  for (int slot = 0; slot < build.talents.count(); ++slot) {
    pd->m_oTF_D->learn_d->QieHuan(toText(slot + 1), build.talents[slot]);
  }
  for (const auto& [attribute, points] : build.points) pd->JD_add(attribute, points);
  return pd;
}

// The list returned is the one inside the account record, so a change to a person is a change to
// what is kept. Missing persons are filled up first, so a new account needs no setup.
const List<Ptr<M_PData>>& debatersOf(Account account) {
  List<Ptr<M_PData>>& persons = account.accountRecord<Debaters>().persons;
  while (persons.count() < debaterCount()) persons.add(newDebater("", *debateNumbers().unset));
  // The player may have taken a new name.
  for (int i = 0; i < persons.count(); ++i) persons[i]->setName(debaterName(account, i));
  return persons;
}

// The fighter starts with full health and mana. His rules are filed under his name, so names
// within a side have to differ, or the later fighter's rules would replace the earlier one's. Null
// rules leave no entry. `side.rules` must exist before the call.
void lineUp(fights::Side& side, const Ptr<M_PData>& person, const Ptr<Battle_PD_AI>& rules) {
  const Ptr<BattleRoleData> fighter = Calculate::getOnlineFighter(person);
  fighter->hp = fighter->max_hp;
  fighter->mp = fighter->max_mp;
  side.fighters.add(fighter);
  if (rules) side.rules->dicAI.set(person->getName(), rules);
}

Ptr<Battle_PD_AI> rulesOfBuild(const DebaterBuild& build) {
  using enum Battle_OneType_E;
  const Ptr<Battle_PD_AI> rules = New;
  rules->dicOneAI.set(nameOf(进攻技能), make<Battle_OneAI>(进攻技能, build.target, 0));
  // A build with `healsBelow` 0 gets the attack rule alone.
  if (build.healsBelow > 0) {
    rules->dicOneAI.set(
        nameOf(恢复技能),
        make<Battle_OneAI>(恢复技能, Battle_OneAI_E::优先选择气血最少的目标, build.healsBelow));
  }
  return rules;
}

// A resident without a team of his own, who is met in a duel, borrows one.
List<Text> buildsOfResident(const Account& account) {
  const Dic<Text, List<Text>>& teams = debateNumbers().teams;
  const Resident* row = residentRow(account);
  if (row && teams.has(row->name)) return teams.get(row->name);
  // The choice hangs on the account's id, so a resident borrows the same team each time while the
  // table is unchanged: id 23 with 10 teams takes the team at index 3.
  return teams.values()[account.id() % teams.count()];
}

WS_LD_PD_ListRC listDebaters(Call& c) {
  WS_LD_PD_ListRC reply;
  for (const Ptr<M_PData>& person : debatersOf(c)) {
    const Ptr<WS_LD_PD_ListRC_One> one = New;
    one->n = person->getName();
    // Full means that no free point is left to spend.
    one->is_full_jd = personGrowth::freePoints(*person) == 0;
    reply.list.add(one);
  }
  return reply;
}

WS_LD_PD_OneRC showDebater(Call& c, const WS_LD_PD_OneC& ask) {
  // The client counts from 1, the list from 0: idx 1 is the player's own debater.
  if (ask.idx < 1 || ask.idx > debaterCount()) refuse(kBadRequest);
  WS_LD_PD_OneRC reply;
  reply.m_oPD = debatersOf(c)[ask.idx - 1];
  return reply;
}

const Feature kDebaters("debate", [] {
  hooks::lineUpDebaters.add([](Account& account, fights::Side& side) { side = teamOf(account); });
  on(kLD_PD_List, listDebaters);
  on(kLD_PD_One, showDebater);
  on(kLD_PD_ResetJD,
     [](Call& c, const WS_LD_PD_ResetJD_C& ask) { debater(c, ask.n)->m_oJD->m_oDicJD.clear(); });
});

}  // namespace

Ptr<M_PData> debater(Account& account, const Text& name) {
  for (const Ptr<M_PData>& person : debatersOf(account)) {
    if (person->getName() == name) return person;
  }
  refuse("论道中没有这个人物。");
}

Text rulesKeyOf(const Account& account, const Text& name) {
  return name == account.nick() ? personGrowth::debateRulesKey(name) : name;
}

fights::Side teamOf(const Account& account) {
  fights::Side side;
  side.rules = New;
  if (account.isResident()) {
    const List<Text> builds = buildsOfResident(account);
    // Two seconds of the same build would share a name, and with it one entry in the rules. Builds
    // A, B, B therefore appear as the nick, 大B and 小B, while A, B, C give the nick, 书童·B and 书童·C.
    const bool areSecondsAlike = builds.get(1) == builds.get(2);
    for (const Text& name : builds) {
      const DebaterBuild& build = *debateNumbers().builds[name];
      // His seconds are named after their builds, which tells the sides apart in the log.
      const Text prefix = !areSecondsAlike ? "书童·" : side.fighters.count() == 1 ? "大" : "小";
      const Text shown = side.fighters.empty() ? account.nick() : prefix + name;
      lineUp(side, newDebater(shown, build), rulesOfBuild(build));
    }
    return side;
  }
  Seat seat(account.id());
  // Works on a clone of the saved rules; a save without them gives an empty set.
  const Ptr<Battle_AI> all = seat.save().m_oB_AI ? seat.save().m_oB_AI->Clone() : make<Battle_AI>();
  for (const Ptr<M_PData>& person : debatersOf(account)) {
    // Rules are read by the key used in the save but stored by `lineUp` under the debater's plain
    // name, so the player's own debater changes keys here.
    lineUp(side, person, all->dicAI.get(rulesKeyOf(account, person->getName())));
  }
  return side;
}

std::vector<Account> residentDebaters() {
  std::vector<Account> all = residents();
  // Residents who would merely borrow a team in `buildsOfResident` are left out.
  std::erase_if(
      all, [](const Account& one) { return !debateNumbers().teams.has(residentRow(one)->name); });
  return all;
}

}  // namespace server::debate
