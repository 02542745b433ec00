#include "features/daily/screens/results/sudoku_win_screen.h"

#include "base/terms/global_signals.h"
#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "features/daily/daily_challenge_context.h"
#include "menu/features.h"
#include "menu/win/settings_driven_widget.h"
#include "menu/win/win_features.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/analytics/statistic_analytics.h"
#include "platform/analytics/sudoku_analytics.h"
#include "ui/sound/playback_controller.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/windows/window_transitions.h"
#include "ui/windows/windows_by_record.h"

namespace daily {

using core::ProjectContext;

void SudokuDailyChallengeWinScreenThemeSupport::Describe(engine::Fields& fields) {
  fields("shadow", _shadow);
  fields("rays", _rays);
  fields("altRaysColor", _altRaysColor);
  fields("darkRaysColor", _darkRaysColor);
}

void SudokuDailyChallengeWinScreenThemeSupport::UpdateViewDependTheme() {
  const auto& themes = ProjectContext::Get<ui::GameThemeManager>();
  _rays->SetColour(themes.CurrentTheme() == ui::ThemeState::Black ? _darkRaysColor : _altRaysColor);
  _shadow->SetColour(themes.FindColour({}, "WinScreen_FrameShadow").value_or(base::Colour::Clear()));
}

void SudokuDailyChallengeWinScreen::Describe(engine::Fields& fields) {
  DailyChallengeWinScreen::Describe(fields);
  fields("theme", _theme);
  fields("content", _content);
  fields("outline", _outline);
  fields("toasts", _toasts);
  fields("caption", _caption);
}

void SudokuDailyChallengeWinScreen::OnInit() {
  auto* rating = ProjectContext::GetInstance<menu::IRatingPrompt>();
  _isRatingDue = rating && rating->IsDue();
}

void SudokuDailyChallengeWinScreen::OnUnload() {
  _interstitial.Stop();
  DailyChallengeWinScreen::OnUnload();
  if (auto* avatars = ProjectContext::GetInstance<game::ISudokuAvatarsController>())
    avatars->ResetRewardPopups();
}

void SudokuDailyChallengeWinScreen::Open(game::SudokuDailyChallengeWinScreenSettings settings) {
  _level = std::move(settings);
  _isFirstShow = true;
  platform::ScreensAnalytics::SendScreen(ScreenId(), base::WindowsId::GameWindow);
  _theme->UpdateViewDependTheme();
  // If the device clock was set back during the level, the level's day may now be in the future. The calendar
  // ignores the progress of such a day, so the player doesn't get its star.
  _level.ProgressOnEnd = DailyChallengeContext::Get().Progress.GetProgressForDay(_level.Date);
  const bool hasStar = IsComplete(_level.ProgressOnEnd);
  _parts.title->SetKey(hasStar ? "dc_result_title" : "win_screen_title");
  _caption->SetKey(hasStar ? "dc_collect" : "win_screen_continue");
  Open(DailyChallengeGameResultScreenSettings{
      .Month = _level.Date,
      .OnOpenDailyChallengeCalendar = _level.OnOpenDailyChallengeCalendar,
      .Progress = _level.ProgressOnStart,
      .Widgets = _level.WidgetWrappers,
      .NeedParticles = _level.NeedParticles,
      .NeedHideAnimation = _level.NeedWinAnimation,
      .NeedFadeOnStart = true});
}

void SudokuDailyChallengeWinScreen::PlayShow(ui::Action showLogic, ui::Action onComplete) {
  if (!std::exchange(_isFirstShow, false)) {
    DailyChallengeWinScreen::PlayShow(std::move(showLogic), std::move(onComplete));
    return AnimateWidgets(_parts.widgets->Wrappers(), {});
  }
  const auto showContent = [=, this] {
    _content->SetActive(true);
    ui::Run(showLogic);
    FillStar(onComplete);
  };
  // Show only the background during an advertisement. Start waiting before requesting the advertisement,
  // because its callback may be called immediately.
  auto& ads = ProjectContext::Get<platform::AdsSudokuManager>();
  _content->SetActive(false);
  node().SetActive(true);
  _interstitial.Start(engine(), ads, showContent);
  if (!_isRatingDue && ads.ShowInterstitial(platform::AdsPlacements::WinGameInterstitial)) return;
  _interstitial.Stop();
  if (!_content->IsSelfActive()) showContent();
}

void SudokuDailyChallengeWinScreen::ShowLogic(ui::Action onComplete) {
  DailyChallengeWinScreen::ShowLogic(std::move(onComplete));
  if (const auto onFinish = std::exchange(_level.OnFinishAppear, nullptr)) onFinish(_isRatingDue);
}

void SudokuDailyChallengeWinScreen::FillStar(ui::Action onComplete) {
  constexpr float Delay = 0.1f, WinScreenStarProgressFilling = 1;
  const auto allowPopups = [this] {
    if (!_isOkButtonClicked) ProjectContext::Get<base::GlobalSignals>().GameViewShown.Invoke();
  };
  ResultStar& star = *_parts.star;
  engine::Animate(*this, star.Progress(), _level.ProgressOnEnd, WinScreenStarProgressFilling,
                  [&star](float progress) { star.SetProgress(progress); })
      .SetDelay(Delay)
      .OnComplete([=, this] {
        ui::Run(onComplete);
        AnimateWidgets(_parts.widgets->Wrappers(), allowPopups);
      });
}

void SudokuDailyChallengeWinScreen::AnimateWidgets(game::WinScreenWidgets remaining, ui::Action onComplete) {
  std::erase_if(remaining, [](const auto& wrapper) {
    return !wrapper->HasIsolatedAnimation() || !wrapper->Instance() ||
           !wrapper->Instance()->node().IsActive();
  });
  if (remaining.empty()) return ui::Run(onComplete);
  const auto first = remaining.front();
  remaining.erase(remaining.begin());
  first->TryAnimate(WhileAlive([=, this] { AnimateWidgets(remaining, onComplete); }));
}

bool SudokuDailyChallengeWinScreen::ConfigureWidget(ui::AbstractWidgetController& widget) {
  auto* driven = dynamic_cast<menu::SettingsDrivenWidget*>(&widget);
  if (!driven) return true;
  game::WinScreenSettings info;
  info.GameType = base::GameType::DailyChallenge;
  info.GameMode = _level.GameMode;
  info.Difficulty = _level.Difficulty;
  info.Time = _level.Time;
  info.Trend = _level.Trend;
  if (!driven->Configure(info, [this] { OpenStatistics(); })) return false;
  // Add an outline, because the blue part of the widget would otherwise blend into the sky.
  _outline.Make(widget.ContentParent());
  return true;
}

void SudokuDailyChallengeWinScreen::NextLevel() {
  platform::SudokuAnalytics::SendWinDcContinue();
  platform::ScreensAnalytics::SendScreenAction(ScreenId(), "dc_collect");
  DailyChallengeWinScreen::NextLevel();
}

void SudokuDailyChallengeWinScreen::OpenStatistics() {
  constexpr float Swipe = 0.5f;
  constexpr auto Down = ui::ESwipeAnimationType::Down;
  ui::PlaySound(base::SoundType::Button);
  platform::ScreensAnalytics::SendScreenAction(ScreenId(), "dc_all_statistics");
  if (const auto& trend = _level.Trend)
    platform::StatisticAnalytics::SendGameResultStatistic(
        {base::GameType::DailyChallenge, _level.Difficulty, trend->AnalyticsId,
         std::visit([](const auto& value) { return core::Json(value); }, trend->TrendParameter)});

  ui::WindowTransition transition = std::make_shared<ui::WindowSwipeTransitionForward>(Down, Swipe);
  if (!std::exchange(_hasOpenedStatistics, true))
    transition = std::make_shared<ui::WindowSwipeTransitionForwardSkipFrame>(Down, Swipe);
  ui::OpenFor(Manager(),
              menu::StatisticsWindowSettings{.GameMode = base::GameModeHelper::CurrentGameMode,
                                             .From = ScreenId(),
                                             .SelectedDifficulty = _level.Difficulty,
                                             .GameType = base::GameType::DailyChallenge},
              /*isPopup*/ false, std::move(transition));
}

}  // namespace daily
