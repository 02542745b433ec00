// Lets features add data about the player, such as the rank, to analytics events. Each feature sets a
// function that returns its data, or std::nullopt if there is none.
//
//   featureAnalytics.Experience = [&ranks] {
//     return FeatureAnalytics::Rank{ranks.Points(), ranks.Current()};
//   };
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/terms/game_terms.h"
#include "platform/analytics/vardimont_analytics.h"

namespace game {

struct FeatureAnalytics {
  struct Scores {
    int Day = 0;
    int Week = 0;
    int Month = 0;
    int Total = 0;
  };
  struct Rank {
    int Experience = 0;
    int Number = 0;
  };
  // The player collects either stars or wins to reach the next progress level of a difficulty.
  struct DifficultyProgress {
    int EarnedStars = 0;  // for the last win
    int CollectedStars = 0;
    int CollectedWins = 0;
    int ProgressLevel = 0;
    int LevelsSolvedInARow = 0;
  };
  // The player's place in the global and local leaderboards of the puzzle of the day.
  struct Place {
    int Global = 0;
    int Local = 0;
  };

  std::function<std::optional<Scores>(base::LevelDifficulty)> BestScores;
  std::function<std::optional<Rank>()> Experience;
  std::function<std::optional<DifficultyProgress>()> DiffProgress;  // for the level that was just won
  std::function<std::optional<Place>()> SudokuOfTheDay;

  // These functions add the data to `event`, if there is any.
  void AddBestScores(platform::VardimontAnalytics& event, base::LevelDifficulty difficulty) const;
  bool AddExperience(platform::VardimontAnalytics& event) const;  // returns false if there is no data
  void AddDiffProgress(platform::VardimontAnalytics& event) const;
  void AddSudokuOfTheDay(platform::VardimontAnalytics& event) const;
};

}  // namespace game
