// The game's name and icon, and the paths of some of its assets.
#pragma once

#include <string_view>

namespace core {

struct SudokuProjectSettings {
  std::string_view BundleId;  // the game's id in the app store, set by the publisher
  std::string_view appName = "Sudoku";
  std::string_view AppNameKey = "app_name";  // the key of the translated name in the main menu
  std::string_view aboutScreenAppNameKey = "app_name_about";
  std::string_view aboutScreenAppIcon = "illustrations/logo-mark";
  std::string_view splashScreenAppIcon = "illustrations/logo-mark";
  std::string_view AwardsList = "config/awards_list";  // the asset that contains the list of awards
};

}  // namespace core
