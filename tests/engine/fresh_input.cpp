// Each test begins with the input on, and long after the last finger.
#include <gtest/gtest.h>

#include "engine/clock.h"
#include "engine/touch.h"

namespace {

class FreshInput : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    touch::cancel();
    touch::setEnabled(true);
    gameClock::setScale(1);
    gameClock::advance(1);
  }
};

const bool isListening = [] {
  testing::UnitTest::GetInstance()->listeners().Append(new FreshInput);
  return true;
}();

}  // namespace
