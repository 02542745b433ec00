/*
 * Drives the leaderboard window from the connection state, the selected tab and the leaderboards
 * in the model. Nearly every event ends in UpdateUi(), which redraws everything from these inputs:
 * the answer to a connection attempt, the timeout of the spinner, a tab click, a new language or a
 * rotation. Events that say nothing about the connection reuse the last result in `_hasInternet`.
 * Showing the window starts the spinner and then a connection attempt, and hiding it cancels
 * whatever could still call back.
 */
#include "features/puzzle_of_the_day/screens/leaderboard_controller.h"

#include "base/terms/window_ids.h"
#include "features/puzzle_of_the_day/screens/texts.h"
#include "ui/sound/playback_controller.h"
#include "ui/texts/day_text.h"
#include "ui/texts/localization_extension.h"
#include "ui/texts/plain_text.h"
#include "ui/windows/windows_manager.h"

namespace puzzle_of_the_day {

namespace {

constexpr std::string_view LeaderboardInAnalytics = base::WindowsId::SudokuOfTheDayLeaderboard;
constexpr int WorldTabIndex = 0;
constexpr float UpdateDelayAfterRotationSeconds = 0.3f;

}  // namespace

void SudokuOfTheDayLeaderboardController::Open(SudokuOfTheDayLeaderboardConfig config) {
  _services.Analytics.SendScreen(LeaderboardInAnalytics, config.Placement);
  _services.Controller.UpdateData();
}

// --- opening and closing

void SudokuOfTheDayLeaderboardController::OnInit() {
  const auto onRetry = [this] { Connect(); };
  // If no answer arrives before the spinner's time is up, the window changes to its offline state.
  const auto onTimeout = [this] {
    constexpr bool hasInternet = false;
    UpdateUi(hasInternet);
  };
  View().Connection->Init(onRetry, onTimeout);
  CreateTabs();
}

void SudokuOfTheDayLeaderboardController::CreateTabs() {
  const auto& localization = _services.Localization;
  const std::string country = SudokuOfTheDayLocalizationHelper::GetCountryName(
      localization, _services.Controller.Model().CountryCode);
  // This also runs after a change of language, so it keeps the current tab. The maximum turns a
  // negative index into the world tab: -1 becomes 0, while 1 stays 1.
  View().Tabs->Init({.Segments = {{ui::GetLocalization(localization, "sd_leaderboard_tab_title_global")},
                                  {ui::ToDisplayText(localization, country)}},
                     .OnClick = [this](int index) { OnSegmentClick(index); },
                     .Selection = std::max(View().Tabs->Selected(), WorldTabIndex)});
}

void SudokuOfTheDayLeaderboardController::OnShow(bool playAnimation, ui::Action onComplete) {
  View().Show(playAnimation, std::move(onComplete));
  constexpr bool isTabAnimated = false;
  // Select the tab before anything is drawn, because UpdateUi() reads the selection to choose the
  // leaderboard.
  View().Tabs->SelectControl(WorldTabIndex, isTabAnimated);
  // The spinner must start before the attempt. Otherwise an immediate answer would be overwritten
  // by the offline state that ShowSpinner() sets.
  ShowSpinner();
  Connect();
}

void SudokuOfTheDayLeaderboardController::ShowSpinner() {
  constexpr bool hasInternet = false;  // hides the leaderboard
  // This has to come before Retry(), because UpdateUi() stops the spinner and shows the offline
  // message. Retry() then hides that message again.
  UpdateUi(hasInternet);
  View().Connection->Retry();
}

void SudokuOfTheDayLeaderboardController::OnSubscribe() {
  View().OnClick(View().BackButton, [this] { OnBackButton(); });
  View().OnClick(View().InfoButton, [this] { OnInfoButton(); });
  // Once the server time is known, the window redraws as online, even if the connection callback
  // hasn't run.
  View().KeepWhileOpen(_services.Time.Inited.Subscribe(base::CatchExceptions([this] { UpdateUi(true); })));
  View().Connection->Subscribe();
}

void SudokuOfTheDayLeaderboardController::OnUnsubscribe() {
  View().Connection->Unsubscribe();
}

void SudokuOfTheDayLeaderboardController::OnHide(bool playAnimation, ui::Action onComplete) {
  _updateAfterRotation.Kill();
  // Also cancels the timeout, which would otherwise redraw the hidden window.
  View().Connection->ResetLoader();
  _services.Connection.RemoveCallback(_connectionCallback);
  View().Hide(playAnimation, std::move(onComplete));
}

void SudokuOfTheDayLeaderboardController::OnLanguageChanged(const std::string& /*languageCode*/) {
  // The tab titles are translated when the tabs are created, so they have to be created again.
  CreateTabs();
  UpdateUi(_hasInternet);
}

// After a rotation, wait for the new layout, which determines how many rows fit.
void SudokuOfTheDayLeaderboardController::OnOrientationChanged(ui::VardScreenOrientation /*orientation*/) {
  // Several rotations in quick succession lead to one update, 0.3 seconds after the last of them.
  _updateAfterRotation.Kill();
  if (IsShown())
    _updateAfterRotation = View().After(UpdateDelayAfterRotationSeconds, [this] { UpdateUi(_hasInternet); });
}

// --- content

void SudokuOfTheDayLeaderboardController::Connect() {
  constexpr bool forcesPing = true;
  // Remove the previous callback first, so that at most one callback of this window is registered
  // and OnHide() needs to know only the latest id.
  _services.Connection.RemoveCallback(_connectionCallback);
  _connectionCallback = _services.Connection.TryConnect(
      _scope.WhileAlive([this](bool hasInternet) { UpdateUi(hasInternet); }), forcesPing);
}

void SudokuOfTheDayLeaderboardController::UpdateUi(bool hasInternet) {
  const SudokuOfTheDayModel& model = _services.Controller.Model();
  _hasInternet = hasInternet;
  // Any result ends the wait. This also cancels the timeout, which could otherwise replace a
  // leaderboard with the offline message a few seconds later.
  View().Connection->ResetLoader();
  // While the server time is unknown, the date keeps its previous text.
  if (const auto now = model.TryGetUtcNow())
    View().DateText->SetText(
        ui::ToDisplayText(_services.Localization, ui::FormatDay(_services.Localization, *now)));
  const bool isWorldTab = View().Tabs->Selected() == WorldTabIndex;
  const LeaderboardData& leaderboard = isWorldTab ? model.GlobalLeaderboard : model.LocalLeaderboard;
  // Both must agree: the result passed in and the state of the model. If either says offline, the
  // view gets null and shows its offline state.
  const bool canShowLeaderboard = hasInternet && model.IsInternetAvailable();
  View().ShowLeaderboard(canShowLeaderboard ? &leaderboard : nullptr);
}

// --- input

void SudokuOfTheDayLeaderboardController::OnSegmentClick(int index) {
  ui::PlaySound(base::SoundType::Button);
  // Select first, because UpdateUi() reads the selected tab. The leaderboards are both in the
  // model already, so changing tabs needs no new connection.
  View().Tabs->SelectControl(index);
  UpdateUi(_hasInternet);
}

bool SudokuOfTheDayLeaderboardController::OnBackKey() {
  // OnBackButton() plays no sound, so the key has to do it here.
  ui::PlaySound(base::SoundType::Button);
  OnBackButton();
  return true;
}

void SudokuOfTheDayLeaderboardController::OnBackButton() {
  _services.Analytics.SendScreenAction(LeaderboardInAnalytics, "back");
  Manager().Back();
}

void SudokuOfTheDayLeaderboardController::OnInfoButton() {
  _services.Analytics.SendScreenAction(LeaderboardInAnalytics, "about");
  _services.Tutorial.ShowTutorial(Manager(), "leaderboard", {}, ui::StatusBarStyle::Light);
}

}  // namespace puzzle_of_the_day
