#include "progression/tf_one.h"

#include "core/not_built.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "progression/rules/tian_fu_data.h"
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
  UIManage::GI()->ShowExplainAt(l, {}, name, talent->explain, "", {}, e->getAddKV(lv, 0));
}

void TF_One::Change() {
  if (Manage::isStory()) return showToast("该功能剧情模式无法使用。");
  if (pd->m_oTF_D->learn_d->m_oHaveDic.empty()) return showToast("该人物目前没有展现出天赋");
  notBuiltTap("change of a talent (WS_FreeChangeTF)");
}
