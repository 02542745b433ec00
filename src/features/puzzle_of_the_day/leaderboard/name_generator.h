// The names of simulated players: an adjective and an animal, such as "Brave Otter".
#pragma once

#include <map>
#include <string>

#include "base/seeded_random.h"

namespace puzzle_of_the_day {

struct NameGenerator {
  using Names = std::map<int, std::string>;

  static std::string GetName(base::SeededRandom& random);
  static std::string GetName(int adjective, int noun);
  // The name that `taken` has for this key, or else one that it doesn't have yet, which is added.
  static std::string Generate(base::SeededRandom& random, int key, Names* taken);
};

}  // namespace puzzle_of_the_day
