#include "menu/win/win_screen_controller.h"

#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "game/analytics/statistic_analytics.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/scenes/scene_helper.h"
#include "menu/features.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_by_record.h"

namespace menu {

using base::GameMode;
using base::GameType;
using base::WindowsId;
using core::ProjectContext;
using platform::ScreensAnalytics;

namespace {
// Names of actions in analytics events.
constexpr std::string_view AllStatisticsAction = "all_statistics";
constexpr std::string_view MainAction = "main";
constexpr std::string_view NewGameAction = "new_game";
constexpr float StatisticsSwipeSeconds = 0.5f;

// The first time, the animation starts a little later, because the statistics window must be created.
ui::WindowTransition CreateStatisticsTransition(bool isFirst) {
  constexpr auto Down = ui::ESwipeAnimationType::Down;
  if (isFirst)
    return std::make_shared<ui::WindowSwipeTransitionForwardSkipFrame>(Down, StatisticsSwipeSeconds);
  return std::make_shared<ui::WindowSwipeTransitionForward>(Down, StatisticsSwipeSeconds);
}
}  // namespace

WinScreenController::Services WinScreenController::Services::FromContainer() {
  return {.Ads = ProjectContext::Get<platform::AdsSudokuManager>(),
          .Level = ProjectContext::Get<game::CrossSceneData>(),
          .GameTypes = ProjectContext::Get<game::GameTypeController>(),
          .Scenes = ProjectContext::Get<game::SceneHelper>(),
          .Content = ProjectContext::Get<WinScreenMainContentResolver>(),
          .Avatars = ProjectContext::GetInstance<game::ISudokuAvatarsController>(),
          .BestScores = ProjectContext::GetInstance<IBestScoresWinScreen>(),
          .MathPuzzle = ProjectContext::GetInstance<IMathPuzzleController>(),
          .Rating = ProjectContext::GetInstance<IRatingPrompt>(),
          .DayAnalytics = ProjectContext::GetInstance<ISudokuOfTheDayAnalytics>()};
}

std::string WinScreenController::ScreenId() const {
  return std::string(IsSudokuOfTheDay() ? WindowsId::SudokuOfTheDayWinScreen : WindowsId::WinWindow);
}

std::string WinScreenController::GetScreenId() const {
  return IsMathPuzzle() ? std::string(WindowsId::MathPuzzleWinScreen) : ScreenId();
}

void WinScreenController::OnInit() {
  _widgets.emplace(View(), [this] { OpenStatistics(); });
  if (auto* rating = _services.Rating) _isRatingDue = rating->IsDue();
  if (const auto* bestScores = _services.BestScores)
    _themeSettings = {bestScores->IsAvailable(), bestScores->HasPreview()};
}

void WinScreenController::Open(game::WinScreenSettings settings) {
  _interstitial.Cancel();
  _settings = std::move(settings);
  _isFirstShow = true;
  if (IsMathPuzzle()) _services.Content.MathPuzzleWon.Invoke();
  SendScreen();
  _widgets->ClearWidgets();
  View().ContentProvider().Clear();
}

// --- showing

void WinScreenController::OnShow(bool /*playAnimation*/, ui::Action onComplete) {
  const bool isFirstShow = std::exchange(_isFirstShow, false);
  if (isFirstShow)
    ShowWithOpeningAnimation(std::move(onComplete));
  else
    ShowImmediately(std::move(onComplete));
}

void WinScreenController::ShowWithOpeningAnimation(ui::Action onComplete) {
  IsAnimationsFinished = false;
  const bool playAnimation = true;
  View().Show(playAnimation, std::move(onComplete));
  const bool hasMainContent = _services.Content.ShowContent(View().ContentProvider());
  _widgets->UpdateWidgets(_settings);
  View().PrepareOpening(_settings, _themeSettings, hasMainContent, [this] { _widgets->ShowWidgets(); });
  if (auto* bestScores = _services.BestScores) bestScores->Fill(View().BestScoreBlock(), _settings);

  if (_isRatingDue) return View().StartWinAnimation();
  _interstitial.Show(_services.Ads, platform::AdsPlacements::WinGameInterstitial,
                     [this](bool /*wasShown*/) { View().StartWinAnimation(); });
}

// Shows all parts without the opening animation. Used when the player returns from another window.
void WinScreenController::ShowImmediately(ui::Action onComplete) {
  _services.Content.ShowContent(View().ContentProvider());
  const bool playAnimation = false;
  View().Show(playAnimation, std::move(onComplete));
  _widgets->Show();
  _widgets->PlayWidgetAnimationIfNeeded();
  View().RaycastsEnable(true);
}

void WinScreenController::AfterShow() {
  IsAnimationsFinished = true;
  AnimationFinished.Invoke(*this);
  const auto onFinish = std::exchange(_settings.OnFinishAppear, nullptr);
  if (onFinish) onFinish(_isRatingDue);
}

void WinScreenController::OnOrientationChanged(ui::VardScreenOrientation) {
  if (!View().IsAnimationComplete()) _widgets->CompleteReveal();
}

// --- input

void WinScreenController::OnSubscribe() {
  _widgets->Subscribe();
  View().Subscribe([this] { OnClickMoveNext(); }, [this] { OnClickMain(); });
}

void WinScreenController::OnHide(bool playAnimation, ui::Action onComplete) {
  _widgets->Hide();
  View().Hide(playAnimation, std::move(onComplete));
}

void WinScreenController::OnUnload() {
  _interstitial.Cancel();
  _widgets->ClearWidgets();
  if (auto* avatars = _services.Avatars) avatars->ResetRewardPopups();
}

void WinScreenController::OnClickMoveNext() {
  ui::PlaySound(base::SoundType::Button);
  if (IsSudokuOfTheDay()) SendScreenAction(MainAction, GetScreenId());
  if (IsMathPuzzle() && _services.MathPuzzle) return OpenNextMathPuzzle();
  _services.GameTypes.WinScreenNextLevel(
      {_settings.GameMode, GetScreenId(), &Manager(), View().NextLevelButton()});
}

void WinScreenController::OpenNextMathPuzzle() {
  SendScreenAction(NewGameAction, GetScreenId());
  Unsubscribe();
  _services.Level.From = WindowsId::MathPuzzleWinScreen;
  _services.MathPuzzle->OpenWindow(platform::AdsPlacements::MathPuzzleGameStartInterstitial,
                                   [view = base::Ref(View())] {
                                     if (view) view->ClearPreviewData();
                                   });
}

void WinScreenController::OnClickMain() {
  ui::PlaySound(base::SoundType::Button);
  SendScreenAction(MainAction, GetScreenId());
  _services.Scenes.ReturnToMenu(GetScreenId());
}

void WinScreenController::OpenStatistics() {
  ui::PlaySound(base::SoundType::Button);
  SendScreenAction(AllStatisticsAction, ScreenId());
  if (_settings.Trend) SendTrend(*_settings.Trend);
  const bool isFirstOpening = !_hasOpenedStatistics;
  const auto transition = CreateStatisticsTransition(isFirstOpening);
  _hasOpenedStatistics = true;
  const auto& level = _services.Level;
  const bool isPopup = false;
  ui::OpenFor(Manager(),
              StatisticsWindowSettings{.GameMode = GameMode::Classic,
                                       .From = ScreenId(),
                                       .SelectedDifficulty = level.Config.Difficulty,
                                       .GameType = level.FirstLevelType()},
              isPopup, transition);
}

// --- analytics

void WinScreenController::SendTrend(const game::CurrentTrend& trend) const {
  const auto toJson = [](const auto& value) { return core::Json(value); };
  const core::Json parameter = std::visit(toJson, trend.TrendParameter);
  game::StatisticAnalytics::SendGameResultStatistic(
      {_settings.GameType, _settings.Difficulty, trend.AnalyticsId, parameter});
}

void WinScreenController::SendScreen() const {
  auto* dayAnalytics = _services.DayAnalytics;
  if (IsSudokuOfTheDay() && dayAnalytics)
    return dayAnalytics->SendScreen(WindowsId::SudokuOfTheDayWinScreen, WindowsId::GameWindow);
  ScreensAnalytics::SendScreen(GetScreenId(),
                               IsMathPuzzle() ? WindowsId::MathPuzzleWindow : WindowsId::GameWindow);
}

void WinScreenController::SendScreenAction(std::string_view actionName, const std::string& screenId) const {
  auto* dayAnalytics = _services.DayAnalytics;
  if (IsSudokuOfTheDay() && dayAnalytics) return dayAnalytics->SendScreenAction(screenId, actionName);
  ScreensAnalytics::SendScreenAction(screenId, actionName);
}

}  // namespace menu
