#pragma once
#include <cstdint>
#include <random>

// Random numbers. Each thread draws from a generator of its own; the main thread's can be given a
// seed.
namespace chance {

// Uniform in [min, max); min when the range is empty.
int32_t next(int32_t min, int32_t max);
float next(float min, float max);
// Uniform in [0, 1).
double part();
// Seeds the calling thread's generator.
void seed(uint64_t value);

using Generator = std::mt19937_64;

// While it lives, all draws of the calling thread come from the given generator.
class DrawFrom {
 public:
  explicit DrawFrom(Generator& generator);
  ~DrawFrom();
  DrawFrom(const DrawFrom&) = delete;
  DrawFrom& operator=(const DrawFrom&) = delete;

 private:
  Generator* before_;
};

}  // namespace chance
