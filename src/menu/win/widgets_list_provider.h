// The widgets of a won level: asks the provider of every feature that there is, in the order of the screen.
#pragma once

#include "game/flow/hooks/win_widgets.h"

namespace menu {

class WidgetsListProvider {
 public:
  void Initialize();
  // New ones with each call.
  game::WinScreenWidgets GetAllWidgetsWrappers();
  static std::vector<engine::Template> GetAllWidgetsFromWrappers(const game::WinScreenWidgets& wrappers);

 private:
  std::vector<std::unique_ptr<game::IWidgetProvider>> _providers;
};

// The figures of the game; the puzzle of the day has its own.
class StatsWidgetProvider final : public game::BaseWidgetProvider {
 public:
  StatsWidgetProvider() : BaseWidgetProvider({base::GameType::SudokuOfTheDay}) {}

 protected:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;
};

// The player's place in the tournament, while one is visible.
class TournamentsWidgetProvider final : public game::BaseWidgetProvider {
 protected:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;
};

}  // namespace menu
