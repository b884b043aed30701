// Growing one person of the player's side: attribute points, arts, elements, talents, battle rules.
#include <algorithm>
#include <limits>

#include "base/type_of.h"
#include "battle/rules/battle_ai.h"
#include "community/rules/contest_rules.h"
#include "data/game_tools.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/person_growth.h"
#include "progression/rules/wu_xing_data.h"
#include "server/accounts/rename.h"
#include "server/call.h"
#include "server/community/debate.h"
#include "server/community/summit.h"
#include "server/persons/companion_goods.h"
#include "server/persons/party.h"
#include "trade/rules/ed_cs.h"
#include "trade/rules/item_use.h"

namespace server {

// What a person can do only once.
struct GrowthChoices : Record {
  bool hasResetPoints = false;
  List<Text> comprehended = New;  // "companion/art"; "/art" for the player
  FIELDS(GrowthChoices, hasResetPoints, comprehended)
};

namespace {

constexpr int kAttackSlots = 2;

// The player, a member of his party, or one of his debaters. A companion's `pd` is rebuilt from
// `saved` and only read.
struct GrowingPerson {
  GrowingPerson(Call& seat, const Text& name, const Text& mode = {})
      : isDebater(mode == contestRules::kDebateType),
        pd(isDebater ? debate::debater(seat, name) : seat.save().m_oPlayer) {
    if (isDebater && seat.kind() != SaveDataE::YueKa_FS) refuse(kBadRequest);
    if (isDebater || namesPlayer(seat, name)) return;
    saved = party::member(seat, name);
    pd = saved->toPD(pd);
  }

  JD_Data& points() const { return saved ? *saved->m_oJD : *pd->m_oJD; }
  const Ptr<PD_WH_D>& elements() const { return saved ? saved->m_oWH_D : pd->m_oWH_D; }
  LearnSkill& talents() const { return *(saved ? saved->m_oTF_D : pd->m_oTF_D)->learn_d; }
  Ptr<PDWuGongData> art(const Text& name) const {
    const Ptr<PDWuGongData> known = name ? pd->getWGData(name) : nullptr;
    if (!known) refuse("还没有学会这门功法。");
    return known;
  }

  bool isDebater;
  Ptr<M_PData> pd;
  Ptr<PD_SD> saved;  // only for a companion
};

void allotPoints(Call& c, const WS_FreeJiaDianC& ask) {
  const GrowingPerson person(c, ask.tag, ask.state_type);
  if (ask.dicAdd.empty()) refuse("你并没有加点。");
  const int free = personGrowth::freePoints(*person.pd);
  int sum = 0;
  for (const auto& entry : ask.dicAdd) {
    const auto isIt = [&](const char* attribute) { return entry.key == attribute; };
    if (entry.value < 1 || std::ranges::none_of(personGrowth::kAttributes, isIt)) {
      refuse(kBadRequest);
    }
    if (entry.value > free - sum) refuse("可用点数不足。");
    sum += entry.value;
    person.points().m_oDicJD.need(entry.key) += entry.value;
  }
  if (!person.isDebater) c.report("加点", sum, person.pd->getName());
}

void resetPoints(Call& c) {
  GrowthChoices& choices = c.record<GrowthChoices>();
  if (choices.hasResetPoints) refuse("加点只可重置一次。");
  List<Ptr<JD_Data>> all = {c.player().m_oJD};
  for (const Ptr<PD_SD>& saved : c.save().m_dicPD_SD.values()) all.add(saved->m_oJD);
  if (!all.find([](const Ptr<JD_Data>& one) { return !one->m_oDicJD.empty(); })) {
    refuse("还没有加过点，不必重置。");
  }
  // Nothing is pushed: the client logs in again.
  for (const Ptr<JD_Data>& one : all) one->m_oDicJD.clear();
  choices.hasResetPoints = true;
}

// What his companions have comprehended stays.
void forgetGrowthChoices(Seat& seat) {
  GrowthChoices& choices = seat.record<GrowthChoices>();
  choices.hasResetPoints = false;
  choices.comprehended.removeIf([](const Text& key) { return key.startsWith("/"); });
}

void equipArt(Call& c, const GrowingPerson& person, const Text& name, int idx) {
  summit::refuseChangeOfGear(c);
  const Ptr<PDWuGongData> art = person.art(name);
  const Ptr<BR_BaseAction> action = ManageWuGong::GI()->getBRByName(name);
  const Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(name);
  if (!action || !e) refuse("无法设定普通攻击。");
  const bool fits =
      action->IsNG() ? idx == personGrowth::innerSlotOf(e->type) : idx >= 0 && idx < kAttackSlots;
  if (!fits) refuse("这门功法放不进这个位置。");
  if (person.saved) {
    personGrowth::takeUpArt(*person.saved, *art, idx);
    return companionGoods::pushPerson(c, person.saved);
  }
  person.pd->learnNewWG(!action->IsNG(), name,
                        {.idx = idx % personGrowth::kFirstInnerSlot, .lv = art->lsLV});
}

// Spends fragments on the player's art; returns the practice gained, which is above 0.
int practiseArt(Call& c, const GrowingPerson& person, const Text& name) {
  if (person.saved) refuse("队友的功法，要把碎片赠送给他来提升。");
  const Ptr<PDWuGongData> art = person.art(name);
  if (const Text why = personGrowth::objectionToPractice(*art)) refuse(why);
  const Text fragments = name + "碎片";
  int lv = art->lsLV, exp = art->exp;
  const int spent = itemUse::practise(lv, exp, toInt(c.count(fragments)));
  if (spent == 0) refuse("你没有" + fragments + "。");
  c.take(fragments, spent);
  const int gain = spent * itemUse::kPracticePerPiece;
  person.pd->learnWG(name, gain);
  c.report("学功法", 1, name);
  return gain;
}

WS_FreeWuGongLearnRC learnOrSwitchArt(Call& c, const WS_FreeWuGongLearnC& ask) {
  const GrowingPerson person(c, ask.m_sPD_Name);
  WS_FreeWuGongLearnRC reply;
  if (ask._type == SWBPOneClickType::学习) reply.sp_n = practiseArt(c, person, ask.n);
  else if (ask._type == SWBPOneClickType::切换) equipArt(c, person, ask.n, ask.idx);
  else refuse(kBadRequest);
  reply.n = ask.n;
  reply.pd_n = person.pd->getName();
  reply._type = ask._type;
  return reply;
}

WS_FreeSetWG_RC setArt(Call& c, const WS_FreeSetWG_C& ask) {
  equipArt(c, GrowingPerson(c, ask.pd_n, ask.state_type), ask.n, ask.idx);
  WS_FreeSetWG_RC reply;
  reply.n = ask.n;
  reply.idx = ask.idx;
  return reply;
}

void breakThroughArt(Call& c, const WS_TD_TuPoC& ask) {
  const GrowingPerson person(c, ask.pd_n);
  const Ptr<PDWuGongData> art = person.art(ask.n);
  const Text book = ED_CS::getTD_FromWG_N(ask.n, art->lsLV);
  if (!book) refuse("这门功法现在还突破不了。");
  c.take(book, 1);
  c.take(ask.n + "碎片", personGrowth::kFragmentsToBreakThrough);
  if (person.saved) personGrowth::raiseArt(*person.saved, ask.n);
  else ++art->lsLV;
  c.report("突破功法", 1, ask.n);
}

void comprehendFromArt(Call& c, const WS_MI_CanWuGF_C& ask) {
  const GrowingPerson person(c, ask.pd_n);
  const Ptr<PDWuGongData> art = person.art(ask.n);
  const Ptr<BR_BaseAction> action = ManageWuGong::GI()->getBRByName(ask.n);
  if (!action || !action->CanWuGF) refuse("这门功法里没有藏着别的功法。");
  List<Text>& done = c.record<GrowthChoices>().comprehended;
  const Text key = (person.saved ? person.saved->n : Text("")) + "/" + ask.n;
  if (done.has(key)) refuse("这门功法已经参悟过了。");
  done.add(key);
  const personGrowth::Comprehension quote = personGrowth::comprehension(action->CanWuGF, art->lsLV);
  c.take("灵石", quote.stones);
  c.give(action->CanWuGF + "碎片", quote.fragments);
}

WS_WH_ZhuanHuaRC convertExperience(Call& c, const WS_WH_ZhuanHuaC& ask) {
  const GrowingPerson person(c, ask.pd_n);
  int& pool = person.elements()->m_oExp;
  if (ask.num < 1) refuse("请输入转化经验");
  if (ask.num > std::numeric_limits<int>::max() - pool) refuse("五行经验已满。");
  pool += ask.num;
  if (person.saved) {
    double& experience = ask.isB ? person.saved->m_body : person.saved->m_uXiuZhen;
    if (experience < ask.num) refuse("经验不足。");
    experience -= ask.num;
    companionGoods::pushPerson(c, person.saved);
  } else {
    c.takeExperience(ask.isB ? JJEnum::炼体 : JJEnum::修真, ask.num);
  }
  WS_WH_ZhuanHuaRC reply;
  reply.exp = pool;
  reply.pd_sd = person.saved;
  return reply;
}

WS_WH_UpWuHangRC raiseElement(Call& c, const WS_WH_UpWuHangC& ask) {
  const GrowingPerson person(c, ask.pd_n);
  if (!WuXingData::GI()->getWH_List().has(ask.n)) refuse(kBadRequest);
  const auto mixed = WuXingData::GI()->getDByName(ask.n);
  if (mixed && G_Fun::getPD_JJ_Idx(*person.pd) < mixed->minJJ) {
    refuse("境界不够，还无法修炼" + ask.n + "属性。");
  }
  const personGrowth::ElementStep step = personGrowth::nextStep(*person.pd, ask.n);
  if (step.isAtTop) refuse("该属性已经到达顶峰。");
  WS_WH_UpWuHangRC reply;
  reply.full_need_exp = step.fullExp;
  reply.need_exp = step.expWithStones;
  reply.ls_name = step.stoneName;
  reply.ls_num = step.stones;
  reply.isPre = ask.isPre;
  if (ask.isPre) return reply;

  const double stonesHeld = c.count(step.stoneName);
  const int cost = step.expFor(stonesHeld);
  reply.m_oWH = person.elements();
  if (reply.m_oWH->m_oExp < cost) refuse(format("五行经验不足，需要{0}。", cost));
  if (stonesHeld >= step.stones) c.take(step.stoneName, step.stones);
  reply.m_oWH->m_oExp -= cost;
  reply.m_oWH->m_oDic.set(ask.n, step.valueAfter);
  if (person.saved) companionGoods::pushPerson(c, person.saved);
  c.report("五行", 1, ask.n);
  return reply;
}

WS_FreeChangeTF_RC changeTalent(Call& c, const WS_FreeChangeTF_C& ask) {
  const GrowingPerson person(c, ask.pd_name, ask.type);
  if (!List<Text>{"1", "2", "3"}.has(ask.to_idx)) refuse(kBadRequest);
  if (!ask.tf_name || !person.talents().m_oHaveDic.has(ask.tf_name)) refuse("没有这样天赋。");
  person.talents().QieHuan(ask.to_idx, ask.tf_name);
  WS_FreeChangeTF_RC reply;
  reply.type = ask.type;
  if (person.isDebater) return reply;
  c.report("天赋", 1, ask.tf_name);
  if (person.saved) {
    companionGoods::pushPerson(c, person.saved);
  } else {
    WS_FreeFlushTF_RC push;
    push.tf_d = person.pd->m_oTF_D;
    c.push(kFreeFlushTF, push);
  }
  return reply;
}

void setPriorityArt(Battle_PD_AI& rules, const M_PData& pd, int place, const Text& art) {
  const auto isIt = [&](const Ptr<PDWuGongData>& one) { return one->lsName == art; };
  if (!pd.getWG(true, 0).find(isIt) && !pd.getWG(true, 1).find(isIt)) {
    refuse("这门功法不在技能栏中。");
  }
  if (rules.idx_gf_AI.count() <= place) rules.idx_gf_AI.resize(place + 1, "");
  rules.idx_gf_AI[place] = art;
}

// A stored default would keep him from using his priority arts; without a rule he uses them.
void dropDefaultRules(Battle_PD_AI& rules) {
  for (const auto& [kind, rule] : rules.dicOneAI.copy()) {
    if (rule->typeE == Battle_OneAI_E::默认选择目标) rules.dicOneAI.remove(kind);
  }
}

void setTargetRule(Battle_PD_AI& rules, const WS_MI_SetB_AI_C& ask) {
  const auto kind = enumOf<Battle_OneType_E>(ask.key);
  const auto rule = enumOf<Battle_OneAI_E>(ask.value);
  const bool isNamed = ask.key == nameOf(kind) && ask.value == nameOf(rule);
  if (!isNamed || !Battle_CS::getChooseE(kind).has(rule)) refuse(kBadRequest);
  const int threshold = ask.minHP == personGrowth::kNoThreshold ? 0 : ask.minHP;
  if (threshold < 0 || threshold > 100) refuse("气血比例需在0到100之间。");
  rules.dicOneAI.set(ask.key, make<Battle_OneAI>(kind, rule, threshold));
  dropDefaultRules(rules);
}

void pushBattleRules(Seat& seat) {
  WS_FreeFlushB_AI_RC push;
  push.ai = seat.save().m_oB_AI;
  seat.push(kFreeFlushB_AI, push);
}

void setBattleRule(Call& c, const WS_MI_SetB_AI_C& ask) {
  const GrowingPerson person(c, ask.pd_name, ask.type);
  Ptr<Battle_AI>& all = c.save().m_oB_AI;
  if (!all) all = New;
  const Text name = person.pd->getName();
  const Text key = person.isDebater ? debate::rulesKeyOf(c, name) : name;
  all->dicAI.tryAdd(key, make<Battle_PD_AI>());
  Battle_PD_AI& rules = *all->dicAI[key];
  if (ask.key == personGrowth::kPriorityRows[0]) setPriorityArt(rules, *person.pd, 0, ask.value);
  else if (ask.key == personGrowth::kPriorityRows[1])
    setPriorityArt(rules, *person.pd, 1, ask.value);
  else setTargetRule(rules, ask);
  pushBattleRules(c);
}

// The rules are filed by name.
void moveRulesToNewName(Account& account, SaveDataE kind, const Text& former) {
  if (!account.hasSave(kind)) return;
  Seat seat(account.id(), kind);
  const Ptr<Battle_AI> all = seat.save().m_oB_AI;
  if (!all) return;
  const auto move = [&](const Text& from, const Text& to) {
    const Ptr<Battle_PD_AI> rules = all->dicAI.get(from);
    if (!rules) return;
    all->dicAI.remove(from);
    all->dicAI.set(to, rules);
  };
  move(former, account.nick());
  move(personGrowth::debateRulesKey(former), personGrowth::debateRulesKey(account.nick()));
  pushBattleRules(seat);
}

const Feature kPersonGrowth("person", [] {
  hooks::afterSaveLoaded.add([](Seat& seat) {
    if (!seat.save().m_oB_AI) return;
    for (const auto& [name, rules] : seat.save().m_oB_AI->dicAI) dropDefaultRules(*rules);
  });
  hooks::afterRename.add([](Account& account, const Text& former) {
    moveRulesToNewName(account, SaveDataE::YueKa_FS, former);
    moveRulesToNewName(account, SaveDataE::YueKa_Son, former);
  });
  hooks::beforeSuccession.add(forgetGrowthChoices);
  on(kFreeJiaDian, allotPoints);
  on(kMI_ChongZhiJiaDian, resetPoints);
  on(kFreeWuGongLearn, learnOrSwitchArt);
  on(kFreeSetWG, setArt);
  on(kTD_TuPo, breakThroughArt);
  on(kMI_CanWuGF, comprehendFromArt);
  on(kWH_ZhuanHua, convertExperience);
  on(kWH_UpWuHang, raiseElement);
  on(kFreeChangeTF, changeTalent);
  on(kMI_SetB_AI, setBattleRule);
});

}  // namespace
}  // namespace server
