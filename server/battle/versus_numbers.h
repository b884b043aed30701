#pragma once
// The numbers of assets/server/versus.json.
#include "base/fields.h"
#include "server/frame/world.h"

namespace server::versus {

struct SparringNumbers : Record {
  double actionPoints = 0;
  int perDay = 0, points = 0;
  int nearest = 0;  // the partner is one of so many whose power is nearest
  FIELDS(SparringNumbers, actionPoints, perDay, points, nearest)
};

struct ChallengeNumbers : Record {
  int opponents = 0;
  int amongPlaces = 0;                    // they are drawn from so many adjoining places
  int placesPerWeek = 0, mostPlaces = 0;  // how far those move up as he plays on
  int points = 0;
  FIELDS(ChallengeNumbers, opponents, amongPlaces, placesPerWeek, mostPlaces, points)
};

struct DuelNumbers : Record {
  int fee = 0;  // stones, from each side
  int openSeconds = 0, residentAcceptsAfter = 0;
  int retrySeconds = 0;  // for the resident, while the host is busy
  FIELDS(DuelNumbers, fee, openSeconds, residentAcceptsAfter, retrySeconds)
};

struct DailyRankNumbers : Record {
  int tries = 0;
  List<int> realmOfPlace;  // of the residents who start the day, from the first place on
  FIELDS(DailyRankNumbers, tries, realmOfPlace)
};

struct VersusNumbers : Record {
  Ptr<SparringNumbers> sparring;
  Ptr<ChallengeNumbers> challenge;
  Ptr<DuelNumbers> duel;
  Ptr<DailyRankNumbers> dailyRank;
  FIELDS(VersusNumbers, sparring, challenge, duel, dailyRank)
};

inline const VersusNumbers& versusNumbers() { return numbers<VersusNumbers>("versus"); }

}  // namespace server::versus
