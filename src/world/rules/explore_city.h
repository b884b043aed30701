#pragma once
#include "base/fields.h"

// The faction that holds a city of the online world map.
struct ShiLiEndInfo : Record {
  int sl_id = 0;
  Text n;
  int m_uLastT = 0;
  bool isEnd = false;
  FIELDS(ShiLiEndInfo, sl_id, n, m_uLastT, isEnd)
};

// A city: who owns and defends it, how many live there and how well. What the saved game knows of
// these comes before the table's own values.
struct ExploreCityPosD_One : Record {
  // Persons in the story; "nickname_id" of players online. None: nobody owns it.
  List<Text> getApperatain() const;
  // What it pays to each owner a day.
  int getAddMoney() const;
  int GetPopulation() const;
  int GetProsperity() const;
  void SetPopulation(int v);
  void SetProsperity(int v);
  void SetDefend(const List<Text>& list) { defend = list; }
  List<Text> getDefend() const;
  Text getPosS() const;
  // It belongs to the player, or online to somebody of his camp.
  bool isPlayerShiLi() const;

  Text name, id;
  List<Text> appertain, defend;
  int appertainID = 0;
  List<int> pos;
  int C_Part = 0;  // the part of the chapter whose map it stands on
  int ToPart = 0;  // the part inside it; −1: none
  int Population = 0, Prosperity = 0;
  Ptr<ShiLiEndInfo> slei;
  FIELDS(ExploreCityPosD_One, name, id, appertain, defend, appertainID, pos, C_Part, ToPart,
         Population, Prosperity, slei)
};

struct ExploreCityPosD : Record {
  Dic<Text, Ptr<ExploreCityPosD_One>> data = New;     // by id
  Dic<Text, Ptr<ExploreCityPosD_One>> PosData = New;  // by cell
  FIELDS(ExploreCityPosD, data, PosData)
};

class ExploreCityDManage : public Counted {
 public:
  Ptr<ExploreCityPosD> loadData(const Text& fileName);
  // Reads the cities of the online world and gives those without an owner their defenders.
  Ptr<ExploreCityPosD> loadString(const Text& s);

  Ptr<ExploreCityPosD> m_oData;
};

// The parts of an online owner, "nickname_id"; the id follows the last "_", since a nickname may
// hold some too.
Text cityOwnerName(const Text& owner);
Text cityOwnerID(const Text& owner);

// The cities of the present map, and the one at a cell.
inline Ptr<ExploreCityPosD> m_oECD;
Ptr<ExploreCityPosD_One> cityAt(const Text& key, int p = -1);
