#include "progression/can_wu_gong_fa.h"

#include "base/log.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/growth_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/person_growth.h"
#include "trade/item_text.h"
#include "ui/live_text.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

void askToComprehend(const CanWuGongFaD& art, const Text& pd) {
  const personGrowth::Comprehension quote = personGrowth::comprehension(art.cw_n, art.lv);
  WS_MI_CanWuGF_C ask;
  ask.n = art.n;
  ask.pd_n = pd;
  UIManage::GI()->ShowConfirmWin(
      format("该人物确定要参悟{0}吗？该操作将花费 {1}灵石，参悟完成后可以获得{2}个{0}碎片，"
             "并且该功法只可参悟一次。",
             art.cw_n, quote.stones, quote.fragments),
      [ask] { request(kMI_CanWuGF, ask, nullptr); });
}

}  // namespace

void CanWuGongFa::Init(const Text& name) {
  m_oNext->setCB([this] { ToPage(true); });
  m_oPre->setCB([this] { ToPage(false); });
  m_oTitleL->setText(name + "参悟");
  pd_name = name == player().getName() ? Text("") : name;
  Ptr<M_PData> pd = ManagePerson::GI()->m_oPlayerPD;
  if (pd_name) {
    const Ptr<PD_SD> saved = ManageSave::GI()->getPD_SD(pd_name);
    if (!saved) logError("CanWuGongFa: no saved person " + pd_name);
    pd = saved ? saved->toPD() : make<M_PData>();
  }
  for (const auto& [kind, arts] : pd->getDicPD_BagWG()) {
    for (const Ptr<PDWuGongData>& art : arts) {
      const Ptr<BR_BaseAction> action = ManageWuGong::GI()->getBRByName(art->lsName);
      if (action && action->CanWuGF) listBR.add({art->lsName, action->CanWuGF, art->lsLV});
    }
  }
  m_uPageNow = 1;
  showLive(m_oLS, [] { return "灵石：" + toText(toInt(player().getLS_Num())); });
  FlushSV();
}

void CanWuGongFa::FlushSV() {
  m_oNone->setActive(listBR.empty());
  showPage<CWGF_One>(m_uPageNow, pageOf(listBR, m_uPageNow, pageNum),
                     [&](CWGF_One& row, const CanWuGongFaD& art) { row.setD(art, pd_name); });
  fadeButton("下一页", m_uPageNow * pageNum >= listBR.count());
}

void CanWuGongFa::ToPage(bool next) {
  const int page = m_uPageNow + (next ? 1 : -1);
  if (page < 1 || page > (listBR.count() + pageNum - 1) / pageNum) return showToast("已经无法翻页");
  m_uPageNow = page;
  FlushSV();
}

void CWGF_One::setD(const CanWuGongFaD& art, const Text& pd) {
  const Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(art.n);
  m_oN->setText(e ? itemText::coloured(e->showColor, art.n) : art.n);
  m_oLV->setText(toText(art.lv));
  m_oCW->setText(art.cw_n);
  m_oC->setCB([art, pd] { askToComprehend(art, pd); });
}

CanWuGongFa* ShowCanWuGF(const Text& name, Object* from) {
  return openWindow<CanWuGongFa>({.file = "progression/comprehension", .from = from},
                                 [&](CanWuGongFa& w) { w.Init(name); });
}
