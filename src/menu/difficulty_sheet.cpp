/*
 * Runs the sheet on which the player picks a difficulty, restarts the last level, opens the math
 * puzzle or cancels. Open stores the settings and fills the view, and OnSubscribe connects the
 * view's actions to the handlers. A new game and a restart both end in StartLevel, which hands the
 * level starter a function that creates the level later. Values that depend on the open windows
 * are therefore read beforehand. Cancelling and the math puzzle close the sheet themselves.
 */
#include "menu/difficulty_sheet.h"

#include "base/terms/window_ids.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/difficulty/unlock_difficulty.h"
#include "game/levels/selection/level_order.h"
#include "menu/features.h"
#include "platform/analytics/difficulty_label.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "ui/windows/windows_manager.h"

namespace menu {

using base::LevelDifficulty;
using base::WindowsId;
using core::ProjectContext;

namespace {
constexpr std::string_view SheetScreenId = WindowsId::SelectDifficultyWindow;
constexpr float MathPuzzleDelaySeconds = 0.5f;  // in real time; enough for the sheet to close

// Returns the next level of the math puzzle, or std::nullopt if the sheet doesn't offer the puzzle.
std::optional<IMathPuzzleController::Level> FindOfferedMathPuzzle() {
  const auto* mathPuzzle = ProjectContext::GetInstance<IMathPuzzleController>();
  const auto& abTests = ProjectContext::Get<platform::AppSpecificAbTestController>();
  if (!mathPuzzle || !abTests.IsMathPuzzleActionListEnabled()) return std::nullopt;
  return mathPuzzle->GetLevel();
}

const game::IUnlockDifficultyController* FindActiveLocks() {
  // A missing service and a disabled one both give nullptr, so the view has a single case for no
  // locks.
  const auto* unlockController = ProjectContext::GetInstance<game::IUnlockDifficultyController>();
  return unlockController && unlockController->Enabled() ? unlockController : nullptr;
}
}  // namespace

SelectDifficultyWindowController::SelectDifficultyWindowController()
    : _levelStarter(ProjectContext::Get<game::StartLevelController>()),
      _levels(ProjectContext::Get<game::CoreOnlyLevelProviderResolver>().LevelProvider),
      _lastLevel(ProjectContext::Get<game::CrossSceneData>()) {}

void SelectDifficultyWindowController::Open(game::SelectDifficultyWindowSettings settings) {
  _settings = std::move(settings);
  bool mustWarnAboutSavedLevel = _settings.IsProgressExist && !_settings.IsProgressLost;
  const bool isModeAvailable = !_levels.GetAvailableDifficulties(_settings.GameMode).empty();
  // A mode without difficulties would leave the sheet empty, so it falls back to Classic. The
  // flags in the settings then no longer decide about the warning; the level starter is asked for
  // saved progress instead. IsProgressExist itself keeps its value, which the handlers use later.
  if (!isModeAvailable) {
    _settings.GameMode = base::GameMode::Classic;
    mustWarnAboutSavedLevel = _levelStarter.TryGetSavedProgress().has_value();
  }
  const auto* stars = ProjectContext::GetInstance<game::IDifficultyProgressController>();
  const bool showsStars = stars && stars->IsActive();
  // The streak text starts at 2; with a streak of 1 the plain warning is used.
  const bool hasStreak = showsStars && stars->Streak() > 1;
  const std::string warningKey = hasStreak ? "main_menu_replace_saved_streak" : "main_menu_replace_saved";
  // The button is passed only for the tablet animation; otherwise the view gets this empty
  // reference.
  const base::Ref<engine::Node> noButton;
  View().SetUp({.Difficulties = _levels.GetAvailableDifficulties(_settings.GameMode),
                .CanRestart = _settings.RestartEnabled,
                .WarningKey = mustWarnAboutSavedLevel ? warningKey : "",
                .MathPuzzle = FindOfferedMathPuzzle(),
                .Locks = FindActiveLocks(),
                .ShowsStars = showsStars,
                .Experience = _settings.DifficultiesExperience},
               _settings.IsTabletAnimation ? _settings.ButtonRt : noButton);
}

void SelectDifficultyWindowController::OnSubscribe() {
  View().Subscribe({.Difficulty = [this](LevelDifficulty difficulty) { OnDifficulty(difficulty); },
                    .Restart = [this] { OnRestart(); },
                    .Cancel = [this] { OnCancel(); },
                    .MathPuzzle = [this] { OnOpenMathPuzzle(); }});
}

// --- the player's choice

void SelectDifficultyWindowController::OnDifficulty(LevelDifficulty difficulty) {
  // The player already knows that this difficulty is unlocked, so don't announce it.
  if (auto* unlockController = ProjectContext::GetInstance<game::IUnlockDifficultyController>())
    unlockController->SaveUnlockPopupShown(difficulty);
  if (_settings.OnNewGame) _settings.OnNewGame(difficulty);
  // Records the abandoned level as lost, from _lastLevel, before a new one is started.
  if (_settings.IsProgressExist) SetLoseLastUncompletedGame();
  // IsAfterWin() is evaluated here, while this window still exists, because the function itself
  // runs later.
  const auto createAndReportLevel = [&levels = _levels, mode = _settings.GameMode, difficulty,
                                     isAfterWin = IsAfterWin()] {
    game::CrossSceneData newLevel{.Config = levels.GetLevelData(mode, difficulty, base::GameType::Default),
                                  .LevelMetaInfo = std::make_shared<game::DefaultLevelMetaInfo>()};
    // Sent from inside the function, so the choice is reported only once the level is really
    // created. A restart is reported at once.
    platform::ScreensAnalytics::SendScreenAction(SheetScreenId, platform::GetDifficultyName(difficulty));
    if (isAfterWin) game::SudokuAnalytics::SendWinSelectDifficulty(difficulty);
    return newLevel;
  };
  StartLevel(createAndReportLevel);
}

// Starts the level that `chooseLevel` returns. `chooseLevel` is called later, when this window may already be
// destroyed, so it must not use the window.
void SelectDifficultyWindowController::StartLevel(std::function<game::CrossSceneData()> chooseLevel) {
  // GetFrom() asks the window manager, so its result is captured now, along with StartedFrom, and
  // written into the level later.
  const auto createSceneData = [chooseLevel = std::move(chooseLevel), previousScreenId = GetFrom(),
                                startingWindowId = _settings.StartedFrom] {
    game::CrossSceneData newLevel = chooseLevel();
    newLevel.From = previousScreenId;
    newLevel.StartingGameWindowId = startingWindowId;
    return newLevel;
  };
  _levelStarter.StartLevelWithAds(_settings.AdsInterstitialPlacement, createSceneData);
  // After this the sheet no longer reacts, so a second tap can't start another level.
  Unsubscribe();
}

void SelectDifficultyWindowController::OnRestart() {
  platform::ScreensAnalytics::SendScreenAction(SheetScreenId, "restart");
  if (IsAfterWin()) game::SudokuAnalytics::SendWinSelectRestart();
  ui::Run(_settings.OnRestart);
  if (_settings.IsProgressExist) SetLoseLastUncompletedGame();
  StartLevel([&lastLevel = _lastLevel] { return lastLevel.Restarted(); });
}

void SelectDifficultyWindowController::OnCancel() {
  platform::ScreensAnalytics::SendScreenAction(SheetScreenId, "cancel");
  if (IsAfterWin()) game::SudokuAnalytics::SendWinSelectCancel();
  // The copy keeps the callable alive while it runs, even if it causes _settings to change.
  const ui::Action onCancel = _settings.OnCancel;
  ui::Run(onCancel);
  Manager().Back();
}

// A free function, because it runs after the delay, when the sheet has closed and its controller
// may be gone.
static void OpenMathPuzzle() {
  using platform::AdsPlacements;
  auto& mathPuzzle = ProjectContext::Get<IMathPuzzleController>();
  ProjectContext::Get<game::CrossSceneData>().From = SheetScreenId;
  // A puzzle that already has changes counts as continued, an untouched one as started.
  const auto adsPlacement = mathPuzzle.GetLevel().HasChanges
                                ? AdsPlacements::MathPuzzleGameContinueInterstitial
                                : AdsPlacements::MathPuzzleGameStartInterstitial;
  const auto beforeOpen = [] {};
  mathPuzzle.OpenWindow(adsPlacement, beforeOpen);
}

void SelectDifficultyWindowController::OnOpenMathPuzzle() {
  Manager().Back();
  core::InvokeAction(OpenMathPuzzle, MathPuzzleDelaySeconds, core::RealTime::Yes);
}

// --- the saved level, and the screen that opened the sheet

void SelectDifficultyWindowController::SetLoseLastUncompletedGame() const {
  // Without cells there is no last level, so no loss is stored.
  if (_lastLevel.Config.CellsData.empty()) return;
  ProjectContext::Get<game::ILastGameResultStore>().Store(game::LastGameResult{
      _lastLevel.FirstLevelType(), _lastLevel.Config.Mode, _lastLevel.Config.Difficulty, /*IsWin*/ false});
}

std::string SelectDifficultyWindowController::GetFrom() const {
  const std::string ownSuffix = "_" + std::string(SheetScreenId);
  // The first open window in this order names the source: with both the main menu and the win
  // window open, the main menu is reported. If none is open, only the suffix remains, with its
  // underscore.
  for (const std::string_view openerId :
       {WindowsId::MainMenuWindow, WindowsId::GameWindow, WindowsId::WinWindow})
    if (Manager().IsOpened(openerId)) return std::string(openerId) + ownSuffix;
  return ownSuffix;
}

bool SelectDifficultyWindowController::IsAfterWin() const {
  return Manager().IsOpened(WindowsId::WinWindow);
}

}  // namespace menu
