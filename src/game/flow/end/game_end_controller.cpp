/*
 * After a win, turns input off and starts a coroutine that waits, turns input on again, closes the
 * board and opens the win screen for the type of game. OnLoadMenu() cuts this sequence short and
 * then turns input on itself. Losses go through _gameOver, which stops at the same moment. The win
 * count and the popups aren't part of the sequence, because signals trigger them.
 */
#include "game/flow/end/game_end_controller.h"

#include "base/terms/constants.h"
#include "core/scene/frames.h"
#include "core/settings/profiles.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/scenes/scene_helper.h"
#include "ui/transitions/vard_transition.h"
#include "ui/windows/windows_by_record.h"

namespace game {

using base::GameType;
using core::ProjectContext;

namespace {
constexpr float DelayBeforeWinScreen = 0.1f;  // seconds
constexpr float BoardHideDelay = 0.6f;        // seconds

template <class Settings>
void OpenScreen(ui::WindowsManager& windows, const std::shared_ptr<IWinScreenSettings>& settings,
                ui::WindowTransition transition = {}) {
  constexpr bool IsPopup = false;
  // The cast gives null both for null settings and for settings of another type. In either case,
  // the screen opens with default settings.
  const auto* givenSettings = dynamic_cast<const Settings*>(settings.get());
  // Stays false if the lambda below is left before the assignment, so a failure while copying the
  // settings also leads to the menu.
  bool isOpen = false;
  engine::RunSafely("GameEndController.OpenScreen", [&] {
    const Settings screenSettings = givenSettings ? *givenSettings : Settings();
    isOpen = ui::OpenFor(windows, screenSettings, IsPopup, std::move(transition));
  });
  // If the win screen can't be opened, return to the menu, because the board is already closed.
  if (!isOpen) ProjectContext::Get<SceneHelper>().ReturnToMenu();
}

// First replaces the board with a picture of it, which moves while the win screen opens.
void OpenAnimatedWinScreen(ui::WindowsManager& windows, const std::shared_ptr<IWinScreenSettings>& settings) {
  // Holds its own share of the settings, because the animation may call it after
  // OpenAnimatedWinScreen() has returned.
  const auto openWinScreen = [&windows, settings] {
    OpenScreen<WinScreenSettings>(windows, settings,
                                  std::make_shared<ui::HideLaterTransition>(BoardHideDelay));
  };
  if (auto* boardAnimation = ProjectContext::GetInstance<IWinAnimation>())
    boardAnimation->PlayOpenWinScreenAnimation(openWinScreen);
  else
    openWinScreen();
}
}  // namespace

GameEndController::GameEndController(const Services& services,
                                     std::unique_ptr<IWinScreenPopupResolver> popups)
    : _services(services), _gameOver(services.GameOver), _popups(std::move(popups)) {
  Subscribe(services.Signals.LevelResolved, [this](const base::LevelSignalData&) { UpdateWinCount(); });
  Subscribe(services.Signals.GameViewShown, [this] { OnGameViewShown(); });
}

void GameEndController::Win(GameType gameType, std::shared_ptr<IWinScreenSettings> settings,
                            Action closeBoard, Action hideBanner) {
  if (_popups) _popups->SetGameType(gameType);
  _services.Input.SetOn(false);
  ui::Run(hideBanner);
  // A second win replaces the first one. Its pending screen is dropped, and input stays off until
  // the new coroutine turns it on.
  _winRoutine.Stop();
  _winRoutine =
      core::CoroutineManager::StartCor(ShowWin(gameType, std::move(settings), std::move(closeBoard)));
}

// Takes its parameters by value, because the coroutine outlives the call to Win() and references
// could dangle after the first wait.
engine::Routine GameEndController::ShowWin(GameType gameType, std::shared_ptr<IWinScreenSettings> settings,
                                           Action closeBoard) {
  co_await engine::RealSeconds(base::AnimationConstants::PauseBeforeWin);
  co_await engine::RealSeconds(DelayBeforeWinScreen);
  _services.Input.SetOn(true);
  ui::Run(closeBoard);
  OpenWinScreen(gameType, settings);
}

void GameEndController::OpenWinScreen(GameType gameType,
                                      const std::shared_ptr<IWinScreenSettings>& settings) const {
  ui::WindowsManager& windows = _services.GameOver.Windows;
  switch (gameType) {
    case GameType::DailyChallenge:
      return OpenScreen<SudokuDailyChallengeWinScreenSettings>(windows, settings);
    case GameType::Default:
    case GameType::LiveOps:
    case GameType::SudokuOfTheDay:
      return OpenAnimatedWinScreen(windows, settings);
    default:
      return;  // the others have no win screen
  }
}

// Called as soon as the last digit is placed, because the player may close the game before the win screen
// opens.
void GameEndController::UpdateWinCount() const {
  // The stored total doesn't include this win yet. With 9 stored, 10 is saved and passed on as the
  // milestone.
  const int totalWins = _services.Profile.TotalFinishedLevels() + 1;
  _services.Profile.SetTotalFinishedLevels(totalWins);
  SudokuAnalytics::SendGamesWonMilestones(totalWins);
}

void GameEndController::OnLoadMenu() {
  _gameOver.Stop();
  // Without a running sequence, this class has no reason to touch input, so its state is left
  // alone.
  if (!_winRoutine.IsRunning()) return;
  _winRoutine.Stop();
  _services.Input.SetOn(true);
}

void GameEndController::OnGameViewShown() const {
  if (!_popups) return;
  _popups->ShowPopup();
  _popups->UpdateValues();
}

}  // namespace game
