// The pills against a tribulation, and the way to the upper world.
#include "core/numerals.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "net/protocol/entry_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/xiu_lian_manage.h"
#include "story/story_windows.h"
#include "ui/ui_manage.h"

void XiuLianManage::ChaKanDJD() {
  if (isUseDuJieDan) return showToast("你已准备使用渡劫丹。");
  const Ptr<JingJieOneData> cap = XiuLianJingJie::GI()->getCanToJJ(player().m_uJJ_Idx, false, true);
  const Text wanted = numToString(cap->yaoV) + "颗" + cap->yaoK;
  double have = 0;
  for (const Ptr<GoodsInfoData>& stack : player().getGoodsList4Type(cap->yaoK)) have += stack->num;
  if (have < cap->yaoV) return showToast("渡劫需要" + wanted + "。");
  UIManage::GI()->ShowConfirmWin("你确定要使用" + wanted + "么？", [self = Ref(this)] {
    if (self) self->UseDuJieDan();
  });
}

void XiuLianManage::UseDuJieDan() {
  isUseDuJieDan = true;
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
