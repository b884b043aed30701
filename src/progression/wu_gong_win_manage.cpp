#include "progression/wu_gong_win_manage.h"

#include "persons/manage_person.h"
#include "progression/battle_state_menu_wg.h"
#include "progression/wu_gong_one_click.h"
#include "ui/windows.h"

namespace {

const bool wuGongWinManageKnown = addWindow<WuGongWinManage>(
    {.opener = "ShowArts", .file = "arts", .isOpen = [] { return bool(WuGongWinManage::GI()); }});

}  // namespace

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
  m_oP->show(
      arts.count(),
      [arts, player](Object* row, int i) {
        row->need<WuGongOneClick>().setD(arts[i], player, "");
      },
      isOther);
}

void WuGongTypeClick::onClick() {
  if (isB) {
    if (Ref<BattleStateMenuWG> arts = BattleStateMenuWG::GI()) arts->SelClick(object()->name);
  } else if (Ref<WuGongWinManage> page = WuGongWinManage::GI()) {
    page->SelClick(object()->name);
  }
}
