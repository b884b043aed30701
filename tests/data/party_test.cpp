#include "core/toast.h"
#include "data/world.h"
#include "persons/dw_ma.h"

TEST_F(World, CompanionsComeAndGo) {
  std::vector<std::string> said;
  setToast([&](const Text& s) { said.push_back(s.str()); });
  static int changes;  // the listener stays
  DW_Ma::changed.add([] { ++changes; });
  DW_Ma& party = *DW_Ma::GI();
  party.JoinDW("阿飞", {});
  party.JoinDW("聂铁匠", {});
  party.JoinDW("叶知秋", {});
  EXPECT_TRUE(said[0].find("阿飞") != std::string::npos);
  EXPECT_EQ(said[2], "你的队友已经满员，请遣散一个队友。");
  party.LeftDW("阿飞");
  EXPECT_EQ(player()->getAryDW().count(), 1);
  EXPECT_EQ(player()->getAryDW()[0]->n, "聂铁匠");
  EXPECT_EQ(changes, 3);
  setToast(nullptr);
}
