// The lists of 天衍台: the groups of research, and the researches of one group.
#include "base/number.h"
#include "core/toast.h"
#include "faction/abode/abode_win.h"
#include "faction/abode/li_lian_ma4_dong_fu.h"
#include "faction/rules/slm_cs.h"
#include "net/request.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

namespace LiLianMa4DongFu {
namespace {

// The abode that the open lists show; each research's reply replaces its record.
using Shown = Ptr<WS_SLM_GetDF_InfoRC>;

constexpr const char* kLevelMark = "Lv.";

Text researchOfRow(const Text& row) { return row.sub(0, row.indexOf(kLevelMark)); }

Text insightLabel(const DB_Free4MapRes& res) {
  return Text("天衍值：") + toInt(res.GetOne4ResD(SLM_CS::kInsight));
}

// A row's two cells: the name with the next level, and its price.
List<Text> getLearnList(const Text& name, const DB_Free4MapRes& res) {
  const int need = SLM_CS::getResearchNeedV(name, res);
  return {name + kLevelMark + toInt(res.dic_research.get(name) + 1.0),
          need == -1 ? Text("已满级") : toText(need)};
}

void showLearnt(const Text& name, const DB_Free4MapRes& res) {
  for (const Ref<SimpleSelWin>& list : SimpleSelWin::getAll()) {
    if (list) list->setLeftL(insightLabel(res));
  }
  const Ref<SimpleSelWin> top = SimpleSelWin::getTop();
  if (!top) return;
  const List<Text> cells = getLearnList(name, res);
  for (const Ref<Object>& go : top->getList()) {
    TF_ChangeOne& row = go->need<TF_ChangeOne>();
    if (!row.getN().startsWith(name + kLevelMark)) continue;
    row.setNameL(row.getIdx() + "." + cells[0], cells[0]);
    row.setShow1(cells[1]);
  }
}

void LearnStartCB(const Shown& abode, const Text& s) {
  UIManage::GI()->ShowConfirmWin(format("你确定要学习{0}吗？", s), [abode, s] {
    WS_SLM_ResearchC ask;
    ask.n = researchOfRow(s);
    request(kSLM_Research, ask, [abode, name = ask.n](const auto& reply) {
      showToast("学习成功");
      if (reply.res) abode->m_oRes = reply.res;
      showLearnt(name, *abode->m_oRes);
    });
  });
}

void LearnExplainCB(const Text& s, Label* l) {
  const Ptr<SLM_ResearchOne> research = SLM_Research::GI().getD(researchOfRow(s));
  UIManage::GI()->ShowExplainAt(*l, research->name, research->explain,
                                {.effect = research->getShowS()});
}

Ptr<SimpleSelWinD> emptyResearchList(const Shown& abode) {
  const Ptr<SimpleSelWinD> list = New;
  list->title = "天衍台";
  list->m_oLeftL = insightLabel(*abode->m_oRes);
  return list;
}

void LearnTypeCB(const Shown& abode, const Text& type) {
  const Ptr<SimpleSelWinD> list = emptyResearchList(abode);
  list->colName = {"!名称", "消耗"};
  list->ClickText = "学习";
  list->ClickCB = [abode](const Text& s) { LearnStartCB(abode, s); };
  list->ColCB = LearnExplainCB;
  for (const Ptr<SLM_ResearchOne>& research : SLM_Research::GI().getTypeList().get(type)) {
    list->sel_listD.add(getLearnList(research->name, *abode->m_oRes));
  }
  UIManage::GI()->ShowSimpleWin(list, SimpleSelWin::getTop()->object());
}

void ShowLearnWin(const Shown& abode) {
  if (SimpleSelWin::getTop() || !UIManage::GI()) return;
  const Ptr<SimpleSelWinD> list = emptyResearchList(abode);
  list->colName = {"类型", "数量"};
  list->ClickText = "查看";
  list->ClickCB = [abode](const Text& type) { LearnTypeCB(abode, type); };
  for (const auto& [type, researches] : SLM_Research::GI().getTypeList()) {
    list->sel_listD.add({type, toText(researches.count())});
  }
  UIManage::GI()->ShowSimpleWin(list);
}

}  // namespace

void Learn() { requestAbode(ShowLearnWin); }

}  // namespace LiLianMa4DongFu
