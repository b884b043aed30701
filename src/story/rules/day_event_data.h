#pragma once
#include "base/fields.h"

// Something that the story has planned for a day.
struct DayEventOneData : Record {
  Text id;
  int Day = 0;              // number of the day
  Text from, text;          // a rumour at its start; nobody spreads one without `from`
  Text eventKey, eventV;    // what happens at its start
  Text dayEndKey, dayEndV;  // what is seen in the night before it
  FIELDS(DayEventOneData, id, Day, from, text, eventKey, eventV, dayEndKey, dayEndV)
};

struct DayEventList : Record {
  Dic<Text, Ptr<DayEventOneData>> data = New;
  FIELDS(DayEventList, data)
};

// The script of the story's days: rumours, persons who come and go, scenes in the night.
class DayEventData : public Counted {
 public:
  static const Ptr<DayEventData>& GI();
  void Start();

  // What a day brings. All of it comes again when a game of that day is loaded.
  void DayStart();
  // What is seen in the night that leads into today.
  void DayEnd();
  // The last event of that day; none when nothing is planned.
  Ptr<DayEventOneData> getDByDay(int day) const;

  Ptr<DayEventList> m_oData = New;
};
