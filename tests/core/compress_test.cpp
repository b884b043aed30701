#include "core/compress.h"

#include <gtest/gtest.h>
#include <lz4.h>

#include <cstring>

#include "base/error.h"
#include "core/cipher.h"

namespace {

Text lz4(uint32_t length, uint32_t stored, const std::string& payload) {
  std::string all(8, '\0');
  memcpy(all.data(), &length, 4);
  memcpy(all.data() + 4, &stored, 4);
  return cipher::base64(all + payload);
}

TEST(Compression, ReadsTheBlocksOfTheServer) {
  std::string text;
  for (int i = 0; i < 200; ++i) text += "修真";
  std::string block(1000, '\0');
  int size = LZ4_compress_default(text.data(), block.data(), int(text.size()), 1000);
  block.resize(size_t(size));
  EXPECT_EQ(G_Fun::DecompressBufferLZ4(lz4(1200, uint32_t(size), block + "rest")), Text(text));
  EXPECT_EQ(G_Fun::DecompressBufferLZ4(lz4(3, 3, "abc")), "abc");
  EXPECT_EQ(G_Fun::DecompressBufferLZ4(lz4(2, 3, "abc")), "abc");
  EXPECT_EQ(G_Fun::DecompressBufferLZ4(lz4(0, 0, "")), "");

  const std::pair<Text, std::string> faults[] = {
      {cipher::base64("1234567"), "inputBuffer size is invalid"},
      {lz4(3, 4, "abc"), "inputBuffer size is invalid or has been corrupted"},
      {lz4(1201, uint32_t(size), block), "LZ4 block is corrupted"},
      {lz4(4000000000u, 3, "abc"), "LZ4 block is corrupted"},
      {"*", "Base64"},
  };
  for (const auto& [bad, reason] : faults) {
    try {
      G_Fun::DecompressBufferLZ4(bad);
      ADD_FAILURE() << reason;
    } catch (const GameError& e) {
      EXPECT_NE(std::string(e.what()).find(reason), std::string::npos) << e.what();
    }
  }
}

TEST(Compression, LzmaGivesBackWhatItGot) {
  std::string text;
  for (int i = 0; i < 30000; ++i) text += std::to_string(i * i) + "行";
  std::string packed = G_Fun::compressLZMA(text);
  EXPECT_LT(packed.size(), text.size() / 2);
  EXPECT_EQ(G_Fun::decompressLZMA(packed), text);
  EXPECT_EQ(G_Fun::DecompressStringLZMA(cipher::base64(packed)), Text(text));
  EXPECT_EQ(G_Fun::decompressLZMA(G_Fun::compressLZMA("")), "");

  std::string cut = packed.substr(0, packed.size() / 2), negative = packed, flipped = packed;
  negative[12] = char(0x80);
  flipped[packed.size() / 2] ^= 0x55;
  for (const std::string& bad : {cut, negative, flipped, std::string("x")}) {
    EXPECT_THROW(G_Fun::decompressLZMA(bad), GameError);
  }
}

TEST(Compression, AFewBytesCantFillTheMemory) {
  const std::string bomb = G_Fun::compressLZMA(std::string(G_Fun::kLongestUnpacked + 1, ' '));
  EXPECT_LT(bomb.size(), 20000u);
  EXPECT_THROW(G_Fun::decompressLZMA(bomb), GameError);
}

}  // namespace
