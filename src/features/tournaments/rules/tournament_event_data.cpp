#include "features/tournaments/rules/tournament_event_data.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace tournaments {

namespace {

constexpr std::string_view NeedShowCalibrationKey = "NeedShowCalibration";

bool HasLeaderboard(const std::vector<int>& valuesPerBoard, int boardIndex) {
  return boardIndex >= 0 && boardIndex < std::ssize(valuesPerBoard);
}

}  // namespace

TournamentEventData::TournamentEventData(std::string id, ITournamentsProgressCollection& collection)
    : _id(std::move(id)),
      _progressCollection(&collection),
      _progress(collection.GetProgress(_id).value_or(TournamentsEventProgress{})) {
  // Earlier versions of the game only stored the places, so add a score of 0 for each of them.
  if (_progress.SeenPlayerScores.empty())
    _progress.SeenPlayerScores.resize(_progress.SeenPlayerRanks.size(), 0);
}

void TournamentEventData::OnProgressChanged() {
  if (_progressCollection) _progressCollection->SetProgress(_id, _progress);
}

void TournamentEventData::Delete() {
  if (!_progressCollection) return;
  _progressCollection->DeleteProgress(_id);
  _progressCollection = nullptr;
}

std::optional<std::string> TournamentEventData::GetCustomValue(std::string_view key) const {
  if (key.empty()) throw std::invalid_argument("key");
  const auto customValue = std::ranges::find(_progress.CustomValues, key, &SimpleKeyValue::Key);
  return customValue == _progress.CustomValues.end() ? std::nullopt : std::optional(customValue->Value);
}

bool TournamentEventData::SetCustomValue(std::string_view key, std::string value) {
  if (GetCustomValue(key) == value) return false;
  auto& values = _progress.CustomValues;
  const auto customValue = std::ranges::find(values, key, &SimpleKeyValue::Key);
  if (customValue != values.end())
    customValue->Value = std::move(value);
  else
    values.push_back({std::string(key), std::move(value)});
  OnProgressChanged();
  return true;
}

bool TournamentEventData::NeedShowCalibration() const {
  return !GetCustomValue(NeedShowCalibrationKey).value_or("").empty();
}

void TournamentEventData::SetCalibrationPopupNeeded(bool isNeeded) {
  SetCustomValue(NeedShowCalibrationKey, isNeeded ? _id : std::string());
}

int TournamentEventData::SeenRank(int boardIndex) const {
  return HasLeaderboard(_progress.SeenPlayerRanks, boardIndex) ? _progress.SeenPlayerRanks[boardIndex] : -1;
}

int TournamentEventData::SeenScore(int boardIndex) const {
  return HasLeaderboard(_progress.SeenPlayerScores, boardIndex) ? _progress.SeenPlayerScores[boardIndex] : -1;
}

void TournamentEventData::MarkLeaderboardsVisited(int leaderboardCount) {
  if (_progress.VisitedLeaderboards) return;
  _progress.VisitedLeaderboards = true;
  _progress.SeenPlayerRanks.resize(leaderboardCount, -1);
  _progress.SeenPlayerScores.resize(leaderboardCount, -1);
  OnProgressChanged();
}

void TournamentEventData::ModifySeenData(int boardIndex, int rank, int score) {
  if (rank >= 0 && HasLeaderboard(_progress.SeenPlayerRanks, boardIndex))
    _progress.SeenPlayerRanks[boardIndex] = rank;
  if (score >= 0 && HasLeaderboard(_progress.SeenPlayerScores, boardIndex))
    _progress.SeenPlayerScores[boardIndex] = score;
  OnProgressChanged();
}

}  // namespace tournaments
