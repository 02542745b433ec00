#include "features/puzzle_of_the_day/leaderboard/leaderboard_generator.h"

#include "features/puzzle_of_the_day/clock/day_timestamp.h"
#include "features/puzzle_of_the_day/leaderboard/leaderboard_simulation.h"
#include "features/puzzle_of_the_day/leaderboard/score_segments.h"

namespace puzzle_of_the_day {

LeaderboardSnapshot SudokuOfTheDayLeaderboardGenerator::CreateLeaderboards(base::DateTime utcTime) const {
  LeaderboardSnapshot result;
  const auto& lastWin = _serialization.Data().PassedLevel;
  result.PassedLevel =
      _data.GetLevelData(lastWin.LevelId, static_cast<base::LevelDifficulty>(lastWin.Difficulty));
  if (!result.PassedLevel) return result;

  const base::LevelDifficulty difficulty = result.PassedLevel->Difficulty;
  const PlayerCount playerCount = GetCurrentPlayerCount(utcTime, difficulty);
  result.TotalUsersCount = GetTotalUsersCount(ToSeed(DayTimestamp(utcTime)), difficulty);
  result.GlobalLeaderboard.TotalUsers = playerCount.Global;
  result.LocalLeaderboard.TotalUsers = playerCount.Local;
  result.PlayerScoreSegments = GeneratePlayerScores(*result.PassedLevel);
  const std::int64_t today = _model.TodayTimestamp();
  const std::int32_t countrySeed = ToSeed(today + GetCountryIndex());
  const auto& weights = _data.Settings().TopProbabilityData.probability;
  SimulateLeaderboards(
      {.DaySeed = ToSeed(today),
       .Hour = utcTime.Hour(),
       .PlayerTime = _model.PassedTime(),
       .SegmentBoundaries = result.PlayerScoreSegments,
       .BestTimeInCountry = GetFirstPlaceTime(result.PlayerScoreSegments, weights, countrySeed),
       .CountryShare = GetCountryShare()},
      result.GlobalLeaderboard, result.LocalLeaderboard);
  return result;
}

PlayerPlaces SudokuOfTheDayLeaderboardGenerator::CalculatePlayerPlaces(
    base::DateTime utcTime, base::LevelDifficulty difficulty) const {
  const PlayerCount playerCount = GetCurrentPlayerCount(utcTime, difficulty);
  if (playerCount.Global == 0 || playerCount.Local == 0) return {};
  const LeaderboardSnapshot leaderboards = CreateLeaderboards(utcTime);
  if (!leaderboards.PassedLevel) return {};
  const int globalPlace = leaderboards.LastGlobalPlayerPlace();
  const int globalPlayers = leaderboards.GlobalLeaderboard.TotalUsers;
  const int slowerOrEqualPlayers = globalPlayers - globalPlace + 1;
  return {.Global = globalPlace,
          .Local = leaderboards.LastLocalPlayerPlace(),
          .Rating = static_cast<float>(slowerOrEqualPlayers) / static_cast<float>(globalPlayers)};
}

PlayerCount SudokuOfTheDayLeaderboardGenerator::GetCurrentPlayerCount(
    base::DateTime utcTime, base::LevelDifficulty difficulty) const {
  const int globalPlayerCount = GetPlayersPassedCount(_data.PlayersPercentByPlaytime(), utcTime, difficulty);
  return {globalPlayerCount, static_cast<int>(GetCountryShare() * static_cast<float>(globalPlayerCount))};
}

std::vector<float> SudokuOfTheDayLeaderboardGenerator::GeneratePlayerScores(
    const SudokuOfTheDayLevelData& level) const {
  const auto& increasesByDifficulty = _data.Settings().DiffData.ResultIncreaseByDifficulty;
  const auto increases = increasesByDifficulty.find(level.Difficulty);
  std::span<const float> increasePercentages;
  if (increases != increasesByDifficulty.end()) increasePercentages = increases->second.Values;
  return MakeTimeBoundaries(level, increasePercentages);
}

float SudokuOfTheDayLeaderboardGenerator::GetCountryShare() const {
  const auto& shares = _data.ShareOfTotalUsersByCountryCode();
  constexpr float WholeWorld = 1;
  for (const std::string& code : {_model.CountryCode, _model.DefaultCountryCode}) {
    const auto countryShare = shares.find(code);
    if (countryShare != shares.end()) return countryShare->second;
  }
  return WholeWorld;
}

int SudokuOfTheDayLeaderboardGenerator::GetCountryIndex() const {
  const auto& countries = _data.Countries();
  const auto country = std::ranges::find(countries, _model.CountryCode);
  return country == countries.end() ? 0 : static_cast<int>(country - countries.begin());
}

}  // namespace puzzle_of_the_day
