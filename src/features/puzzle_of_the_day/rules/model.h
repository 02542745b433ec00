// What the screens of the puzzle of the day read: whether the player has it, which day it is, and how their
// last win stands.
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
  // The configuration is read once.
  SudokuOfTheDayModel(const Services& services, const core::IConfigController& config, bool isInTestGroup,
                      std::string_view defaultCountry);

  bool IsEnabled() const { return _isEnabled; }
  bool IsAvailable() const;  // and the player has won often enough
  bool IsInternetAvailable() const;

  // These three need the server's time.
  base::DateTime UtcNow() const { return _services.Time.UtcNow(); }
  std::int64_t TodayTimestamp() const;
  bool PassedToday() const;
  std::optional<base::DateTime> TryGetUtcNow() const;

  // In lower case.
  const std::string DefaultCountryCode;
  std::string CountryCode;

  // --- the last win
  std::uint64_t LastTimePassedTimestamp = 0;  // its day; 0: none
  int PassedTime = 0;                         // milliseconds
  int PassedTimeInSeconds() const { return PassedTime / 1000; }
  std::optional<SudokuOfTheDayLevelData> PassedLevel;
  std::vector<float> PlayerScoreSegments;

  // --- as of the last refresh
  LeaderboardData GlobalLeaderboard{LeaderboardType::Global};
  LeaderboardData LocalLeaderboard{LeaderboardType::Local};
  int LastGlobalPlayerPlace = 0;
  int LastLocalPlayerPlace = 0;
  int TotalUsersCount = 0;  // of the whole day

 private:
  Services _services;
  const bool _isEnabled;
  const int _winsToShow;
};

}  // namespace puzzle_of_the_day
