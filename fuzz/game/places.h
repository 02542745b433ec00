// Where a player meets what servers send, and how they get there.
#pragma once

#include <span>

#include "base/random.h"
#include "tests/support/story.h"

namespace fuzz {

struct Place {
  std::string name;
  std::vector<std::string> way;       // taps from the menu
  std::vector<std::string> services;  // whose answers it reads
  std::string served;                 // the folder of its files
  std::string offer = "{}";           // what the servers need to list it from the first day
};

std::span<const Place> Places();

// From anywhere. Throws when it can't be reached.
void GoTo(const Place& place, test::Story& game);
// Goes on by the button that invites most, now and then by any other, and wins the level that it comes to.
void LookAround(test::Story& game, base::Random& random);

}  // namespace fuzz
