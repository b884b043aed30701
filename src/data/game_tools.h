#pragma once
#include "base/fields.h"

struct ActionData;
class M_PData;
class PlayerAction;
struct CharacterOne_D;
struct FuBenOne_D;
struct PD_SD;
struct explainsData;
enum class ADFromType : int;
enum class goodsEnum : int;

// The tools that know the game's records and the scene.
namespace G_Fun {

// The realm of a person on the body track or the cultivation track; without a track, on the one
// that is further.
int getPD_JJ_Idx(const M_PData& pd, bool isB);
int getPD_JJ_Idx(const M_PData& pd);
// What an item asks of its user in the online world, or none. A saved person counts when given.
Text getUseString(const explainsData& ed, const Ptr<M_PData>& _d, const Ptr<PD_SD>& pd_sd = {});
// Adds a gain to an action and returns it.
Ptr<ActionData> addPA_NewKeyValue(PlayerAction& _pa, goodsEnum _key, int _value, const Text& _condi,
                                  const Text& _good_id, ADFromType _fromType);
// The dungeon instance that the player is in, or none; and its description for the popup.
Ptr<FuBenOne_D> getNowFB();
Ptr<CharacterOne_D> getOneD(const FuBenOne_D& _one);
inline Text FemaleS(bool _isFemale) { return _isFemale ? "女" : "男"; }
Text getUID();
bool getIsPlayer(const M_PData& _data);

}  // namespace G_Fun
