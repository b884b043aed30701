#pragma once
// The search of the auction house.
#include "engine/controls.h"
#include "net/protocol/auction_messages.h"

// What can be searched for: keys, each with its values.
class PM_FindD {
 public:
  static constexpr const char *kByName = "指定物品", *kByRealm = "指定境界", *kByGrade = "指定等阶";
  static constexpr const char *kTypedName = "手动填写", *kWantedByTask = "任务所需";

  struct PM_FindOneD {
    List<Text> list_s;  // its values
    List<Text> next_s;  // the keys of the second row, when it is chosen in the first
    int m_uIdx = 0;     // its row, 1 or 2
  };

  // Reads the recipes, arts and realms.
  void Init();
  // The keys that may follow `pre_name`; without one, those of a row.
  List<Text> getList4Idx(int idx, const Text& pre_name) const;
  List<Text> valuesOf(const Text& key) const { return dic_oneD.get(key).list_s; }
  static Ptr<WS_FreePM_GID_Type4Find> toFindD(const WS_PM_FindOne4SaveD& saveD);

 private:
  void AddOne(const Text& key, const List<Text>& next_s, int idx);
  static List<Text> getTypeList(const Text& type);

  Dic<Text, PM_FindOneD> dic_oneD = New;
};

// One row of the search: a key and its value.
class PM_UI_BuyMa_FindOne : public Component {
 public:
  // Fills the row; false when there is no key for it. The table must outlive the row.
  bool init(int idx, const PM_FindD& findD, const Text& pre_type);
  // Shows a value that the player hasn't chosen from the list.
  void SetV(const Text& v);
  void AddToSaveD(WS_PM_FindOne4SaveD& saveD) const;

  Ref<DropDown> m_oFirst, m_oSecond;
  COMPONENT(PM_UI_BuyMa_FindOne, m_oFirst, m_oSecond)

 private:
  void PopChange1();
  void PopChange2();
  void setQuietly(DropDown& list, const Text& value);

  const PM_FindD* m_oFindD = nullptr;
  int m_oIdx = 0;
  bool isHide2 = false;  // the row is setting a list itself
  Text lastRealm_;
};
