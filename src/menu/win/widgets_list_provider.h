// Creates the widgets of the win screen for a won level, in their order on the screen. Each kind of widget
// has its own provider.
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

// Adds the widget with the score and time. The puzzle of the day has its own widget instead.
class StatsWidgetProvider final : public game::BaseWidgetProvider {
 public:
  StatsWidgetProvider() : BaseWidgetProvider({base::GameType::SudokuOfTheDay}) {}

 protected:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;
};

// Adds the widget of the current tournament, if there is one.
class TournamentsWidgetProvider final : public game::BaseWidgetProvider {
 protected:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;
};

}  // namespace menu
