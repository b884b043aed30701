#pragma once
#include "trade/item_row.h"
#include "trade/rules/market_kinds.h"
#include "ui/top_win_base.h"
#include "ui/widgets/row_list.h"

struct explainsData;

// What a shop of `ShowMarket` can have beside its seller.
struct MarketOptions {
  Dic<Text, Ptr<explainsData>> stock;  // the goods of a shop of chance …
  Text randType;                       // … its kind …
  void (*refetch)() = nullptr;         // … and what asks the server for the day's goods
  double xy_rate = 1;                  // its prices in jade are divided by this
};

// A shop: on one side what it sells, on the other what it pays for the player's goods. Its title
// is the seller, whose goods the catalogue lists; a person who sells also earns.
class MarketWin : public TopWinBase {
 public:
  // The open shop, or none.
  NEWEST(MarketWin, m_sMarketWin)

  // Says whose shop it is, and what it trades in.
  void setName(const Text& s, MarketTypeE e, const MarketOptions& options);
  const Text& seller() const { return seller_; }
  // Whether it is no shop, but a list of gifts for a person.
  bool isGiving() const {
    return m_TypeE == MarketTypeE::GiveGongFa || m_TypeE == MarketTypeE::GiveZhuangBei;
  }
  // Shows money, goods and bag as they are now.
  void Flush();
  void FlushMoneyL();
  void FlushSellInfo();
  void FlushBagInfo();
  // Replaces one of the goods of a shop of chance.
  void FlushRandC(const Text& n, const Ptr<explainsData>& d);
  // Has a shop of chance fetch its goods anew.
  void onNewDay() const {
    if (refetch_) refetch_();
  }
  // Shows the goods, or the bag.
  void showSide(bool isBag);
  void Close() { Remove(); }

  Ref<Label> m_oMoneyL, m_oNameL;
  Ref<RowList> m_oLeftSV, m_oRightSV;  // bag and goods
  Ref<BtnC> m_oBuyC, m_oSellC;
  Ref<Object> m_oEmpty;
  Dic<Text, Ptr<explainsData>> randDicD;
  MarketTypeE m_TypeE = MarketTypeE::Normal;
  Text m_sRandType;
  double xy_rate = 1;

  COMPONENT_OF(MarketWin, TopWinBase, m_oMoneyL, m_oNameL, m_oLeftSV, m_oRightSV, m_oBuyC, m_oSellC,
               m_oEmpty)

 private:
  Text seller_;
  void (*refetch_)() = nullptr;
  bool showsBag_ = false;
};

// One row of a shop: something to buy, or what the player can sell. Its button trades one piece.
class MarketOneClick : public ItemRow {
 public:
  // Fills the row with something to buy, of which there are `num` (−1: it never runs out), or, with
  // `gid`, with an entry of the player's bag.
  void setD(const MarketWin& shop, const explainsData& e, double money, int num,
            const Ptr<GoodsInfoData>& gid = {});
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
  // Whether the player can't pay for so many.
  bool isTooDear(int count = 1) const;
  void buy(const explainsData& e, int count);
  void sell(bool all);
  // Sends a trade to the server, after the question that it needs.
  void tradeOnline(SWBPOneClickType type, const explainsData& e) const;
  // The name under which the server knows the row's item.
  Text getSellN() const { return m_oGID && m_oGID->gi_id ? m_oGID->gi_id : name; }
  Text key() const override { return m_oGID ? m_oGID->Name : name; }
};

// Opens a shop; see `MarketWin::setName`. A shop of chance that is open gets its new goods.
MarketWin* ShowMarket(const Text& seller, MarketTypeE kind = MarketTypeE::Normal,
                      const MarketOptions& options = {});
