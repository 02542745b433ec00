// Shows a loading screen while the server is asked for missing data of the current tournament, and then opens
// the tournament's window.
#pragma once

#include <string>

#include "base/scope.h"
#include "features/tournaments/rules/tournament_event.h"
#include "ui/loading/loading_wait.h"

namespace tournaments {

class TournamentsController;

class TournamentLoading {
 public:
  // Returns true if the server must send more data before the tournament can be shown.
  static bool IsNeeded(const TournamentEvent& tournament);

  explicit TournamentLoading(TournamentsController& controller) : _controller(controller) {}
  void Start(const std::string& placement);  // where the player came from, for analytics

 private:
  void RequestTournament(const std::string& placement);
  // Returns false if more data is needed before the tournament can be shown.
  bool TryShowTournament(const BackendSingleResponse& response, const std::string& placement);

  TournamentsController& _controller;
  ui::LoadingWait _loadingScreen;
  base::Scope _scope;
};

}  // namespace tournaments
