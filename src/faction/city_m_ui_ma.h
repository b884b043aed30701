#pragma once
#include "engine/controls.h"
#include "progression/hour_clock.h"

// The faction's income, in the place of the persons' row: a clock of the game's day, and copper
// that grows with each of its hours. That growth is only shown; the server pays with request 600.
class CityM_UIMa : public Component {
 public:
  // The open panel, or none.
  NEWEST(CityM_UIMa, m_sCityM_UIMa)

  void init();
  // Sets the clock from the server's times, in seconds.
  void SetTime(int start, int now);
  void Remove();

  Ref<ProgressBar> m_oProSP;
  Ref<Label> m_oCityNumL, m_oAddL, m_oMoneyL, m_oTimeL;

  void onStart() override;
  void onUpdate() override;
  COMPONENT(CityM_UIMa, m_oProSP, m_oCityNumL, m_oAddL, m_oMoneyL, m_oTimeL)

 private:
  void AddOne();
  void FlushUI();

  HourClock clock_;
  double earned_ = 0;  // since the clock was set
  int part_ = 0;       // the map on which it was opened
};

class CityM_Close : public Component {
 public:
  void onClick() override;
  COMPONENT(CityM_Close)
};

// Null without a map.
CityM_UIMa* ShowJinQianWin();
