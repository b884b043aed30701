#pragma once
#include "base/text.h"
#include "base/vec2.h"

// How the places of a map and the files of its tables are named, everywhere in the game: the place
// at (−1, 2) is "x_-1_y_2". ExploreManage offers these operations too.
struct CellKey {
  static Text getPosS_Fun(int x, int y);
  static Text getPosS(int x, int y) { return getPosS_Fun(x, y); }
  // Truncates both coordinates.
  static Text getPosS(Vec2 pos);
  // Throws for a text that is no such key.
  static Vec2 getVecFromS(const Text& key);
  // The step from one place to another.
  static Text getStopPosS(Vec2 from, Vec2 to) { return getPosS(from) + "_" + getPosS(to); }

  // The file of a table of the present map: "config_place_pos_1.json" in chapter 1, later
  // "2/config_place_pos_2_3.json".
  static Text getFileName(const Text& pre);
  // The same for a chapter `c` and its part `p`; −1: the table that its parts share.
  static Text getChapterS(const Text& pre, int c, int p);
  // The number that a file's name ends with: 3 for the one above; 0 when it has none.
  static int getMapNumber(const Text& fileName);
};
