// Generates names for simulated players from an adjective and an animal, for example "Brave Otter".
#pragma once

#include <map>
#include <string>

#include "base/seeded_random.h"

namespace puzzle_of_the_day {

struct NameGenerator {
  using Names = std::map<int, std::string>;

  static std::string GetName(base::SeededRandom& random);
  static std::string GetName(int adjective, int noun);
  // Returns the name for `key` in `usedNames`, or adds a new, unique one.
  static std::string Generate(base::SeededRandom& random, int key, Names* usedNames);
};

}  // namespace puzzle_of_the_day
