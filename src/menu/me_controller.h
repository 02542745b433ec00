// The screen "Me": the player's avatar, awards and statistics, and all options. Where it exists it takes the
// place of the menu's buttons for awards and options, and of the statistics tab.
#pragma once

#include <vector>

#include "base/terms/global_signals.h"

namespace menu {

class ISudokuMeController {
 public:
  virtual ~ISudokuMeController() = default;
  virtual bool IsEnabled() const = 0;
  virtual void OpenWindow(const std::vector<base::TabBarButtonType>& tabs) = 0;
};

// For a game without that screen. One that has it binds its own in its place.
class DummySudokuMeController final : public ISudokuMeController {
 public:
  bool IsEnabled() const override { return false; }
  void OpenWindow(const std::vector<base::TabBarButtonType>& /*tabs*/) override {}
};

}  // namespace menu
