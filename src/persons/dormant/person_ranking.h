#pragma once
#include "data/m_pdata.h"
#include "ui/dormant/scroll_table.h"

// The payload of `Win_RankTableReset`.
struct PersonTableMsg : Record {
  int uTargetPD_ID = 0;       // the person to scroll to
  int uJoinIdx = 0;           // the party slot that asks; 0 for none
  Dic<int, int> dicDelPD_ID;  // the ids of persons to leave out
  FIELDS(PersonTableMsg, uTargetPD_ID, uJoinIdx, dicDelPD_ID)
  Ref<Object> go;  // the ranking window
};

// Fills the ranking window with the roster's ranking. The roster itself knows no screen.
class PersonRanking : public UIScrollView4Table {
 public:
  void onWin_RankTableReset(const PersonTableMsg& asked);
  void onRemovePsTable();
  void t_UpdateTableLableOne(Object* row, int idx) override;

  void onCreate() override;
  COMPONENT_OF(PersonRanking, UIScrollView4Table)

 private:
  void moveToTargetPD(ScrollView& list, int targetId) const;
  int m_uJoinIdx = 0;
};

// A row of the ranking: a tap opens the window about its person.
class PS_T_OneLBtn : public Component {
 public:
  void PersonInfoShow4Table();

  Ref<M_PData> m_oPsData;
  int m_uJoinIdx = 0;  // the party slot that the list serves

  void onClick() override;
  COMPONENT(PS_T_OneLBtn)
};
