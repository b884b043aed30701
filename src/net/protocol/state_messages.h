#pragma once
// Pushes that keep the player's save in step with the server.

#include "activities/rules/task_records.h"
#include "battle/rules/battle_ai.h"
#include "data/explains_data.h"
#include "data/learn_skill.h"
#include "data/pd_sd.h"
#include "data/person_records.h"
#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 470: persons to store in the save, or to remove from it.
struct WS_FreePD_SD_FlushRC : Record {
  List<Ptr<PD_SD>> l_sd;       // persons to store in the save
  List<Text> remove_sd = New;  // persons to remove from the save
  bool isUnFlushMap = false;   // do not refresh the map afterwards
  FIELDS(WS_FreePD_SD_FlushRC, l_sd, remove_sd, isUnFlushMap)
};
inline const Push<WS_FreePD_SD_FlushRC> kFreePD_SD_Flush{WS_Enum::WS_FreePD_SD_Flush};

// 548: runs a node.
struct WS_FreeFlushRunMCA_RC : WS_NormalRC {
  Text mca_id;  // node to run
  FIELDS_OF(WS_FreeFlushRunMCA_RC, WS_NormalRC, mca_id)
};
inline const Push<WS_FreeFlushRunMCA_RC> kFreeFlushRunMCA{WS_Enum::WS_FreeFlushRunMCA};

// 549: replaces the friendships.
struct WS_FreeFlushCharacterSaveD_RC : Record {
  Dic<Text, Ptr<CharacterSaveD>> dic = New;  // person name → relation record
  FIELDS(WS_FreeFlushCharacterSaveD_RC, dic)
};
inline const Push<WS_FreeFlushCharacterSaveD_RC> kFreeFlushCharacterSaveD{
    WS_Enum::WS_FreeFlushCharacterSaveD};

// 550: copper was gained or lost.
struct WS_FreeFlushPlayerTQ_RC : Record {
  double now = 0;  // copper after the change
  double sub = 0;  // copper lost
  double add = 0;  // copper gained
  FIELDS(WS_FreeFlushPlayerTQ_RC, now, sub, add)
};
inline const Push<WS_FreeFlushPlayerTQ_RC> kFreeFlushPlayerTQ{WS_Enum::WS_FreeFlushPlayerTQ};

// 551: the map must be rebuilt.
inline const Push<NoBody> kFreeFlushMap{WS_Enum::WS_FreeFlushMap};

// 552: a person joins the player's faction.
struct WS_FreeFlushAddToSL_RC : Record {
  Text n;  // person who joins the player's faction
  FIELDS(WS_FreeFlushAddToSL_RC, n)
};
inline const Push<WS_FreeFlushAddToSL_RC> kFreeFlushAddToSL{WS_Enum::WS_FreeFlushAddToSL};

// 554: goods were gained or lost. `add` and `sub` are booked; `now` isn't read.
struct WS_FreeFlushGoods4GameRC : Record {
  Text name;
  double now = 0;         // quantity now held
  double sub = 0;         // quantity taken
  double add = 0;         // quantity added
  int lv = 0;             // level of added goods
  bool isShowC = false;   // show a toast
  bool isBD = false;      // added goods are bound (name gets "(绑定)")
  bool isBD_Sub = false;  // take bound goods first
  Text baseN;             // base goods name
  Text gid;               // the item instance as JSON text of `GoodsInfoData`
  FIELDS(WS_FreeFlushGoods4GameRC, name, now, sub, add, lv, isShowC, isBD, isBD_Sub, baseN, gid)
};
inline const Push<WS_FreeFlushGoods4GameRC> kFreeFlushGoods4Game{WS_Enum::WS_FreeFlushGoods4Game};

// 560: action points were gained or spent.
struct WS_FreeFlushXDL_RC : WS_NormalRC {
  int add = 0;     // action points gained
  double now = 0;  // action points now
  double sub = 0;  // action points spent
  FIELDS_OF(WS_FreeFlushXDL_RC, WS_NormalRC, add, now, sub)
};
inline const Push<WS_FreeFlushXDL_RC> kFreeFlushXDL{WS_Enum::WS_FreeFlushXDL};

// 561: new values of the crafts.
struct WS_FreeFlushLS_RC : WS_NormalRC {
  int ld_sld = 0;  // pill-making proficiency; 0 in any field: unchanged
  int ld_zz = 0;   // pill-making aptitude
  int lq_sld = 0;  // forging proficiency
  int lq_zz = 0;   // forging aptitude
  FIELDS_OF(WS_FreeFlushLS_RC, WS_NormalRC, ld_sld, ld_zz, lq_sld, lq_zz)
};
inline const Push<WS_FreeFlushLS_RC> kFreeFlushLS{WS_Enum::WS_FreeFlushLS};

// 562: experience was gained.
struct WS_FreeFlushJJ_RC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  double now_b = 0;     // body experience now
  double add_b = 0;     // body experience gained
  double now_x = 0;     // cultivation experience now
  double add_x = 0;     // cultivation experience gained
  bool isFull = false;  // the realm is full
  FIELDS(WS_FreeFlushJJ_RC, s_e, now_b, add_b, now_x, add_x, isFull)
};
inline const Push<WS_FreeFlushJJ_RC> kFreeFlushJJ{WS_Enum::WS_FreeFlushJJ};

// 563: a line for the log.
struct WS_FreeFlushTextChatRC : Record {
  Text text;     // line for the narrative log
  int type = 0;  // 0: a plain line
  FIELDS(WS_FreeFlushTextChatRC, text, type)
};
inline const Push<WS_FreeFlushTextChatRC> kFreeFlushTextChat{WS_Enum::WS_FreeFlushTextChat};

// 564: stance points were gained.
struct WS_FreeFlushLC_RC : Record {
  int add_lc = 0;  // stance points to add
  FIELDS(WS_FreeFlushLC_RC, add_lc)
};
inline const Push<WS_FreeFlushLC_RC> kFreeFlushLC{WS_Enum::WS_FreeFlushLC};

// 565: a slot of the random shop has changed.
struct WS_FreeFlushRandShopRC : Record {
  Text n;                 // random-shop slot
  Ptr<explainsData> e_d;  // the goods now offered
  FIELDS(WS_FreeFlushRandShopRC, n, e_d)
};
inline const Push<WS_FreeFlushRandShopRC> kFreeFlushRandShop{WS_Enum::WS_FreeFlushRandShop};

// 566: the jade balance has changed.
struct WS_FreeFlushXY_RC : Record {
  int xy_num = 0;  // the jade balance now
  FIELDS(WS_FreeFlushXY_RC, xy_num)
};
inline const Push<WS_FreeFlushXY_RC> kFreeFlushXY{WS_Enum::WS_FreeFlushXY};

// 570: one sect skill was learnt or raised.
struct WS_FreeFlushZM_SK_OneRC : WS_NormalRC {
  Ptr<ZM_SkillC> c;  // one sect skill of the player
  FIELDS_OF(WS_FreeFlushZM_SK_OneRC, WS_NormalRC, c)
};
inline const Push<WS_FreeFlushZM_SK_OneRC> kFreeFlushZM_SK_One{WS_Enum::WS_FreeFlushZM_SK_One};

// 572: an aptitude has risen.
struct WS_FreeFlushZZ_RC : Record {
  Text n;       // which aptitude
  int add = 0;  // gain; 0 means none
  int now = 0;  // aptitude now
  FIELDS(WS_FreeFlushZZ_RC, n, add, now)
};
inline const Push<WS_FreeFlushZZ_RC> kFreeFlushZZ{WS_Enum::WS_FreeFlushZZ};

// 574: replaces the talents.
struct WS_FreeFlushTF_RC : Record {
  Ptr<PD_TF_D> tf_d;  // the player's talents
  FIELDS(WS_FreeFlushTF_RC, tf_d)
};
inline const Push<WS_FreeFlushTF_RC> kFreeFlushTF{WS_Enum::WS_FreeFlushTF};

// 576: replaces the titles.
struct WS_FreeFlushCH_RC : Record {
  Ptr<PD_ChengHao_D> ch_d;  // the player's titles
  FIELDS(WS_FreeFlushCH_RC, ch_d)
};
inline const Push<WS_FreeFlushCH_RC> kFreeFlushCH{WS_Enum::WS_FreeFlushCH};

// 578: replaces the spirit pool.
struct WS_FreeFlushLingChiRC : Record {
  Ptr<PD_LingChiD> m_oLC;  // the player's spirit pool
  FIELDS(WS_FreeFlushLingChiRC, m_oLC)
};
inline const Push<WS_FreeFlushLingChiRC> kFreeFlushLingChi{WS_Enum::WS_FreeFlushLingChi};

// 579: a task was counted.
struct WS_FreeFlushTS_ComRC : Record {
  Ptr<DB_TS_Complate> com;  // a completed task
  FIELDS(WS_FreeFlushTS_ComRC, com)
};
inline const Push<WS_FreeFlushTS_ComRC> kFreeFlushTS_Com{WS_Enum::WS_FreeFlushTS_Com};

// 580: replaces the battle settings.
struct WS_FreeFlushB_AI_RC : Record {
  Ptr<Battle_AI> ai;  // battle AI settings
  FIELDS(WS_FreeFlushB_AI_RC, ai)
};
inline const Push<WS_FreeFlushB_AI_RC> kFreeFlushB_AI{WS_Enum::WS_FreeFlushB_AI};

// 581: replaces the account's base record.
struct WS_FreeFlushBaseC_RC : WS_NormalRC {
  Ptr<F_BaseC> baseC;  // the player's base record
  FIELDS_OF(WS_FreeFlushBaseC_RC, WS_NormalRC, baseC)
};
inline const Push<WS_FreeFlushBaseC_RC> kFreeFlushBaseC{WS_Enum::WS_FreeFlushBaseC};

// 582: the standing in a world sect has changed.
struct WS_FreeFlushZM_NPC_D_RC : Record {
  int add_gx = 0;  // sect contribution gained
  int now_gx = 0;  // sect contribution now
  int now_sw = 0;  // reputation now
  int add_F = 0, now_f = 0;
  FIELDS(WS_FreeFlushZM_NPC_D_RC, add_gx, now_gx, now_sw, add_F, now_f)
};
inline const Push<WS_FreeFlushZM_NPC_D_RC> kFreeFlushZM_NPC_D{WS_Enum::WS_FreeFlushZM_NPC_D};

// 583: a month or year card has changed.
struct WS_FreeFlushKaRC : Record {
  Ptr<F_BaseC> baseC;  // the player's base record
  FIELDS(WS_FreeFlushKaRC, baseC)
};
inline const Push<WS_FreeFlushKaRC> kFreeFlushKa{WS_Enum::WS_FreeFlushKa};

// 584: replaces the task counters.
struct WS_FreeFlushTS_DicRC : Record {
  Ptr<DB_TS_Dic> ts_dic;  // task-system counters of the world
  FIELDS(WS_FreeFlushTS_DicRC, ts_dic)
};
inline const Push<WS_FreeFlushTS_DicRC> kFreeFlushTS_Dic{WS_Enum::WS_FreeFlushTS_Dic};

// 585: one art was learnt or raised.
struct WS_FreeFlushPlayerOneWG_RC : Record {
  Ptr<PDWuGongData> wg_d;  // one martial art of the player
  FIELDS(WS_FreeFlushPlayerOneWG_RC, wg_d)
};
inline const Push<WS_FreeFlushPlayerOneWG_RC> kFreeFlushPlayerOneWG{
    WS_Enum::WS_FreeFlushPlayerOneWG};

// 586: replaces the adventure state.
struct WS_FreeFlushPlayerInfoRC : Record {
  Ptr<PD_QY_D> qy_d;  // the player's adventure state; absent means unchanged
  FIELDS(WS_FreeFlushPlayerInfoRC, qy_d)
};
inline const Push<WS_FreeFlushPlayerInfoRC> kFreeFlushPlayerInfo{WS_Enum::WS_FreeFlushPlayerInfo};

// The durability of one piece.
struct WS_FreeLS_FlushNJ_One : Record {
  Text n;         // item name in the bag
  double nj = 0;  // new durability
  FIELDS(WS_FreeLS_FlushNJ_One, n, nj)
};

// 1502: the durability of equipment has changed.
struct WS_FreeLS_FlushNJ_RC : WS_NormalRC {
  List<Ptr<WS_FreeLS_FlushNJ_One>> list = New;  // items whose durability changed
  FIELDS_OF(WS_FreeLS_FlushNJ_RC, WS_NormalRC, list)
};
inline const Push<WS_FreeLS_FlushNJ_RC> kFreeLS_FlushNJ{WS_Enum::WS_FreeLS_FlushNJ};

// 2803: replaces the five elements.
struct WS_WH_FlushRC : Record {
  Ptr<PD_WH_D> m_oWH;  // the player's five elements
  FIELDS(WS_WH_FlushRC, m_oWH)
};
inline const Push<WS_WH_FlushRC> kWH_Flush{WS_Enum::WS_WH_Flush};
