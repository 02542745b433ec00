#include "game/levels/difficulty/fast_giant_delete_controller.h"

#include "base/runtime.h"
#include "core/reports/error_handler.h"

namespace game {

using base::LevelDifficulty;

namespace {
constexpr int CompensationHintCount = 3;
constexpr int RecentDays = 7;
}  // namespace

void FastGiantDeleteController::TryToDeleteFastGiant() {
  const bool wasAlreadyCompensated = _file.Get().FastGiantDeleted;
  if (!wasAlreadyCompensated) return CompensateForRemovedDifficulties();
  const bool mustStillExplainRemoval = NeedShowPopup();
  if (mustStillExplainRemoval) ChooseSuggestedDifficulty();
}

void FastGiantDeleteController::CompensateForRemovedDifficulties() {
  // Save this first, so that players can't get the hints twice if the game is killed in between.
  _file.Change([](auto& data) { data.FastGiantDeleted = data.NeedShowPopup = true; });
  _player.Hints.AddHints(CompensationHintCount);
  _player.OpenMenuAtNextLaunch();
  ChooseSuggestedDifficulty();
  core::SendAnalyticsEvent("level_database_updated", {});
}

void FastGiantDeleteController::SetNeedShowPopup(bool value) {
  _file.Change([value](auto& data) { data.NeedShowPopup = value; });
}

void FastGiantDeleteController::ChooseSuggestedDifficulty() {
  const base::DateTime since = base::Runtime::Current().clock->Now().AddDays(-RecentDays);
  if (_player.CountStartedGames(LevelDifficulty::Giant, since) > 0)
    _openDifficulty = LevelDifficulty::Extreme;
  else if (_player.CountStartedGames(LevelDifficulty::Fast, since) > 0)
    _openDifficulty = LevelDifficulty::Easy;
}

}  // namespace game
