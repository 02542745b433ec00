// Leads from the menu's widget to today's puzzle or to its leaderboard, and records the win.
#pragma once

#include "base/terms/global_signals.h"
#include "features/puzzle_of_the_day/rules/analytics.h"
#include "features/puzzle_of_the_day/rules/level_starter.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayController {
 public:
  struct Services {
    SudokuOfTheDayModel& Model;
    SudokuOfTheDayData& Data;
    SudokuOfTheDaySerializationController& Serialization;
    SudokuOfTheDayLeaderboardGenerator& Generator;
    SudokuOfTheDayLevelStarter& Starter;
    SudokuOfTheDayAnalytics& Analytics;
    base::GlobalSignals& Signals;
    std::function<ui::WindowsManager&()> Windows;  // of the present scene
  };
  explicit SudokuOfTheDayController(Services services);

  const SudokuOfTheDayModel& Model() const { return _services.Model; }
  void StartLevel() { _services.Starter.StartLevel(); }
  void OpenLeaderboard(std::string_view placement);
  void UpdateData();  // the model's boards, for now

  // The stored places are those at the day's end, when its board is full.
  void OnSudokuOfTheDayWin(int levelId, int milliseconds, base::LevelDifficulty difficulty);

 private:
  void HandleLevelResolved(const base::LevelSignalData& level);
  void OnWidgetClicked();

  Services _services;
  base::Scope _scope;
};

}  // namespace puzzle_of_the_day
