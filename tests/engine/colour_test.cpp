#include "base/colour.h"

#include <gtest/gtest.h>

TEST(Colour, ReadsSixAndEightDigitsInEitherCase) {
  EXPECT_EQ(readColour("#d9B36a"), palette::gold);
  EXPECT_EQ(readColour("FF000080"), rgb(0xFF0000, 128 / 255.f));
  for (auto wrong : {"", "FFF", "GG0000", "-10000", "FF00001", "FF 000"})
    EXPECT_FALSE(readColour(wrong)) << wrong;
}
