// Handlers of replies that the game never requests.
#include "core/json.h"
#include "core/toast.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/dormant/unused_records.h"
#include "promo/gift_controls.h"
#include "promo/pelsha_c.h"

namespace {

// None when the reply is a refusal, which is shown.
template <class Reply>
Ptr<Reply> acceptedReply(const Text& json) {
  const Ptr<Reply> reply = G_Fun::getObFromJosn<Reply>(json);
  return reply && ManageWS4Normal::ShowNormalRC(*reply) ? reply : nullptr;
}

}  // namespace

void TiYanC::WS_UI_FengXiang(const Text& json) {
  const auto reply = acceptedReply<WS_UI_FengXiangRC>(json);
  if (!reply) return;
  yqm = reply->yqm;
  Pelsha_C::Share([](const Text&) { showToast("分享成功"); }, yqm);
}

void TiYanC::WS_UI_YaoQing(const Text& json) { acceptedReply<WS_UI_YaoQingRC>(json); }
void TiYanC::WS_FreeFS_TiYan(const Text& json) { acceptedReply<WS_FreeFS_TiYanRC>(json); }
