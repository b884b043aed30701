// Shows a hit that was computed already: the blow, the numbers, who stepped in, and what the log
// says. Nothing of the fight changes here.
#include "battle/attack_effects.h"
#include "battle/battle_role_v.h"
#include "battle/manager_battle.h"
#include "battle/player_control.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/mb_init_action.h"
#include "core/kv.h"
#include "data/ui_fun.h"

namespace {

constexpr Colour kMagic{1, 0, 1, 1}, kBody{1, 0, 0, 1}, kHP{0, 1, 0, 1}, kMP{0, 1, 1, 1};
constexpr Colour kAction{1, 0.92156863f, 0.015686275f, 1};
constexpr float kNextHit = 0.15f;
constexpr int kMostHits = 8;  // of a combo that are shown; the count comes from the server

Text in(const Colour& c, const Text& t) { return UI_Fun::getUILabelString(c, t); }
Text plain(const Text& t) {
  constexpr float grey = 100 / 255.f;
  return in(KV::GI().isNewBattleUI ? Colour{204 / 255.f, 200 / 255.f, 182 / 255.f, 1}
                                   : Colour{grey, grey, grey, 1},
            t);
}
Text amount(int v) { return toText(std::abs(v)); }

// What one hit did, kept until the blow lands.
struct Hit {
  int body, mofa, addMP, shield;
  bool byTeam;  // the side's shield took part of it
  int drainedHP, drainedMP;
  Text line;
  Ref<BattleRoleC> defender, attacker;
  Ref<ZhenQiDun> qi;
};

Text mainLine(const Hit& hit, const BR_BaseAction& action) {
  Text name = action.m_sName;
  if (action.uLV > 1) name += Text(" LV") + action.uLV;
  Text who = plain(hit.attacker->m_oBRD->getNickName() + "使用 ") + in(kAction, name);
  Text target = hit.defender->m_oBRD->getNickName();
  if (action.isTargetSameTeam) {
    if (hit.body <= 0) return "";
    return who + plain("，帮助 " + target + " 恢复了 ") + " " + amount(hit.body) + in(kHP, " 气血");
  }
  Text line = who + plain("，对" + target + " 造成 ") + amount(hit.body) + in(kBody, " 物理伤害");
  if (hit.mofa != 0) line += " " + amount(hit.mofa) + in(kMagic, " 魔法伤害");
  if (hit.drainedHP == 0 && hit.drainedMP == 0) return line;
  line += plain(" 并吸收了");
  if (hit.drainedHP != 0) line += " " + amount(hit.drainedHP) + in(kHP, " 气血");
  if (hit.drainedMP != 0) line += " " + amount(hit.drainedMP) + in(kMP, " 真气");
  return line;
}

void showProtectors(const Hit& hit, BattleRoleV& attacker) {
  BattleRoleC& defender = *hit.defender;
  for (const BRC_Protect& p : defender.m_oListProtectC) {
    BattleRoleV* v = p.m_oDef ? p.m_oDef->m_oBRV.get() : nullptr;
    if (!v) continue;
    v->RemoveProtect();
    v->NewAtkedShowLable(-p.m_uBody, -p.m_uMofa, 0, attacker, false);
    Text line = plain(p.m_oDef->m_oBRD->getNickName() + "为保护同伴受到了") + amount(p.m_uBody) +
                in(kBody, " 物理伤害");
    if (hit.mofa != 0) line += " " + amount(p.m_uMofa) + in(kMagic, " 魔法伤害");
    if (p.m_oSubMP != 0) line += plain("，并消耗了 ") + p.m_oSubMP + in(kMP, " 真气");
    ManagerBattle::GI()->addText(line);
  }
  defender.m_oListProtectC = New;
}

void land(const Hit& hit, BattleRoleV& attacker, BattleRoleV& own) {
  BattleRoleC& defender = *hit.defender;
  ManagerBattle& mb = *ManagerBattle::GI();
  Text name = defender.m_oBRD->getNickName();
  if (hit.shield != 0) {
    Ptr<BR_TeamBuff> team = hit.byTeam ? defender.m_oBRD->getTeamBuff() : nullptr;
    mb.addText(plain((team ? team->name + "和" + name : name) + "的真气抵消了 ") + hit.shield +
               " 点伤害。");
    if (hit.qi) hit.qi->Bao();
  }
  showProtectors(hit, attacker);
  attacker.RemoveSpeakTextL();
  own.RemoveSpeakTextL();
  mb.addText(hit.line);
  if (defender.m_oBRD->getIsDead()) mb.addText(plain(name + "失去了战斗力。"));
  if (defender.isBattleEnd && !defender.isBattleEndCB) {
    defender.isBattleEndCB = true;
    if (PlayerControl* player = PlayerControl::GI().get()) player->onBattleEnd(*defender.m_oInitMB);
  }
}

void arrive(const Hit& hit, bool isMagic) {
  BattleRoleV* from = hit.attacker ? hit.attacker->m_oBRV.get() : nullptr;
  BattleRoleV* to = hit.defender ? hit.defender->m_oBRV.get() : nullptr;
  if (!from || !to) return;
  land(hit, *from, *to);
  if (isMagic) {
    to->NewAtkedShowLable(hit.body, hit.mofa, hit.addMP, *from, true);
  } else {
    to->NewAtkedAction(hit.body, hit.mofa, hit.addMP, *from);
  }
  if (hit.drainedHP != 0 || hit.drainedMP != 0) {
    from->NewAtkedShowLable(hit.drainedHP, 0, hit.drainedMP, *from, false);
  }
}

// A blade or a spell leaves, unless the fight is over or either of them gone.
void launch(const Ref<BattleRoleV>& from, const Ref<BattleRoleV>& to, bool isMagic,
            const std::function<void()>& end) {
  const PlayerControl* player = PlayerControl::GI().get();
  if (!from || !to || (player && player->isShowEnd)) return;
  from->NewStartAtkAction(to.get(), end, isMagic, true);
}

}  // namespace

void BattleRoleV::showHit(BattleRoleC& r, const HitShown& h) {
  BattleRoleV* attacker = r.m_oBRV.get();
  Ptr<BR_BaseAction> action = r.getNowAction();
  if (!attacker || !action) return;
  const int times = std::clamp(h.times, 1, kMostHits);
  const bool isMagic = action->isMoFaAction;

  Hit hit{h.body,
          h.mofa,
          h.addMP,
          h.absorbedBody + h.absorbedMofa,
          h.shieldBody + h.shieldMofa != 0,
          h.drainedHP,
          h.drainedMP,
          "",
          m_oBRC,
          &r,
          {}};
  hit.line = mainLine(hit, *action);
  if (h.rate != 1) {
    attacker->ShowSpeakTextL(action->m_sName == "普攻"
                                 ? Text("给你点颜色瞧瞧！")
                                 : "让你见识下 " + action->m_sName + " 的厉害！");
  }
  for (const BRC_Protect& p : m_oBRC->m_oListProtectC) {
    if (BattleRoleV* v = p.m_oDef ? p.m_oDef->m_oBRV.get() : nullptr) v->ShowProtect(*this);
  }
  if (hit.shield != 0) hit.qi = ShowZhenQiDun(hit.shield);

  for (int i = 0; i < times; ++i) {
    std::function<void()> end;
    if (i + 1 == times) end = [hit, isMagic] { arrive(hit, isMagic); };
    auto start = [from = Ref<BattleRoleV>(attacker), to = Ref<BattleRoleV>(this), isMagic, end] {
      launch(from, to, isMagic, end);
    };
    if (i == 0) {
      start();
    } else {
      postDelay(float(i) * kNextHit, start);
    }
  }
  if (times == 2) attacker->Tips4NameL(isMagic ? "法术连击！" : "物理连击！");
}

void BattleRoleV::placeAt(Vec2 at) {
  Ptr<PostMsg> place = New;
  place->o1 = Ref<Object>(slot());
  place->o2 = at;
  NC::DC().Post(NC_Msg::UISetPositon, m_oBRC->m_oInitMB, place);
  setRoleIdx(m_oBRC->m_oBRD->m_uIdx, m_oBRC->m_oBRD->m_bIsLeft, m_oBRC->m_oBRD->name);
}
