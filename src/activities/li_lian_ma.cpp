#include "activities/li_lian_ma.h"

#include "core/not_built.h"
#include "core/root/manage.h"
#include "net/protocol/abode_messages.h"
#include "net/protocol/node_messages.h"
#include "net/request.h"
#include "world/grub_manage.h"

void LiLianMa::Grub(const Text& s, const Text& id) {
  WS_FreeFB_GrubC ask;
  ask.n = s;
  ask.action_id = id;
  ask.fb_id = Manage::m_uChapterPart;
  request(kFreeFB_Grub, ask, [](const auto& reply) {
    Ref<GrubManage> digging = GrubManage::GI();
    if (!digging) return;
    digging->ShowDuanS(reply.is_d);
    digging->ShowExplainByID(reply.e_id);
  });
}

void LiLianMa::WS_SLM_GetDF_Info() {
  request(kSLM_GetDF_Res, [] { notBuilt("income report of the cave abode"); });
}
