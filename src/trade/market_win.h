#pragma once
#include "trade/item_row.h"
#include "trade/rules/market_kinds.h"
#include "ui/top_win_base.h"
#include "ui/widgets/row_list.h"

struct explainsData;

// A shop: on one side what it sells, on the other what it pays for the player's goods. Its title
// is the seller, whose goods the catalogue lists; a person who sells also earns.
class MarketWin : public TopWinBase {
 public:
  // The open shop, or none.
  static Ref<MarketWin> GI() { return m_sMarketWin; }
  static inline Ref<MarketWin> m_sMarketWin;

  // Says whose shop it is, what it trades in (copper when nothing is said), the goods of a shop of
  // chance, and by what its prices in jade are divided.
  void setName(const Text& s, MarketTypeE e, const Dic<Text, Ptr<explainsData>>& dic,
               const Text& randType, double xy_rate);
  // Shows money, goods and bag as they are now.
  void Flush();
  void FlushMoneyL();
  void FlushSellInfo();
  void FlushBagInfo();
  // Replaces one of the goods of a shop of chance.
  void FlushRandC(const Text& n, const Ptr<explainsData>& d);
  // Shows the goods, or the bag.
  void showSide(bool isBag);
  void Close() { Remove(); }

  Ref<Label> m_oMoneyL, m_oNameL;
  Ref<RowList> m_oLeftSV, m_oRightSV;  // bag and goods
  Ref<BtnC> m_oBuyC, m_oSellC, m_oBack;
  Ref<Object> m_oEmpty;
  Dic<Text, Ptr<explainsData>> randDicD;
  MarketTypeE m_TypeE = MarketTypeE::Normal;
  Text m_sRandType;
  double xy_rate = 1;

  COMPONENT_OF(MarketWin, TopWinBase, m_oMoneyL, m_oNameL, m_oLeftSV, m_oRightSV, m_oBuyC, m_oSellC,
               m_oBack, m_oEmpty)

 private:
  bool isGiving() const {
    return m_TypeE == MarketTypeE::GiveGongFa || m_TypeE == MarketTypeE::GiveZhuangBei;
  }
  Text seller_;
  bool showsBag_ = false;
};

// One row of a shop: something to buy, or what the player can sell. Its button trades one piece.
class MarketOneClick : public ItemRow {
 public:
  // Fills the row. `num` −1: the shop never runs out of it.
  void setD(const Text& s, double money, int num, bool isBuy, const Text& m_sSellName,
            const Text& showColor, MarketTypeE e, int lv, const Ptr<GoodsInfoData>& gid,
            const Text& isRandType);
  List<SWBPOneClickType> getKinds() const override;
  void onClick() override;
  void ClickType(SWBPOneClickType type, WinClickShow* s) override;

  Ref<Label> m_oName, m_oPriceL;
  double money = 0;
  Text name, m_sSellName;
  bool isBuy = false;
  int lv = 1;
  int m_oHaveNum = -1;
  MarketTypeE m_TypeE = MarketTypeE::Normal;
  Text isRandType;
  COMPONENT_OF(MarketOneClick, ItemRow, m_oName, m_oPriceL)

 private:
  // The catalogue's entry, or what the recipe says of a crafted piece; none when it has gone.
  Ptr<explainsData> describe() const;
  void buy(const explainsData& e, int count);
  void sell(bool all);
  // Sends a trade to the server, after the question that it needs.
  void tradeOnline(SWBPOneClickType type, const explainsData& e) const;
  // The name under which the server knows the row's item.
  Text getSellN() const { return m_oGID && m_oGID->gi_id ? m_oGID->gi_id : name; }
  Text key() const { return m_oGID ? m_oGID->Name : name; }
};

// Opens a shop; see `MarketWin::setName`.
MarketWin* ShowMarket(const Text& seller, MarketTypeE kind = MarketTypeE::Normal,
                      const Dic<Text, Ptr<explainsData>>& stock = {}, const Text& randType = {},
                      double xy_rate = 1);
