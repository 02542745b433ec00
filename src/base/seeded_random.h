// A sequence of numbers that its seed fixes bit for bit, on every device and for ever: stored level codes and
// simulated leaderboards are made of it. For anything else there is Random.
#pragma once

#include <array>
#include <cstdint>
#include <utility>

namespace base {

class SeededRandom {
 public:
  explicit SeededRandom(std::int32_t seed);
  SeededRandom();  // with a seed that cannot be repeated

  // The upper bound is left out. An empty range gives its lower bound; a negative one throws
  // std::out_of_range.
  std::int32_t Next();
  std::int32_t Next(std::int32_t max);
  std::int32_t Next(std::int32_t min, std::int32_t max);

 private:
  double Sample();

  std::array<std::int32_t, 56> _state{};  // the first is not used
  std::size_t _next = 0;
  std::size_t _lagging = 21;
};

template <class List>
void Shuffle(List& list, SeededRandom& random) {
  for (auto count = static_cast<std::int32_t>(list.size()); count > 1; --count)
    std::swap(list[random.Next(count)], list[count - 1]);
}

}  // namespace base
