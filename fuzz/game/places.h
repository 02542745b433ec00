// Lists the features that use data from servers, and how a player gets to them.
#pragma once

#include <span>

#include "base/random.h"
#include "tests/support/scenario.h"

namespace fuzz {

struct Place {
  std::string name;
  // The names of the nodes to tap, starting in the menu.
  std::vector<std::string> way;
  // The servers' services whose responses this feature uses.
  std::vector<std::string> services;
  // The folder with the files that the servers offer for this feature.
  std::string served;
  // Settings that make the servers offer this feature from the first day.
  std::string offer = "{}";
};

std::span<const Place> Places();

// Opens the feature from any screen. Throws an exception if it can't be reached.
void GoTo(const Place& place, test::Scenario& game);
// Taps some buttons, mostly those that lead further into the feature, and wins the levels that they open.
void LookAround(test::Scenario& game, base::Random& random);

}  // namespace fuzz
