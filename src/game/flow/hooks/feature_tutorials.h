// The tutorial that is shown when the player opens a puzzle of the day for the first time.
#pragma once

#include <functional>
#include <string>

#include "platform/services/status_bar_style.h"

namespace ui {
class WindowsManager;
}

namespace game {

class ISudokuOfTheDayTutorialController {
 public:
  virtual ~ISudokuOfTheDayTutorialController() = default;
  virtual bool IsTutorialCompleted() const = 0;  // also true while the tutorial is shown for the first time
  virtual void ShowTutorial(ui::WindowsManager& windows, const std::string& placement,
                            std::function<void()> onClose, platform::StatusBarStyle statusBar) = 0;
};

}  // namespace game
