#include "progression/battle_state_menu_wg.h"

#include <cstdlib>

#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/calculate.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "data/manage_wu_gong.h"
#include "net/manage_ws4_normal.h"
#include "progression/battle_state_menu.h"
#include "progression/person_requests.h"
#include "progression/rules/person_growth.h"
#include "progression/wu_gong_one_click.h"

namespace {
constexpr const char* kHasChanged = "isChangeWG";  // the player knows how places are filled
}

void BattleStateMenuWG::init() {
  SelClick("武技");
  FlushSetWG();
}

void BattleStateMenuWG::SelClick(const Text& s) {
  Ref<BattleStateMenu> panel = BattleStateMenu::GI();
  const bool isOther = !(m_sNowType == s);
  m_sNowType = s;
  if (!panel || !panel->getPD()) return;
  for (const Ref<WuGongTypeClick>& tab : m_listWG_Type_Click) {
    tab->object()->need<Button>().setChosen(tab->object()->name == s);
  }
  const Ptr<M_PData> pd = panel->getPD();
  const Text grade = panel->getGF_DJ();
  const int realm = panel->getWG_JJ();
  const auto realmOf = [](const PDWuGongData& art) {
    const auto e = ME::ManageExplains::GI()->getExplainByName(art.lsName);
    return e ? e->JJ_Idx : 0;
  };
  List<Ptr<PDWuGongData>> used = New, rest = New;
  for (const Ptr<PDWuGongData>& art : pd->GetWuGong4Bag(s)) {
    const auto action = ManageWuGong::GI()->getBRByName(art->lsName);
    if (!action) continue;
    if (!(grade == "所有") && !(ME::ManageExplains::getDJ_S(action->br_lv) == grade)) continue;
    if (realm != -1 && realmOf(*art) != realm) continue;
    (art->idx != -1 ? used : rest).add(art);
  }
  used.reverse();
  rest.sort([&](const auto& a, const auto& b) { return realmOf(*a) < realmOf(*b); });
  used.addAll(rest);
  m_oEmpty->setActive(used.empty());
  const auto fill = [pd, type = panel->getStateType()](WuGongOneClick& row, const auto& art) {
    row.setD(art, pd, type);
  };
  m_oP->show<WuGongOneClick>(used, fill, isOther);
}

void BattleStateMenuWG::FlushSetWG() {
  Ref<BattleStateMenu> panel = BattleStateMenu::GI();
  if (!panel) return;
  const auto fighter = Calculate::getBRD_ByPData(panel->getPD(), true);
  for (const Ref<B_S_WG_Change>& place : m_oListWG_Set) {
    const auto art = fighter->getAction()->getWGByIdx(place->getIdx());
    place->SetL(art ? art->m_sName : Text("无"));
  }
}

void BattleStateMenuWG::SelWG(B_S_WG_Change* wg) {
  const bool isOff = m_oSelWG == wg;
  if (!isOff && MS::ManageSetting::GI().GetInt(kHasChanged) == 0) showToast("需选择一个攻击功法");
  m_oSelWG = isOff ? nullptr : wg;
  for (const Ref<B_S_WG_Change>& place : m_oListWG_Set) {
    place->object()->need<Button>().setChosen(place == m_oSelWG);
  }
  const bool isInner = m_sNowType == "内功" || m_sNowType == "心法";
  SelClick(m_oSelWG && isInner ? Text("武技") : m_sNowType);
}

bool BattleStateMenuWG::canTake(const Text& s) {
  const auto e = ME::ManageExplains::GI()->getExplainByName(s);
  return e && !(s == "普通攻击") && (e->type == "武技" || e->type == "法术");
}

bool BattleStateMenuWG::isIn(const PDWuGongData& art) const {
  return m_oSelWG && art.idx == m_oSelWG->getIdx();
}

void BattleStateMenuWG::isChangeWG(const Text& s) {
  Ref<BattleStateMenu> panel = BattleStateMenu::GI();
  if (!m_oSelWG || !panel) return;
  M_PData& pd = *panel->getOwnPD();
  const int idx = m_oSelWG->getIdx();
  if (Manage::isStory()) {
    const Ptr<PDWuGongData> art = pd.getWGData(s);
    if (art && isIn(*art)) pd.putDownWG(*art);
    else ChangeWG_Fun(pd, s, idx);
    finishChange(s);
  } else if (pd.m_bIsPlayer || panel->isDebate()) {
    personRequests::WS_FreeSetWG(pd.getName(), s, idx, panel->getStateType());
  } else {
    ManageWS4Normal::WS_FreeWuGongLearn(s, SWBPOneClickType::切换, pd.getName(), idx);
  }
}

void BattleStateMenuWG::ChangeWG_Fun(M_PData& pd, const Text& s, int idx) {
  const auto action = ManageWuGong::GI()->getBRByName(s);
  const Ptr<PDWuGongData> art = pd.getWGData(s);
  if (!art || !action) return;
  pd.learnNewWG(!action->IsNG(), s, {.idx = idx % personGrowth::kFirstInnerSlot, .lv = art->lsLV});
}

void BattleStateMenuWG::finishChange(const Text& s) {
  Ref<BattleStateMenu> panel = BattleStateMenu::GI();
  const bool isCompanion = !panel->getPD()->m_bIsPlayer;
  if (isCompanion && Manage::isStory()) ManageSave::GI()->SaveArts(*panel->getPD());
  MS::ManageSetting::GI().SetInt(kHasChanged, 1);
  panel->Flush();
  FlushSetWG();
  const auto e = ME::ManageExplains::GI()->getExplainByName(s);
  SelClick(e ? e->type : m_sNowType);
}

int B_S_WG_Change::getIdx() const {
  return std::atoi(object()->name.replace("技能", "").c_str()) - 1;
}

void B_S_WG_Change::onClick() {
  if (isPG) return showToast("无法修改普通攻击。");
  if (Ref<BattleStateMenuWG> arts = BattleStateMenuWG::GI()) arts->SelWG(this);
}
