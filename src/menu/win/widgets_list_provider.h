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

// Adds the widget with the score and time, except after a puzzle of the day.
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
