/*
 * Turns the player's stored last win into a global and a local leaderboard. The one-argument
 * Update() refreshes the model and then calls the const overload, which gathers player counts,
 * seeds, time boundaries and the country's share for SimulateLeaderboards().
 * CalculatePlayerPlaces() passes temporary leaderboards to the same overload, so it finds the
 * places without changing the model. The win is read from the serialization controller, so it must
 * be stored there before an update.
 */
#include "features/puzzle_of_the_day/leaderboard/leaderboard_generator.h"

#include "features/puzzle_of_the_day/clock/day_timestamp.h"
#include "features/puzzle_of_the_day/leaderboard/leaderboard_simulation.h"
#include "features/puzzle_of_the_day/leaderboard/score_segments.h"

namespace puzzle_of_the_day {

void SudokuOfTheDayLeaderboardGenerator::Update(base::DateTime utcTime) {
  // Must come first, because the total below depends on the PassedLevel set here.
  GeneratePlayerScores();
  if (_model.PassedLevel)
    _model.TotalUsersCount =
        GetTotalUsersCount(ToSeed(DayTimestamp(utcTime)), _model.PassedLevel->Difficulty);
  Update(utcTime, _model.GlobalLeaderboard, _model.LocalLeaderboard);
  // PlayerPlace() returns 0 for an empty leaderboard, so both places are reset to 0 if there is no
  // won level.
  _model.LastGlobalPlayerPlace = _model.GlobalLeaderboard.PlayerPlace().Place;
  _model.LastLocalPlayerPlace = _model.LocalLeaderboard.PlayerPlace().Place;
}

void SudokuOfTheDayLeaderboardGenerator::Update(base::DateTime utcTime, LeaderboardData& global,
                                                LeaderboardData& local) const {
  // Resetting first leaves no players and a total of 0 if the function returns early below.
  global = {LeaderboardType::Global};
  local = {LeaderboardType::Local};
  const auto level = GetPassedLevel();
  if (!level) return;

  const PlayerCount playerCount = GetCurrentPlayerCount(utcTime, level->Difficulty);
  global.TotalUsers = playerCount.Global;
  local.TotalUsers = playerCount.Local;
  const std::int64_t today = _model.TodayTimestamp();
  // The index varies the seed, so two countries can have different best times on the same day.
  const std::int32_t countrySeed = ToSeed(today + GetCountryIndex());
  const auto& weights = _data.Settings().TopProbabilityData.probability;
  // SimulatedDay holds only a span, so this vector must outlive the simulation.
  const std::vector<float> segmentBoundaries = GetSegmentBoundaries(*level);
  SimulateLeaderboards({.DaySeed = ToSeed(today),
                        .Hour = utcTime.Hour(),
                        .PlayerTime = _model.PassedTime(),
                        .SegmentBoundaries = segmentBoundaries,
                        .BestTimeInCountry = GetFirstPlaceTime(segmentBoundaries, weights, countrySeed),
                        .CountryShare = GetCountryShare()},
                       global, local);
}

PlayerPlaces SudokuOfTheDayLeaderboardGenerator::CalculatePlayerPlaces(
    base::DateTime utcTime, base::LevelDifficulty difficulty) const {
  const PlayerCount playerCount = GetCurrentPlayerCount(utcTime, difficulty);
  // The local count is rounded down, so a small country can have 0 players while the global count
  // is positive.
  if (playerCount.Global == 0 || playerCount.Local == 0) return {};
  LeaderboardData global, local;
  Update(utcTime, global, local);
  if (global.Players.empty()) return {};
  const int globalPlace = global.PlayerPlace().Place;
  // Includes the player: place 1 of 200 gives 200 / 200 = 1, and place 200 gives 1 / 200 = 0.005.
  const int slowerOrEqualPlayers = global.TotalUsers - globalPlace + 1;
  return {.Global = globalPlace,
          .Local = local.PlayerPlace().Place,
          .Rating = static_cast<float>(slowerOrEqualPlayers) / static_cast<float>(global.TotalUsers)};
}

PlayerCount SudokuOfTheDayLeaderboardGenerator::GetCurrentPlayerCount(
    base::DateTime utcTime, base::LevelDifficulty difficulty) const {
  const int globalPlayerCount = GetPlayersPassedCount(_data.PlayersPercentByPlaytime(), utcTime, difficulty);
  return {globalPlayerCount, static_cast<int>(GetCountryShare() * static_cast<float>(globalPlayerCount))};
}

void SudokuOfTheDayLeaderboardGenerator::GeneratePlayerScores() {
  _model.PassedLevel = GetPassedLevel();
  _model.PlayerScoreSegments =
      _model.PassedLevel ? GetSegmentBoundaries(*_model.PassedLevel) : std::vector<float>();
}

std::optional<SudokuOfTheDayLevelData> SudokuOfTheDayLeaderboardGenerator::GetPassedLevel() const {
  const auto& lastWin = _serialization.Data().PassedLevel;
  return _data.GetLevelData(lastWin.LevelId, static_cast<base::LevelDifficulty>(lastWin.Difficulty));
}

std::vector<float> SudokuOfTheDayLeaderboardGenerator::GetSegmentBoundaries(
    const SudokuOfTheDayLevelData& level) const {
  const auto& increasesByDifficulty = _data.Settings().DiffData.ResultIncreaseByDifficulty;
  const auto increases = increasesByDifficulty.find(level.Difficulty);
  // Stays empty if the settings have no entry for the difficulty.
  std::span<const float> increasePercentages;
  if (increases != increasesByDifficulty.end()) increasePercentages = increases->second.Values;
  return MakeTimeBoundaries(level, increasePercentages);
}

float SudokuOfTheDayLeaderboardGenerator::GetCountryShare() const {
  const auto& shares = _data.ShareOfTotalUsersByCountryCode();
  constexpr float WholeWorld = 1;
  // The default country is tried only if the player's country has no share. If both are missing, a
  // share of 1 makes the local count equal to the global one.
  for (const std::string& code : {_model.CountryCode, _model.DefaultCountryCode}) {
    const auto countryShare = shares.find(code);
    if (countryShare != shares.end()) return countryShare->second;
  }
  return WholeWorld;
}

int SudokuOfTheDayLeaderboardGenerator::GetCountryIndex() const {
  const auto& countries = _data.Countries();
  const auto country = std::ranges::find(countries, _model.CountryCode);
  // An unknown country gets index 0, and so the same seed as the first country. Reordering the
  // list changes the seeds.
  return country == countries.end() ? 0 : static_cast<int>(country - countries.begin());
}

}  // namespace puzzle_of_the_day
