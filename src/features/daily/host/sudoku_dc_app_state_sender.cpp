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

void LogUnexpectedCall(std::string_view what, std::string_view details = {}) {
  base::LogError(
      Logs::Tag,
      base::Format(
          "{0} error called, but it shouldnt be called: sudoku doesnt have remote content on rcs, date: {1}",
          what, details));
}

}  // namespace

SudokuDcAppStateSender::SudokuDcAppStateSender(const Services& services)
    : _services(services),
      _difficulties(services.UserLevel),
      _levels(services.Store, services.Levels, base::KeyValueConsts::DcLevelUsedKey),
      _locker(services.Store, services.Levels) {}

void SudokuDcAppStateSender::RequestLevelStart(base::DateTime date, float progress, PlayClickSource source,
                                               bool /*isLocal*/) {
  const bool isBanner = source == PlayClickSource::banner;
  if (!isBanner) ScreensAnalytics::SendScreenAction(ScreenIds::Calendar, platform::ScreenAction::play);
  const game::DcLevelInfo day(date, progress, source);
  const auto saved = _services.Saves.LoadDcLevelProgress(date);
  if (saved && saved->Data && !isBanner) return AskWhetherToContinue(*saved, day);

  const game::LevelProgress game = saved ? *saved : game::LevelProgress{.Level = ChooseLevel(date)};
  if (!game.Level) return base::LogError(Logs::Tag, "there is no level for " + date.ToString("yyyy-MM-dd"));
  ScreensAnalytics::SendDailyScreen(date, /*restart*/ false, /*continueGame*/ false);
  const bool isFromMenu = isBanner && (!saved || saved->Data);
  StartGame(game, day, isFromMenu ? WindowsId::MainMenuWindow : ScreenIds::Calendar);
}

std::optional<game::LevelConfig> SudokuDcAppStateSender::ChooseLevel(base::DateTime date) {
  if (auto locked = _locker.TryGetLockedLevel(date)) return locked;
  auto level = _levels.GetNextLevel(GameType::DailyChallenge, base::GameModeHelper::CurrentGameMode,
                                    _difficulties.GetNextDifficulty());
  if (level) _locker.LockLevel(date, *level);
  return level;
}

// Asks the player whether to continue the saved level or to start the same puzzle again.
void SudokuDcAppStateSender::AskWhetherToContinue(const game::LevelProgress& saved,
                                                  const game::DcLevelInfo& day) {
  const auto restart = [this, level = *saved.Level, day] {
    ScreensAnalytics::SendDailyScreen(*day.Date(), /*restart*/ true, /*continueGame*/ false);
    _services.LastResult.Store(
        game::LastGameResult{GameType::DailyChallenge, level.Mode, level.Difficulty, /*IsWin*/ false});
    StartGame({.Level = level}, day, ScreenIds::Calendar);
  };
  const auto resume = [this, saved, day] {
    ScreensAnalytics::SendDailyScreen(*day.Date(), /*restart*/ false, /*continueGame*/ true);
    StartGame(saved, day, ScreenIds::Calendar);
  };
  ui::ClientActionSheetSettings sheet{
      .NewGameAction = _scope.WhileAlive(restart),
      .ContinueAction = _scope.WhileAlive(resume),
      .ClosedAction = _scope.WhileAlive([this] { AppPopupStateChanged.Invoke(false); }),
      .OpenPreviousScreen = false,
      .TargetRect = FindPlayButton ? FindPlayButton() : nullptr,
      .OffsetY = base::Ui::ActionSheetOffsetYByCenter};
  if (_services.ClientWindows.Open<ui::ClientActionSheetController>(std::move(sheet), /*isPopup*/ true))
    AppPopupStateChanged.Invoke(true);
}

void SudokuDcAppStateSender::StartGame(const game::LevelProgress& game, const game::DcLevelInfo& day,
                                       std::string_view startScreen) {
  _levelId = game::SudokuAnalytics::GetGameId(*game.Level, GameType::DailyChallenge);
  if (day.Source == PlayClickSource::banner)
    ScreensAnalytics::SendScreenAction(WindowsId::MainMenuWindow, game.Data ? "continue" : "play");
  const game::CrossSceneData next{.Config = *game.Level,
                                  .Data = game.Data,
                                  .LevelMetaInfo = std::make_shared<game::DcLevelInfo>(day),
                                  .From = std::string(ScreenIds::Calendar),
                                  .StartingGameWindowId = std::string(startScreen),
                                  .GameStartedFromCalendar = day.Source == PlayClickSource::calendar};
  const auto closeUi = _scope.WhileAlive([this] { CloseDailyUI.Invoke(); });
  _services.Start.StartLevelWithAds(platform::AdsPlacements::GameStartInterstitial, [closeUi, next] {
    closeUi();
    return next;
  });
}

void SudokuDcAppStateSender::RequestLevelStartDebug(int id, base::LevelDifficulty difficulty) {
  if (const auto level = _levels.GetLevelConfig(base::GameModeHelper::CurrentGameMode, difficulty, id))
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
  _services.Device.SetStatusBar(style == platform::StatusBarStyle::Default ? _services.Themes.StatusBar()
                                                                           : style);
}

std::string SudokuDcAppStateSender::UserLevel() {
  return base::ToLower(base::NameOf(_difficulties.UserLevel()));
}

}  // namespace daily
