// A board as the screens read it: three entries for the podium, then the player's neighbourhood.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

namespace puzzle_of_the_day {

enum class LeaderboardType { Global = 0, Local = 1 };

inline constexpr int TopSpots = 3;

struct SudokuOfTheDayPlace {
  bool Enabled = false;  // the entry belongs to that board
  int Place = -1;        // from 1; −1: none

  bool IsInTop() const { return Place <= TopSpots; }
  bool IsTopFour() const { return Place <= TopSpots + 1; }
};

struct LeaderboardPlayerData {
  std::string Name;
  int Time = 0;  // milliseconds
  SudokuOfTheDayPlace GlobalPlace;
  SudokuOfTheDayPlace LocalPlace;
  bool IsPlayer = false;

  // Whoever is on the country's board is on the world's too.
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
  std::vector<LeaderboardPlayerData> Players;  // empty while there is no result

  bool IsGlobal() const { return Type == LeaderboardType::Global; }
  // Place 0 on an empty board.
  SudokuOfTheDayPlace PlayerPlace() const {
    const auto player = std::ranges::find_if(Players, &LeaderboardPlayerData::IsPlayer);
    return player == Players.end() ? SudokuOfTheDayPlace{.Place = 0} : player->GetPlace(Type);
  }
  bool IsPlayerInTop() const { return PlayerPlace().IsInTop(); }
  bool IsTopFour() const { return PlayerPlace().IsTopFour(); }
};

}  // namespace puzzle_of_the_day
