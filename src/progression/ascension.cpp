// The pills against a tribulation, and the way to the upper world.
#include "core/json.h"
#include "core/loom.h"
#include "core/numerals.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/entry_messages.h"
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
  auto request = make<WS_FreeFS_StartFeiShengC>();
  request->s_e = ManageSave::getSDE();
  Manage::PostWS_Data(request, WS_Enum::WS_FreeFS_StartFeiSheng, [](const Text& d) {
    const auto reply = G_Fun::getObFromJosn<WS_FreeFS_StartFeiShengRC>(d);
    if (!ManageWS4Normal::ShowNormalRC(*reply)) return;
    Loom::QueueOnMainThread([reply] {
      Manage::GI()->ResetData();
      ShowFreeFeiShengWin(reply->sd);
    });
  });
}
