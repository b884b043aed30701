#pragma once
#include "base/fields.h"

struct RumorsData : Record {
  float date = 0;  // the day number on which it goes round
  Text id, name, content;
  FIELDS(RumorsData, date, id, name, content)
};

struct RumorsList : Record {
  Dic<Text, Ptr<RumorsData>> data = New;
  Dic<float, Ptr<RumorsData>> date_data = New;
  FIELDS(RumorsList, data, date_data)
};

// The table of rumours. Nothing loads it by itself, so it is empty at first.
class ManageRumors : public Counted {
 public:
  static Ptr<ManageRumors> GI();
  void onStart();
  Ptr<RumorsData> getGoodsByID(const Text& id) const { return oRumorsList->data.get(id); }
  const Dic<float, Ptr<RumorsData>>& getLifeSkill() const { return oRumorsList->date_data; }
  // The rumour of a day, or none.
  Ptr<RumorsData> getRumorsByTime(float day) const { return oRumorsList->date_data.get(day); }

  Ptr<RumorsList> oRumorsList = New;
};
