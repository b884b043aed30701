#pragma once
#include "faction/rules/abode_records.h"

// The arithmetic of the cave abode. The windows show an hour of it, and the server books the same.
// `ka_s` is the player's kind of card.
namespace SLM_CS {

inline constexpr const char *kPeople = "人口", *kStones = "灵石", *kInsight = "天衍值";
// A cap is named like its resource with `kCap` behind; the room for workers in a kind of building
// like the building with `kPeopleCap` behind.
inline constexpr const char *kCap = "上限", *kPeopleCap = "人口上限";
// The clocks of `dic_flushT`.
inline constexpr const char *kProductionClock = "建筑刷新", *kUpkeepClock = "人口";
inline constexpr int getOneBuildingPop = 100;  // workers for one level

using Changes = Dic<Text, List<Ptr<MapAddRes>>>;  // by resource
using Merged = Dic<Text, Ptr<MapAddRes>>;

// The hours in `target_t` seconds; when that is 0, those since `flushT`.
float getPassD(int target_t, int flushT);
// Appends what the buildings produce in that time. `isAdd` sets the clock to now.
void AddRes(Changes& dic_add, int target_t, DB_Free4MapRes& res_d, bool isAdd, const Text& ka_s,
            const MapAddResFix& fix);
// Appends what the people use up in that time, and how many die when the stock doesn't cover it.
void SubRes(Changes& dic_add, int target_t, DB_Free4MapRes& res_d, bool isAdd);
void AddResDic(const Text& add_k, double add_n, Changes& dic_add, const Text& from);

// Sums changes by resource: into `dic`, or into a new map.
void getResDicList2Dic(const Changes& dic_list, Merged& dic);
Merged HeBingResDic(const Changes& dic1, const Changes& dic2);
// The same as a list of changes, one for each resource.
Changes HeBingResDicList(const Changes& dic1, const Changes& dic2);
// Logs the heading `pre_s` and every change.
void PrintAddDic(const Changes& dic_add, const Text& pre_s);

// All caps.
Dic<Text, int> getResMax(const Dic<Text, Ptr<MapResBuilding>>& dic_building, const Text& ka_s,
                         const MapAddResFix& fix);
// Why the people can't be assigned like this (分配); none when they can.
Text getFeiPeiResult(const Dic<Text, int>& max_dic, const DB_Free4MapRes& res,
                     const Dic<Text, int>& new_pop_dic);
// The price of a research's next level; -1 after the last one, 0 for an unknown name.
int getResearchNeedV(const Text& s, const DB_Free4MapRes& res);

}  // namespace SLM_CS
