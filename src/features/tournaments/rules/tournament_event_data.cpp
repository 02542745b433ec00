#include "features/tournaments/rules/tournament_event_data.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace tournaments {

namespace {

constexpr std::string_view NeedShowCalibrationKey = "NeedShowCalibration";

bool HasBoard(const std::vector<int>& seen, int board) {
  return board >= 0 && board < std::ssize(seen);
}

}  // namespace

TournamentEventData::TournamentEventData(std::string id, ITournamentsProgressCollection& collection)
    : _id(std::move(id)),
      _collection(&collection),
      _progress(collection.GetProgress(_id).value_or(TournamentsEventProgress{})) {
  // Earlier versions of the game only stored the places, so add a score of 0 for each of them.
  if (_progress.SeenPlayerScores.empty())
    _progress.SeenPlayerScores.resize(_progress.SeenPlayerRanks.size(), 0);
}

void TournamentEventData::OnProgressChanged() {
  if (_collection) _collection->SetProgress(_id, _progress);
}

void TournamentEventData::Delete() {
  if (auto* collection = std::exchange(_collection, nullptr)) collection->DeleteProgress(_id);
}

std::optional<std::string> TournamentEventData::GetCustomValue(std::string_view key) const {
  if (key.empty()) throw std::invalid_argument("key");
  const auto found = std::ranges::find(_progress.CustomValues, key, &SimpleKeyValue::Key);
  return found == _progress.CustomValues.end() ? std::nullopt : std::optional(found->Value);
}

bool TournamentEventData::SetCustomValue(std::string_view key, std::string value) {
  if (GetCustomValue(key) == value) return false;
  auto& values = _progress.CustomValues;
  if (const auto found = std::ranges::find(values, key, &SimpleKeyValue::Key); found != values.end())
    found->Value = std::move(value);
  else
    values.push_back({std::string(key), std::move(value)});
  OnProgressChanged();
  return true;
}

bool TournamentEventData::NeedShowCalibration() const {
  return !GetCustomValue(NeedShowCalibrationKey).value_or("").empty();
}

void TournamentEventData::SetNeedShowCalibration(bool isNeeded) {
  SetCustomValue(NeedShowCalibrationKey, isNeeded ? _id : std::string());
}

int TournamentEventData::SeenRank(int board) const {
  return HasBoard(_progress.SeenPlayerRanks, board) ? _progress.SeenPlayerRanks[board] : -1;
}

int TournamentEventData::SeenScore(int board) const {
  return HasBoard(_progress.SeenPlayerScores, board) ? _progress.SeenPlayerScores[board] : -1;
}

void TournamentEventData::SetVisitedLeaderboards(int boardsCount) {
  if (std::exchange(_progress.VisitedLeaderboards, true)) return;
  _progress.SeenPlayerRanks.resize(boardsCount, -1);
  _progress.SeenPlayerScores.resize(boardsCount, -1);
  OnProgressChanged();
}

void TournamentEventData::ModifySeenData(int board, int rank, int score) {
  if (rank >= 0 && HasBoard(_progress.SeenPlayerRanks, board)) _progress.SeenPlayerRanks[board] = rank;
  if (score >= 0 && HasBoard(_progress.SeenPlayerScores, board)) _progress.SeenPlayerScores[board] = score;
  OnProgressChanged();
}

}  // namespace tournaments
