#include "features/tournaments/screens/calibration_screen.h"

#include "features/tournaments/screens/texts.h"
#include "features/tournaments/screens/theme_keys.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"

namespace tournaments {
namespace {

const std::string& GetCalibrationKey(const TournamentsSettings& settings, int levelsLeft) {
  // If the server counts the last level while the window is open, don't ask the player for 0 more levels.
  if (levelsLeft <= 0) return settings.CalibrationFinishKey;
  return levelsLeft == 1 ? settings.CalibrationOneLevelLeftKey : settings.CalibrationManyLevelsLeftKey;
}

}  // namespace

void TournamentsCalibrationScreenController::Describe(engine::Fields& fields) {
  TournamentsScreen::Describe(fields);
  fields("description", _description);
}

void TournamentsCalibrationScreenController::Open(TournamentUISettings settings) {
  TournamentsScreen::Open(std::move(settings));
  if (IsSettingsValid())
    TournamentsAnalytics::TournamentScreen(Tournament().Name(), AnalyticsScreen(), _settings.Placement,
                                           Tournament().CalibrationGamesLeft());
}

void TournamentsCalibrationScreenController::ShowContent() {
  const auto& localization = *ui::LocalizationController::Instance();
  const int levelsLeft = Tournament().CalibrationGamesLeft();
  const std::string& key = GetCalibrationKey(_controller->Settings(), levelsLeft);
  const base::Colour highlight = GetThemeColour(TournamentsThemeColorsKey::tn_title);
  const float alpha = GetThemeColour(TournamentsThemeColorsKey::tn_description).a;
  _description->SetText(ui::ToDisplayText(FormatHighlightedGamesLeft(
      localization.GetValueByKey(key), levelsLeft, highlight, alpha, localization.IsArabic())));
}

}  // namespace tournaments
