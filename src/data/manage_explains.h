#pragma once
#include "data/explains_data.h"
#include "data/goods_info_data.h"

struct LianQiOne_D;

struct explainsDataList : Record {
  Dic<Text, Ptr<explainsData>> data = New;  // by id
  FIELDS(explainsDataList, data)
  Dic<Text, Ptr<explainsData>> name_data = New;  // by name; a crafted piece by its own id
  Dic<Text, List<Ptr<explainsData>>> sell_name_data = New;
  Dic<Text, List<Ptr<explainsData>>> place_name_data = New;
};

namespace ME {

// The item catalogue: one entry for every thing that a person can own, learn, buy or find.
// It fills in three stages during start-up and only grows afterwards.
class ManageExplains : public Counted {
 public:
  static Ptr<ManageExplains> GI();

  // Reads the table and derives seeds, fragments and formulas.
  void onStart();
  // Completes the indexes, once every refining recipe is entered.
  void InitEnd();
  // Adds what depends on realms and elements, when all tables are there.
  void GameInitEnd();

  // Look-ups return none, or an empty list, when nothing matches.

  // By name; "普攻" is the basic attack.
  Ptr<explainsData> getExplainByName(const Text& name) const;
  Ptr<explainsData> getExplainByID(const Text& id) const { return oExplainsDataList->data.get(id); }
  const Dic<Text, Ptr<explainsData>>& getDicExplains() const {
    return oExplainsDataList->name_data;
  }
  // What somebody sells, and what can be found at a place, with its weight there.
  List<Ptr<explainsData>> getExplainBySellerName(const Text& name) const {
    return oExplainsDataList->sell_name_data.get(name);
  }
  List<Ptr<explainsData>> getExplainByPlaceName(const Text& name) const {
    return oExplainsDataList->place_name_data.get(name);
  }
  List<Ptr<explainsData>> getTypeList(const Text& type) const;
  // Entries of a kind that drop in a big-realm tier.
  List<Ptr<explainsData>> getTypeJJList(int tier, const Text& type) const;
  // Food that isn't sold for jade.
  List<Ptr<explainsData>> getShiWuList() const;
  // Pills of a class: "炼体", "修真", "特殊", "渡劫".
  List<Ptr<explainsData>> getYaoTypeList(const Text& n) const { return dicYao.get(n); }
  bool isTeShuDanYao(const Text& n) const;
  // The bag's tab of a kind: the kind itself, or none, when it has no tab.
  Text getParentType(const Text& sub) const;
  Text getParentTypeNull(const Text& sub) const { return subTypeDic.get(sub); }
  bool isSubType(const Text& m_sNowType, const Text& g_type) const;
  // "装备" or "功法" for their kinds, else the kind.
  Text getSubJJType(const Text& s) const;
  // Arts of a realm tier and of these grades that can be learned.
  List<Ptr<explainsData>> getGF(int jj, const List<int>& br_list) const;
  Ptr<explainsData> getRandJJ_Goods(const List<Ptr<explainsData>>& list) const;
  // What the materials of an entry are worth in spirit stones.
  double getLS_Num(const Ptr<explainsData>& e_d) const;
  Text getColorByJJ(int jj) const;
  int getMaxJJ(bool isForceMax) const { return isForceMax ? maxJJ : 6; }
  const List<int>& getJJ_List() const { return list_jj; }
  double getLcBuyLS() const { return lcBuyLS; }
  double getYtBuyLS() const { return ytBuyLS; }
  // The big-realm tier of a realm index; index 0 gives 0 or 1 by chance.
  static int getBigJJ(int nowJJ, bool isForceMax);
  // The grade of an art: "人阶", "地阶", "天阶".
  static Text getDJ_S(int dj);
  // Names of generated entries.
  static Text getLQF_Name(int lv);
  static Text getSC_Name(int jj);
  static Text getBTS_Name(int jj);
  static Text getWH_LS_Name(const Text& wh, int jj);
  static Text getWH_LS_KeyName(const Text& wh, int jj);

  // Enters a crafted piece, or a recipe; one that is known stays as it is.
  void addExp4LianQi(const Ptr<GoodsInfoData>& gi);
  void addExp4LianQi(const Ptr<LianQiOne_D>& d);
  // Enters the crafted pieces of the player's bag.
  void Init4Bag();
  void AddED_ToSellName(const Text& sell, const Ptr<explainsData>& ed);
  // Gives a new entry the next id and enters it.
  void enter(const Ptr<explainsData>& ed);

  Ptr<explainsDataList> oExplainsDataList = New;

 private:
  void InitZhongZhi();
  void initSubType();
  void Init4SuiPian();
  void Init4DanYao();
  void Init4TuZhi();
  void initTalents();
  void initJJ_Type();
  void InitWH_LS();
  void InitBuTianShi();
  void InitShiCai();
  void InitLQF();
  void initColor();
  void initExpain();
  void Init4SXG();
  Text nextId() const;

  double lcBuyLS = 0, ytBuyLS = 0;  // prices of 灵草 and 陨铁 in spirit stones
  Dic<Text, Text> subTypeDic = New;
  Dic<Text, List<Ptr<explainsData>>> typeDic = New;
  Dic<int, Dic<Text, List<Ptr<explainsData>>>> typeJJDic = New;
  Dic<Text, List<Text>> subJJ_Type = New;
  Dic<Text, int> bigJJ_Dic = New;
  Dic<Text, List<Ptr<explainsData>>> dicYao = New;
  List<int> list_jj = New;
  int maxJJ = 0;
};

}  // namespace ME
