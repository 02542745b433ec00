#include "features/puzzle_of_the_day/screens/popup_controller.h"

#include "base/terms/window_ids.h"
#include "base/time_utils.h"
#include "core/services/project_context.h"
#include "engine/scene/fields.h"
#include "features/puzzle_of_the_day/rules/analytics.h"
#include "features/puzzle_of_the_day/screens/texts.h"
#include "ui/texts/counter_text.h"
#include "ui/texts/day_text.h"
#include "ui/texts/plain_text.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/themes/theme_manager.h"
#include "ui/windows/windows_manager.h"

namespace puzzle_of_the_day {

using core::ProjectContext;

namespace {

constexpr float MinShownRating = 0.25f;
constexpr int RoundToThousandsFrom = 100'000;

int CountPlacesGained(int previousPlace, int currentPlace) {
  const bool hasPreviousPlace = previousPlace >= 1;
  return hasPreviousPlace ? previousPlace - currentPlace : 0;
}

std::string FormatResultSentence(const ui::LocalizationController& localization,
                                 const SudokuOfTheDayPopupConfig& config) {
  if (config.Rating < MinShownRating) return localization.GetValueByKey("sd_challenge_completed_popup_body");
  const auto day =
      base::TimestampToDateTime(static_cast<std::int64_t>(config.TimeStamp), base::DateKind::Utc);
  const auto& palette = ProjectContext::Get<ui::GameThemeManager>().CurrentThemePalette();
  const double percentOfSlowerPlayers = config.Rating * 100.0;
  return base::Format(localization.GetValueByKey("sd_challenge_completed_popup_body_stats"),
                      ui::FormatDay(localization, day), palette.Popups.HighlightColor.ToHex().substr(1),
                      localization.NumberFormatter().FormatNumber(percentOfSlowerPlayers, "0.##"));
}

}  // namespace

// --- badge

void SudokuOfTheDayDynamicContainer::Describe(engine::Fields& fields) {
  fields("text", _text);
  fields("image", _image);
  fields("arrow", _arrow);
}

void SudokuOfTheDayDynamicContainer::SetDynamics(int placesGained) {
  node().SetActive(placesGained != 0);
  if (placesGained == 0) return;
  const bool hasRisen = placesGained > 0;
  _arrow->SetScale({1, hasRisen ? 1.f : -1.f});
  if (const auto colour = ui::ThemeManager::GetColorStatic(hasRisen ? "VardGreen" : "VardRed"))
    _image->SetColour(*colour);
  int shownPlaces = std::abs(placesGained);
  if (shownPlaces >= RoundToThousandsFrom) shownPlaces -= shownPlaces % 1000;
  const auto& localization = ProjectContext::Get<ui::LocalizationController>();
  _text->SetText(ui::FormatCounter(shownPlaces, ui::CounterTexts::Read(localization, "sd_counter_")));
}

// --- view

void SudokuOfTheDayPopupView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("close", CloseButton);
  fields("country", _countryText);
  fields("global", _globalRating);
  fields("local", _localRating);
  fields("globalDynamic", _globalDynamic);
  fields("localDynamic", _localDynamic);
  fields("description", _description);
}

void SudokuOfTheDayPopupView::ShowResult(const SudokuOfTheDayPopupConfig& config) {
  const auto& localization = ProjectContext::Get<ui::LocalizationController>();
  _countryText->SetKey(SudokuOfTheDayLocalizationHelper::GetCountryKey(localization, config.CountryCode));
  _globalDynamic->SetDynamics(CountPlacesGained(config.LastGlobal, config.Global));
  _localDynamic->SetDynamics(CountPlacesGained(config.LastLocal, config.Local));
  _globalRating->SetText(FormatPlace(localization, config.Global));
  _localRating->SetText(FormatPlace(localization, config.Local));
  _description->SetText(ui::ToDisplayText(localization, FormatResultSentence(localization, config)));
}

// --- controller

std::string SudokuOfTheDayPopupController::ScreenId() const {
  return std::string(base::WindowsId::SudokuOfTheDayPopup);
}

void SudokuOfTheDayPopupController::Open(SudokuOfTheDayPopupConfig config) {
  _config = std::move(config);
  SudokuOfTheDayAnalytics::SendScreen(ScreenId(), base::WindowsId::MainMenuWindow,
                                      SudokuOfTheDayAnalytics::Place{_config.Global, _config.Local});
  View().ShowResult(_config);
}

void SudokuOfTheDayPopupController::OnSubscribe() {
  // Back() closes this window, so copy the places first.
  View().OnClick(View().CloseButton, [this] {
    const SudokuOfTheDayAnalytics::Place place{_config.Global, _config.Local};
    Manager().Back();
    SudokuOfTheDayAnalytics::SendScreenAction(base::WindowsId::SudokuOfTheDayPopup, "ok", place);
  });
}

bool SudokuOfTheDayPopupController::OnBackKey() {
  Manager().Back();
  return true;
}

}  // namespace puzzle_of_the_day
