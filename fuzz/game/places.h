// Lists the places in the game that use data from servers, and how a player gets to them.
#pragma once

#include <span>

#include "base/random.h"
#include "tests/support/scenario.h"

namespace fuzz {

struct Place {
  std::string name;
  std::vector<std::string> way;       // the nodes to tap, starting in the menu
  std::vector<std::string> services;  // the services whose responses are used there
  std::string served;                 // the folder with the files that servers offer for it
  std::string offer = "{}";  // what the servers must offer so that it is available from the first day
};

std::span<const Place> Places();

// Goes to this place from any screen. Throws if it can't be reached.
void GoTo(const Place& place, test::Scenario& game);
// Taps some buttons, mostly those that lead further into the feature, and wins the levels that they open.
void LookAround(test::Scenario& game, base::Random& random);

}  // namespace fuzz
