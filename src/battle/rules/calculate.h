#pragma once
#include "battle/rules/br_base_action.h"

class M_PData;
class BattleRoleData;
struct roleEquipEffect;
struct BattleOneResult;

// The formulas of the game: from a person to a fighter, combat power, damage, the five elements.
namespace Calculate {

// Fills the element tables.
void init();

// A fighter with everything that strengthens him: arts, talents, sect skills and, with
// `isAddEquit`, what he wears.
Ptr<BattleRoleData> getBRD_ByPData(const Ptr<M_PData>& d, bool isAddEquit);
// What a person's card shows: him as he is, or the fighter of a replay that was set with
// `setBackBRD`, if that is he.
Ptr<BattleRoleData> getShownFighter(const Ptr<M_PData>& d);
void setBackBRD(const Ptr<BattleRoleData>& brd);
// The same with the chances that he has in a fight of the online world: everybody hits hard and
// protects his allies more often there than by his own gifts.
Ptr<BattleRoleData> getOnlineFighter(const Ptr<M_PData>& d);
// The same in the story, where everybody has the same chances, whatever his own gifts: the player
// strikes hard more often, and the others protect their allies.
Ptr<BattleRoleData> getStoryFighter(const Ptr<M_PData>& d, bool isLeader);

// The base values of a person.
BattleRoleData& setBRD(BattleRoleData& ret, M_PData& d);
// Makes the fighter's actions; with `isAddBrd` his inner powers add what they give.
void initBRD(BattleRoleData& ret, bool isAddBrd);
int getHP(const M_PData& d);
int getMP(const M_PData& d);
int getBodyAtk(const M_PData& d);
int getBodyDef(const M_PData& d);
int getXiuZhenAtk(const M_PData& d);
int getXiuZhenDef(const M_PData& d);
float getSpeed(const M_PData& d);
// What a person's experience on one track is worth: in proportion up to 12000, then one
// `OneJJAdd` for each realm.
double JJ_Fix(const M_PData& d, bool isB, float OneJJAdd, int baseFix);
int getShenShiAtk(int baseD, const M_PData& d);
int getShenShiDef(int baseD, const M_PData& d);

BattleRoleData& genBRD4Equipment(BattleRoleData& brd, const Ptr<M_PData>& d);
void addTZ_EquipEffect(BattleRoleData& brd, const Ptr<M_PData>& d);
void addEquipEffect(BattleRoleData& brd, roleEquipEffect& ree, const Text& key, int value);
BattleRoleData& genBRD4TianFu(BattleRoleData& brd, const M_PData& d);

// Of a fighter, at his own speed when `_speed` is −1.
int getBattleFT(const BattleRoleData& d, float _speed, const Text& tag = {});
// Of a person as he was born: no arts, talents or equipment.
int getBattleFT(M_PData& d);
// Of one of a fighter's arts.
int getBattleFT4WG(const BattleRoleData& d, const BR_BaseAction& a);

// Damage of one hit, after the shield of the side (`isTeamBuff`) and the defender's inner powers
// took theirs; they write it into `result` when there is one.
int getBodyAtk(BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& action,
               BattleOneResult* result, float rate, bool isTeamBuff);
int getMofaAtk(BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& action,
               BattleOneResult* result, float rate, bool isTeamBuff);
int getFixBodyAtkValue(int v, BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& action,
                       BattleOneResult* result, bool isTeamBuff);
int getFixMofaAtkValue(int v, BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& action,
                       BattleOneResult* result, bool isTeamBuff);
// Defence after the attacker's penetration.
int getBodyDefFix(const BattleRoleData& atk, const BattleRoleData& def);
int getMoFaDefFix(const BattleRoleData& atk, const BattleRoleData& def);
int getNG_SubLV(const BattleRoleData& atk, const BattleRoleData& def, const BR_BaseAction& action);

BR_WXType getKZ(BR_WXType e);   // which one it overcomes
BR_WXType getXS(BR_WXType e);   // which one it feeds
BR_WXType getBKZ(BR_WXType e);  // which one overcomes it

// An empty fighter to measure against.
BattleRoleData& scratch();

}  // namespace Calculate
