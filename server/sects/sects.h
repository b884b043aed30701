#pragma once
// The sects of players. Membership belongs to the account, and only the ancestor acts in a sect.
// Residents lead three from the first start on, with the ids 1 to 3. Midnight advances the studies
// and lets the residents work, lead and join (sect_days.cpp). The ground is a kind of trial run.
#include <optional>
#include <vector>

#include "community/rules/sect_records.h"
#include "server/call.h"

namespace server::sects {

struct Sect {
  int id = 0;
  Text name;
  int level = 1;
  int stones = 0;
  int energy = 0;  // 灵气
  int development = 0;
  Text study;  // the skill that it studies; may be none
  int leastPower = 0;
  int errandsToday = 0;
};

struct Member {
  // Whether he is the leader or the vice leader.
  bool isInCharge() const { return post == sectPosts::kLeader || post == sectPosts::kViceLeader; }

  int account = 0;
  int sect = 0;
  Text post;  // one of `sectPosts::kSlots`; none for a plain member
  int contribution = 0, contributionEver = 0;
  int lastSeen = 0;  // when a session of his last began or ended; 0 for a resident
};

// A row of the sects' ranking.
struct Ranked {
  int id = 0;
  Text name;
  int power = 0;   // the sum of its members'
  int skills = 0;  // how many it knows
};

// None when there is no such sect, or no longer. Ids are never used twice.
std::optional<Sect> find(int id);
// None for somebody in no sect.
std::optional<Member> membership(const Account& account);
// The id of his sect; 0 for none.
int sectOf(const Account& account);
// In the order in which they joined.
std::vector<Member> members(int sect);
// The combat power of a member's team, and that of a whole sect.
int powerOf(const Member& member);
int powerOf(int sect);
// Every sect, the strongest first.
std::vector<Ranked> ranking();

// Whether the seat is the ancestor of a sect's member.
bool actsInSect(Seat& seat);
// His membership; refuses unless `actsInSect`.
Member needMember(Seat& seat);
// Refuses unless he plays his ancestor.
void needAncestorForSect(Seat& seat);

// Does up to `count` common errands that ask for no goods, as many as the day of `time` has left,
// and returns how many those were: 0 unless `actsInSect`. It never refuses, and pushes the rewards
// quietly. `time` may lie in the past.
int doErrandsWithoutGoods(Seat& seat, int count, int time = now());

}  // namespace server::sects

namespace server::hooks {

// Errands of a players' sect have been done, by hand, at once (3553) or without goods.
inline Listeners<Seat&, int> afterSectErrands;
// The sect with this id has a new name.
inline Listeners<int, const Text&> afterSectRenamed;

}  // namespace server::hooks
