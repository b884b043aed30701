#include "net/protocol/messages.h"

#include <algorithm>

#include "net/protocol/abode_messages.h"
#include "net/protocol/adventure_messages.h"
#include "net/protocol/ancestor_messages.h"
#include "net/protocol/auction_messages.h"
#include "net/protocol/battle_messages.h"
#include "net/protocol/chat_messages.h"
#include "net/protocol/city_messages.h"
#include "net/protocol/companion_messages.h"
#include "net/protocol/contest_messages.h"
#include "net/protocol/craft_messages.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/duel_messages.h"
#include "net/protocol/editor_messages.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/family_messages.h"
#include "net/protocol/friend_messages.h"
#include "net/protocol/gather_messages.h"
#include "net/protocol/gift_messages.h"
#include "net/protocol/goods_messages.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/home_messages.h"
#include "net/protocol/illusion_messages.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/puzzle_messages.h"
#include "net/protocol/ranking_messages.h"
#include "net/protocol/room_messages.h"
#include "net/protocol/sect_messages.h"
#include "net/protocol/service_messages.h"
#include "net/protocol/state_messages.h"
#include "net/protocol/task_messages.h"
#include "net/protocol/tower_messages.h"
#include "net/protocol/trial_messages.h"
#include "net/protocol/world_sect_messages.h"

namespace {

template <class Ask, class Reply>
MessageInfo describeMessage(Message<Ask, Reply> message) {
  const bool http = message.id == kLogin4UserName.id || message.id == kLogin4HaveUID.id;
  return {message.id, http ? MessageKind::Http : MessageKind::Request, &Ask::typeInfo,
          &Reply::typeInfo};
}

template <class Body>
MessageInfo describeMessage(Push<Body> push) {
  return {push.id, MessageKind::Push, nullptr, &Body::typeInfo};
}

template <class... Messages>
std::vector<MessageInfo> describeMessages(Messages... messages) {
  return {describeMessage(messages)...};
}

}  // namespace

const std::vector<MessageInfo>& allMessages() {
  static const std::vector<MessageInfo> all = describeMessages(
      kGetBattleDate, kGetBattleState, kBattleRoleChoose, kBattleAtk, kRegister, kGetN_RankState,
      kDayStartRank, kRankWinResult, kBuyOne, kBuyOne4Use, kRecommendFriend, kGM_Add_Gift, kJiaQun,
      kLogin4UserName, kPing, kLogin4Verify, kLogin4HaveUID, kGetRoomList, kResetRole4Room,
      kCreateRole4YJ, kGetRole4YJ, kAddRole4YJ_Times, kYJ_ScoreExchange, kHeBingPre, kGenYQM_Ads,
      kUseYQM_Ads, kGetFreeSaveData, kCreateRole, kBattleAction, kBattleAtkCity, kFreeChangeCity,
      kFreeGetPD_Base, kFreeChangeLastXL, kFreeGetChatList, kFreeGetChatNum, kFreeSendChatMsg,
      kFreeFlushChatMode, kFreeGetDWList, kFreeGetDW_JieJiao, kFreeGetDW_ZengSong,
      kFreeGetDW_YaoQing, kFreeGetDW_Flush, kFreeGetDW_JieJiaoT, kPD_GetSonSave, kFreeInitSD_End,
      kFreeGetXZJ_Info, kFreeXL4XDL, kFreeJZ_TongFang, kFreeJZ_HuaiYunT, kFreePD_SD_Flush,
      kFreePD_Son_Set_Name, kFreePD_Son_GeiYu, kFreePD_Son_YinJu, kFreePD_Son_Remove,
      kFreeGetBattleRec, kFreeGetB_GetDefend, kFreeGetB_GetPD, kFreeB_PaiQian,
      kFreeGetB_WeiGongGetDef, kFreeChangeYJ_Pre, kFreeDuiHuanED, kFreeFlushRunMCA,
      kFreeFlushCharacterSaveD, kFreeFlushPlayerTQ, kFreeFlushMap, kFreeFlushAddToSL,
      kFreeBuyGoods4Game, kFreeFlushGoods4Game, kFreeUseGoods, kFreeWuGongLearn, kFreeJoinDW,
      kFreeLeftDW, kFreeZZDW, kFreeFlushXDL, kFreeFlushLS, kFreeFlushJJ, kFreeFlushTextChat,
      kFreeFlushLC, kFreeFlushRandShop, kFreeFlushXY, kFreeJiaDian, kFreeSetWG, kFreeHuiShou,
      kFreeFlushZM_SK_One, kFreeHeCheng, kFreeFlushZZ, kFreeJuBao, kFreeFlushTF, kFreeChangeTF,
      kFreeFlushCH, kFreeChangeCH, kFreeFlushLingChi, kFreeFlushTS_Com, kFreeFlushB_AI,
      kFreeFlushBaseC, kFreeFlushZM_NPC_D, kFreeFlushKa, kFreeFlushTS_Dic, kFreeFlushPlayerOneWG,
      kFreeFlushPlayerInfo, kFreeSL_GetCityAdd, kFreeSL_GetCityLS, kFreeSL_GetWaJueLS,
      kFreeSL_GetScore, kFreeSL_LQ_JL, kFreeSL_NeedShowLQ, kFreeFB_StartBattle, kFreeFB_Enter,
      kFreeFB_Grub, kFreeFB_Left, kFreeFB_RunOne, kFreeFB_SaoDang, kFreeFB_FB_Info,
      kFreeFB_GetCostN, kFreeFB_FangQi, kFreeFB_YZM, kFreeBuy_JiaQun, kF_PDFB_PassRound,
      kF_PDFB_XiuLian, kF_PDFB_GetReward, kF_PDFB_Reset, kF_PDFB_UP_FT, kF_PDFB_Enter_Left,
      kF_Rand_GetDaTi, kF_Rand_MCA_End, kF_Rand_GetTD, kF_Rand_Enter_Left, kF_Rand_ZX_Action,
      kFree_SYT_GetT, kFree_SYT_AddAds, kFree_SYT_Play, kFree_SYT_Play_Battle,
      kFreeFS_StartFeiSheng, kFreeFS_GetPD, kFreeFS_InitPD, kFreeFS_GetSonLS, kFreeFS_NaQuSonLS,
      kFreeFS_TanXunLS, kFreeFS_JueDouXuKe, kFreeFS_GetTX_T, kFreeFS_CanWuJS, kFreeFS_QianDao,
      kFreeFS_GetRandShop, kFreeFS_GetYueKa, kFreeFS_ChuanCheng, kFreeFS_GetJieRi,
      kFreeFS_GetEquipShop, kFreeLS_LianDan, kFreeLS_LianQi, kFreeLS_FlushNJ, kFreeLS_QiangHua,
      kFreeLS_LianQiFu, kFreeHD_PK, kFreeHD_StartPK, kFreeHD_GetZDL_Rank, kFreeHD_YueZhan,
      kFreeHD_YueZhan_QX, kFreeHD_YueZhan_State, kFreeHD_TiaoZhan_List, kFreeHD_TiaoZhan,
      kFreeHD_TZ_ScoreInfo, kFreeHD_TZ_Buy, kFreePM_BaseType, kFreePM_GID_Type, kFreePM_GID_Name,
      kFreePM_GID_BuyOne, kFreePM_JingPai, kFreePM_Sell, kFreePM_GuanZhu, kFreePM_GuanZhuList,
      kFreePM_FlushJP, kFreePM_OneKeyQuXiao, kFreePM_GetLastFB_CostN, kFreeRK_FT_List,
      kFreeRK_One_PD_Info, kFreePK_GetBiWuRank, kFreePK_GetBiWuZJ, kFreePK_GetBiWuZJ_Rec,
      kFreePK_GetBiWuJiangLi, kFreePK_BiWuBaoMing, kFreePK_BiWuPiPai, kFreePK_BiWuPiPaiTime,
      kFreePK_BiWuBaoMing4ZM, kFree_GetLS_Rank, kFree_GetZM_Rank, kBuy4AppStore, kBuy4Ads,
      kBuy4GetAdsTime, kHJ_FQ, kHJ_DaTi, kHJ_DaTi_Answer, kHJ_GeiYu, kHJ_OpenBox, kHJ_ShiZhiJ,
      kZZ_TuRang, kZZ_Plant, kZZ_Action, kZZ_Auto, kWK_Start, kWK_Over, kWK_Auto, kZM_Create,
      kZM_In, kZM_ChaKan, kZM_RenMian, kZM_GetName, kZM_Join, kZM_AllPD, kZM_WuDaoList, kZM_YanXi,
      kZM_XueXi, kZM_JuanXian, kZM_Leave, kZM_KuoJian, kZM_SetMinFT, kZM_NPC_Join, kZM_NPC_Leave,
      kZM_NPC_KeTou, kZM_NPC_XueXi, kZM_NPC_Friend, kZM_NPC_GetD, kZM_NPC_ZengSong,
      kZM_NPC_DayGetInfo, kLD_PD_One, kLD_PD_ResetJD, kLD_PD_List, kQY_List, kQY_GetOne,
      kQY_GetChooseList, kQY_ChooseOne, kQY_Event, kQY_Buy, kQY_FangQi, kQY_LearnGF, kEC_GetXY_Rate,
      kEC_GetInfo, kEC_GetLS, kWH_ZhuanHua, kWH_UpWuHang, kWH_JianDing, kWH_Flush, kFR_JieYinMa,
      kFR_GetList, kFR_DuanJiao, kFR_GeiYu, kTD_Get, kTD_Win, kTD_TuPo, kTD_SetJJ, kTD_GetListAll,
      kTD_GetListReward, kTD_SetReward, kTD_GetOneKeyNeedXY, kDR_GetList, kDR_GetShopScore,
      kUI_GetYZM, kUI_BangDingPhone, kUI_GetCanBD, kED_SaveAction, kED_ConvertEnd,
      kED_SaveFB_Result, kED_OneEvent, kUI_BangDingQQ, kUI_GetLeiChong, kMI_GetChangKu,
      kMI_AddSubChangKu, kMI_ChongZhiJiaDian, kMI_CanWuGF, kMI_SetB_AI, kMi_Buy4SXG, kMi_Sell4BD_LS,
      kTA_Complete, kTA_Get, kTA_WoShiBase, kTA_JianDingTF, kTA_AutoLiLian, kTA_SetTarget,
      kTA_ChangeJiYuPD, kTA_ResetTF, kXK_Enter, kXK_GetDaoLing, kXK_Buy4Score, kXK_GetScore,
      kLJ_LingChiTouRu, kLJ_Gen, kLJ_Reset, kLJ_GetTime, kTS_LingQu, kTS_Complete, kTS_OneKeyInfo,
      kTS_OneKeyComplete, kSLM_JLZ_Get, kSLM_JLZ_AddLs, kSLM_FeiPei_Pop, kSLM_GetDF_Info,
      kSLM_GetDF_Res, kSLM_Up_Buiding, kSLM_Up_Quick, kSLM_Research, kSLM_PD_Left, kSLM_FeiPeiPD,
      kSLM_JT_ZhaoShou, kSLM_JT_QianShan, kSLM_JT_ShowZS_Win, kSLM_JT_SetJoinBattle,
      kSLM_JT_SetAutoFlush, kSLM_PD_Join, kReportError, kDumpNow, kGetNowT, kUpdate4Lua,
      kFreeTest_GetNextUid);
  return all;
}

const MessageInfo* findMessage(WS_Enum id) {
  const auto& all = allMessages();
  const auto found = std::lower_bound(all.begin(), all.end(), id,
                                      [](const MessageInfo& m, WS_Enum key) { return m.id < key; });
  return found != all.end() && found->id == id ? &*found : nullptr;
}
