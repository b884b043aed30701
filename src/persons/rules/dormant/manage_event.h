#pragma once
#include <set>

#include "data/player_action.h"

// One row of config_events.json: a plot that the player can plan like an action.
struct eventsData : Record {
  Text id, name;
  int event_weight = 0;
  Text file_name;  // its plot
  Text introduce;
  Text target_reward;  // the goods that the list of actions promises
  goodsEnum m_uRewardEnum = goodsEnum::NullEnum;
  FIELDS(eventsData, id, name, event_weight, file_name, introduce, target_reward, m_uRewardEnum)
};

struct eventsDataList : Record {
  Dic<Text, Ptr<eventsData>> data = New, name_data = New;
  List<Ptr<eventsData>> list_data = New;
  FIELDS(eventsDataList, data, name_data, list_data)
};

// The table of events, and those that the player has planned for today. The clock stops at the
// quarter of the day in which one waits, until its plot has ended.
class ManageEvent : public Counted {
 public:
  static Ptr<ManageEvent> GI();
  // Reads the table; `init` resolves its rewards.
  void onStart();
  void init();
  const Dic<Text, Ptr<eventsData>>& getEventDic4Name() const { return oEventDataList->name_data; }
  Ptr<eventsData> getEventDByName(const Text& name) const { return getEventDic4Name().get(name); }

  // Lets an event wait for its quarter. Refused, with a log line, when the quarter has one or has
  // had one.
  void runEventPA(const Ptr<PlayerAction>& action);
  // `t` is the time of day, 0 to 1.
  bool isWaiting4Time(float t) const { return m_dicEventPA.has(quarterOf(t)); }
  // Pauses the game and asks for the plot, once.
  void startEvent(float t);

 private:
  static int quarterOf(float t) { return int(t * 4); }
  static int quarterOf(const PlayerAction& action) { return quarterOf(action.m_fPADay) % 4; }
  void onPlotShowEnd(const Ptr<PlayerAction>& action);
  void onDayEnd();

  Ptr<eventsDataList> oEventDataList = New;
  Dic<int, Ptr<PlayerAction>> m_dicEventPA = New;  // by quarter, from 0
  std::set<int> m_dicEventStarted;
};
