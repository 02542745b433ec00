// A player in a running game's tournament.
#pragma once

#include "core/services/project_context.h"
#include "features/tournaments/tournaments_controller.h"
#include "tests/support/story.h"

namespace test {

inline const std::vector<std::string> TournamentsOnly{"me", "awards", "tournaments"};

inline tournaments::TournamentsController& TournamentsModule() {
  return core::ProjectContext::Get<tournaments::TournamentsController>();
}

inline tournaments::TournamentEvent& CurrentTournament() {
  const auto current = TournamentsModule().CurrentTournament();
  if (!current) throw std::runtime_error("there is no tournament");
  return *current;
}

// As a won game does, without its board.
inline void ScoreInTournament(Story& story, int score) {
  TournamentsModule().Data().AppStateSender.OnLevelCompleted.Invoke(score);
  story.Wait(0.5);
}

inline void StartWithTournament(Story& story, StorySetup setup = {}) {
  if (!setup.features) setup.features = TournamentsOnly;
  story.Start(std::move(setup));
  story.WaitFor("banner_tournament");
  story.Wait(0.5);  // it takes no tap while it fades in
}

inline void ReadTournamentTutorial(Story& story) {
  story.WaitForScreen("tournaments_tutorial_popup");
  for (int page = 0; page < 3; ++page) story.Tap("page_next");
}

// With one game, through the first look at the boards, and back in the menu.
inline void JoinTournament(Story& story, int score) {
  ScoreInTournament(story, score);
  story.ToMenu();
  story.Tap("banner_tournament");
  ReadTournamentTutorial(story);
  story.Wait(1);
  story.Tap("back");
}

}  // namespace test
