// What the opening of a level asks of the puzzle of the day, which has a tutorial of its own. While nothing
// is bound under this interface, its levels begin without any.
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
  virtual bool IsTutorialCompleted() const = 0;  // from the moment when it is shown
  virtual void ShowTutorial(ui::WindowsManager& windows, const std::string& placement,
                            std::function<void()> onClose, platform::StatusBarStyle statusBar) = 0;
};

}  // namespace game
