#pragma once
#include "base/fields.h"

// What the cities of the present map pay to those who own them.
class CityMa {
 public:
  static CityMa& GI();

  // Pays every owner, person by person, and lets the steward report to the player.
  void DayEnd();
  // The income of the player's cities by cell.
  Dic<Text, int> GetPlayerCityAdd() const;
  // Their sum, times `rate`.
  int GetPlayerCityAddSum(float rate) const;
};
