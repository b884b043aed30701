// The pills against a tribulation, and the way to the upper world.
#include "core/numerals.h"
#include "core/root/manage.h"
#include "core/session.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "net/protocol/entry_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/xiu_lian_manage.h"
#include "story/story_windows.h"
#include "ui/ui_manage.h"
#include "world/rules/map_additions.h"

namespace {

List<Text> preparedFor = New;  // the program's

Text preparingSave() { return format("{0} {1} ", Session::m_sID, int(ManageSave::getSDE())); }

// The save and the cap that its next tribulation breaks.
Text nextTribulation() { return preparingSave() + toText(player().m_uJJ_Idx); }

Ptr<JingJieOneData> nextCap() {
  return XiuLianJingJie::GI()->getCanToJJ(player().m_uJJ_Idx, false, true);
}

bool hasPillsFor(const JingJieOneData& cap) {
  double have = 0;
  for (const Ptr<GoodsInfoData>& stack : player().getGoodsList4Type(cap.yaoK)) have += stack->num;
  return have >= cap.yaoV;
}

}  // namespace

bool XiuLianManage::isUseDuJieDan() { return preparedFor.has(nextTribulation()); }

// The fight's start may have been lost with the connection; then the missing pills tell of it.
void XiuLianManage::forgetUsedPills() {
  if (SentMaps::isLeiJi_Lose || !hasPillsFor(*nextCap())) preparedFor.remove(nextTribulation());
}

void XiuLianManage::endPreparation() {
  preparedFor.removeIf([save = preparingSave()](const Text& one) { return one.startsWith(save); });
}

void XiuLianManage::ChaKanDJD() {
  forgetUsedPills();
  if (isUseDuJieDan()) return showToast("你已准备使用渡劫丹。");
  const Ptr<JingJieOneData> cap = nextCap();
  const Text wanted = numToString(cap->yaoV) + "颗" + cap->yaoK;
  if (!hasPillsFor(*cap)) return showToast("渡劫需要" + wanted + "。");
  UIManage::GI()->ShowConfirmWin("你确定要使用" + wanted + "么？", [self = Ref(this)] {
    if (self) self->UseDuJieDan();
  });
}

void XiuLianManage::UseDuJieDan() {
  if (!isUseDuJieDan()) preparedFor.add(nextTribulation());
  showToast("你已准备使用渡劫丹。");
}

void XiuLianManage::FeiSheng() {
  UIManage::GI()->ShowConfirmWin(
      "你确定要飞升么？如果上界已有先祖，将会替换他，继承背包物品，加成先祖一半修为以及使用先祖所有功法。",
      &XiuLianManage::FS_OK);
}

void XiuLianManage::FS_OK() {
  request(kFreeFS_StartFeiSheng, {}, [](const auto& reply) {
    Manage::ResetData();
    ShowFreeFeiShengWin(reply.sd);
  });
}
