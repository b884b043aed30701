#pragma once
#include "base/fields.h"

class M_PData;
struct PD_SD;

// What the children of one age band say, and the chances (机遇) that they ask money for. The lists
// `reward`, `rewardNumS`, `r_speek` and `cost` have one entry for each chance.
struct ChildAction : Record {
  // Splits `reward` and `rewardNumS` into their parts, and logs where they don't pair up.
  void init();
  const List<List<Text>>& getRPS() const { return rewardPartS; }
  const List<List<Text>>& getRPN() const { return rewardPartNum; }

  Text id;
  int minAge = 0, maxAge = 0;  // from `minAge` to below `maxAge`
  List<Text> speak;
  List<Text> reward;      // names, joined by "&"
  List<Text> rewardNumS;  // their amounts, "3" or "1~3"
  List<Text> r_speek;     // what announces the chance
  bool isMomRS = false;   // the mother announces it
  List<int> cost;         // in 灵石, at a charm of 60
  FIELDS(ChildAction, id, minAge, maxAge, speak, reward, rewardNumS, r_speek, isMomRS, cost)
  List<List<Text>> rewardPartS = New, rewardPartNum = New;
};

struct ChildActionList : Record {
  Dic<Text, Ptr<ChildAction>> data = New;
  FIELDS(ChildActionList, data)
};

// How children grow. A child's waiting chance is a code: ten times the id of its action, plus its
// index there.
class ChildMa {
 public:
  static constexpr int kMostChildren = 5;
  static constexpr int kPointsForANight = 1;
  static constexpr int kAgeOfHeir = 10;
  static constexpr int kHighestGift = 100;  // of a child's aptitudes and charm
  static constexpr int kCodesOfAction = 10;
  static constexpr const char* kTooManyChildren = "子嗣已达上限，需让一位子嗣隐居。";
  static constexpr const char* kNoChance = "他现在还没有新的机遇。";
  // Why a child keeps his name; none while he bears the one of his birth.
  static Text objectionToRenaming(const PD_SD& child);

  // The first call reads the table.
  static ChildMa& GI();
  void init();

  // The action of an age; "200" outside every band.
  Ptr<ChildAction> getCA(int age) const;
  Ptr<ChildAction> getCAById(const Text& id) const { return CAList->data.get(id); }
  // The action of a chance's code; none when the table lacks the action or the chance.
  Ptr<ChildAction> actionOfChance(int a) const;
  // The code of a drawn chance for an age; 0 when there is none.
  int drawChance(int age) const;
  // What a chance of the table costs this father in 灵石, to a tenth.
  double priceOf(int a, const M_PData& father) const;

  // Gives a child the rewards of a chance.
  void RunCA(int a, PD_SD& sd) const;
  static void AddOne4SD(const Text& s, int num, PD_SD& sd);

  Ptr<ChildActionList> CAList = New;
};
