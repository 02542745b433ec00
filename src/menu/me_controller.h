// The "Me" screen with the player's avatar, awards, statistics and options. If it is enabled, the tab bar has
// a "Me" tab instead of the statistics tab.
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

// Used if the game has no "Me" screen.
class DummySudokuMeController final : public ISudokuMeController {
 public:
  bool IsEnabled() const override { return false; }
  void OpenWindow(const std::vector<base::TabBarButtonType>& /*tabs*/) override {}
};

}  // namespace menu
