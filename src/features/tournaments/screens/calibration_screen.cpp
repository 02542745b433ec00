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

void TournamentsCalibrationScreenController::ShowContent() {
  const auto& localization = *ui::LocalizationController::Instance();
  const TournamentsSettings& settings = _controller->Settings();
  const int levelsLeft = Tournament().CalibrationGamesLeft();
  // If the server counts the last level while the window is open, don't ask the player for 0 more levels.
  const std::string& key = levelsLeft <= 0   ? settings.CalibrationFinishKey
                           : levelsLeft == 1 ? settings.CalibrationOneLevelLeftKey
                                             : settings.CalibrationManyLevelsLeftKey;
  _description->SetText(ui::ForDisplay(FormatHighlightedGamesLeft(
      localization.GetValueByKey(key), levelsLeft, GetThemeColour(TournamentsThemeColorsKey::tn_title),
      GetThemeColour(TournamentsThemeColorsKey::tn_description).a, localization.IsArabic())));
}

}  // namespace tournaments
