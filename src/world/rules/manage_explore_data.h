#pragma once
#include "core/lifetimes.h"
#include "world/rules/place.h"

struct F_HJ_Pos;

// Reads the places of maps.
class ManageExploreData {
 public:
  // The table of a map, each place found by its cell.
  static Ptr<ExplorePlacePos_D> loadPlaceData(const Text& fileName);
  static Ptr<ExplorePlacePos_D> loadPlaceData4D(const Text& fileName);
  // Makes the places of a table. Rows that can't be read, and a second place on one cell, are
  // logged and left out.
  static void initD(const Ptr<ExplorePlacePos_D>& table);
  // The illusion realm's map, as the server sends it.
  static void setHuanJingD(const Ptr<ExplorePlacePos_D>& table, const Ptr<F_HJ_Pos>& grid);
  static const Ptr<F_HJ_Pos>& getHJ_D() { return m_oHJ_PosD; }

  static inline Ptr<ExplorePlacePos_D> m_oHuanJingD;
  static inline Ptr<F_HJ_Pos> m_oHJ_PosD;
  ENDS_WITH(Game, m_oHuanJingD, m_oHJ_PosD);
};
