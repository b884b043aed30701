// The requests about the party, and those to the monk.
#include "core/root/manage.h"
#include "interact/rules/mc_action.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/companion_messages.h"
#include "net/protocol/growth_messages.h"
#include "net/request.h"
#include "persons/dw_ma.h"

void ManageWS4Normal::WS_FreeJoinDW(const Text& s, const Ptr<MC_ActionOne_D>& oneD) {
  WS_FreeJoinDW_C ask;
  ask.n = s;
  ask.fb_id = toText(Manage::m_uChapterPart);
  if (oneD) ask.a_id = oneD->id;
  const auto join = [](const WS_FreeJoinDW_RC& reply) {
    if (reply.n) DW_Ma::GI()->JoinDW4Net(reply.n);
  };
  request(kFreeJoinDW, ask, join, {.tips = RefusalTips::Whole});
}

void ManageWS4Normal::WS_FreeLeftDW(const Text& s) {
  WS_FreeLeftDW_C ask;
  ask.n = s;
  const auto leave = [](const WS_FreeLeftDW_RC& reply) {
    if (reply.n) DW_Ma::GI()->LeftDW4Net(reply.n);
  };
  request(kFreeLeftDW, ask, leave, {.tips = RefusalTips::Whole});
}

void ManageWS4Normal::WS_TA_JianDingTF(const Text& n) {
  WS_TA_JianDingTF_C ask;
  ask.n = n;
  request(kTA_JianDingTF, ask, [](const auto& reply) {
    if (reply.n == "善" || reply.n == "恶") return;
    showToast("鉴定成功");
    showToast(reply.n == "性格" ? "在主角角色信息中可以查看" : "在角色战斗信息中可以查看");
  });
}

void ManageWS4Normal::WS_TA_ResetTF() {
  request(kTA_ResetTF, [] { showToast("重置成功"); });
}
