// What a button's tag opens: the entrances of the online world, and the soil of a plot.
#include "activities/room_ma.h"
#include "base/log.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "craft/free_zz.h"
#include "minigames/syt_ma.h"
#include "net/protocol/ancestor_messages.h"
#include "net/protocol/duel_messages.h"
#include "net/protocol/gather_messages.h"
#include "net/request.h"
#include "world/npc_button.h"

bool NPCButton::TagLogic() {
  const Text& tag = m_oData->cp_tag;
  logDebug("tag " + tag.str());
  if (tag == "下界子嗣") {
    ShowCreateRoomWin(RoomMa::kOtherWorld);
  } else if (tag == "锁妖塔") {
    SYT_Ma::WS_Free_SYT_GetT();
  } else if (tag == "查看子嗣") {
    request(
        kFreeFS_GetSonLS,
        [this](Ptr<WS_FreeFS_GetSonLS_RC> reply) { openPopup(CW_TypeEnum::拿灵石, reply, false); },
        {.owner = this});
  } else if (tag == "三界") {
    request(kFreeFS_GetTX_T,
            [this](const auto& reply) { openPopup(CW_TypeEnum::探寻灵石, reply.t, false); },
            {.owner = this});
  } else if (tag == "土壤") {
    WS_ZZ_TuRangC ask;
    ask.x = toInt(m_oData->m_vPos.x);
    ask.y = toInt(m_oData->m_vPos.y);
    const auto inStory = [](const WS_ZZ_TuRangC& c) { return Qox::FreeZZ::WS_ZZ_TuRang(c.x, c.y); };
    request(kZZ_TuRang, ask, [this](Ptr<WS_ZZ_TuRangRC> reply) { WS_ZZ_TuRang(reply); },
            {.owner = this, .inStory = inStory});
  } else if (tag == "挑战") {
    request(
        kFreeHD_GetZDL_Rank, {},
        [this](Ptr<WS_FreeHD_GetZDL_RankRC> reply) { openPopup(CW_TypeEnum::挑战, reply, false); },
        {.owner = this});
  } else {
    return false;
  }
  return true;
}

void NPCButton::WS_ZZ_TuRang(const Ptr<WS_ZZ_TuRangRC>& reply) {
  if (reply->zz_c) openPopup(CW_TypeEnum::种植, reply, true);
  else openPopup(CW_TypeEnum::Default, {}, true);
}
