#pragma once
#include "core/lifetimes.h"
#include "engine/controls.h"
#include "progression/hour_clock.h"
#include "ui/btn_c.h"

// The small screen of idle cultivation in the online world; it lies over the persons of the place.
// A game hour passes every five seconds and books its gain on this device. The server counts by the
// same rule, whether the screen is open or not, and its figures replace these.
class XiuLianUI_Ma : public Component {
 public:
  // The open screen, or none.
  static Ref<XiuLianUI_Ma> GI() { return m_sXiuLianUI_Ma; }
  // Removes the screen if it is open.
  static void Close();

  void init();
  // Sets bar and clock by the server's seconds: when its world began, and now.
  void SetTime(int start, int now);
  void Remove();
  // Leaves the screen as the player does, with a look at his equipment.
  void BackMap();

  // Books the hour that has just ended.
  void AddXiuLian();
  void FlushUI();
  // Shows where the speed comes from.
  void QuickSpeed();
  // Asks what an action point brings (`isPre`), or spends so many on a kind of art.
  static void WS_FreeXL4XDL(bool isPre, const Text& type, int num);

  void onUpdate() override;

  // Factors on the gain, from the server: of the other world, and of privileges.
  static inline double yj_rate = 1, vip_rate = 1;
  ENDS_WITH(Game, yj_rate, vip_rate);

  Ref<ProgressBar> m_oProSP;
  Ref<Label> m_oWG_L, m_oYaoL, m_oTimeL, m_oXL_ValueL, m_oYaoNumL, m_oYaoLV_L;
  Ref<BtnC> m_oQuickSpeed, m_oSpeedUp;
  HourClock clock;
  float m_fInitSum = 0;  // the part of the hour that the server had counted already
  COMPONENT(XiuLianUI_Ma, m_oProSP, m_oWG_L, m_oYaoL, m_oTimeL, m_oXL_ValueL, m_oYaoNumL,
            m_oYaoLV_L, m_oQuickSpeed, m_oSpeedUp)

 private:
  static inline Ref<XiuLianUI_Ma> m_sXiuLianUI_Ma;

  void FlushXiuLianValue();
  void FlushYao();
  void FlushWG();
  void FlushTimeL();

  // Where the player sat down.
  int part_ = 0;
  Text cell_;
};

// The button that leaves the screen.
class XiuLianBackMap : public Component {
 public:
  void onClick() override;
  COMPONENT(XiuLianBackMap)
};

XiuLianUI_Ma* ShowXiuLianWin();
