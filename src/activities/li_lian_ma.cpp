#include "activities/li_lian_ma.h"

#include "base/type_of.h"
#include "core/json.h"
#include "core/loom.h"
#include "core/root/manage.h"
#include "data/manage_save.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/node_messages.h"
#include "world/grub_manage.h"

void LiLianMa::Grub(const Text& s, const Text& id) {
  auto request = make<WS_FreeFB_GrubC>();
  request->n = s;
  request->action_id = id;
  request->fb_id = Manage::m_uChapterPart;
  request->s_e = ManageSave::getSDE();
  Manage::PostWS_Data(request, WS_Enum::WS_FreeFB_Grub, [](const Text& d) {
    const auto reply = G_Fun::getObFromJosn<WS_FreeFB_GrubRC>(d);
    if (!ManageWS4Normal::ShowNormalRC(*reply)) return;
    Loom::QueueOnMainThread([reply] {
      Ref<GrubManage> digging = GrubManage::GI();
      if (!digging) return;
      digging->ShowDuanS(reply->is_d);
      digging->ShowExplainByID(reply->e_id);
    });
  });
}
