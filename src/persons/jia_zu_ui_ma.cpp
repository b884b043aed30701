#include "persons/jia_zu_ui_ma.h"

#include "data/manage_save.h"
#include "data/tou_xiang_d.h"
#include "interact/character_manage.h"
#include "interact/popup_layer.h"
#include "persons/rules/manage_person.h"
#include "ui/windows.h"

void ShowJZ_Win() {
  openWindow<JiaZuUI_Ma>({.file = "persons/family", .placedFirst = true},
                         [](JiaZuUI_Ma& w) { w.Init(); });
}

void JiaZuUI_Ma::Init() {
  const List<Ptr<PD_SD>> members = ManageSave::GI()->getPDByE(e, true);
  m_oList->show<JiaZuOne>(members, [](JiaZuOne& row, const auto& one) { row.setD(one->n); });
  m_oNoBodyL->object()->setActive(members.empty());
  FlushTitle();
}

void JiaZuUI_Ma::ChangeE(PD_SD_E _e) {
  e = _e;
  Init();
}

void JiaZuUI_Ma::FlushTitle() {
  const bool isChildren = e == PD_SD_E::PD_Son;
  m_oTitle->setText(isChildren ? "子嗣" : "妻子");
  m_oChangeNameL->setText(isChildren ? "查看妻子" : "查看子嗣");
  m_oNoBodyL->setText("暂无" + m_oTitle->text());
}

void JiaZuUI_Ma::Remove() { object()->destroy(); }

void JiaZuOne::setD(const Text& n) {
  m_oSeal->setSprite(TouXiangD::GI()->pictureOf(n));
  m_oNameL->setText(n);
  object()->need<JiaZuOneC>().SetD(n);
  const Ptr<M_PData> pd = ManagePerson::GI()->getPDByName(n, false, false, true);
  if (!pd) return;
  m_oB_L->setText(format("体({0})", pd->m_uB_ZhiZi));
  m_oX_L->setText(format("道({0})", pd->m_uX_ZhiZi));
  m_oLianDanL->setText(format("丹({0})", pd->m_oLS->ld_zz));
  m_oLianQiL->setText(format("器({0})", pd->m_oLS->lq_zz));
  m_oMeiLi->setText(toText(pd->GetMeiLi()));
}

void JiaZuOneC::onClick() {
  const Ptr<PD_SD> member = ManageSave::GI()->getPD_SD(pd_name);
  if (!member) return;
  CharacterManage& popups = *CharacterManage::GI();
  popups.initFamily();  // he may have been born since this map was built
  const bool canRetire = member->e == PD_SD_E::PD_Son || member->e == PD_SD_E::PD_SL;
  liftOverWindows(popups.ShowCharacterWin(
      popups.getDByName(pd_name),
      {.isAdd = true, .type = canRetire ? CW_TypeEnum::隐居 : CW_TypeEnum::仅返回, .fixY = 50}));
}

void JiaZuChangeMode::onClick() {
  const Ref<JiaZuUI_Ma> window = JiaZuUI_Ma::GI();
  if (!window) return;
  window->ChangeE(window->kindShown() == PD_SD_E::PD_Wife ? PD_SD_E::PD_Son : PD_SD_E::PD_Wife);
}

void JiaZuClose::onClick() {
  if (const Ref<JiaZuUI_Ma> window = JiaZuUI_Ma::GI()) window->Remove();
}
