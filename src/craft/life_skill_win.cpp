#include "craft/life_skill_win.h"

#include "core/session.h"
#include "data/manage_explains.h"
#include "net/protocol/base_records.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/zm_skill_ma.h"
#include "promo/rules/card_time.h"
#include "trade/bag_l_click.h"
#include "ui/live_text.h"
#include "ui/windows.h"

void LifeSkillWin::init() {
  List<Ptr<ZM_SkillOneD>> skills = ZM_Skill_Ma::GI()->getListType("生活", {}, -1);
  skills.addAll(ZM_Skill_Ma::GI()->getListType("修炼", {}, -1));
  showPage<LifeSkillOne>(1, skills, [this](LifeSkillOne& row, const Ptr<ZM_SkillOneD>& skill) {
    Ptr<ZM_SkillC> learnt = player().m_oZM_SK->m_oDic.get(skill->name);
    if (!learnt) learnt = New;
    const int bands = skill->max_lv.count();
    row.m_oName->setText(skill->name);
    row.m_Content->setText(skill->getMaxExpString(learnt->lv, learnt->propress, bands));
    row.m_oLV->setText(skill->getMaxString(learnt->lv, bands));
    row.m_oC->setCB([this, skill] { ClickName(skill->name); });
  });
  ClickName("种植");
  flushT();
}

void LifeSkillWin::ClickName(const Text& n) {
  const Ptr<ZM_SkillOneD> skill = ZM_Skill_Ma::GI()->getDByName(n);
  const int lv = player().getZM_SK_LV(n);
  Text realm = "境界:炼气期";
  if (!skill->jj_idx.empty()) {
    realm = BagL_Click::getJJ_S(skill->jj_idx[skill->getIdx(lv)]);
  } else if (const auto e = ME::ManageExplains::GI()->getExplainByName(n)) {
    realm = BagL_Click::getJJ_S(e->JJ_Idx);
  }
  for (const Ref<Object>& one : listP) {
    LifeSkillOne& row = one->need<LifeSkillOne>();
    row.m_oBG->setActive(row.m_oName->text() == n);
  }
  m_oSelName->setText(n);
  m_oSelExpain->setText(skill->explain);
  m_oPractice->setActive(skill->type == "生活");
  m_oJJ->setText(realm.replace("境界", "要求"));
  m_oHard->setText(format("难度:{0}", skill->getHard(lv)));
}

void LifeSkillWin::flushT() {
  const Ptr<F_BaseC>& account = Session::m_oF_BaseC;
  if (!account || !account->yk_T) return;
  const Text left = cardTimeLeft(*account);
  m_oTimeL->setText(left ? left : Text("无月卡"));
  showLive(m_oXY_NumL, [] { return format("仙玉:{0}", Session::m_oF_BaseC->xy); });
}

void ShowOtherSkills() {
  openWindow<LifeSkillWin>({.file = "craft/life_skills"}, [](auto& window) { window.init(); });
}
