// How the application calls and shows itself.
#pragma once

#include <string_view>

namespace core {

struct SudokuProjectSettings {
  std::string_view BundleId;  // the store's identifier, given by who publishes the game
  std::string_view appName = "Sudoku";
  std::string_view AppNameKey = "app_name";  // menu and title of the game window
  std::string_view aboutScreenAppNameKey = "app_name_about";
  std::string_view aboutScreenAppIcon = "illustrations/logo-mark";
  std::string_view splashScreenAppIcon = "illustrations/logo-mark";
  std::string_view AwardsList = "config/awards_list";  // the packaged list of awards
};

}  // namespace core
