#include "community/zm_ren_mian.h"

#include "community/sect_requests.h"
#include "core/toast.h"
#include "core/tools.h"
#include "net/protocol/sect_messages.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

bool addSlotAction(const char* tag, void (ZM_RenMian::*run)(int)) {
  return BtnC::addAction(tag, [run](BtnC& button) {
    if (ZM_RenMian* open = ZM_RenMian::GI().get()) (open->*run)(G_Fun::String2Int(button.getD()));
  });
}

const bool sectPostsKnown = addSlotAction("宗门任免OneClick", &ZM_RenMian::RenMianOne) &&
                            addSlotAction("宗门任免One确定", &ZM_RenMian::RenMianOKOne) &&
                            addSlotAction("宗门任免One取消", &ZM_RenMian::RenMianCancleOne);

}  // namespace

void ZM_RM_One::setD(const ZM_PD_BaseC& slot, int idx, bool isRM) {
  id = slot.one ? slot.one->id : 0;
  m_oDW->setText(slot.dw);
  m_oName->setText(slot.one ? slot.one->name : Text("空缺中"));
  m_oName->setColour(slot.one ? palette::text : palette::quiet);
  m_oFT->setText(toText(slot.one ? slot.one->ft : 0));
  if (!isRM) oneC->object()->find("l")->need<Label>().setText("罢黜");
  // The leader's slot can always be filled: that hands the sect over.
  oneC->object()->setActive(isRM ? id == 0 || idx == 0 : id != 0);
  for (const Ref<BtnC>& button : {oneC, OK_C, CancleC}) button->setD(toText(idx));
  ShowSub(false);
}

void ZM_RM_One::ShowSub(bool isShown) {
  m_oSubGo->setActive(isShown);
  m_oO_GO->setActive(!isShown);
}

void ZM_RenMian::init(const WS_ZM_RenMianRC& rm_rc) {
  isAppointing_ = rm_rc.isRenM;
  m_oTitleL->setText(rm_rc.zm_rc->zm_name);
  m_oRightTopL->setText(isAppointing_ ? "任命" : "罢黜");
  int idx = 0;
  showPage<ZM_RM_One>(
      1, ZM_PD_BaseC::getList(rm_rc.zm_rc->dicHX_PD),
      [&](ZM_RM_One& one, const ZM_PD_BaseC& slot) { one.setD(slot, idx++, isAppointing_); });
}

void ZM_RenMian::RenMianOne(int idx) {
  if (isAppointing_) {
    for (int i = 0; i < listP.count(); ++i) row(i).ShowSub(i == idx);
    return;
  }
  UIManage::GI()->ShowConfirmWin(
      "你确定要罢黜" + row(idx).m_oName->text() + "吗？",
      [id = row(idx).id, idx] { sectRequests::WS_ZM_RenMian(id, idx, false, false); });
}

void ZM_RenMian::RenMianOKOne(int idx) {
  int id = 0;
  if (!G_Fun::readInt(row(idx).m_oInput->value(), id)) return showToast("请输入对方ID");
  sectRequests::WS_ZM_GetName(id, idx);
}

void ZM_RenMian::RenMianCancleOne(int idx) { row(idx).ShowSub(false); }

void ZM_RenMian::QueDingRenMing(const Text& s, int id, int idx) {
  UIManage::GI()->ShowConfirmWin(
      "你确定要任命" + s + "为" + ZM_PD_BaseC::getS(idx) + "吗？这就将花费20灵石。",
      [id, idx] { sectRequests::WS_ZM_RenMian(id, idx, false, true); });
}

ZM_RenMian* ShowRenMian(const WS_ZM_RenMianRC& rc) {
  return openWindow<ZM_RenMian>({.file = "community/sect_posts"},
                                [&](ZM_RenMian& w) { w.init(rc); });
}
