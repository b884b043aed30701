#include "net/manage_ws4_normal.h"

#include "base/type_of.h"
#include "core/json.h"
#include "core/loom.h"
#include "core/root/manage.h"
#include "net/protocol/trial_messages.h"

void ManageWS4Normal::WS_F_PDFB_Enter_Left(bool isEnter, const Text& fb_id,
                                           std::function<void()> cb) {
  auto request = make<WS_F_PDFB_Enter_LeftC>();
  request->isEnter = isEnter;
  request->fb_id = fb_id;
  Manage::PostWS_Data(request, WS_Enum::WS_F_PDFB_Enter_Left, [cb](const Text& d) {
    const auto reply = G_Fun::getObFromJosn<WS_F_PDFB_Enter_LeftRC>(d);
    if (!ShowNormalRC(*reply)) return;
    Loom::QueueOnMainThread([reply, cb] {
      if (Ref<Manage> root = Manage::GI()) root->AutoEnterFB(reply->fb_c, false, false);
      if (cb) cb();
    });
  });
}
