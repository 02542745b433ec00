// Creates the widgets of the win screen.
#pragma once

#include "game/flow/hooks/win_widgets.h"

namespace menu {

class WidgetsListProvider {
 public:
  void Initialize();
  // Each call creates new widgets.
  game::WinScreenWidgets GetAllWidgetsWrappers();
  static std::vector<engine::Template> GetAllWidgetsFromWrappers(const game::WinScreenWidgets& wrappers);

 private:
  std::vector<std::unique_ptr<game::IWidgetProvider>> _providers;
};

}  // namespace menu
