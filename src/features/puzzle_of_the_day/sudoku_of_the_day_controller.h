// Starts today's puzzle, opens the leaderboard, and stores the result of a win.
#pragma once

#include "base/terms/global_signals.h"
#include "features/puzzle_of_the_day/rules/analytics.h"
#include "features/puzzle_of_the_day/rules/level_starter.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayController {
 public:
  struct Services {
    const SudokuOfTheDayModel& Model;
    SudokuOfTheDaySerializationController& Serialization;
    SudokuOfTheDayLeaderboardGenerator& LeaderboardGenerator;
    SudokuOfTheDayLevelStarter& Starter;
    SudokuOfTheDayAnalytics& Analytics;
    base::GlobalSignals& Signals;
    std::function<ui::WindowsManager&()> Windows;  // returns the window manager of the current scene
  };
  explicit SudokuOfTheDayController(Services services);

  const SudokuOfTheDayModel& Model() const { return _services.Model; }
  void StartLevel() { _services.Starter.StartLevel(); }
  void OpenLeaderboard(std::string_view placement);
  void UpdateData();  // updates the model's leaderboards to the current time

  // Stores the result of a win, and the places that the player will have at the end of the day. These can be
  // calculated in advance, because the leaderboards are simulated.
  void OnSudokuOfTheDayWin(int levelId, int milliseconds, base::LevelDifficulty difficulty);

 private:
  void HandleLevelResolved(const base::LevelSignalData& level);
  void OnWidgetClicked();
  void StorePredictedFinalPlaces(base::LevelDifficulty difficulty);

  Services _services;
  base::Scope _scope;
};

}  // namespace puzzle_of_the_day
