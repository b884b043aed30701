#pragma once
#include "core/lifetimes.h"
#include "core/small_records.h"

// One entry of a position table: where a person stands, on which days, and what he blocks.
struct ExplorePosC_One_D : Record {
  static constexpr float kNowhere = -1000;

  // Works out the places from the table's numbers, and reports lists that don't fit together.
  void init();
  void SetPos(Vec2 v);
  // All conditions of the list hold; `V` belongs to `K`, one by one.
  bool isCondi(const List<Text>& K, const List<int>& V) const;

  int _id = 0;
  Text name, id;
  Text cp_tag;  // what his button opens in place of the popup
  List<int> pos, stopToPos;
  int uDay = 1;
  bool isRemove = false;         // gone for good once he has been run
  bool isMultiple = false;       // stands at several places at once
  bool isPassDayRemove = false;  // only on his day
  bool isStopAction = false;     // holds the player at his place
  bool isRunShow = false;        // comes only when he is run
  List<Text> RemovePos;          // entries that go when he is run
  List<Text> roleNames;
  List<Text> ShowCondiK, UnShowCondiK;
  List<int> ShowCondiV, UnShowCondiV;
  Text dt_id, show_color;
  int yq_num = 0, StopPriority = 0;
  Vec2 m_vPos{kNowhere, kNowhere};
  Vec2 m_vStopToPos{kNowhere, kNowhere};  // the way to that neighbour is blocked
  List<Ptr<M_Vector2>> m_vStopToPosList;
  FIELDS(ExplorePosC_One_D, _id, name, id, cp_tag, pos, stopToPos, uDay, isRemove, isMultiple,
         isPassDayRemove, isStopAction, isRunShow, RemovePos, roleNames, ShowCondiK, ShowCondiV,
         UnShowCondiK, UnShowCondiV, dt_id, show_color, yq_num, StopPriority, m_vPos, m_vStopToPos,
         m_vStopToPosList)
  FIELD_NOTES(ExplorePosC_One_D, {"uDay", OwnDefault, 1})
};

// The entries of a map, and those of each person.
struct ExplorePosC_D : Record {
  // A table of its own with the same entries and lists.
  Ptr<ExplorePosC_D> CloneData() const;

  Dic<Text, Ptr<ExplorePosC_One_D>> data = New;
  Dic<Text, List<Ptr<ExplorePosC_One_D>>> TimeData = New;
  FIELDS(ExplorePosC_D, data, TimeData)
};

// Knows who stands where on the present map, and lets the story move them.
class ExplorePosDataManage : public Counted {
 public:
  static const Ptr<ExplorePosDataManage>& GI() { return m_sExplorePosDataManage; }
  // The program's: each map has its own.
  static inline Ptr<ExplorePosDataManage> m_sExplorePosDataManage;

  // Reads a map's table. With `isInit` it becomes the present one.
  Ptr<ExplorePosC_D> loadData(const Text& fileName, bool isInit);
  static Ptr<ExplorePosC_D> loadData4D(const Text& fileName);
  static void initD(const Ptr<ExplorePosC_D>& table);
  // The persons of the illusion realm, as the server sends them.
  static void setHuanJingD(const Ptr<ExplorePosC_D>& table);
  static const Ptr<ExplorePosC_D>& getHJ_D() { return m_oHuanJingD; }

  // Shows the player's family and party on the home maps of the online world.
  void init4FreeMap(const Ptr<ExplorePosC_D>& table);
  void AddOne(const Text& name, const Ptr<ExplorePosC_D>& table, int x, int y);
  static Vec2 getSonPos(int idx);
  // Takes over the party of the online world.
  void AddToMap4DW(const List<Text>& names) { DW_Data = names; }

  // Runs an entry: removes those in its `RemovePos`, and shows or removes its person. "-1" only
  // refreshes.
  void RunPosD(const Text& id, bool isFlush);
  // Places everybody again and shows who is at the player's place.
  void Flush();

  Ptr<ExplorePosC_One_D> getDById(const Text& id) const;
  const Dic<Text, Ptr<ExplorePosC_One_D>>& getDic() const { return m_oData->data; }
  const Dic<Text, Ptr<ExplorePosC_One_D>>& getInitDic() const { return init_data; }

  Ptr<ExplorePosC_D> m_oData;
  List<Text> DW_Data = New;
  Dic<Text, Ptr<ExplorePosC_One_D>> init_data = New;
  static inline Ptr<ExplorePosC_D> m_oHuanJingD;
  ENDS_WITH(Game, m_oHuanJingD);
};
