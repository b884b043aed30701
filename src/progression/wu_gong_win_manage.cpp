#include "progression/wu_gong_win_manage.h"

#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "progression/battle_state_menu_wg.h"
#include "progression/wu_gong_one_click.h"
#include "ui/main_screen/state_panel.h"

void WuGongWinManage::onCreate() {
  m_oFightC->setCB([] {
    Ref<StateMenuManage> status = StateMenuManage::GI();
    ShowPD_FT_Win(status ? status->object() : nullptr, ManagePerson::GI()->m_oPlayerPD);
    if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) panel->FlushType("切换功法", true);
  });
}

void WuGongWinManage::showFightArts(const M_PData& player) {
  List<Text> names = New;
  for (const Text& name : {player.m_sWaiGong1, player.m_sWaiGong2}) {
    if (name) names.add(name);
  }
  m_oFightL->setText(names.empty() ? Text("只有普通攻击") : join(names, "、"));
}

void WuGongWinManage::SelClick(const Text& kind) {
  const bool isOther = !(m_sNowType == kind);
  m_sNowType = kind;
  const Ptr<M_PData> player = ManagePerson::GI()->m_oPlayerPD;
  if (!player) return;
  for (const Ref<WuGongTypeClick>& tab : m_listWG_Type_Click) {
    tab->object()->need<Button>().setChosen(tab->object()->name == kind);
  }
  const List<Ptr<PDWuGongData>> arts = player->GetWuGong4Bag(kind).copy();
  m_oEmpty->setActive(arts.empty());
  showFightArts(*player);
  const auto fill = [player](WuGongOneClick& row, const auto& art) { row.setD(art, player, ""); };
  m_oP->show<WuGongOneClick>(arts, fill, isOther);
}

void WuGongTypeClick::onClick() {
  if (isB) {
    if (Ref<BattleStateMenuWG> arts = BattleStateMenuWG::GI()) arts->SelClick(object()->name);
  } else if (Ref<WuGongWinManage> page = WuGongWinManage::GI()) {
    page->SelClick(object()->name);
  }
}
