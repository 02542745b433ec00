#include "features/puzzle_of_the_day/leaderboard/leaderboard_generator.h"

#include "features/puzzle_of_the_day/clock/day_stamp.h"
#include "features/puzzle_of_the_day/leaderboard/leaderboard_simulation.h"
#include "features/puzzle_of_the_day/leaderboard/score_segments.h"

namespace puzzle_of_the_day {

void SudokuOfTheDayLeaderboardGenerator::Update(base::DateTime utc) {
  Update(utc, _model.GlobalLeaderboard, _model.LocalLeaderboard);
  _model.LastGlobalPlayerPlace = _model.GlobalLeaderboard.PlayerPlace().Place;
  _model.LastLocalPlayerPlace = _model.LocalLeaderboard.PlayerPlace().Place;
}

void SudokuOfTheDayLeaderboardGenerator::Update(base::DateTime utc, LeaderboardData& global,
                                                LeaderboardData& local) {
  global = {LeaderboardType::Global};
  local = {LeaderboardType::Local};
  RestorePassedLevel();
  if (!_model.PassedLevel) return;
  if (_model.PlayerScoreSegments.empty()) GeneratePlayerScores();

  const PlayerCount count = GetCurrentPlayerCount(utc, _model.PassedLevel->Difficulty);
  global.TotalUsers = count.World;
  local.TotalUsers = count.Country;
  const std::int64_t today = _model.TodayTimestamp();
  SimulateLeaderboards({.DaySeed = SeedOf(today),
                        .Hour = utc.Hour(),
                        .PlayerTime = _model.PassedTime,
                        .Segments = _model.PlayerScoreSegments,
                        .CountryFirstTime = GetFirstPlaceTime(_model.PlayerScoreSegments,
                                                              _data.Settings().TopProbabilityData.probability,
                                                              SeedOf(today + CountryIndex())),
                        .CountryShare = CountryShare()},
                       global, local);
}

// After a restart, the model doesn't contain the won level yet, so this restores it from the saved data.
void SudokuOfTheDayLeaderboardGenerator::RestorePassedLevel() {
  const auto& saved = _serialization.Data().PassedLevel;
  if (saved.LevelId != 0 && !_model.PassedLevel)
    _model.PassedLevel =
        _data.GetLevelData(saved.LevelId, static_cast<base::LevelDifficulty>(saved.Difficulty));
}

PlayerPlaces SudokuOfTheDayLeaderboardGenerator::CalculatePlayerPlaces(base::DateTime utc,
                                                                       base::LevelDifficulty difficulty) {
  const PlayerCount count = GetCurrentPlayerCount(utc, difficulty);
  if (count.World == 0 || count.Country == 0) return {};
  LeaderboardData global, local;
  Update(utc, global, local);
  if (global.Players.empty()) return {};
  const int place = global.PlayerPlace().Place;
  return {place, local.PlayerPlace().Place,
          static_cast<float>(global.TotalUsers - place + 1) / static_cast<float>(global.TotalUsers)};
}

PlayerCount SudokuOfTheDayLeaderboardGenerator::GetCurrentPlayerCount(base::DateTime utc,
                                                                      base::LevelDifficulty difficulty) {
  _model.TotalUsersCount = GetTotalUsersCount(SeedOf(DayStamp(utc)), difficulty);
  const int world = GetPlayersPassedCount(_data.PlayersPercentByPlaytime(), utc, difficulty);
  return {world, static_cast<int>(CountryShare() * static_cast<float>(world))};
}

void SudokuOfTheDayLeaderboardGenerator::GeneratePlayerScores() {
  _model.PlayerScoreSegments.clear();
  if (!_model.PassedLevel) return;
  const auto& increases = _data.Settings().DiffData.ResultIncreaseByDifficulty;
  const auto found = increases.find(_model.PassedLevel->Difficulty);
  _model.PlayerScoreSegments = MakeScoreSegments(
      *_model.PassedLevel, found == increases.end() ? std::span<const float>() : found->second.Values);
}

float SudokuOfTheDayLeaderboardGenerator::CountryShare() {
  const auto& shares = _data.ShareOfTotalUsersByCountryCode();
  for (const std::string& code : {_model.CountryCode, _model.DefaultCountryCode})
    if (const auto found = shares.find(code); found != shares.end()) return found->second;
  return 1;
}

int SudokuOfTheDayLeaderboardGenerator::CountryIndex() {
  const auto& countries = _data.Countries();
  const auto found = std::ranges::find(countries, _model.CountryCode);
  return found == countries.end() ? 0 : static_cast<int>(found - countries.begin());
}

}  // namespace puzzle_of_the_day
