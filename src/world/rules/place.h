#pragma once
#include "base/vec2.h"
#include "world/rules/special_res.h"

// Which neighbours a place is joined to; empty: every neighbour that is as open.
struct EOD_To : Record {
  List<Text> list = New;
  FIELDS(EOD_To, list)
};

// One place of a map. Tables hold it as a short text: the name, then lines beginning with "icon:",
// "to:" and "over_to:", then the description.
struct ExploreOne_D : Record {
  // Reads a place text. Its position isn't part of it.
  static Ptr<ExploreOne_D> getFromD(const Text& text);
  static Text getS_FromD(const Ptr<ExploreOne_D>& place);

  void setPos(Vec2 v);
  Vec2 getPos() const { return m_vPos; }
  // Takes over `pos` and `moveTo` of a place that came as JSON.
  void init();

  Text name, id;
  List<int> pos;
  List<Text> moveTo;
  Text firstEnterText;  // said when the player arrives for the first time
  Text description;
  Text iconFileName;
  Text over_to_pos;  // the player is carried on to that cell
  Ptr<FreeSpecialResOne> m_oResOne;
  Vec2 m_vPos;
  List<Vec2> m_listPos = New;
  Ptr<EOD_To> m_oEOD_To = New;
  FIELDS(ExploreOne_D, name, id, pos, moveTo, firstEnterText, description, iconFileName,
         over_to_pos, m_oResOne, m_vPos, m_listPos, m_oEOD_To)
};

// The places of a map that have the same y. Either the fixed columns are used or `m_oDicX`, which
// holds any x.
struct ExplorePlacePosOne_D : Record {
  // Makes the places of the texts, once. One that can't be read is logged and left out.
  void init();
  Text getX(int x) const;
  void setX(int x, const Text& text);
  const List<Ptr<ExploreOne_D>>& getList() const { return listD; }
  void init4Pos();

  Text id;  // the y
  Text X_5, X_4, X_3, X_2, X_1, X0, X1, X2, X3, X4, X5;
  List<Ptr<ExploreOne_D>> listD = New;
  Dic<Text, Text> m_oDicX = New;
  bool isInit = false;
  FIELDS(ExplorePlacePosOne_D, id, X_5, X_4, X_3, X_2, X_1, X0, X1, X2, X3, X4, X5, listD, m_oDicX,
         isInit)
};

// All places of a map: its rows, and each place by its cell.
struct ExplorePlacePos_D : Record {
  // Shows the resources of the online world map on their places.
  void LoadRes(const Ptr<FreeSpecialRes>& res);

  Dic<Text, Ptr<ExplorePlacePosOne_D>> data = New;
  Dic<Text, Ptr<ExploreOne_D>> pos_data = New;
  FIELDS(ExplorePlacePos_D, data, pos_data)
};
