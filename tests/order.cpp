// Tests run in an order by chance, and each begins as in a fresh program.
#include <gtest/gtest.h>

#include <cstdio>

#include "core/lifetimes.h"

namespace {

class Order : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { endLife(Life::Game); }
  void OnTestProgramEnd(const testing::UnitTest& all) override {
    if (all.Passed()) return;
    std::printf("--gtest_shuffle --gtest_random_seed=%d repeats this order\n", all.random_seed());
  }
};

const bool isListening = [] {
  testing::UnitTest::GetInstance()->listeners().Append(new Order);
  return true;
}();

}  // namespace
