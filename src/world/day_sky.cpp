#include "world/day_sky.h"

#include <algorithm>

#include "engine/tween.h"
#include "persons/rules/manage_person.h"

void DaySky::setChapter(int chapter) { now->chapter = next->chapter = chapter; }

void DaySky::onUpdate() {
  const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
  const int points = player ? std::clamp(player->getXingDongLi(), 0, 3) : 3;
  if (points == points_) return;
  const bool first = points_ < 0;
  points_ = points;
  next->dayPart = points == 0 ? 0 : 1 - 0.25f * float(points);
  Object* over = next->object();
  over->alpha = 0;
  Tween::alpha(over, 1, first ? 0 : 1.5f, [this, over] {
    now->dayPart = next->dayPart;
    over->alpha = 0;
  });
}
