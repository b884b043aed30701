#pragma once
// Fights that the server runs.

#include "battle/rules/mb_rec_data.h"
#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/instance_records.h"
#include "net/protocol/message.h"

// 650: starts the fight of a node.
struct WS_FreeFB_StartBattleC : WS_FB_BaseInfo {
  bool isUseDJD = false;      // use the tribulation pill
  bool isFastBattle = false;  // skip the battle view
  FIELDS_OF(WS_FreeFB_StartBattleC, WS_FB_BaseInfo, isUseDJD, isFastBattle)
};
struct WS_FreeFB_StartBattleRC : WS_NormalRC {
  Text recData;  // the battle record as JSON text
  Text to_id;    // the node that leads on
  FIELDS_OF(WS_FreeFB_StartBattleRC, WS_NormalRC, recData, to_id)
};
inline const Message<WS_FreeFB_StartBattleC, WS_FreeFB_StartBattleRC> kFreeFB_StartBattle{
    WS_Enum::WS_FreeFB_StartBattle};

// 2: asks whose turn it is. The answer comes as kBattleStateAnswer.
struct WS_GetBattleStateC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text m_sRecName;  // name of the running battle record
  FIELDS(WS_GetBattleStateC, s_e, m_sRecName)
};
struct WS_GetBattleStateRC : Record {
  bool isError = false;  // error flag
  Text roleName;         // name of the fighter to show
  Text recName;          // battle record name
  int time = 0;          // passed to the fighter's view
  int nowStep = 0;       // current round
  int maxStep = 0;       // last round
  Ptr<MB_RecData> m_oDebugRec;
  FIELDS(WS_GetBattleStateRC, isError, roleName, recName, time, nowStep, maxStep, m_oDebugRec)
};
inline const Message<WS_GetBattleStateC, WS_GetBattleStateRC> kGetBattleState{
    WS_Enum::WS_GetBattleState};
constexpr Push<WS_GetBattleStateRC> kBattleStateAnswer{.id = WS_Enum::WS_GetBattleState,
                                                       .isListed = false};

// 3: the action that the player chose for his fighter.
struct WS_BattleRoleChooseC : Record {
  Text roleName;            // name of the acting fighter
  Text targetName;          // name of the chosen target
  Text ActionName;          // name of the chosen action
  Text m_sRecName;          // battle record name
  bool isLeft = false;      // the target stands on the left side
  bool isBR_BaoJi = false;  // the action is a critical one
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_BattleRoleChooseC, roleName, targetName, ActionName, m_sRecName, isLeft, isBR_BaoJi,
         s_e)
};
struct WS_BattleRoleChooseRC : WS_NormalRC {
  FIELDS_OF(WS_BattleRoleChooseRC, WS_NormalRC)
};
inline const Message<WS_BattleRoleChooseC, WS_BattleRoleChooseRC> kBattleRoleChoose{
    WS_Enum::WS_BattleRoleChoose};

// 402: one step of the running fight.
struct WS_BattleActionC : Record {
  Text SeqA;                    // the action as JSON text of `BR_BaseAction`
  Text BR;                      // the result as JSON text of `BattleResult`
  Text roleN;                   // name of the acting fighter
  Text recName;                 // battle record name
  int uStep = 0;                // step number of the action
  int maxStep = 0;              // last step
  bool isLeftWin = false;       // the left side won (ends the battle)
  Ptr<MB_RecData> m_oDebugRec;  // the whole record, for checking
  FIELDS(WS_BattleActionC, SeqA, BR, roleN, recName, uStep, maxStep, isLeftWin, m_oDebugRec)
};
inline const Push<WS_BattleActionC> kBattleAction{WS_Enum::WS_BattleAction};

// A fighter who shields the defender.
struct WS_BRC_ProtectC : Record {
  Text m_oDef;      // name of the protecting fighter
  int m_uBody = 0;  // subtracted from its HP
  int m_uMofa = 0;  // added to its HP
  FIELDS(WS_BRC_ProtectC, m_oDef, m_uBody, m_uMofa)
};

// 4: one blow of the running fight.
struct WS_BattleAtkC : Record {
  int _body_v = 0;  // added to the defender's HP
  int _mofa_v = 0;  // added to the defender's HP
  int _addMP = 0;
  bool isBaoJi = false;  // critical flag given to the attacker's action
  float _rate = 0;
  int _absorb_BodyAtk = 0, _absorb_MofaAtk = 0, _b_t_absorb_body = 0, _b_t_absorb_mofa = 0;
  int absorb_hp_add = 0;  // added to the attacker's HP
  int absorb_mp_add = 0;
  Text roleName;                            // name of the attacker
  Text defRoleName;                         // name of the defender
  Text aN;                                  // name of the action the attacker performs
  List<Ptr<WS_BRC_ProtectC>> protectRoles;  // fighters that shielded the defender
  Dic<Text, int> dicMP;                     // fighter name → new MP value
  Text tmpS;
  int idx = 0;  // sequence number of the blow
  FIELDS(WS_BattleAtkC, _body_v, _mofa_v, _addMP, isBaoJi, _rate, _absorb_BodyAtk, _absorb_MofaAtk,
         _b_t_absorb_body, _b_t_absorb_mofa, absorb_hp_add, absorb_mp_add, roleName, defRoleName,
         aN, protectRoles, dicMP, tmpS, idx)
};
inline const Push<WS_BattleAtkC> kBattleAtk{WS_Enum::WS_BattleAtk};

// 500: fetches a stored fight.
struct WS_FreeGetBattleRecC : Record {
  Text id;  // id of the stored battle
  FIELDS(WS_FreeGetBattleRecC, id)
};
struct WS_FreeGetBattleRecRC : Record {
  Text d;  // the battle record, LZMA-compressed as text
  FIELDS(WS_FreeGetBattleRecRC, d)
};
inline const Message<WS_FreeGetBattleRecC, WS_FreeGetBattleRecRC> kFreeGetBattleRec{
    WS_Enum::WS_FreeGetBattleRec};
