#include "core/nc.h"

#include <gtest/gtest.h>

#include "base/log.h"

namespace {

struct Owner : Counted {};

struct Bus : testing::Test {
  ~Bus() override { NC::DC().Clear(); }
  void add(const std::string& name, Counted* owner = nullptr, std::function<void()> extra = {}) {
    NC::DC().AddO({NC_Msg::weekEnd,
                   [this, name, extra](const Notification&) {
                     heard += name;
                     if (extra) extra();
                   },
                   owner});
  }
  std::string post() {
    heard.clear();
    NC::DC().Post(NC_Msg::weekEnd);
    return heard;
  }
  std::string heard;
};

TEST(BusMessages, KeepTheirNumbers) {
  EXPECT_EQ(int(NC_Msg::BattleEndOver), 7);
  EXPECT_EQ(int(NC_Msg::DelayCB), 24);
  EXPECT_EQ(int(NC_Msg::InitGameMsg), 36);
  EXPECT_EQ(int(NC_Msg::runHeroUIFlush), 60);
  EXPECT_EQ(int(NC_Msg::Ads_End), 81);
}

TEST_F(Bus, CallsInOrderAndAlsoWhoSubscribesMeanwhile) {
  add("a", nullptr, [this] {
    if (heard == "a") add("c");
  });
  add("b");
  EXPECT_EQ(post(), "abc");
}

TEST_F(Bus, RemovesOneSubscriptionOfAnOwnerAtATime) {
  Ptr<Owner> owner = New;
  add("a", owner.get());
  add("b", owner.get());
  NC::DC().RemoveO(owner.get());
  EXPECT_EQ(post(), "b");
}

TEST_F(Bus, NeverCallsADestroyedOwner) {
  Ptr<Owner> owner = New;
  add("a", owner.get());
  add("b", owner.get());
  add("c");
  owner = nullptr;
  EXPECT_EQ(post(), "c");
  EXPECT_EQ(NC::DC().count(NC_Msg::weekEnd), 1);
}

TEST_F(Bus, AnErrorEndsOnePostAndIsLogged) {
  add("a");
  add("b", nullptr, [] { throw GameError("出错"); });
  add("c");
  int before = errorCount();
  EXPECT_EQ(post(), "ab");
  EXPECT_EQ(errorCount(), before + 1);
  EXPECT_EQ(post(), "ab");
}

}  // namespace
