// Returns the widgets for a won level, in their order on the screen. Each kind of widget has its own
// provider.
#pragma once

#include "game/flow/hooks/win_widgets.h"

namespace menu {

class WidgetsListProvider {
 public:
  void Initialize();
  // Creates new widgets in each call.
  game::WinScreenWidgets GetAllWidgetsWrappers();
  static std::vector<engine::Template> GetAllWidgetsFromWrappers(const game::WinScreenWidgets& wrappers);

 private:
  std::vector<std::unique_ptr<game::IWidgetProvider>> _providers;
};

// The widget with score and time. The puzzle of the day has its own.
class StatsWidgetProvider final : public game::BaseWidgetProvider {
 public:
  StatsWidgetProvider() : BaseWidgetProvider({base::GameType::SudokuOfTheDay}) {}

 protected:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;
};

// The widget of the current tournament, if there is one.
class TournamentsWidgetProvider final : public game::BaseWidgetProvider {
 protected:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;
};

}  // namespace menu
