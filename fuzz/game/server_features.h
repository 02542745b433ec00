// Lists the features that use data from servers, and how to open them.
#pragma once

#include <span>

#include "base/random.h"
#include "tests/support/scenario.h"

namespace fuzz {

struct ServerFeature {
  std::string name;
  // The names of the buttons that open the feature from the menu, in order.
  std::vector<std::string> buttonsFromMenu;
  // The simulated web services to test together with this feature.
  std::vector<std::string> services;
  // The folder of downloadable files to test together with this feature.
  std::string servedFolder;
  // Settings that make the servers offer this feature from the first day.
  std::string serverSettings = "{}";
};

std::span<const ServerFeature> ServerFeatures();

// Opens the menu from any screen, then taps these buttons. Throws an exception if a button doesn't appear.
void TapFromMenu(const std::vector<std::string>& buttons, test::Scenario& game);
// Taps some buttons, mostly those that lead further into the feature, and wins each level that opens.
void TapRandomButtonsAndWinLevels(test::Scenario& game, base::Random& random);

}  // namespace fuzz
