#pragma once
#include "battle/rules/battle_role_data.h"

// The arts by their ids: "7" is an art, "7.1" and "7.2" say what a level adds to it outside and
// inside a battle, in this order.
struct wuGongDataList : Record {
  Dic<Text, Ptr<BR_BaseAction>> data = New;
  FIELDS(wuGongDataList, data)
  Dic<Text, Ptr<BR_BaseAction>> name_data = New;
  Dic<Text, Ptr<BR_BaseAction>> wg_data = New, ng_data = New;  // outer and inner arts
  List<Ptr<BR_BaseAction>> list_wg_data = New, list_ng_data = New;
  List<Ptr<BR_BaseAction>> run_list_wg_data = New, run_list_ng_data = New;  // without the levels
  List<Ptr<BR_BaseAction>> run_list_all_wg_data = New;
  Dic<Text, List<Ptr<BR_BaseAction>>> list_lv_data = New;  // whole id → the art and its levels
};

// What inner arts add to who practises them: "12" at once, "12.5" for each level.
struct NG_ShuXingDataList : Record {
  Dic<Text, Ptr<BattleRoleData>> data = New;
  FIELDS(NG_ShuXingDataList, data)
  Dic<Text, Ptr<BattleRoleData>> data_lv = New;
};

// The martial arts.
class ManageWuGong : public Counted {
 public:
  static Ptr<ManageWuGong> GI();
  void onStart();
  // Checks the arts against the catalogue.
  void GameInitEnd();

  const Dic<Text, Ptr<BR_BaseAction>>& getAllDicByID() const { return oWuGongDataList->data; }
  const List<Ptr<BR_BaseAction>>& getRunWGList() const { return oWuGongDataList->run_list_wg_data; }
  const List<Ptr<BR_BaseAction>>& getRunNGList() const { return oWuGongDataList->run_list_ng_data; }
  const List<Ptr<BR_BaseAction>>& getRunAllWGList() const {
    return oWuGongDataList->run_list_all_wg_data;
  }
  // The art of that name or id, or none.
  Ptr<BR_BaseAction> getBRByName(const Text& name) const {
    return oWuGongDataList->name_data.get(name);
  }
  Ptr<BR_BaseAction> getBRByID(const Text& id) const { return oWuGongDataList->data.get(id); }
  // The art itself, or what a level adds to it; none when the table lacks it.
  Ptr<BR_BaseAction> getWGByID_LV(const Text& id, BR_BALVType lv) const;
  // The chance in percent that a person learns an art from the book with the goods key `ge`; 0 when
  // the goods table answers no record.
  float getWG_Realization(const Ptr<M_PData>& person, int ge) const;
  // Shows the window about an art, as an ordinary person would do it.
  void ShowWGWin4Name(const Text& name);

  Ptr<wuGongDataList> oWuGongDataList = New;
  Ptr<NG_ShuXingDataList> oNG_ShuXingDataList = New;

 private:
  void index();
};
