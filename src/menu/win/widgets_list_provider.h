// The widgets of a won level: asks the provider of every feature that there is, in the order of the screen.
#pragma once

#include "game/flow/win_widgets.h"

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

// Tournaments bring their wrapper themselves.
class ITournamentsWidgetProviderService {
 public:
  virtual ~ITournamentsWidgetProviderService() = default;
  virtual std::shared_ptr<game::WinScreenWidgetWrapper> Wrapper() = 0;  // none: no tournament is visible
};
class TournamentsWidgetProvider final : public game::BaseWidgetProvider {
 public:
  TournamentsWidgetProvider();

 protected:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;

 private:
  std::shared_ptr<game::WinScreenWidgetWrapper> _wrapper;
};

}  // namespace menu
