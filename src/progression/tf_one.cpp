#include "progression/tf_one.h"

#include "core/root/manage.h"
#include "core/toast.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "progression/battle_state_menu.h"
#include "progression/person_requests.h"
#include "progression/rules/tian_fu_data.h"
#include "progression/rules/xiu_lian_wu_gong.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"

void TF_One::setD(const Text& text, int slot, const Text& tf, const Ptr<M_PData>& _pd,
                  const Text& stateType, int level) {
  pd = _pd;
  n = tf;
  idx = toText(slot);
  m_sType = stateType;
  lv = level;
  m_oN->setText(text);
  m_oKey->setText("【天赋" + idx + "】");
  m_oChange->setCB([this] { Change(); });
  m_oNameC->setCB([this] { CB(); });
}

void TF_One::CB() {
  if (n) CB4L(*m_oN, n);
}

void TF_One::CB4L(const Label& l, const Text& name) {
  const auto talent = TianFuData::GI()->getDByName(name);
  const auto e = ME::ManageExplains::GI()->getExplainByName(name);
  if (!talent || !e) return;
  UIManage::GI()->ShowExplainAt(l, name, talent->explain, {.effect = e->getAddKV(lv, 0)});
}

void TF_One::Change() {
  if (Manage::isStory()) return showToast("该功能剧情模式无法使用。");
  if (pd->m_oTF_D->learn_d->m_oHaveDic.empty()) return showToast("该人物目前没有展现出天赋");
  const Ptr<SimpleSelWinD> list = New;
  list->title = "选择天赋" + idx;
  list->colName = {"名称", "等级"};
  list->ClickText = "切换";
  for (const auto& [name, talent] : pd->m_oTF_D->learn_d->m_oHaveDic) {
    const auto level = XiuLianWuGong::GI()->getDByLV(talent->lv, true);
    list->sel_listD.add(
        {name, format("Lv.{0} ({1}/{2})", talent->lv, talent->exp, level ? level->needExp : 0)});
  }
  list->ClickCB = [person = pd->getName(), slot = idx, state = m_sType](const Text& talent) {
    personRequests::WS_FreeChangeTF(person, talent, slot, state);
  };
  list->ColCB = [self = Ref(this)](const Text& talent, Label* l) {
    if (self) self->CB4L(*l, talent);
  };
  UIManage::GI()->ShowSimpleWin(list, BattleStateMenu::GI()->object());
}
