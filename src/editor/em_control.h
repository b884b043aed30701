#pragma once
#include "editor/rules/map_edits.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct WS_ED_OneEventRC;
struct WS_ED_SaveFB_ResultRC;

// The editor's panel of tools. Every change is written to the map's files at once, and the map is
// built anew from them.
//
//   em_control.cpp          the tabs, the settings, the map list, places
//   em_control_events.cpp   persons, their events, the state of a trial
class EM_Control : public TopWinBase, public EditFiles {
 public:
  static constexpr const char *kNewTab = "新建地点", *kDeleteTab = "删除地点",
                              *kActionTab = "打开行动";

  NEWEST(EM_Control, m_sEM_Control)  // none outside the scene "Edit"

  // What the game reports.

  // A save has been loaded: restores the tab, the settings and the player's cell.
  void LoadEnd();
  // The player returns from a trial to this part; he has entered a trial.
  void EnterFuBenStart(int part);
  void EnterFuBenEnd(const Text& fb_id);
  // Whether a tap on the cell may move the player. In delete mode it offers to delete the place.
  bool PreGoToPos(int x, int y);
  // The player has reached a cell.
  void GoToPos(Vec2 cell) { m_oListPos.add(cell); }

  // Selects a tab, or deselects the selected one.
  void SelBtn(const Text& key);
  bool isSelected(const Text& key) const { return selected_ == key; }

  // Whether the shown map is the one of the files in use. If not, a tool would overwrite them with
  // another map: the designer is told so and gets the map list.
  bool mayEdit();
  void MapList();
  // Enters the designer's own map, and begins it when there is none.
  void SelMap();
  // Writes the nodes and uploads them.
  static void SaveMCA(const NodeDic& nodes);
  // Builds the shown map anew. When the player's cell is gone, he returns to an earlier one.
  static void FlushMap();
  // The server has taken the nodes over.
  static void WS_ED_ConvertEnd();
  // The places of the shown map.
  static PlaceDic getNowDicD();
  // Moves the player to a cell, if the map has it.
  static void GoToMapPos(Vec2 cell);

  void ShowNewPlace();
  void NewPlace(Vec2 cell);
  void DelPlaceOK();

  // Each tool opens a table, whose confirmation goes to the callback.
  void AddPerson();
  void AddPersonCB(const TextColumns& table);
  void EventList();
  void EventListCB(const TextColumns& table);
  static void EventListOneCB(const TextColumns& row);
  void FB_EventList();
  static void FB_EventListCB(const TextColumns& table);
  void fullHP_CB();

  Ref<BtnC> m_oNewPlace, m_oDelPlace, m_oOpenAction, m_oAddPerson, m_oEventList, m_oFB_EventList,
      m_oMapList, fullHP;
  Vec2 m_oDelPos;                  // waits for the answer whether to delete it
  List<Vec2> m_oListPos = New;     // every cell that the player has reached
  List<Vec2> m_oDelListPos = New;  // the cells that were deleted
  PositionDic listC_Pos = New;     // by name: who stood on the cell when `AddPerson` opened
  Dic<Text, Ref<BtnC>> sel_list = New;

  void onStart() override;
  void onQuit() override;
  COMPONENT_OF(EM_Control, TopWinBase, m_oNewPlace, m_oDelPlace, m_oOpenAction, m_oAddPerson,
               m_oEventList, m_oFB_EventList, m_oMapList, fullHP)

 private:
  // Whether a game of the online world runs; else the designer is told.
  bool isPlayingOnline() const;
  void useMap(int id);
  void storeSetting() const;
  static void FB_EventListRC(const WS_ED_SaveFB_ResultRC& reply);
  static void oneEventRC(const WS_ED_OneEventRC& reply);

  Text selected_;
  bool isRestored_ = false;  // before `LoadEnd` the settings are blank, and must not be stored
};
