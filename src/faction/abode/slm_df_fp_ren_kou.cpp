#include "faction/abode/slm_df_fp_ren_kou.h"

#include <algorithm>

#include "base/number.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/pd_sd.h"
#include "faction/rules/slm_cs.h"
#include "net/request.h"
#include "ui/scene_tools.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

void ShowSLM_DF_FP_RenKou(const Ptr<WS_SLM_GetDF_InfoRC>& rc) {
  openWindow<SLM_DF_FP_RenKou>({.file = "faction/abode/workers"},
                               [&](SLM_DF_FP_RenKou& w) { w.Init(rc); });
}

void SLM_DF_FP_RenKou::WS_SLM_GetDF_Info() { requestAbode(ShowSLM_DF_FP_RenKou); }

void SLM_DF_FP_RenKou::Init(const Ptr<WS_SLM_GetDF_InfoRC>& rc) {
  m_oRC = rc;
  for (const Ptr<GenerateMapOne>& kind : GenerateMap::GI().getFeiPeiList()) {
    Object& made = G_Fun::addRow(dicP.count(), m_oOne, m_oRows, {{0, 0}, 125});
    auto& row = made.need<SLM_DF_FP_RenKou_One>();
    row.Init(*this, *kind);
    dicP.set(kind->tag, &row);
  }
  FlushNum();
}

Dic<Text, int> SLM_DF_FP_RenKou::caps() const {
  return SLM_CS::getResMax(getRes().dic_building, Manage::getKaS(), getRes().getAddResFix());
}

void SLM_DF_FP_RenKou::FlushNum() {
  const DB_Free4MapRes& res = getRes();
  m_oPopL->setText(format("总人口：{0}　　空闲：{1}", toInt(res.GetOne4ResD(SLM_CS::kPeople)),
                          res.getKongXian()));
  const Dic<Text, int> room = caps();
  for (const auto& [tag, row] : dicP) {
    Text numbers = format("{0}/{1}", res.getPopNum(tag), room.get(tag + SLM_CS::kPeopleCap));
    if (res.dic_pd.has(tag)) numbers += format("（{0}）", res.dic_pd[tag].count());
    row->SetNum(numbers);
  }
}

void SLM_DF_FP_RenKou::AddNum(const Text& n, bool isAdd) {
  constexpr int kStep = SLM_CS::getOneBuildingPop;
  const int assigned = getRes().getPopNum(n), odd = assigned % kStep;
  int step = isAdd ? std::min(getRes().getKongXian(), kStep - odd) : std::max(-kStep, -odd);
  if (step == 0) step = isAdd ? kStep : -kStep;
  SetNum(n, toInt(double(assigned) + step));
}

void SLM_DF_FP_RenKou::SetNum(const Text& n, int v) {
  Dic<Text, int> proposed = {{n, v}};
  for (const auto& [tag, people] : getRes().dic_pop) proposed.tryAdd(tag, people);
  if (const Text why = SLM_CS::getFeiPeiResult(caps(), getRes(), proposed)) return showToast(why);
  isChange = true;
  m_oRC->m_oRes->dic_pop.set(n, v);
  FlushNum();
}

void SLM_DF_FP_RenKou::Back() {
  if (!isChange) return Remove();
  UIManage::GI()->ShowConfirmWin("你确定要这样分配人口吗？", [self = Ref(this)] {
    if (self) self->OK();
  });
}

void SLM_DF_FP_RenKou::OK() {
  WS_SLM_FeiPei_PopC ask;
  ask.dic = getRes().dic_pop;
  const auto done = [this] {
    Remove();
    showToast("分配成功");
  };
  // People may have died since the window opened. With the old count it could never be closed.
  const auto refused = [self = Ref(this)](const WS_SLM_FeiPei_PopRC&) {
    requestAbode([self](const Ptr<WS_SLM_GetDF_InfoRC>& fresh) {
      if (!self) return;
      self->m_oRC->m_oRes->dic_res = fresh->m_oRes->dic_res;
      self->FlushNum();
    });
  };
  request(kSLM_FeiPei_Pop, ask, done, {.owner = this, .refused = refused});
}

void SLM_DF_FP_RenKou::FeiPeiPD(const Text& n) {
  const List<Ptr<PD_SD>> candidates = ManageSave::GI()->getPDByE(PD_SD_E::PD_SL, false);
  if (candidates.empty()) {
    showToast("领地内并没有可分配的下属");
    return showToast("在【入世】副本中有几率遇到新的人物");
  }
  const Ptr<SimpleSelWinD> list = New;
  list->title = n + "分配";
  list->colName = {"姓名", "属性"};
  list->ClickText = "选择";
  for (const Ptr<PD_SD>& person : candidates) {
    const PD_EffectD effect = DB_Free4MapRes::getPD_EffectV(n, *person->m_o_SL_D);
    const Text post = person->sl_building ? format("现在{0}\n", person->sl_building) : Text("");
    list->sel_listD.add({person->n, format("{2}{0}({1})", effect.n, effect.addV, post)});
  }
  list->ClickCB = [self = Ref(this), n](const Text& person) {
    if (self) self->SelFeiPei(person, n);
  };
  UIManage::GI()->ShowSimpleWin(list, object());
}

void SLM_DF_FP_RenKou::SelFeiPei(const Text& person, const Text& building) {
  UIManage::GI()->ShowConfirmWin(
      format("你确定要分配{0}到{1}吗？如果该建筑物已经有人员了，这将会覆盖掉另一个人的职务", person,
             building),
      [self = Ref(this), person, building] {
        if (self) self->sendPost(person, building);
      });
}

void SLM_DF_FP_RenKou::sendPost(const Text& person, const Text& building) {
  WS_SLM_FeiPeiPD_C ask;
  ask.pd_n = person;
  ask.to_build = building;
  request(kSLM_FeiPeiPD, ask, [self = Ref(this), list = SimpleSelWin::getTop()](const auto& reply) {
    showToast("分配成功");
    if (!self) return;
    if (reply.res) {
      // The people who were moved are sent when the window closes.
      if (self->isChange) reply.res->dic_pop = self->getRes().dic_pop;
      self->m_oRC->m_oRes = reply.res;
    }
    self->FlushNum();
    if (list) list->Remove();
  });
}

void SLM_DF_FP_RenKou_One::Init(SLM_DF_FP_RenKou& window, const GenerateMapOne& kind) {
  const Text tag = kind.tag;
  m_oName->setText(tag + " Lv." + window.getRes().getBuildingSumLV(tag));
  m_oSp->setSprite(kind.icon);
  nameButtonsAfter(tag, {m_oAdd, m_oSub, m_oFeiPeiPD, m_oExplain});
  m_oUp->setCB([] { showToast("该功能暂未开放"); });
  m_oAdd->setCB([&window, tag] { window.AddNum(tag, true); });
  m_oSub->setCB([&window, tag] { window.AddNum(tag, false); });
  m_oFeiPeiPD->setCB([&window, tag] { window.FeiPeiPD(tag); });
  m_oExplain->setCB([this, &window, tag] { explainBuilding(*m_oExplain, tag, window.getRes()); });
}
