// Parameters of the tournament windows.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "features/tournaments/rules/tournament_event.h"
#include "ui/popups/slided_pop_up_vc.h"

namespace tournaments {

struct TournamentUISettings {
  SharedTournament Tournament;
  std::string Placement;     // where the player came from, for analytics
  bool SendRequest = false;  // whether the leaderboards request new data
  ui::Action OnClose;        // called at the end of the frame in which a popup has closed
  std::optional<int> SortingOrder;
};

struct TournamentAwardPopUpSettings : TournamentUISettings {
  std::uint32_t MedalId = 0;
};

struct TournamentWithStepsSettings : TournamentUISettings, ui::PagesSettings {
  std::vector<std::uint32_t> Medals;  // one for each page; empty for the tutorial
};
using TournamentAwardsPopUpSettings = TournamentWithStepsSettings;

}  // namespace tournaments
