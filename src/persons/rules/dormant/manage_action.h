#pragma once
#include <set>

#include "core/time_data.h"
#include "data/player_action.h"

// Root of config_player_action.json.
struct PlayerActionList : Record {
  Dic<Text, Ptr<PlayerAction>> data = New;  // by id
  List<Ptr<PlayerAction>> list_data = New;
  Dic<Text, Ptr<PlayerAction>> name_data = New;
  FIELDS(PlayerActionList, data, list_data, name_data)
};

// One time at which an action of the catalogue is offered. A weekly row stands in many days.
struct MA_TimePAData : Counted {
  Text name;
  float fPartTime = 0;
  float fTag = 0;  // the key under which it was first filed
  float fDay = 0;  // weekday, from 1
  float fWeekInterval = 0;
  MATimePADataType sType = MATimePADataType::Week;
  int uPriority = 0;
  bool isAuto = false, isEvent = false, isGenEvent = false;
};

// The catalogue of the day plan's actions, with their time tables for about two months. It says
// what a person can do at a time, and puts copies of its entries into his plan.
class ManageAction : public Counted {
 public:
  using Rows = List<Ptr<MA_TimePAData>>;
  static constexpr const char* kEventTemplate = "事件模板";

  // The catalogue on which `init` was called; none in the game.
  static Ptr<ManageAction> GI() { return m_sMA.lock(); }

  // Start-up, in this order.
  void init();
  // Reads the catalogue from a text; from its table when that is empty.
  void startByData(const Text& text);
  void initOver();
  // Fills the days from this month's first on; each day is filled once.
  void initTimeData();
  // Adds an action for each row of the events table.
  void initEnd();

  // The entry of a name, or none.
  Ptr<PlayerAction> getLoadPAByName(const Text& name) const;
  Ptr<PlayerAction> getPAByName(const Text& name, bool isClone) const;
  Ptr<PlayerAction> getEventTemplatePA() const { return getLoadPAByName(kEventTemplate); }
  Dic<Text, Ptr<PlayerAction>> getDicAction() const;
  const Dic<float, Rows>& getDicTimePA() const { return m_dicTimePA; }

  // The rows of a day and part, highest priority first.
  Rows getPAListByTB(const TimeBase& time, bool isOnlyAuto) const;
  // The entries that a person can plan for a time. One that is due then ends the list.
  List<Ptr<PlayerAction>> getPAList(const Ptr<TimeBase>& time, M_PData& person) const;
  // The row with the highest priority of a day, or none.
  Ptr<MA_TimePAData> getTopTimePA(float day) const { return m_dicTimePA.get(day).get(0); }
  bool isEventDay(const TimeBase& time) const;

  // Each plans an action for a person, in the place of the one before, and returns his copy with
  // its amounts rolled: a drawn one, or none when he can do nothing; one by name; an entry.
  Ptr<PlayerAction> getRandPA(M_PData& person, const Ptr<TimeBase>& time) const;
  Ptr<PlayerAction> getPA(M_PData& person, const TimeBase& time, const Text& name) const;
  static Ptr<PlayerAction> genPlayerAction(const Ptr<PlayerAction>& entry, M_PData& person,
                                           const TimeBase& time);

  // Works out the outcome of a person's action and its gains, into `m_oAD`.
  void genPA4Complete(PlayerAction& action, M_PData& person) const;
  // Offers an event from now on, at the parts of the day that the template names.
  void addEventPA(float time, const Text& eventName);
  // Drops the month that was the `months`th, and fills the one after the next.
  void onMonthEnd(int months);

 private:
  void initBaseTimeData();
  void addRow(const PlayerAction& entry, float value);
  void setTimeData(int from, int to);
  void genPlayerAction4Auto(PlayerAction& action, const TimeBase& time, M_PData& person) const;

  static inline Ref<ManageAction> m_sMA;
  Ptr<PlayerActionList> m_oLoadPA_List;
  Dic<float, Rows> m_dicWeekPA = New;  // by weekday
  // By day number; the every-day rows of part p stand under −p.
  Dic<float, Rows> m_dicTimePA = New, m_dicEventPA = New;
  Dic<float, Text> m_dicEventData = New;  // the events that are offered, by the time they came
  std::set<int> filledDays_;
};

struct ManageCalculate {
  // Scales one gain of an action by the person's energy and aptitude.
  static void addRoleValue(goodsEnum key, int& value, const M_PData& person, ADFromType from);
};
