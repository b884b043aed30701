#include "world/exploration.h"

TEST_F(Exploration, ADayBeginsAtHomeAndATapWalksAlongTheLines) {
  EXPECT_EQ(here(), "x_0_y_-8");
  EXPECT_EQ(map().getPlaceName(), "旧屋");
  tapCell(0, -6);
  run(2);
  EXPECT_EQ(here(), "x_0_y_-6");
  EXPECT_FALSE(ExploreKuangClick::IsMoveAni());
}
