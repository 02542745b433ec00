// Generates random numbers that depend only on the seed. They must stay the same on every device and in all
// future versions of the game, because stored level codes and simulated leaderboards rely on them. For
// anything else, use Random.
#pragma once

#include <array>
#include <cstdint>
#include <utility>

namespace base {

class SeededRandom {
 public:
  explicit SeededRandom(std::int32_t seed);
  SeededRandom();  // uses a random seed, so the sequence can't be repeated

  // Each result is at least `min` (0 by default) and less than `max`. If `min` and `max` are equal, the
  // result is `min`. If `min` is greater than `max`, the function throws std::out_of_range.
  std::int32_t Next();
  std::int32_t Next(std::int32_t max);
  std::int32_t Next(std::int32_t min, std::int32_t max);

 private:
  void FillState(std::int32_t firstNumber);
  void MixState();
  // Both functions return a number in [0, 1). The second one uses two random numbers, and its result has one
  // more random bit.
  double Sample();
  double SampleWithSignBit();

  std::array<std::int32_t, 56> _state{};  // index 0 isn't used
  std::size_t _next = 0;
  std::size_t _lagging = 21;
};

template <class List>
void Shuffle(List& list, SeededRandom& random) {
  for (auto count = static_cast<std::int32_t>(list.size()); count > 1; --count)
    std::swap(list[random.Next(count)], list[count - 1]);
}

}  // namespace base
