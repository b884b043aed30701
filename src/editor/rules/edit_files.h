#pragma once
#include <optional>

#include "core/lifetimes.h"
#include "interact/rules/mc_action.h"
#include "world/rules/explore_pos.h"
#include "world/rules/fu_ben.h"
#include "world/rules/place.h"

// The three tables of an edited map: places by cell, persons' positions and nodes by id.
using PlaceDic = Dic<Text, Ptr<ExploreOne_D>>;
using PositionDic = Dic<Text, Ptr<ExplorePosC_One_D>>;
using NodeDic = Dic<Text, Ptr<MC_ActionOne_D>>;

// What the editor remembers between runs.
struct EM_C_Setting : Record {
  static constexpr Vec2 kNoCell{-100, -100};

  Dic<Text, Ptr<FuBenOne_D>> dic = New;  // unused
  List<Text> m_oCondiList = New;         // "副本_" conditions that count as met in edit mode
  Vec2 m_oLastPos;                       // the player's cell when the program last ended
  int m_oLastID = 0;                     // the map whose files are in use
  FIELDS(EM_C_Setting, dic, m_oCondiList, m_oLastPos, m_oLastID)
};

// The editor's files in the save folder. In edit mode the loaders of every map read them in place
// of the game's tables. `EM_Control` derives from it.
struct EditFiles {
  // The designer's own map: its id, and its part of chapter 100.
  static constexpr int kOwnMap = -1;

  static const Ptr<EM_C_Setting>& getSetting() { return m_oSettting; }
  static inline Ptr<EM_C_Setting> m_oSettting = New;  // the device's
  // The id under which the shown map was built; none for a map that the server has made.
  static inline std::optional<int> shownID;
  ENDS_WITH(Game, shownID);

  // The files of `m_oLastID`, by their names in the save folder.
  static Text getMapFile();
  static Text getPersonPosFile();
  static Text getMCA_File();
  // Whether a map has its place file.
  static bool isHaveFile(int id);

  // None when the file is missing or empty. One that can't be read is put aside, with a toast.
  static PlaceDic LoadMap();
  static PositionDic LoadPos();
  static NodeDic LoadMCA();

  // They throw when the file can't be written; the old one is intact then.
  static void SaveMap(const PlaceDic& places);
  static void SavePos(const PositionDic& positions);
  static void writeMCA(const NodeDic& nodes);
};
