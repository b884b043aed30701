#pragma once
#include <cstdint>
#include <random>

// Chance. Each thread draws from a generator of its own; the main thread's can be given a seed.
namespace chance {

// Evenly from min to max, max left out; min when that is no range.
int32_t next(int32_t min, int32_t max);
float next(float min, float max);
// Evenly from 0 to 1, 1 left out.
double part();
// The same sequence each run, on the calling thread.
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
