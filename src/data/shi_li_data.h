#pragma once
#include "base/fields.h"

// A faction: its members, each posted at a cell of the map, and its base camp.
struct ShiLiData : Record {
  // Adds a member posted at a cell; a member who is there already stays where he is.
  void AddPD(const Text& s, const Text& inPlace) { dicPD_Name.tryAdd(s, inPlace); }

  Dic<Text, Text> dicPD_Name = New;
  Text BaseCampPosS;
  FIELDS(ShiLiData, dicPD_Name, BaseCampPosS)
};
