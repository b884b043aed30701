// What spirit stones buy, and with which of them.
#include "net/protocol/abode_messages.h"
#include "net/protocol/adventure_messages.h"
#include "net/protocol/ancestor_messages.h"
#include "net/protocol/auction_messages.h"
#include "net/protocol/duel_messages.h"
#include "net/protocol/gather_messages.h"
#include "net/protocol/goods_messages.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/sect_messages.h"
#include "net/protocol/world_sect_messages.h"
#include "server/accounts/cards.h"
#include "server/frame/start_up.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// `prepare` and `buy` are for a new player each time. Where bound stones are taken, the window
// counts them too.
struct Purchase {
  const char* what;
  // Tells whether the server accepted the purchase; a refusal is a result here, not an error.
  std::function<bool(TestClient&)> buy;
  std::function<void(TestClient&)> prepare = [](TestClient&) {};
  bool takesBound = false;
};

class Stones : public ServerTest {
 protected:
  template <class Ask, class Reply>
  static std::function<bool(TestClient&)> asking(const Message<Ask, Reply>& message,
                                                 const Text& json = "{}") {
    // The message is held by reference and must outlive the function, while the JSON is copied.
    return [&message, json](TestClient& he) { return he.ask(message, json)->isSuc; };
  }
  static std::function<void(TestClient&)> furnished(std::function<void(Seat&)> furnish) {
    return [furnish](TestClient& he) { seated(he, furnish); };
  }
  // The counter gives every player a nick of his own, as one purchase alone uses up four players.
  TestClient& newcomer() { return play(format("客{0}", ++newcomers_)); }

 private:
  int newcomers_ = 0;
};

// No price is written down. The first player pays from plenty, and what he lacks afterwards is the
// price. If 4900 of 5000 stones are left, the others get 100 bound, then 50 of each kind, then 100
// free.
TEST_F(Stones, EveryPurchaseTakesThoseThatItsWindowCounts) {
  const auto withCard = [](Seat& seat) {
    cards::extend(seat, cards::Card::Month, 30);
    seat.giveActionPoints(5);
  };
  WS_FreeBuyGoods4GameC pills;
  pills.name = "淬体丹";
  pills.num = 4;
  pills.e = SWBPOneClickType::购买;
  pills.tagN = "三界商人3";
  pills.m_oType = MarketTypeE::LingShi;
  const Purchase purchases[] = {
      {"a shop", asking(kFreeBuyGoods4Game, frames::body(pills))},
      {"a duel permit", asking(kFreeFS_JueDouXuKe, R"({"isJD":true})")},
      {"alms", asking(kFreeFS_JueDouXuKe)},
      {"an appointment", asking(kFreeHD_YueZhan)},
      {"a comprehension", asking(kMI_CanWuGF, R"({"n":"裁纸刀"})"), furnished([](Seat& seat) {
         seat.player().learnNewWG(true, "裁纸刀", {.idx = 0, .isAddBag = true});
       })},
      {"automatic mining", asking(kWK_Auto, R"({"times":2})"), furnished(withCard)},
      {"the garden's keeper", asking(kZZ_Auto, R"({"type":"委托"})"),
       [&](TestClient& he) {
         seated(he, withCard);
         give(he, "灵草种子", 1);
         he.ask(kZZ_Plant, R"({"x":-3,"y":2,"n":"灵草种子","zz_num":1})");
       }},
      {"a sect",
       [](TestClient& he) {
         // The account's id makes the name differ for each of the four players who found a sect.
         return he.ask(kZM_Create, format(R"({"name":"{0}宗"})", he.id()))->isSuc;
       },
       furnished([](Seat& seat) { seat.player().m_uBodyExp = 1e6; })},
      {"the fee of a sale", asking(kFreePM_Sell, R"({"n":"铜矿","num":1,"ls":100})"),
       furnished([](Seat& seat) { seat.give("铜矿", 1); })},
      {"the smith among the adventures", asking(kQY_Buy, R"({"type":"装备商人","n":"青钢剑"})"),
       [&](TestClient& he) {
         seated(he, withCard);
         runTestOrder("offer", he.id(), "12");
         he.ask(kQY_ChooseOne, R"({"id":"12"})");
       },
       true},
      {"a lesson of an old sect", asking(kZM_NPC_XueXi, R"({"n":"霸王拳","zw":"供奉"})"),
       [&](TestClient& he) {
         // Joining comes first, because the next step writes through the membership that it
         // creates.
         he.ask(kZM_NPC_Join, R"({"zm_n":"原地门"})");
         seated(he, [](Seat& seat) { seat.player().m_oZM_NPC_D->zm_gx = 100; });
       },
       true},
      {"the spirit array", asking(kSLM_JLZ_AddLs, R"({"ls":6})"), {}, true},
      {"a building of the abode", asking(kSLM_Up_Buiding, R"({"n":"聚灵阵"})"), {}, true},
  };
  for (const Purchase& purchase : purchases) {
    SCOPED_TRACE(purchase.what);
    // Returns the stones left of both kinds, or nothing when the purchase was refused, which keeps
    // a refusal apart from having spent everything. The stones are handed out after the
    // preparation, so it can't use them up.
    const auto left = [&](double free, double bound) -> std::optional<double> {
      TestClient& he = newcomer();
      // Entries that pass `{}` to reach the last field hold an empty function, and calling that
      // would throw. The default that does nothing applies only where the field is left out.
      if (purchase.prepare) purchase.prepare(he);
      give(he, "灵石", free);
      give(he, "绑定灵石", bound);
      if (!purchase.buy(he)) return std::nullopt;
      return countOf(he, "灵石") + countOf(he, "绑定灵石");
    };
    constexpr int kPlenty = 5000;
    const std::optional<double> rest = left(kPlenty, 0);
    // Stops the whole test, since without a first purchase there is no price to go on with.
    ASSERT_TRUE(rest);
    const double price = kPlenty - *rest;
    // A price of zero would make the following checks meaningless, as they'd hand out no stones.
    EXPECT_GT(price, 0);
    EXPECT_EQ(left(0, price).has_value(), purchase.takesBound) << "bound stones alone";
    // Halves are not rounded: a price of 5 gives 2.5 of each kind, which still add up to it.
    EXPECT_EQ(left(price / 2, price / 2).has_value(), purchase.takesBound)
        << "stones of both kinds";
    // A refusal is not equal to 0, so this checks both that the exact price suffices and that
    // nothing is left.
    EXPECT_EQ(left(price, 0), 0) << "free stones alone";
  }
}

}  // namespace
}  // namespace server
