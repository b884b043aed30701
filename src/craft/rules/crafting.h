#pragma once
#include "data/explains_data.h"

struct GoodsInfoData;

// What making pills, equipment and meals asks for, and how likely it succeeds.
namespace crafting {

// The copper that the smith of the story asks for the step from a level to the next one.
double smithsPrice(int lv);
// The piece of a kind that somebody wears; none when he wears none.
Ptr<GoodsInfoData> wornPiece(M_PData& pd, const Text& kind);
// Why the smith can't strengthen it; none when he can.
Text objectionToSmithsWork(M_PData& pd, const Text& kind);

// Success rates in percent: at least 1, and above 100 for a master.
int pillRate(const M_PData& pd, const explainsData& pill);
int refiningRate(const M_PData& pd, const explainsData& recipe);

// How a piece is made, or none. A recipe goes before a catalogue entry of the same name.
Ptr<explainsData> recipeOf(const Text& name);
// The kinds of equipment, in the order in which the windows offer them.
inline List<Text> equipmentKinds() { return {"武器", "铠甲", "鞋子", "头盔", "饰品", "灵器"}; }
// The foods that can be cooked.
List<Ptr<explainsData>> meals();

// Whether anything is made or strengthened with it.
bool isMaterial(const Text& goods);

// The name of the realm that making the thing asks for.
Text realmAskedFor(const explainsData& e);

// Whether the talisman with that bag key stands in for the skill that a recipe asks for.
bool isSkillWaived(const Text& talisman, const Text& recipe);
// Why the person isn't able to make the thing yet; none when he is.
Text objectionToMaking(const M_PData& pd, const explainsData& e, bool isSkillWaived = false);
// Whether nothing hinders him, and his bag holds the materials.
bool canMake(const M_PData& pd, const explainsData& e, bool isSkillWaived = false);

// Why a refined piece goes no further; none when it does.
Text objectionToStrengthening(const GoodsInfoData& piece);
// How much of a material takes a piece from level `lv` to the next.
double getQH_Rate(const Text& name, int lv, double baseV);

}  // namespace crafting
