/*
 * Draws numbers from one shared generator, which is made with a random seed on first use and can
 * be restarted by Seed. Ids draw from std::random_device instead.
 */
#include "utilities/data/random.h"

#include <fmt/format.h>
#include <random>

namespace {
std::mt19937& Generator() {
  static std::mt19937 generator{std::random_device()()};
  return generator;
}
}  // namespace

int Random::Below(int count) {
  // Both bounds are inclusive: Below(6) gives 0 to 5.
  return count <= 0 ? 0 : std::uniform_int_distribution<int>(0, count - 1)(Generator());
}

float Random::Between(float low, float high) {
  return low + (high - low) * std::uniform_real_distribution<float>()(Generator());
}

void Random::Seed(uint32_t seed) { Generator().seed(seed); }

std::string Random::Id() {
  std::random_device source;
  // The version 4 and the variant of such ids stand in fixed places.
  return fmt::format("{:08x}-{:04x}-4{:03x}-{:04x}-{:04x}{:08x}", source(), source() & 0xFFFF,
                     source() & 0xFFF, (source() & 0x3FFF) | 0x8000, source() & 0xFFFF, source());
}
