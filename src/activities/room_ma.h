#pragma once
#include "data/save_data.h"
#include "ui/top_win_base.h"

struct WS_FreeFS_GetPD_RC;
struct WS_SaveFB_C;

// The panel of the ancestor. It shows him and starts his game in the upper world.
class Room_XianZuMa : public Component {
 public:
  void SetD(const Ptr<SaveData>& _sd, const Ptr<WS_SaveFB_C>& _fb_c);
  // The same for a player who has no ancestor yet.
  void SetPlayerD(const Ptr<M_PData>& _data);
  void flush(const Ptr<M_PData>& p);
  // Enters the upper world. A save without a faction is first made anew by the server.
  void StartGame();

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
// ancestor's save and starts it.
class RoomMa : public WinGeneral {
 public:
  static constexpr int kOtherWorld = 0, kUpperWorld = 1;
  static Ref<RoomMa> GI() { return m_oRoomMa; }

  void OnStart(int mode);
  void SelMode(int m);
  bool IsYueKa() const { return isYueKa; }
  // Brings the start screen back, if there still is one.
  void onDestroy() override;
  // Deletes the chat kept for the descendant's world.
  static void RemoveSave();

  Ref<Room_XianZuMa> xianZuUI;
  bool isYueKa = true;  // the month-card worlds, not those of the contests
  int r_type = 0;       // kind of the worlds
  int m_uCurMode = kOtherWorld;
  COMPONENT_OF(RoomMa, WinGeneral, xianZuUI, r_type)

 private:
  void showAncestor(const WS_FreeFS_GetPD_RC& reply);
  static inline Ref<RoomMa> m_oRoomMa;
};

RoomMa* ShowCreateRoomWin(int mode);
