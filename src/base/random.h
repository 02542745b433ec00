// The game's general random number generator. The same seed produces the same numbers on every machine.
#pragma once

#include <cstdint>
#include <iterator>
#include <utility>

namespace base {

class Random {
 public:
  explicit Random(std::uint64_t seed) { Seed(seed); }
  void Seed(std::uint64_t seed);

  std::uint64_t Next();
  // Returns a number from `low` to `high` − 1, or `low` if this range is empty.
  int Range(int low, int high);
  // Returns a number from `low` to `high`, inclusive.
  float Range(float low, float high);
  double Value();  // from 0 to 1, inclusive

  // Returns a random element, or `byDefault` if the list is empty.
  template <class List>
  typename List::value_type Choose(const List& list, typename List::value_type byDefault = {}) {
    return std::empty(list) ? byDefault
                            : list[static_cast<std::size_t>(Range(0, static_cast<int>(std::size(list))))];
  }

  template <class List>
  void Shuffle(List& list) {
    for (int i = static_cast<int>(std::size(list)) - 1; i > 0; --i) std::swap(list[i], list[Range(0, i + 1)]);
  }

 private:
  std::uint64_t _state[2] = {};
};

}  // namespace base
