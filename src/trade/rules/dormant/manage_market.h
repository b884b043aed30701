#pragma once
#include "data/player_action.h"

class M_PData;

// One line of the price table.
struct goodsMarketData : Record {
  Text name;
  int num = 0;        // pieces in stock
  int unitPrice = 0;  // crystals for a piece
  int sumPrice = 0;   // crystals for the whole stock
  FIELDS(goodsMarketData, name, num, unitPrice, sumPrice)
};

// A worth in cultivation and in crystals.
struct WorthData {
  int XiuZhenWorth = 0, JingShiWorth = 0;

  WorthData operator+(const WorthData& other) const {
    return {XiuZhenWorth + other.XiuZhenWorth, JingShiWorth + other.JingShiWorth};
  }
  int getWorth() const { return XiuZhenWorth + JingShiWorth; }
  // Scales both parts to so many percent.
  void setRate(int rate);
};

// The crystal (晶石) market of the day plan. Nothing fills its price table, so nothing is traded.
// The game's shops take their prices from the catalogue instead.
class ManageMarket : public Counted {
 public:
  static Ptr<ManageMarket> GI();
  const Dic<Text, Ptr<goodsMarketData>>& getGMD() const { return m_dicGMD; }

  // Counts the crystals of all persons, and empties the price table.
  void dayEnd();
  void updateInfo4Spar();
  void updateGoodsWorth() { m_dicGMD.clear(); }
  // What the market pays for a piece when `addNum` more come in; 0 for unknown goods or no pieces.
  int getSellUnitPrice(const Text& name, int addNum) const;

  // What a gain is worth to a person who chooses an action.
  WorthData getWorth4AnyOneThing(goodsEnum key, int value) const;
  // The same for a gain that comes in `success` percent of the cases; a battle's are worth nothing.
  WorthData getWorth4AnyThing(goodsEnum key, int value, int type, int success) const;
  // A night's crystals from the person's family. His rank pays nothing.
  Ptr<ActionData> getRankReward4JiaZu(const M_PData& pd) const;
  Ptr<ActionData> getRankReward4Rank(const M_PData&) const { return nullptr; }

  int m_uAllSpar = 0;  // as of the last `updateInfo4Spar`
  Dic<Text, Ptr<goodsMarketData>> m_dicGMD = New;
  Dic<Text, int> m_dicMarketGoodsNum = New;  // the stock
};
