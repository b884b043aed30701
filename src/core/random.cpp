#include "core/random.h"

#include <utility>

namespace {

thread_local chance::Generator* lentGenerator = nullptr;

chance::Generator& generator() {
  if (lentGenerator) return *lentGenerator;
  thread_local chance::Generator own{std::random_device{}() * 4294967296ull +
                                     std::random_device{}()};
  return own;
}

}  // namespace

namespace chance {

int32_t next(int32_t min, int32_t max) {
  if (min >= max) return min;
  auto range = uint64_t(int64_t(max) - min);
  // The excess of 2^64 over a multiple of the range is too small to notice.
  return int32_t(min + int64_t(generator()() % range));
}

double part() { return double(generator()() >> 11) * 0x1p-53; }

float next(float min, float max) {
  float v = min + float(part()) * (max - min);
  return v < max || max <= min ? v : min;
}

void seed(uint64_t value) { generator().seed(value); }

DrawFrom::DrawFrom(Generator& generator) : before_(std::exchange(lentGenerator, &generator)) {}

DrawFrom::~DrawFrom() { lentGenerator = before_; }

}  // namespace chance
