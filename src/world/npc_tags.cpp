// What a button's tag opens: the entrances of the online world, and the soil of a plot.
#include "base/log.h"
#include "base/type_of.h"
#include "core/json.h"
#include "core/loom.h"
#include "core/not_built.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/manage_save.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/ancestor_messages.h"
#include "net/protocol/duel_messages.h"
#include "net/protocol/gather_messages.h"
#include "world/npc_button.h"

bool NPCButton::TagLogic() {
  const Text& tag = m_oData->cp_tag;
  logDebug("tag " + tag.str());
  if (tag == "下界子嗣") {
    notBuiltTap("ShowCreateRoomWin");
  } else if (tag == "锁妖塔") {
    notBuiltTap("the demon tower (SYT_Ma)");
  } else if (tag == "查看子嗣") {
    ask(WS_Enum::WS_FreeFS_GetSonLS, {}, &NPCButton::WS_FreeFS_GetSonLS);
  } else if (tag == "三界") {
    ask(WS_Enum::WS_FreeFS_GetTX_T, {}, &NPCButton::WS_FreeFS_GetTX_T);
  } else if (tag == "土壤" && Manage::isStory()) {
    notBuilt("planting (FreeZZ)");  // so every plot is bare
    WS_ZZ_TuRang(New);
  } else if (tag == "土壤") {
    auto request = make<WS_ZZ_TuRangC>();
    request->s_e = ManageSave::getSDE();
    request->x = toInt(m_oData->m_vPos.x);
    request->y = toInt(m_oData->m_vPos.y);
    ask(WS_Enum::WS_ZZ_TuRang, request, &NPCButton::WS_ZZ_TuRang);
  } else if (tag == "挑战") {
    auto request = make<WS_FreeHD_GetZDL_RankC>();
    request->s_e = ManageSave::getSDE();
    ask(WS_Enum::WS_FreeHD_GetZDL_Rank, request, &NPCButton::WS_FreeHD_GetZDL_Rank);
  } else {
    return false;
  }
  return true;
}

template <class Reply>
void NPCButton::ask(WS_Enum question, const Ptr<Record>& request,
                    void (NPCButton::*answered)(const Ptr<Reply>&)) {
  Manage::PostWS_Data(request, question, [self = Ref(this), answered](const Text& d) {
    const auto reply = G_Fun::getObFromJosn<Reply>(d);
    if (!ManageWS4Normal::ShowNormalRC(*reply)) return;
    Loom::QueueOnMainThread([self, answered, reply] {
      if (self) (*self.*answered)(reply);  // the player may have gone on
    });
  });
}

void NPCButton::WS_FreeFS_GetSonLS(const Ptr<WS_FreeFS_GetSonLS_RC>& reply) {
  openPopup(CW_TypeEnum::拿灵石, reply, false);
}

void NPCButton::WS_FreeFS_GetTX_T(const Ptr<WS_FreeFS_GetTX_T_RC>& reply) {
  openPopup(CW_TypeEnum::探寻灵石, reply->t, false);
}

void NPCButton::WS_ZZ_TuRang(const Ptr<WS_ZZ_TuRangRC>& reply) {
  if (reply->zz_c) openPopup(CW_TypeEnum::种植, reply, true);
  else openPopup(CW_TypeEnum::Default, {}, true);
}

void NPCButton::WS_FreeHD_GetZDL_Rank(const Ptr<WS_FreeHD_GetZDL_RankRC>& reply) {
  openPopup(CW_TypeEnum::挑战, reply, false);
}
