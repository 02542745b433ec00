// Helpers for tests in which the player takes part in a tournament.
#pragma once

#include "core/services/project_context.h"
#include "features/tournaments/tournaments_controller.h"
#include "tests/support/scenario.h"

namespace test {

inline const std::vector<std::string> TournamentFeatures{"me", "awards", "tournaments"};

inline tournaments::TournamentsController& GetTournamentsModule() {
  return core::ProjectContext::Get<tournaments::TournamentsController>();
}

inline tournaments::TournamentEvent& GetCurrentTournament() {
  const auto current = GetTournamentsModule().CurrentTournament();
  if (!current) throw std::runtime_error("there is no tournament");
  return *current;
}

// Reports a won level with `score` points, without playing it.
inline void AddTournamentScore(Scenario& scenario, int score) {
  GetTournamentsModule().Data().AppStateSender.OnLevelCompleted.Invoke(score);
  scenario.Wait(0.5);
}

inline void StartWithTournament(Scenario& scenario, ScenarioSetup setup = {}) {
  if (!setup.features) setup.features = TournamentFeatures;
  scenario.Start(std::move(setup));
  scenario.WaitFor("banner_tournament");
  scenario.Wait(0.5);  // the banner ignores taps while it fades in
}

inline void PageThroughTournamentTutorial(Scenario& scenario) {
  scenario.WaitForScreen("tournaments_tutorial_popup");
  for (int page = 0; page < 3; ++page) scenario.Tap("page_next");
}

// Reports a won level with `score` points, opens the leaderboards for the first time, and returns to the
// menu.
inline void JoinTournament(Scenario& scenario, int score) {
  AddTournamentScore(scenario, score);
  scenario.ToMenu();
  scenario.Tap("banner_tournament");
  PageThroughTournamentTutorial(scenario);
  scenario.Wait(1);
  scenario.Tap("back");
}

}  // namespace test
