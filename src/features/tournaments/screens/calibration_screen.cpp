#include "features/tournaments/screens/calibration_screen.h"

#include "features/tournaments/screens/texts.h"
#include "features/tournaments/screens/theme_keys.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"

namespace tournaments {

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

void TournamentsCalibrationScreenController::Fill() {
  const auto& localization = *ui::LocalizationController::Instance();
  const TournamentsSettings& keys = _controller->Settings();
  const int count = Tournament().CalibrationGamesLeft();
  // If the server counts the last level while the window is open, don't ask the player for 0 more levels.
  const std::string& key = count <= 0   ? keys.CalibrationFinishKey
                           : count == 1 ? keys.CalibrationOneLevelLeftKey
                                        : keys.CalibrationManyLevelsLeftKey;
  _description->SetText(ui::ToDisplayText(HighlightGamesLeft(
      localization.GetValueByKey(key), count, ColourOf(TournamentsThemeColorsKey::tn_title),
      ColourOf(TournamentsThemeColorsKey::tn_description).a, localization.IsArabic())));
}

}  // namespace tournaments
