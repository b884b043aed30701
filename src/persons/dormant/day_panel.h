#pragma once
#include "core/root/dormant/manage_time.h"
#include "data/m_pdata.h"
#include "persons/rules/dormant/day_log.h"
#include "ui/dormant/slider_label.h"

class Hero;

// Ties the player's record to his day panel: passes changed values on to the person panel, and
// keeps and shows the day's log. Workers log under the game's lock; only the main thread shows.
class C_PData : public NC_Parent, public PersonView {
 public:
  void startMPD(const Ptr<M_PData>& person);
  M_PData* getMPD() const { return m_oMPD.get(); }
  // Shows the whole day with its sums, and begins a new log.
  void dayEnd();

  void updateLabel(const Text& key, const Text& value) override;
  void flushPlayerInfoUI() override {}
  void dayFlushUI(const Text& title) override;
  void addProcess(goodsEnum k, int v, const Text& title) override;
  void addToDayActionData(const Text& title, goodsEnum key, int v, const Text& actionName,
                          PASuccessType isSuccess, ADFromType fromType, const Text& goods_id,
                          GoodsAddValueType addValueType) override;
  void battleResult(const Text& place, bool isWin, const Text& title, const Text& actionName,
                    const Text& otherLeader) override;

  Ref<Label> m_pDayEndA_Data;  // the log
  Ref<Label> m_pRank;
  Ref<Object> oPlayerInfoBottom;  // moves down as the log grows

  void onStart() override;
  COMPONENT(C_PData, m_pDayEndA_Data, m_pRank, oPlayerInfoBottom)

 private:
  void showLog(const Text& text);

  Ref<M_PData> m_oMPD;
  Ref<Hero> m_oHero;
  DayLog log_;
  Text m_sDayEndA_Init;  // stands in the place of an empty log
  Colour m_colDayEndA_Init;
  float fInitDayTextHeight = 0;
};

// One part of the day on the panel: its action, and how far it has run.
class RoleAction : public Component {
 public:
  void startAction();
  // What a stage task will have gained at the end of its part.
  void addProcess(int value);
  // `t` is the time of day, 0 to 1.
  void updataAction(float t);

  void onStart() override;
  COMPONENT(RoleAction)

 private:
  void updataStageAction(const M_PData& person, const PlayerAction& action);

  Ref<SliderLabel> m_SL;
  float fPartTime = 0;  // when its part begins
  bool isPaStageTask = false;
  int startV = 0, endV = 0;  // of a stage task; −1 at the top level
  int addPaStageV = -1;      // −1 until the gain is known
};

// The player's day panel, with a slot for each part of the day.
class Hero : public DayPanel {
 public:
  void UpdateTime(float t) override;
  void dayEnd() override { m_oData->dayEnd(); }
  void dayFlushUI(const Text& title) { dic_Day[title]->startAction(); }
  const Dic<Text, Ref<RoleAction>>& getDicDay() const { return dic_Day; }
  C_PData& getData() const { return *m_oData; }

  List<Ref<RoleAction>> arr_day = New;  // each is named by the title of its part

  // Binds the player's record.
  void onStart() override;
  COMPONENT(Hero, arr_day)

 private:
  void onMainMenu_Event(const Text& event);

  Dic<Text, Ref<RoleAction>> dic_Day = New;
  Ref<C_PData> m_oData;
};

// Sits on the day's log: a tap on a battle's link replays the battle, while its record is kept.
class BtnDayTxtClick : public Component {
 public:
  void onClick() override;
  COMPONENT(BtnDayTxtClick)
};

// The same on a line of a plot.
class BtnPlotTxtClick : public BtnDayTxtClick {
 public:
  COMPONENT(BtnPlotTxtClick)
};
