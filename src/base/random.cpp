#include "base/random.h"

#include <bit>

namespace base {

namespace {
// The splitmix64 generator. Advances `state` and returns the next random number.
std::uint64_t SplitMix64(std::uint64_t& state) {
  state += 0x9e3779b97f4a7c15;
  std::uint64_t mixed = state;
  mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9;
  mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
  return mixed ^ (mixed >> 31);
}
}  // namespace

// Seeds a xoroshiro128+ generator. splitmix64 mixes the seed, so that similar seeds lead to different
// sequences.
void Random::Seed(std::uint64_t seed) {
  for (std::uint64_t& word : _state) word = SplitMix64(seed);
}

std::uint64_t Random::Next() {
  const std::uint64_t first = _state[0];
  const std::uint64_t result = first + _state[1];
  const std::uint64_t mixed = first ^ _state[1];
  _state[0] = std::rotl(first, 24) ^ mixed ^ (mixed << 16);
  _state[1] = std::rotl(mixed, 37);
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
