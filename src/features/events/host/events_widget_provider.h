// Adds live event widgets to the win screen.
#pragma once

#include "game/flow/hooks/win_widgets.h"

namespace events {

class EventsPublicApi;

class EventsWidgetProvider final : public game::BaseWidgetProvider {
 public:
  explicit EventsWidgetProvider(const EventsPublicApi& api)
      : BaseWidgetProvider({base::GameType::SudokuOfTheDay}), _api(api) {}

 private:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;

  const EventsPublicApi& _api;
};

}  // namespace events
