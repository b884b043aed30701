#pragma once
#include "base/fields.h"

namespace server {

// assets/server/gifts.json
struct GiftNumbers : Record {
  int cardStonesPerRealm = 0, cardPills = 0;
  List<Text> bodyPills, mindPills;  // the card's pill for each realm
  int videoJade = 0, videoCopper = 0;
  int groupStones = 0, recommendStones = 0;
  int ownCodeStones = 0, inviteStones = 0, inviteTriesPerDay = 0;
  FIELDS(GiftNumbers, cardStonesPerRealm, cardPills, bodyPills, mindPills, videoJade, videoCopper,
         groupStones, recommendStones, ownCodeStones, inviteStones, inviteTriesPerDay)
};

}  // namespace server
