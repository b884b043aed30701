#include <gtest/gtest.h>

#include "trade/rules/ed_cs.h"

TEST(DerivedPrices, PawnPriceFollowsTypeRealmAndGrade) {
  const struct {
    const char *name, *type;
    int realm, grade;
    double price;
  } cases[] = {{"x", "丹药", 2, 0, 0.7000000476837158},
               {"疗伤丹", "丹药", 2, 0, 0},
               {"虚空石", "任务", 1, 0, 50},
               {"x", "宝石", 7, 0, 35},
               {"x", "碎片", 2, 0, 6},
               {"x", "法术", 3, 2, 740},
               {"x", "鞋子", 2, 0, 70},
               {"x", "种子", 2, 0, 0}};
  for (const auto& c : cases) {
    EXPECT_EQ(ED_CS::getSellOneLs(c.name, c.type, c.realm, c.grade), c.price) << c.type;
  }
}
