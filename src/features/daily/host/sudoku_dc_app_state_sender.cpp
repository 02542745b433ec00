#include "features/daily/host/sudoku_dc_app_state_sender.h"

#include "base/terms/constants.h"
#include "base/terms/keys.h"
#include "base/terms/window_ids.h"
#include "base/text.h"
#include "features/daily/rules/logs.h"
#include "features/daily/rules/time_manager.h"
#include "game/analytics/sudoku_analytics.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/services/vard_static_utils.h"
#include "ui/popups/client_action_sheet.h"
#include "ui/windows/windows_manager.h"

namespace daily {

using base::GameType;
using base::WindowsId;
using platform::ScreensAnalytics;

namespace {

void LogUnexpectedCall(std::string_view callName, std::string_view details = {}) {
  base::LogError(
      Logs::Tag,
      base::Format(
          "{0} error called, but it shouldnt be called: sudoku doesnt have remote content on rcs, date: {1}",
          callName, details));
}

}  // namespace

SudokuDcAppStateSender::SudokuDcAppStateSender(const Services& services)
    : _services(services),
      _difficultyResolver(services.UserLevel),
      _levelProvider(services.Store, services.Levels, base::KeyValueConsts::DcLevelUsedKey),
      _locker(services.Store, services.Levels) {}

void SudokuDcAppStateSender::RequestLevelStart(base::DateTime date, float progress, PlayClickSource source,
                                               bool /*isLocal*/) {
  const bool isFromBanner = source == PlayClickSource::banner;
  if (!isFromBanner) ScreensAnalytics::SendScreenAction(ScreenIds::Calendar, platform::ScreenAction::play);
  const game::DcLevelInfo levelInfo(date, progress, source);
  const auto savedGame = _services.Saves.LoadDcLevelProgress(date);
  const bool canContinue = savedGame && savedGame->Data;
  if (canContinue && !isFromBanner)
    AskToContinueOrRestart(*savedGame, levelInfo);
  else
    StartSavedOrNewGame(savedGame, levelInfo);
}

void SudokuDcAppStateSender::StartSavedOrNewGame(const std::optional<game::LevelProgress>& savedGame,
                                                 const game::DcLevelInfo& levelInfo) {
  const base::DateTime date = *levelInfo.Date();
  const game::LevelProgress game = savedGame ? *savedGame : game::LevelProgress{.Level = ChooseLevel(date)};
  if (!game.Level) return base::LogError(Logs::Tag, "there is no level for " + date.ToString("yyyy-MM-dd"));
  constexpr bool isRestarted = false, isContinued = false;
  ScreensAnalytics::SendDailyScreen(date, isRestarted, isContinued);
  // Saved games from old versions may contain only the puzzle. Analytics then report that the level was
  // started from the calendar, even if the player tapped the banner.
  const bool isOnlyPuzzleSaved = savedGame && !savedGame->Data;
  const bool countsAsStartedFromMenu = levelInfo.Source == PlayClickSource::banner && !isOnlyPuzzleSaved;
  StartGame(game, levelInfo, countsAsStartedFromMenu ? WindowsId::MainMenuWindow : ScreenIds::Calendar);
}

std::optional<game::LevelConfig> SudokuDcAppStateSender::ChooseLevel(base::DateTime date) {
  if (auto locked = _locker.TryGetLockedLevel(date)) return locked;
  auto level = _levelProvider.GetNextLevel(GameType::DailyChallenge, base::GameModeHelper::CurrentGameMode,
                                           _difficultyResolver.GetNextDifficulty());
  if (level) _locker.LockLevel(date, *level);
  return level;
}

// Asks the player whether to continue the saved level or to start the same puzzle again.
void SudokuDcAppStateSender::AskToContinueOrRestart(const game::LevelProgress& savedGame,
                                                    const game::DcLevelInfo& levelInfo) {
  const auto restart = [this, level = *savedGame.Level, levelInfo] { RestartLevel(level, levelInfo); };
  const auto resume = [this, savedGame, levelInfo] { ContinueLevel(savedGame, levelInfo); };
  const auto reportClosed = [this] {
    constexpr bool isPopupOpen = false;
    AppPopupStateChanged.Invoke(isPopupOpen);
  };
  ui::ClientActionSheetSettings actionSheet{.NewGameAction = _scope.WhileAlive(restart),
                                            .ContinueAction = _scope.WhileAlive(resume),
                                            .ClosedAction = _scope.WhileAlive(reportClosed),
                                            .OpenPreviousScreen = false,
                                            .TargetRect = FindPlayButton ? FindPlayButton() : nullptr,
                                            .OffsetY = base::Ui::ActionSheetOffsetYByCenter};
  const bool isPopupOpen = _services.ClientWindows.Open<ui::ClientActionSheetController>(
                               std::move(actionSheet), ui::AsPopup) != nullptr;
  if (isPopupOpen) AppPopupStateChanged.Invoke(isPopupOpen);
}

void SudokuDcAppStateSender::RestartLevel(const game::LevelConfig& level,
                                          const game::DcLevelInfo& levelInfo) {
  constexpr bool isRestarted = true, isContinued = false, isWin = false;
  ScreensAnalytics::SendDailyScreen(*levelInfo.Date(), isRestarted, isContinued);
  _services.LastResult.Store(
      game::LastGameResult{GameType::DailyChallenge, level.Mode, level.Difficulty, isWin});
  StartGame({.Level = level}, levelInfo, ScreenIds::Calendar);
}

void SudokuDcAppStateSender::ContinueLevel(const game::LevelProgress& savedGame,
                                           const game::DcLevelInfo& levelInfo) {
  constexpr bool isRestarted = false, isContinued = true;
  ScreensAnalytics::SendDailyScreen(*levelInfo.Date(), isRestarted, isContinued);
  StartGame(savedGame, levelInfo, ScreenIds::Calendar);
}

void SudokuDcAppStateSender::StartGame(const game::LevelProgress& levelProgress,
                                       const game::DcLevelInfo& levelInfo, std::string_view startScreen) {
  _levelId = game::SudokuAnalytics::GetGameId(*levelProgress.Level, GameType::DailyChallenge);
  if (levelInfo.Source == PlayClickSource::banner)
    ScreensAnalytics::SendScreenAction(WindowsId::MainMenuWindow, levelProgress.Data ? "continue" : "play");
  const game::CrossSceneData crossSceneData{
      .Config = *levelProgress.Level,
      .Data = levelProgress.Data,
      .LevelMetaInfo = std::make_shared<game::DcLevelInfo>(levelInfo),
      .From = std::string(ScreenIds::Calendar),
      .StartingGameWindowId = std::string(startScreen),
      .GameStartedFromCalendar = levelInfo.Source == PlayClickSource::calendar};
  const auto closeUi = _scope.WhileAlive([this] { CloseDailyUI.Invoke(); });
  _services.Start.StartLevelWithAds(platform::AdsPlacements::GameStartInterstitial,
                                    [closeUi, crossSceneData] {
                                      closeUi();
                                      return crossSceneData;
                                    });
}

void SudokuDcAppStateSender::RequestLevelStartDebug(int id, base::LevelDifficulty difficulty) {
  if (const auto level = _levelProvider.GetLevelConfig(base::GameModeHelper::CurrentGameMode, difficulty, id))
    StartGame({.Level = level}, game::DcLevelInfo(Today()), WindowsId::MainMenuWindow);
}

void SudokuDcAppStateSender::RequestLevelStartError(base::DateTime, const ui::VardPopupData&,
                                                    const core::IFallbackData* failure, ui::WindowsManager*) {
  LogUnexpectedCall("request level start", failure ? failure->ToString() : "");
}

void SudokuDcAppStateSender::ShowLoadingScreen(std::function<void()>) {
  LogUnexpectedCall("show loading screen");
}

void SudokuDcAppStateSender::CloseLoadingScreen() {
  LogUnexpectedCall("hide loading screen");
}

void SudokuDcAppStateSender::OnBackEscape() {
  platform::DeviceHelper::HideApp();
}

void SudokuDcAppStateSender::SetStatusBarState(platform::StatusBarStyle style, bool isEnabled) {
  if (!isEnabled) return _services.Device.HideStatusBar();
  _services.Device.ShowStatusBar();
  const bool usesThemeStyle = style == platform::StatusBarStyle::Default;
  _services.Device.SetStatusBar(usesThemeStyle ? _services.Themes.StatusBar() : style);
}

std::string SudokuDcAppStateSender::UserLevel() {
  return base::ToLower(base::NameOf(_difficultyResolver.UserLevel()));
}

}  // namespace daily
