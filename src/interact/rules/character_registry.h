#pragma once
#include "interact/rules/character_one_d.h"
#include "interact/rules/manage_character_action.h"

struct PD_SD;

// The persons and places of the present map. `CharacterManage` derives from it.
class CharacterRegistry {
 public:
  static inline CharacterRegistry* current = nullptr;

  // Learns who is on a map and what can be done there.
  void start(int idx, int part);
  // Somebody of this map, or else of the set that all maps share; none when nobody has the name.
  Ptr<CharacterOne_D> getDByName(const Text& s);
  // The shared set.
  const Dic<Text, Ptr<CharacterOne_D>>& getDicName();
  // Makes another player known, for this map and those to come, unless the name has a record.
  void AddDWName(const Text& s);
  // Records for those whom no table knows: players, the player's wives and children, and the
  // beasts of the five elements.
  void initDW(const Text& s);
  // Describes the wives and sons of the save, present and former.
  void initFamily();
  void initWife(const Ptr<PD_SD>& sd);
  void initSon(const Ptr<PD_SD>& sd);
  void initWH();
  // A faction's colour as hexadecimal digits; online the one of a camp.
  Text getSLColorByName(const Text& s, int _zy = -1000);

  Ptr<Character_D> m_oData;     // shared by all maps
  Ptr<Character_D> m_oFB_Data;  // of this map part; none when it has none
  List<Text> ListDW = New;      // players who get a record on every map
  Ptr<ManageCharacterAction> m_oMCA = New;

 private:
  void loadBase();
};
