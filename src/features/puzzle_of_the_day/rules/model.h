// The current state of the puzzle of the day, with the result of the last win.
#pragma once

#include <optional>

#include "core/settings/config_controller.h"
#include "core/settings/profiles.h"
#include "features/puzzle_of_the_day/clock/connection_controller.h"
#include "features/puzzle_of_the_day/clock/time_manager.h"
#include "features/puzzle_of_the_day/leaderboard/leaderboard_data.h"
#include "features/puzzle_of_the_day/wire/tables.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayModel {
 public:
  struct Services {
    const core::GameProfileManager& Profile;
    const SudokuOfTheDayTimeManager& Time;
    const SudokuOfTheDayConnectionController& Connection;
  };
  // Later changes of `config` have no effect.
  SudokuOfTheDayModel(const Services& services, const core::IConfigController& config, bool isInTestGroup,
                      std::string_view defaultCountry);

  bool IsEnabled() const { return _isEnabled; }
  bool IsAvailable() const;  // enabled, and the player has won enough levels
  bool IsInternetAvailable() const;

  // Don't call these functions before the server time is known, except TryGetUtcNow().
  base::DateTime UtcNow() const { return _services.Time.UtcNow(); }
  std::int64_t TodayTimestamp() const;
  bool PassedToday() const;
  std::optional<base::DateTime> TryGetUtcNow() const;

  // Country codes are in lower case.
  const std::string DefaultCountryCode;
  std::string CountryCode;

  // --- the last win
  std::uint64_t LastTimePassedTimestamp = 0;  // the day of the last win; 0 if there is none
  int PassedTime = 0;                         // milliseconds
  int PassedTimeInSeconds() const { return PassedTime / 1000; }
  std::optional<SudokuOfTheDayLevelData> PassedLevel;
  std::vector<float> PlayerScoreSegments;

  // --- leaderboards at the last update
  LeaderboardData GlobalLeaderboard{LeaderboardType::Global};
  LeaderboardData LocalLeaderboard{LeaderboardType::Local};
  int LastGlobalPlayerPlace = 0;
  int LastLocalPlayerPlace = 0;
  int TotalUsersCount = 0;  // simulated players of the whole day

 private:
  Services _services;
  const bool _isEnabled;
  const int _winsToShow;
};

}  // namespace puzzle_of_the_day
