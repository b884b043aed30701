/*
 * Offers the player and those party members who have data as learners, and gives each row a button
 * that leads to the window for the chosen mode. The opener passes the mode to Init, which hands it
 * on to the rows, so a row acts without asking the window for it.
 */
#include "progression/zm_xue_xi_sel.h"

#include "community/sect_requests.h"
#include "persons/rules/manage_person.h"
#include "progression/can_wu_gong_fa.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/windows.h"

void ZM_XueXiSel::Init(const Text& type) {
  List<Ptr<M_PData>> persons = {ManagePerson::GI()->m_oPlayerPD};
  for (const Ptr<PDDuiWuData>& member : player().getAryDW()) {
    if (const Ptr<M_PData> pd = member->getPD()) persons.add(pd);
  }
  showPage<ZM_XueXiSel_One>(1, persons, [&](ZM_XueXiSel_One& row, const Ptr<M_PData>& pd) {
    row.SetD(pd->getName(), XiuLianJingJie::GI()->getColorS(pd, false), type);
  });
}

void ZM_XueXiSel_One::SetD(const Text& n, const Text& jj, const Text& type) {
  m_oName->setText(n);
  m_oJJ_L->setText(jj);
  // Name and mode are captured as copies, because the references end with this call while the
  // button lives on.
  m_oC->setCB([n, type] {
    if (type == "学习") return sectRequests::WS_ZM_WuDaoList(true, n);
    ShowCanWuGF(n, ZM_XueXiSel::GI()->object());
  });
}

ZM_XueXiSel* ShowZongMenXueXiSel(const Text& type) {
  return openWindow<ZM_XueXiSel>({.file = "progression/learners"},
                                 [&](ZM_XueXiSel& w) { w.Init(type); });
}
