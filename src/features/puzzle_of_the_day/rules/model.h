// The current state of the puzzle of the day: whether the player can play it, the last win and the
// leaderboards.
#pragma once

#include <optional>

#include "core/settings/config_controller.h"
#include "core/settings/profiles.h"
#include "features/puzzle_of_the_day/clock/connection_controller.h"
#include "features/puzzle_of_the_day/clock/time_manager.h"
#include "features/puzzle_of_the_day/leaderboard/leaderboard_data.h"
#include "features/puzzle_of_the_day/rules/serialization_controller.h"
#include "features/puzzle_of_the_day/wire/tables.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayModel {
 public:
  struct Services {
    const core::GameProfileManager& Profile;
    const SudokuOfTheDayTimeManager& Time;
    const SudokuOfTheDayConnectionController& Connection;
    const SudokuOfTheDaySerializationController& Serialization;
  };
  // `config` is only read here, so later changes to it have no effect.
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
  std::uint64_t LastTimePassedTimestamp() const { return LastWin().Timestamp; }  // 0 if there is none
  int PassedTime() const { return LastWin().Time; }                              // milliseconds
  int PassedTimeInSeconds() const { return PassedTime() / 1000; }

  // --- leaderboards at the last update
  std::optional<SudokuOfTheDayLevelData> PassedLevel;  // the level of the last win
  std::vector<float> PlayerScoreSegments;              // see leaderboard/score_segments.h
  LeaderboardData GlobalLeaderboard{LeaderboardType::Global};
  LeaderboardData LocalLeaderboard{LeaderboardType::Local};
  int LastGlobalPlayerPlace = 0;
  int LastLocalPlayerPlace = 0;
  int TotalUsersCount = 0;  // simulated players of the whole day

 private:
  const SudokuOfTheDayPassedLevelSerializableData& LastWin() const {
    return _services.Serialization.Data().PassedLevel;
  }

  Services _services;
  const bool _isEnabled;
  const int _winsToShow;
};

}  // namespace puzzle_of_the_day
