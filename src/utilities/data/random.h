#pragma once
#include <cstdint>
#include <string>

namespace Random {

int Below(int count);  // from 0 on; 0 if the count isn't positive
float Between(float low, float high);
void Seed(uint32_t seed);  // the same numbers from here on, for tests

std::string Id();  // unique: 36 lower-case characters, and never seeded

}  // namespace Random
