#include "world/day_sky.h"

#include <algorithm>
#include <cmath>

#include "engine/clock.h"
#include "persons/rules/manage_person.h"

void DaySky::setChapter(int chapter) { sky->chapter = chapter; }

void DaySky::onUpdate() {
  constexpr float kDayPartPerSecond = 0.25f / 1.5f;
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  const int points = player ? std::clamp(player->getXingDongLi(), 0, 3) : 3;
  const float wanted = 1 - 0.25f * float(points);
  // The shorter way round the clock.
  const float way = std::remainder(wanted - sky->dayPart, 1.f);
  const float most = kDayPartPerSecond * gameClock::delta();
  if (!hasBegun_ || std::fabs(way) <= most) sky->dayPart = wanted;
  else sky->dayPart += std::copysign(most, way);
  hasBegun_ = true;
}
