#pragma once
// What the files of the players' sects share: their numbers and their stored rows.
#include "data/learn_skill.h"
#include "server/sects/sects.h"

struct ZM_SkillOneD;

namespace server::sects {

// A sect that residents lead.
struct ResidentSect : Record {
  int id = 0;
  Text name;
  int level = 0, leastPower = 0;
  List<Text> members = New;  // names of residents; the first ones hold the posts
  int posts = 0;             // how many of the slots are held
  Dic<Text, int> skills = New;
  FIELDS(ResidentSect, id, name, level, leastPower, members, posts, skills)
};

// assets/server/sects.json
struct SectNumbers : Record {
  int foundingRealm = 0, foundingStones = 0;
  int firstStones = 0, firstEnergy = 0;
  int longestName = 0;
  int highestLevel = 0, energyPerLevel = 0;
  int enlargingStones = 0, enlargingDevelopment = 0;  // times the level
  int banDays = 0;
  int appointmentStones = 0, leastPowerStones = 0;
  int stonesPerContribution = 0;  // also the least donation
  int studyPerLevel = 0, studyPerErrand = 0;
  int errandContribution = 0, errandStones = 0, errandEnergy = 0, errandDevelopment = 0;
  int errandsPerResident = 0;  // that he counts as, each midnight
  int mostResidents = 0;       // who join a sect that a player leads
  int skillsPerLevel = 0;      // that a resident leader learns before he saves for enlarging
  List<Ptr<ResidentSect>> residentSects = New;
  FIELDS(SectNumbers, foundingRealm, foundingStones, firstStones, firstEnergy, longestName,
         highestLevel, energyPerLevel, enlargingStones, enlargingDevelopment, banDays,
         appointmentStones, leastPowerStones, stonesPerContribution, studyPerLevel, studyPerErrand,
         errandContribution, errandStones, errandEnergy, errandDevelopment, errandsPerResident,
         mostResidents, skillsPerLevel, residentSects)
};
const SectNumbers& sectNumbers();

// The sect with an id from a client; refuses when there is none.
Sect needSect(int id);
// Refuses unless he is the leader or the vice leader.
Member needInCharge(Seat& seat);
std::vector<Sect> allSects();
void store(const Sect& sect);
void store(const Member& member);

// Makes a sect that has only its leader. `id` 0 takes a new one.
Sect found(const Text& name, const Account& leader, int id = 0);
void admit(int sect, const Account& account, const Text& post = {});
// Why an ancestor can't join; none when he can. The least power asks for his own, without his team.
Text objectionToJoining(const Sect& sect, Seat& seat);

inline int mostEnergy(const Sect& sect) { return sect.level * sectNumbers().energyPerLevel; }
void addStones(Sect& sect, double stones);
void addContribution(Member& member, double contribution);
// Books what a sect gains by errands.
void addErrands(Sect& sect, int count);

struct Enlargement {
  int stones = 0, development = 0;
};
Enlargement priceOfEnlarging(const Sect& sect);
// Takes the price and raises the level. Returns why it can't instead, or none.
Text tryToEnlarge(Sect& sect);

// The skills that a sect knows, by name.
Dic<Text, Ptr<ZM_SkillC>> skillsOf(int sect);
void storeSkill(int sect, const ZM_SkillC& skill);
// Takes the sect's share of the price and enters the skill at level 1; refuses when it is too poor.
void learnSkill(Sect& sect, const ZM_SkillOneD& row);

}  // namespace server::sects
