#pragma once
#include "data/save_data.h"
#include "net/protocol/room_messages.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct explainsData;

// The panel of the ancestor. It shows him and starts his game in the upper world.
class Room_XianZuMa : public Component {
 public:
  void SetD(const Ptr<SaveData>& _sd, const Ptr<WS_SaveFB_C>& _fb_c);
  // The same for a player who has no ancestor yet.
  void SetPlayerD(const Ptr<M_PData>& _data);
  void flush(const Ptr<M_PData>& p);
  // Enters the upper world. A save without a faction is first made anew by the server.
  void StartGame();
  void AutoEnterXianZu() { StartGame(); }

  // Each caption has its value in the child "V".
  Ref<Label> m_oNameL, m_oHP_L, m_oMP_L, m_oBodyL, m_oXiuZhenL, m_oBodyZZ_L, m_oXiuZhenZZ_L,
      m_oMeiLiL, m_oLingShiL, m_oLianDanL, m_oLianQiL;
  COMPONENT(Room_XianZuMa, m_oNameL, m_oHP_L, m_oMP_L, m_oBodyL, m_oXiuZhenL, m_oBodyZZ_L,
            m_oXiuZhenZZ_L, m_oMeiLiL, m_oLingShiL, m_oLianDanL, m_oLianQiL)

 private:
  void ok();
  Ptr<SaveData> sd;
  Ptr<WS_SaveFB_C> fb_c;  // the trial to be resumed, if any
};

// The gate between login and play. In the mode `kUpperWorld` it stays hidden, fetches the
// ancestor's save and starts it. In the mode `kOtherWorld` it lists the descendants' worlds, and
// exchanges the score that they pay.
class RoomMa : public WinGeneral {
 public:
  static constexpr int kOtherWorld = 0, kUpperWorld = 1;
  NEWEST(RoomMa, m_oRoomMa)

  void OnStart(int mode);
  void SelMode(int m);
  void ChangeMode();
  // Chooses the month-card worlds or those of the contests.
  void ClickType(bool _isYueKa);
  bool IsYueKa() const { return isYueKa; }
  // Brings the start screen back, if there still is one.
  void onDestroy() override;
  // Deletes the chat kept for the descendant's world.
  static void RemoveSave();

  // Enters the world of a row, or prepares a descendant for it.
  void ClickIdx(int idx);
  // Asks whether the player wants to leave the world of a row for good.
  void ClickExitIdx(int idx);
  // Shows the cards' time, jade and score anew.
  void flushT();
  // Adds score that has been collected.
  void AddScore(int add);

  Ref<Room_XianZuMa> xianZuUI;
  Ref<Label> m_oTitle, m_oModeL, m_oYK_TimeL, m_oXianYuL;
  Ref<Object> m_oRoom, m_oXianZu;  // the panels of the two modes
  Ref<Object> m_oSV;
  Ptr<Template> m_oOne;
  Ref<BtnC> m_oCreatePD, m_oExchange;
  bool isYueKa = true;  // the month-card worlds, not those of the contests
  int r_type = 0;       // kind of the worlds
  int m_uCurMode = kOtherWorld;
  COMPONENT_OF(RoomMa, WinGeneral, xianZuUI, m_oTitle, m_oModeL, m_oYK_TimeL, m_oXianYuL, m_oRoom,
               m_oXianZu, m_oSV, m_oOne, m_oCreatePD, m_oExchange, r_type)

 private:
  void showAncestor(const WS_FreeFS_GetPD_RC& reply);
  void showPanel(int mode);
  void FlushUI();
  void fetchList(int loginId = 0);
  void Init(const Ptr<WS_GetRoomListRC>& rc);
  void OK();

  // The exchange: the categories, the goods of one, and how many of these.
  void Exchange();
  void CB4Type(const Text& s);
  void CB4One(const Text& s);
  void WS_YJ_ScoreExchange(const Text& n, int num);
  void FlushExchangeScore(int score);
  // What score buys, by category.
  static Dic<Text, List<Ptr<explainsData>>> getDicED();

  Ptr<WS_GetRoomListRC> m_oRC;  // none before the first list
  int m_uLastExitIdx = -1;
};

RoomMa* ShowCreateRoomWin(int mode);
