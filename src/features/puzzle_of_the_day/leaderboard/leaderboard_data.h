// The visible part of a leaderboard: the first three places, the player's place and some places below it.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

namespace puzzle_of_the_day {

enum class LeaderboardType { Global = 0, Local = 1 };

inline constexpr int TopSpots = 3;

struct SudokuOfTheDayPlace {
  bool Enabled = false;  // whether this leaderboard contains the entry
  int Place = -1;        // 1-based; −1 if unknown

  bool IsInTop() const { return Place <= TopSpots; }
  bool IsTopFour() const { return Place <= TopSpots + 1; }
};

struct LeaderboardPlayerData {
  std::string Name;
  int Time = 0;  // milliseconds
  SudokuOfTheDayPlace GlobalPlace;
  SudokuOfTheDayPlace LocalPlace;
  bool IsPlayer = false;

  // Every player in a country's leaderboard is also in the global one.
  void Enable(LeaderboardType type) { GlobalPlace.Enabled = GetPlace(type).Enabled = true; }
  SudokuOfTheDayPlace& GetPlace(LeaderboardType type) {
    return type == LeaderboardType::Local ? LocalPlace : GlobalPlace;
  }
  const SudokuOfTheDayPlace& GetPlace(LeaderboardType type) const {
    return type == LeaderboardType::Local ? LocalPlace : GlobalPlace;
  }
};

struct LeaderboardData {
  LeaderboardType Type = LeaderboardType::Global;
  int TotalUsers = 0;
  std::vector<LeaderboardPlayerData> Players;  // empty if the player has no result

  bool IsGlobal() const { return Type == LeaderboardType::Global; }
  // Returns place 0 if the leaderboard doesn't contain the player.
  SudokuOfTheDayPlace PlayerPlace() const {
    const auto player = std::ranges::find_if(Players, &LeaderboardPlayerData::IsPlayer);
    return player == Players.end() ? SudokuOfTheDayPlace{.Place = 0} : player->GetPlace(Type);
  }
  bool IsPlayerInTop() const { return PlayerPlace().IsInTop(); }
  bool IsTopFour() const { return PlayerPlace().IsTopFour(); }
};

}  // namespace puzzle_of_the_day
