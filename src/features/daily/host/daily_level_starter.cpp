/*
 * Carries a request for a day's level through to the launch of the game. Start loads the day's
 * save and either asks the player or goes straight on; both ways end in StartGame, which packs the
 * level, the saved data and the origin into CrossSceneData for the start controller. Without a
 * save, ChooseLevel supplies the level and locks it to the date before the launch, so that asking
 * again for the same day yields the same puzzle.
 */
#include "features/daily/host/daily_level_starter.h"

#include "base/terms/constants.h"
#include "base/terms/keys.h"
#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/daily/rules/logs.h"
#include "features/daily/rules/time_manager.h"
#include "features/daily/screens/calendar/calendar_window.h"
#include "game/analytics/sudoku_analytics.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/popups/client_action_sheet.h"
#include "ui/windows/windows_manager.h"

namespace daily {

using base::GameType;
using base::WindowsId;
using platform::ScreensAnalytics;

// The level provider and the locker share one store and one level source, but the provider gets
// DcLevelUsedKey while the locker writes under its own SaveKey. The sender is only bound here and
// not called, because it creates this object in its own constructor.
DailyLevelStarter::DailyLevelStarter(const Services& services, IDailyChallengeAppStateSender& appStateSender)
    : _services(services),
      _appStateSender(appStateSender),
      _difficultyResolver(services.UserLevel),
      _levelProvider(services.Store, services.Levels, base::KeyValueConsts::DcLevelUsedKey),
      _locker(services.Store, services.Levels) {}

void DailyLevelStarter::Start(const game::DcLevelInfo& levelInfo) {
  const bool isFromBanner = levelInfo.Source == PlayClickSource::banner;
  // A tap on the banner is reported in StartGame instead, under the main menu's window id.
  if (!isFromBanner) ScreensAnalytics::SendScreenAction(ScreenIds::Calendar, platform::ScreenAction::play);
  const auto savedGame = _services.Saves.LoadDcLevelProgress(*levelInfo.Date());
  // A save may hold only the puzzle and no board data. Then there is nothing to continue, and the
  // puzzle starts without a question.
  const bool canContinue = savedGame && savedGame->Data;
  if (canContinue && !isFromBanner)
    AskToContinueOrRestart(*savedGame, levelInfo);
  else
    StartSavedOrNewGame(savedGame, levelInfo);
}

void DailyLevelStarter::StartSavedOrNewGame(const std::optional<game::LevelProgress>& savedGame,
                                            const game::DcLevelInfo& levelInfo) {
  const base::DateTime date = *levelInfo.Date();
  // A saved level takes precedence, so ChooseLevel runs only when the day has no save and no
  // further level is drawn from the provider otherwise.
  const game::LevelProgress game = savedGame ? *savedGame : game::LevelProgress{.Level = ChooseLevel(date)};
  // Reached when neither the lock nor the provider has a level, or when the save lacks one. It
  // must come before StartGame, which dereferences the level.
  if (!game.Level) return base::LogError(Logs::Tag, "there is no level for " + date.ToString("yyyy-MM-dd"));
  constexpr bool isRestarted = false, isContinued = false;
  ScreensAnalytics::SendDailyScreen(date, isRestarted, isContinued);
  // Saved games from old versions may contain only the puzzle. Analytics then report that the level was
  // started from the calendar, even if the player tapped the banner.
  const bool isOnlyPuzzleSaved = savedGame && !savedGame->Data;
  // A banner start without a save, or with board data, counts as started from the menu; a banner
  // start with only the puzzle saved counts as the calendar. This affects just the start window
  // id, since StartGame derives GameStartedFromCalendar from the source.
  const bool countsAsStartedFromMenu = levelInfo.Source == PlayClickSource::banner && !isOnlyPuzzleSaved;
  StartGame(game, levelInfo, countsAsStartedFromMenu ? WindowsId::MainMenuWindow : ScreenIds::Calendar);
}

// If the locked level can no longer be found, a new one is picked and its lock replaces the old
// entry for that date.
std::optional<game::LevelConfig> DailyLevelStarter::ChooseLevel(base::DateTime date) {
  if (auto locked = _locker.TryGetLockedLevel(date)) return locked;
  auto level = _levelProvider.GetNextLevel(GameType::DailyChallenge, base::GameModeHelper::CurrentGameMode,
                                           _difficultyResolver.GetNextDifficulty());
  // Locking right after the choice keeps the puzzle even if the player leaves before anything is
  // saved. An empty result is not locked, so the next request tries the provider again.
  if (level) _locker.LockLevel(date, *level);
  return level;
}

// Asks the player whether to continue the saved level or to start the same puzzle again.
void DailyLevelStarter::AskToContinueOrRestart(const game::LevelProgress& savedGame,
                                               const game::DcLevelInfo& levelInfo) {
  // Keeps only the level and drops the saved board, so StartGame receives no data and the puzzle
  // begins afresh. The lambdas copy what they need because they run after this method has
  // returned.
  const auto restart = [this, level = *savedGame.Level, levelInfo] {
    constexpr bool isRestarted = true, isContinued = false, isWin = false;
    ScreensAnalytics::SendDailyScreen(*levelInfo.Date(), isRestarted, isContinued);
    // Restarting stores the abandoned attempt as a game that was not won, before the new one
    // begins.
    _services.LastResult.Store(
        game::LastGameResult{GameType::DailyChallenge, level.Mode, level.Difficulty, isWin});
    StartGame({.Level = level}, levelInfo, ScreenIds::Calendar);
  };
  // Copies the whole save, including the board data, which StartGame passes on to the game scene.
  const auto resume = [this, savedGame, levelInfo] {
    constexpr bool isRestarted = false, isContinued = true;
    ScreensAnalytics::SendDailyScreen(*levelInfo.Date(), isRestarted, isContinued);
    StartGame(savedGame, levelInfo, ScreenIds::Calendar);
  };
  // Counterpart of the open report at the end of this method.
  const auto reportClosed = [this] {
    constexpr bool isPopupOpen = false;
    _appStateSender.AppPopupStateChanged.Invoke(isPopupOpen);
  };
  const auto* calendar = core::ProjectContext::Get<DailyChallengeController>().CalendarWindow();
  // On tablets, the question points to the calendar's Play button.
  engine::Node* playButton = calendar ? &calendar->GetPlayButtonRect() : nullptr;
  ui::ClientActionSheetSettings actionSheet{.NewGameAction = _scope.WhileAlive(restart),
                                            .ContinueAction = _scope.WhileAlive(resume),
                                            .ClosedAction = _scope.WhileAlive(reportClosed),
                                            .OpenPreviousScreen = false,
                                            .TargetRect = playButton,
                                            .OffsetY = base::Ui::ActionSheetOffsetYByCenter};
  const bool isPopupOpen = _services.ClientWindows.Open<ui::ClientActionSheetController>(
                               std::move(actionSheet), ui::AsPopup) != nullptr;
  // Sent only if the popup really opened; if Open returns null, listeners are not told of an open
  // popup.
  if (isPopupOpen) _appStateSender.AppPopupStateChanged.Invoke(isPopupOpen);
}

// levelProgress.Level must be set, while Data may be empty and then means a fresh start.
void DailyLevelStarter::StartGame(const game::LevelProgress& levelProgress,
                                  const game::DcLevelInfo& levelInfo, std::string_view startScreen) {
  // Set before the launch, so LevelId() already names this level while an ad may still be showing.
  _levelId = game::SudokuAnalytics::GetGameId(*levelProgress.Level, GameType::DailyChallenge);
  if (levelInfo.Source == PlayClickSource::banner)
    ScreensAnalytics::SendScreenAction(WindowsId::MainMenuWindow, levelProgress.Data ? "continue" : "play");
  // The meta info is copied into a shared object, because the start callback may outlive the
  // caller's levelInfo.
  const game::CrossSceneData crossSceneData{
      .Config = *levelProgress.Level,
      .Data = levelProgress.Data,
      .LevelMetaInfo = std::make_shared<game::DcLevelInfo>(levelInfo),
      .From = std::string(ScreenIds::Calendar),
      .StartingGameWindowId = std::string(startScreen),
      .GameStartedFromCalendar = levelInfo.Source == PlayClickSource::calendar};
  const auto closeCalendar = _scope.WhileAlive([this] { _appStateSender.CloseDailyUI.Invoke(); });
  // The calendar is closed inside the callback, just before the scene data is returned, and not at
  // the time of the tap. Both captures are copies, since the callback can run after this method
  // has ended.
  _services.Start.StartLevelWithAds(platform::AdsPlacements::GameStartInterstitial,
                                    [closeCalendar, crossSceneData] {
                                      closeCalendar();
                                      return crossSceneData;
                                    });
}

// Bypasses the saves and the locker, so the day's locked puzzle stays as it is. If the id doesn't
// exist for this difficulty, nothing happens.
void DailyLevelStarter::StartDebug(int id, base::LevelDifficulty difficulty) {
  if (const auto level = _levelProvider.GetLevelConfig(base::GameModeHelper::CurrentGameMode, difficulty, id))
    StartGame({.Level = level}, game::DcLevelInfo(Today()), WindowsId::MainMenuWindow);
}

}  // namespace daily
