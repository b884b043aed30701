#include "progression/wu_gong_one_click.h"

#include <algorithm>

#include "battle/manager_battle.h"
#include "battle/rules/mbr_action.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "engine/tween.h"
#include "net/manage_ws4_normal.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "progression/battle_state_menu_wg.h"
#include "progression/person_requests.h"
#include "progression/rules/person_growth.h"
#include "progression/rules/xiu_lian_wu_gong.h"
#include "trade/bag_l_click.h"
#include "trade/item_text.h"
#include "trade/rules/ed_cs.h"
#include "ui/ui_manage.h"

using Kind = SWBPOneClickType;

namespace {

constexpr int kShownLevels = 10;  // beyond them an art is rated as at the last one

}  // namespace

void WuGongOneClick::setD(const Ptr<PDWuGongData>& d, const Ptr<M_PData>& pd, const Text& type) {
  m_sStateType = type;
  m_oD = pd;
  m_sName = d->lsName == "普攻" ? Text("普通攻击") : d->lsName;
  Text shown = m_sName;
  if (const auto art = ManagerBattle::getMBR()->getA4Show(d->id)) {
    shown += "(" + nameOf(art->getWXType(0)) + ")";
  }
  if (const auto e = ME::ManageExplains::GI()->getExplainByName(m_sName)) {
    shown = itemText::coloured(e->showColor, shown);
    itemText::showTile(*m_oTile, *e);
    m_oEffectL->setText(itemText::firstLine(e->getAddKV(d->lsLV, pd->m_uXinJing, -1, pd)));
  }
  m_oNameL->setText(shown);
  const auto level = XiuLianWuGong::GI()->getDByLV(std::min(d->lsLV, kShownLevels), true);
  m_oPingJiaL->setText(itemText::coloured(level->color, level->name));
  m_oExpL->setText(toText(d->exp) + "/" + level->needExp);
  m_oBar->setValue(std::min(1.f, float(d->exp) / float(level->needExp)));
  m_oLvL->setText(toText(d->lsLV) + "级");
  m_oSp->setActive(d->idx != -1);
  showFirstAction(*d);
}

List<Kind> WuGongOneClick::getKinds() const {
  List<Kind> kinds = New;
  const auto e = ME::ManageExplains::GI()->getExplainByName(m_sName);
  Ref<BattleStateMenu> panel = BattleStateMenu::GI();
  const bool isOther = panel && !(panel->getPD()->getName() == m_oD->getName());
  if (!e || m_sName == "普通攻击" || isOther) return kinds;
  const bool isPlayers = m_oD->getName() == player().getName();
  const bool isInner = e->type == "内功" || e->type == "心法";
  if (isInner && (isPlayers || !Manage::isStory())) kinds.add(Kind::切换);
  // A person of a debate's line-up is only a copy.
  if (m_sStateType == "论道") return kinds;
  if (breakthroughBook()) kinds.add(Kind::突破);
  else if (isPlayers) kinds.add(Kind::学习);
  return kinds;
}

void WuGongOneClick::showFirstAction(const PDWuGongData& art) {
  Ref<BattleStateMenuWG> places = BattleStateMenuWG::GI();
  const bool isUsed = art.idx != -1;
  Text caption;
  std::function<void()> action = [this] { onClick(); };
  if (places && places->isSelWG()) {
    if (places->canTake(m_sName) && !places->isIn(art)) caption = "放入";
    else if (places->canTake(m_sName) && Manage::isStory()) caption = "取出";
  } else {
    const bool canRise = !personGrowth::objectionToPractice(art);
    for (Kind kind : getKinds()) {
      // What can't come to anything isn't worth a button.
      if (caption || (kind == Kind::切换 && isUsed) || (kind == Kind::学习 && !canRise)) continue;
      caption = nameOf(kind);
      action = [this, kind] { ClickType(kind, nullptr); };
    }
  }
  m_oDo->object()->setActive(bool(caption));
  if (!caption) return;
  m_oDo->object()->need<Button>().setCaption(caption);
  m_oDo->setCB(action);
}

void WuGongOneClick::onClick() {
  const auto e = ME::ManageExplains::GI()->getExplainByName(m_sName);
  if (!e) return;
  if (Ref<BattleStateMenuWG> places = BattleStateMenuWG::GI(); places && places->isSelWG()) {
    if (places->canTake(m_sName)) return places->isChangeWG(m_sName);
    return showToast(m_sName == "普通攻击" ? "无法设定普通攻击。" : "需选择攻击功法。");
  }
  const bool isBasic = m_sName == "普通攻击";
  const Ptr<PDWuGongData> art = m_oD->getWGData(m_sName);
  const int level = art ? art->lsLV : 1;
  const Text title = isBasic || level <= 1 ? e->name : e->name + "+" + level;
  const Text extra = isBasic ? Text("") : BagL_Click::get_GF(*e, itemText::mood(e->name));
  const auto pressed = [self = Ref(this)](Kind kind, WinClickShow* popup) {
    if (self) self->ClickType(kind, popup);
    else popup->Close();
  };
  UIManage::GI()->ShowExplainAt(*m_oNameL, title, e->explain,
                                {.kinds = getKinds(),
                                 .pressed = pressed,
                                 .type = e->type,
                                 .effect = e->getAddKV(level, m_oD->m_uXinJing, -1, m_oD),
                                 .extra = extra});
}

void WuGongOneClick::ClickType(Kind type, WinClickShow* popup) {
  Ref<WinClickShow> open = popup;
  if (type == Kind::突破) TuPo();
  else if (Manage::isStory()) Click(type, m_sName);
  else askServer(type);
  if (open) open->Close();
}

void WuGongOneClick::askServer(Kind type) const {
  const int slot =
      personGrowth::innerSlotOf(ME::ManageExplains::GI()->getExplainByName(m_sName)->type);
  const Text name = m_sName, person = m_oD->getName();
  if (m_sStateType == "论道") return personRequests::WS_FreeSetWG(person, name, slot, m_sStateType);
  const auto send = [=] { ManageWS4Normal::WS_FreeWuGongLearn(name, type, person, slot); };
  if (type != Kind::学习) return send();
  UIManage::GI()->ShowConfirmWin("你确定要学习" + name + "吗？这将直接给予他需要该功法的所有碎片。",
                                 send);
}

Text WuGongOneClick::breakthroughBook() const {
  const Ptr<PDWuGongData> art = m_oD->getWGData(m_sName);
  return art && !Manage::isStory() ? ED_CS::getTD_FromWG_N(m_sName, art->lsLV) : Text();
}

void WuGongOneClick::TuPo() const {
  UIManage::GI()->ShowConfirmWin(
      format("突破上限需消耗1个{0}和{1}个{2}碎片，你确定要突破吗？", breakthroughBook(),
             personGrowth::kFragmentsToBreakThrough, m_sName),
      [name = m_sName, person = m_oD->getName()] { personRequests::WS_TD_TuPo(person, name); });
}

void WuGongOneClick::showGain(int gain, bool hasRisen) {
  const float now = m_oBar->value;
  const Ptr<PDWuGongData> art = m_oD->getWGData(m_sName);
  if (!art) return;
  m_oBar->setValue(hasRisen ? 0 : now * float(art->exp - gain) / float(std::max(art->exp, 1)));
  Tween::progress(m_oBar->object(), now, 0.8f);
  m_oGainL->setText("+" + toText(gain));
  Object* floating = m_oGainL->object();
  floating->setActive(true);
  Tween::position(floating, floating->position() + Vec2{0, 16}, 1.2f);
  Tween::alpha(floating, 0, 1.2f)->ease = Tween::EaseIn;
  if (m_oBurst) m_oBurst->setActive(hasRisen);
}
