#include "features/statistics/screens/stats_reset_window.h"

#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "features/statistics/rules/page_features.h"
#include "ui/texts/localization_extension.h"
#include "ui/windows/windows_manager.h"

namespace statistics {

void StatsResetWindowController::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("description", _descriptionText);
  fields("accept", _acceptButton);
  fields("cancel", _cancelButton);
}

std::string StatsResetWindowController::ScreenId() const {
  return std::string(base::WindowsId::StatisticsReset);
}

void StatsResetWindowController::Open(StatsResetWindowSettings settings) {
  _settings = std::move(settings);
  _descriptionText->SetText(base::Format(GetDescriptionLocalization()));
}

std::string StatsResetWindowController::GetDescriptionLocalization() const {
  // This text is never shown, because the daily challenge page has no reset button.
  if (_settings.GameType == base::GameType::DailyChallenge) return "stat_dc";
  const auto& texts = *ui::LocalizationController::Instance();
  std::string description = ui::GetResetStatisticDescription(texts, _settings.Difficulty);
  const auto* bestScores = core::ProjectContext::GetInstance<IBestScoresStatistics>();
  if (bestScores && !bestScores->SeparateByDifficulty())
    description += "\n" + ui::GetLocalization(texts, "statistics_reset_best_scores");
  return description;
}

bool StatsResetWindowController::OnBackKey() {
  CloseWithResult(false);
  return true;
}

void StatsResetWindowController::OnSubscribe() {
  _clicks.Add(_acceptButton, [this] { CloseWithResult(true); });
  _clicks.Add(_cancelButton, [this] { CloseWithResult(false); });
}

void StatsResetWindowController::CloseWithResult(bool isAccepted) {
  if (_settings.CloseAction) _settings.CloseAction(isAccepted);
  Manager().Back();
}

}  // namespace statistics
