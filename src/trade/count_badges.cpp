#include "trade/count_badges.h"

#include "base/type_of.h"

void NumQuanOne::SetNum(int num) {
  n = num;
  object()->setActive(num != 0);
  if (num != 0) object()->find("l")->need<Label>().setText(toText(num));
}

void BuySellTypeC::init(int num) {
  const FoundObject badge = object()->find("红点");
  m_oNumSp = &badge->need<Sprite>();
  m_oL = &badge->find("l")->need<Label>();
  badge->setActive(num != 0);
  m_oL->setText(toText(num));
}

void BuySellTypeC::onClick() {
  if (Sel) Sel(getN());
}
