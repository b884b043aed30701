// What practising an art and taking up another one do to a person.
#include "activities/huan_jing_ma.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/manage_wu_gong.h"
#include "data/ui_fun.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "progression/battle_state_menu_wg.h"
#include "progression/rules/person_growth.h"
#include "progression/rules/xiu_lian_wu_gong.h"
#include "progression/wu_gong_one_click.h"
#include "progression/xiu_lian_manage.h"
#include "ui/chat_window.h"
#include "ui/main_screen/state_panel.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"

namespace {

constexpr int kGain = 14;  // what one practice brings

// Whose art it is. A companion of the online world lives in his saved form; his open panel reads it
// anew.
struct Owner {
  explicit Owner(const Text& name) : pd(ManagePerson::GI()->m_oPlayerPD) {
    if (!name || name == pd->getName()) return;
    saved = ManageSave::GI()->SD->m_dicPD_SD.get(name);
    pd = saved ? saved->toPD(pd) : nullptr;
  }

  Ptr<M_PData> pd;  // none when nobody has the name
  Ptr<PD_SD> saved;
};

// Shows the arts anew wherever they are listed.
void refresh(const Text& name, int gain = 0, bool hasRisen = false) {
  const auto e = ME::ManageExplains::GI()->getExplainByName(name);
  if (!e) return;
  std::vector<RowList*> lists;
  if (Ref<WuGongWinManage> page = WuGongWinManage::GI()) {
    page->SelClick(e->type);
    lists.push_back(page->m_oP.get());
  }
  if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) panel->Flush();
  if (Ref<BattleStateMenuWG> places = BattleStateMenuWG::GI()) {
    places->SelClick(e->type);
    places->FlushSetWG();
    lists.push_back(places->m_oP.get());
  }
  player().flushPlayerUI();
  for (RowList* list : lists) {
    for (Object* row : list->rows()) {
      auto& art = row->need<WuGongOneClick>();
      if (gain > 0 && art.m_sName == name) art.showGain(gain, hasRisen);
    }
  }
}

void tellGain(const Text& name, int gain) {
  const Text lead = "你的【" + name + "】增加了";
  showToast(lead + gain + " 熟练度。");
  const Colour usual = ChatWindow::getDefaltCol();
  ChatWindow::addText(UI_Fun::getUILabelString(usual, lead) + toText(gain) +
                      UI_Fun::getUILabelString(UI_Fun::yellow, " 熟练度。"));
}

void tellLevel(const PDWuGongData& art) {
  const Text lead = "经过努力，你的【" + art.lsName + "】";
  const Text level = "看起来已经【" + XiuLianWuGong::GI()->getDByLV(art.lsLV, true)->name + "】!";
  showToast(lead + level);
  ChatWindow::addText(UI_Fun::getUILabelString(ChatWindow::getDefaltCol(), lead) +
                      UI_Fun::getUILabelString(UI_Fun::cyan, level));
}

void practise(const Owner& owner, const Text& name, int sp_n) {
  const Ptr<PDWuGongData> art = owner.pd->getWGData(name);
  if (!art) return;
  if (const Text why = personGrowth::objectionToPractice(*art)) return showToast(why);
  Ref<XiuLianManage> points = XiuLianManage::GI();
  if (sp_n == 0) {
    // Without a point there is nothing to gain but the end of the day.
    if (!points) return;
    if (!points->subXDL()) return points->CheckXDL(false);
  }
  const int before = art->lsLV, gain = sp_n != 0 ? sp_n : kGain;
  owner.pd->learnWG(name, gain);
  if (owner.saved) personGrowth::storeArt(*owner.saved, *art);
  tellGain(name, gain);
  if (art->lsLV != before) tellLevel(*art);
  if (sp_n == 0) points->CheckXDL(false);
  if (sp_n != 0 || player().getXingDongLi() > 0) return refresh(name, gain, art->lsLV != before);
  // The day is over, and with it what was open.
  if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) panel->Remove();
  if (Ref<CStateManage> status = CStateManage::GI()) status->Remove();
}

void askToPractise(const Text& name) {
  if (HuanJingMa::isInHJ()) return showToast("幻境中无法学习");
  Ref<ExploreManage> map = ExploreManage::GI();
  if (map && map->CheckStopAction("")) return;
  UIManage::GI()->ShowConfirmWin(
      format("你确定要使用1点行动力学习该技能吗？现在还有{0}点行动力。", player().getXingDongLi()),
      [name] { practise(Owner(""), name, 0); });
}

void takeUp(const Owner& owner, const Text& name) {
  if (owner.saved) return refresh(name);  // the server has pushed him with the art in its place
  const auto e = ME::ManageExplains::GI()->getExplainByName(name);
  const auto art = ManageWuGong::GI()->getBRByName(e && e->dataName ? e->dataName : name);
  const Ptr<PDWuGongData> own = art ? owner.pd->getWGData(art->m_sName) : nullptr;
  if (!own) return;
  owner.pd->learnNewWG(!art->IsNG(), art->m_sName, {.lv = own->lsLV});
  refresh(name);
}

}  // namespace

void WuGongOneClick::refreshLists(const Text& name) { refresh(name); }

void WuGongOneClick::Click(SWBPOneClickType type, const Text& name, int sp_n, const Text& pd_n) {
  const Owner owner(pd_n);
  if (!owner.pd) return;
  if (type == SWBPOneClickType::切换) return takeUp(owner, name);
  if (type != SWBPOneClickType::学习) return;
  if (Manage::isStory()) askToPractise(name);
  else practise(owner, name, sp_n);
}
