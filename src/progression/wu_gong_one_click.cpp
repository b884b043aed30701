#include "progression/wu_gong_one_click.h"

#include <algorithm>

#include "activities/illusion.h"
#include "battle/manager_battle.h"
#include "battle/mbr_action.h"
#include "core/not_built.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "persons/manage_person.h"
#include "progression/battle_state_menu.h"
#include "progression/battle_state_menu_wg.h"
#include "progression/wu_gong_win_manage.h"
#include "progression/xiu_lian_manage.h"
#include "progression/xiu_lian_wu_gong.h"
#include "trade/bag_l_click.h"
#include "trade/item_text.h"
#include "ui/chat_window.h"
#include "ui/ui_fun.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"

using Kind = SWBPOneClickType;

namespace {

constexpr int kGain = 14;        // what one practice brings
constexpr int kShownLevels = 10;  // beyond them an art is rated as at the last one


Ptr<explainsData> entry(const Text& name) {
  return ME::ManageExplains::GI()->getExplainByName(name);
}

bool isInner(const explainsData& e) { return e.type == "内功" || e.type == "心法"; }

}  // namespace

void WuGongOneClick::setD(const Ptr<PDWuGongData>& d, const Ptr<M_PData>& pd, const Text& type) {
  m_sStateType = type;
  m_oD = pd;
  m_sName = d->lsName == "普攻" ? Text("普通攻击") : d->lsName;
  Text shown = m_sName;
  if (const auto art = ManagerBattle::getMBR()->getA4Show(d->id)) {
    shown += "(" + nameOf(art->getWXType(0)) + ")";
  }
  if (const auto e = entry(m_sName)) {
    shown = itemText::coloured(e->showColor, shown);
    itemText::showTile(*m_oTile, *e);
  }
  m_oNameL->setText(shown);
  const auto level = XiuLianWuGong::GI()->getDByLV(std::min(d->lsLV, kShownLevels), true);
  m_oPingJiaL->setText(level ? itemText::coloured(level->color, level->name) : Text(""));
  m_oExpL->setText(level ? toText(d->exp) + "/" + level->needExp : toText(d->exp));
  m_oLvL->setText(toText(d->lsLV) + "级");
  m_oSp->setActive(d->idx != -1);
}

void WuGongOneClick::onClick() {
  const auto e = entry(m_sName);
  if (!e) return;
  const bool isBasic = m_sName == "普通攻击";
  if (Ref<BattleStateMenuWG> places = BattleStateMenuWG::GI(); places && places->isSelWG()) {
    if (isInner(*e)) return showToast("需选择攻击功法。");
    if (isBasic) return showToast("无法设定普通攻击。");
    return places->isChangeWG(m_sName);
  }
  List<Kind> kinds = New;
  const bool isPlayers = m_oD->getName() == player().getName();
  if (!isBasic) {
    if (isInner(*e) && (isPlayers || m_sStateType == "论道")) kinds.add(Kind::切换);
    if (isPlayers) kinds.add(Kind::学习);
  }
  Ref<BattleStateMenu> panel = BattleStateMenu::GI();
  if (panel && !(panel->getPD()->getName() == m_oD->getName())) kinds.clear();
  const Ptr<PDWuGongData> art = m_oD->getWGData(m_sName);
  const int level = art ? art->lsLV : 1;
  const Text title = isBasic || level <= 1 ? e->name : e->name + "+" + level;
  const Text extra =
      isBasic ? Text("") : BagL_Click::get_GF(*e, itemText::mood(e->name), true, false);
  UIManage::GI()->ShowExplainAt(
      *m_oNameL, kinds, title, e->explain, e->type,
      [self = Ref(this)](Kind kind, WinClickShow* popup) {
        if (self) self->ClickType(kind, popup);
        else popup->Close();
      },
      e->getAddKV(level, m_oD->m_uXinJing, -1, m_oD), extra);
}

void WuGongOneClick::ClickType(Kind type, WinClickShow* popup) {
  Ref<WinClickShow> open = popup;
  if (Manage::isStory()) Click(type, m_sName);
  else notBuiltTap("arts of the online world (WS_FreeWuGongLearn)");
  if (open) open->Close();
}

void WuGongOneClick::Click(Kind type, const Text& name) {
  if (type == Kind::学习) {
    if (HuanJingMa::isInHJ()) return showToast("幻境中无法学习");
    Ref<ExploreManage> map = ExploreManage::GI();
    if (map && map->CheckStopAction("")) return;
    UIManage::GI()->ShowConfirmWin(
        format("你确定要使用1点行动力学习该技能吗？现在还有{0}点行动力。", player().getXingDongLi()),
        [name] { Practise(name); });
  } else if (type == Kind::切换) {
    const auto e = entry(name);
    const auto art = ManageWuGong::GI()->getBRByName(e && e->dataName ? e->dataName : name);
    const Ptr<PDWuGongData> own = art ? player().getWGData(art->m_sName) : nullptr;
    if (!own) return;
    player().learnNewWG(!art->IsNG(), art->m_sName, -1, false, false, own->lsLV, false);
    refresh(name);
  }
}

void WuGongOneClick::Practise(const Text& name) {
  const Ptr<PDWuGongData> art = player().getWGData(name);
  const XiuLianWuGong& levels = *XiuLianWuGong::GI();
  if (!art) return;
  if (!levels.getDByLV(art->lsLV + 1, false)) return showToast("该技能已经到达顶峰。");
  if (name == "基础内功" || name == "基础心法") return showToast("基础技能不可再升级。");
  Ref<XiuLianManage> points = XiuLianManage::GI();
  // Without a point there is nothing to gain but the end of the day.
  if (!points || !points->subXDL()) {
    if (points) points->CheckXDL(false);
    return;
  }
  const int before = art->lsLV;
  player().learnWG(name, kGain);
  const Text lead = "你的【" + name + "】增加了";
  showToast(lead + kGain + " 熟练度。");
  const Colour usual = ChatWindow::getDefaltCol();
  ChatWindow::addText(UI_Fun::getUILabelString(usual, lead) + toText(kGain) +
                      UI_Fun::getUILabelString(UI_Fun::yellow, " 熟练度。"));
  const auto now = levels.getDByLV(art->lsLV, true);
  if (art->lsLV != before && now) {
    ChatWindow::addText(UI_Fun::getUILabelString(usual, "经过努力，你的【" + name + "】看起来已经") +
                        UI_Fun::getUILabelString(UI_Fun::cyan, "【" + now->name + "】!"));
  }
  points->CheckXDL(false);
  if (player().getXingDongLi() > 0) return refresh(name);
  // The day is over, and with it what was open.
  if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) panel->Remove();
}

void WuGongOneClick::refresh(const Text& name) {
  const auto e = entry(name);
  if (!e) return;
  if (Ref<WuGongWinManage> page = WuGongWinManage::GI()) page->SelClick(e->type);
  if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) panel->Flush();
  if (Ref<BattleStateMenuWG> places = BattleStateMenuWG::GI()) {
    places->SelClick(e->type);
    places->FlushSetWG();
  }
  player().flushPlayerUI();
}
