#include "features/stars/screens/diff_progress_popup.h"

#include "core/services/project_context.h"
#include "game/window/popups/win_rate_text.h"
#include "ui/themes/game_theme_manager.h"

namespace stars {

namespace {
const ui::GameThemeManager& GetThemeManager() {
  return core::ProjectContext::Get<ui::GameThemeManager>();
}

// Returns the colour as "RRGGBBAA". The popup's texts already contain the "#".
std::string GetHighlightColour() {
  return GetThemeManager().CurrentThemePalette().Popups.HighlightColor.ToHex().substr(1);
}
}  // namespace

void DiffProgressPopupView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("start", _startButton);
  fields("startText", _buttonText);
  fields("rate", _winRateInfo);
  fields("description", _description);
  fields("time", _timeConditionText);
}

void DiffProgressPopupView::Open(int timeLimit, float winRate, int streak) {
  _buttonText->SetKey(streak > 1 ? "goal_popup_button_start_streak" : "start_msg_stats_button_start", streak);
  _winRateInfo->SetActive(winRate >= 0);
  _description->SetKey("goal_popup_start_message", game::FormatWinRate(winRate), GetHighlightColour());
  OnOpen(timeLimit);
}

void DiffProgressPopupView_v1::Describe(engine::Fields& fields) {
  DiffProgressPopupView::Describe(fields);
  fields("mistakes", _mistakesConditionText);
  fields("darkShadow", _additionalShadows);
}

void DiffProgressPopupView_v1::OnOpen(int timeLimit) {
  _timeConditionText->SetKey("goal_popup_time", timeLimit, GetHighlightColour());
  _mistakesConditionText->SetKey("goal_popup_no_mistakes", std::string(), GetHighlightColour());
  for (const auto& shadow : _additionalShadows)
    shadow->SetActive(GetThemeManager().CurrentTheme() == ui::ThemeState::Black);
}

}  // namespace stars
