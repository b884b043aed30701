#pragma once
#include "battle/dormant/manager_battle_external.h"
#include "engine/object.h"
#include "story/rules/dormant/plot_data.h"

class PlotAddItems;
class PlotBtnClick;

// Plays the event lines of a plot. Each holds the plot until it sends it on by itself.
class PlotAddItems_Event {
 public:
  explicit PlotAddItems_Event(PlotAddItems& player) : m_oPlotAdd(player) {}

  void GoEvent(const Ptr<PlotOneData>& line);
  // Handles the buttons of the roll; false for any other.
  bool onPlotBtnClick4RoleRandom(PlotBtnClick& button);
  // Tells the outcome of the plot's battle, and ignores all others. Callable on any thread.
  void onBattleEnd(const Ptr<MB_RecData>& rec);
  // Stops the roll and forgets a battle under way.
  void stop();

 private:
  void AddRandomRole();
  void setRolling(bool on);
  // One roll.
  void startRandomRole();
  void PlotBattle4One(const Ptr<PlotOneData>& line);
  void GetReward(const Ptr<PlotOneData>& line);
  void goRewardEventV(const PlotOneData& line);
  void RandNumEvent(const PlotOneData& line);
  // Goes on with the line that belongs to a result.
  void EventEnd(const PlotOneData& line, PlotEventResultEnum result);

  PlotAddItems& m_oPlotAdd;
  Ptr<ManagerBattle_External> m_oExt = New;
  Ref<Object> rollBlock_;
  Ptr<PlotOneData> battleLine_;  // while its battle is fought
};
