#include "base/random.h"

namespace base {

// Seeds a xoroshiro128+ generator. splitmix64 mixes the seed, so that similar seeds lead to different
// sequences.
void Random::Seed(std::uint64_t seed) {
  for (auto& word : _state) {
    seed += 0x9e3779b97f4a7c15;
    std::uint64_t mixed = seed;
    mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
    word = mixed ^ (mixed >> 31);
  }
}

std::uint64_t Random::Next() {
  const auto rotate = [](std::uint64_t x, int bits) { return (x << bits) | (x >> (64 - bits)); };
  const std::uint64_t first = _state[0];
  const std::uint64_t result = first + _state[1];
  const std::uint64_t mixed = first ^ _state[1];
  _state[0] = rotate(first, 24) ^ mixed ^ (mixed << 16);
  _state[1] = rotate(mixed, 37);
  return result;
}

int Random::Range(int low, int high) {
  if (high <= low) return low;
  const auto span = static_cast<std::uint64_t>(static_cast<std::int64_t>(high) - low);
  return static_cast<int>(low + static_cast<std::int64_t>((Next() >> 11) % span));
}

float Random::Range(float low, float high) {
  return low + static_cast<float>(Value()) * (high - low);
}

double Random::Value() {
  constexpr double Largest = (1ull << 53) - 1;
  return static_cast<double>(Next() >> 11) / Largest;
}

}  // namespace base
