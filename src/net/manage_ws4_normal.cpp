#include "net/manage_ws4_normal.h"

#include "core/root/manage.h"
#include "net/protocol/trial_messages.h"
#include "net/request.h"

bool ManageWS4Normal::ShowNormalRC(const WS_NormalRC& rc) {
  if (!rc.isSuc) request_detail::showRefusal(rc, RefusalTips::Lines);
  return rc.isSuc;
}

void ManageWS4Normal::WS_F_PDFB_Enter_Left(bool isEnter, const Text& fb_id,
                                           std::function<void()> cb) {
  WS_F_PDFB_Enter_LeftC ask;
  ask.isEnter = isEnter;
  ask.fb_id = fb_id;
  request(kF_PDFB_Enter_Left, ask, [cb](const auto& reply) {
    if (Ref<Manage> root = Manage::GI()) root->AutoEnterFB(reply.fb_c, false, false);
    if (cb) cb();
  });
}
