/*
 * Picks the strategy object for a kind of level and carries out the ordinary, daily challenge and
 * puzzle-of-the-day kinds. Most methods first check that `info` belongs to their own kind and
 * otherwise do nothing, so a level can't touch the saved game of another kind. Features and save
 * managers fetched with Find() are null-checked before use. CrossSceneData carries over where the
 * game was started, which decides the screen and the status bar that follow it.
 */
#include "game/flow/kinds/game_strategies.h"

#include <stdexcept>

#include "base/terms/window_ids.h"
#include "core/settings/profiles.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/flow/start/difficulty_sheet.h"
#include "game/levels/save_managers.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/analytics/sudoku_analytics.h"

namespace game {

using base::GameType;
using base::WindowsId;
using platform::ScreensAnalytics;

// Each call builds a new object that the caller owns. A type without a strategy throws instead of
// giving null, so the result needs no null check.
std::unique_ptr<IGameStrategy> MakeGameStrategy(GameType type) {
  switch (type) {
    case GameType::Default:
      return std::make_unique<DefaultGameStrategy>();
    case GameType::LiveOps:
      return std::make_unique<LiveOpsGameStrategy>();
    case GameType::DailyChallenge:
      return std::make_unique<DailyChallengeGameStrategy>();
    case GameType::EventsLimited:
      return std::make_unique<EventsGameStrategy>();
    case GameType::SudokuOfTheDay:
      return std::make_unique<SudokuOfTheDayStrategy>();
    default:
      throw std::out_of_range("no level of the board game has this type");
  }
}

// --- ordinary levels

void DefaultGameStrategy::LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                                         const ILevelMetaInfo* info) {
  // The events screen is reopened only if the level was started there, the player comes straight
  // from the game window, and the last requested event was a team race. `events` is tested before
  // it is dereferenced, so keep that order in the condition.
  const auto& level = core::ProjectContext::Get<CrossSceneData>();
  auto* events = Find<IEventsCoreWrapper>();
  const bool isLeftRace = level.StartingGameWindowId == WindowsId::EventsCoreScreen &&
                          level.From == WindowsId::GameWindow && events &&
                          events->LastRequestedEventType() == EventsLevelInfo::TeamRace;
  // If the event screen reports that it didn't open, control falls through to the usual main
  // screen.
  if (isLeftRace && events->OpenEventScreen(openFromWindowId)) return;
  BaseGameStrategy::LoadMainScreen(windows, openFromWindowId, info);
}

void DefaultGameStrategy::WinScreenNextLevel(const WinScreenData& data) {
  ScreensAnalytics::SendScreenAction(data.OpenFromWindowId, platform::ScreenAction::new_game);
  platform::SudokuAnalytics::SendWinNewGame();
  // No level starts here. The difficulty sheet opens for the mode just won, with the win window as
  // its origin.
  auto sheet = MakeDifficultySheet(data.GameMode, std::string(WindowsId::WinWindow));
  sheet.RestartEnabled = true;
  sheet.ButtonRt = data.ButtonRect;
  sheet.IsTabletAnimation = true;
  ui::OpenFor(*data.WindowsManager, std::move(sheet), true);
}

// The saved game is looked up by `config.Mode` alone. The type check keeps a level of another kind
// from picking up the ordinary game saved for the same mode.
std::optional<LevelProgress> DefaultGameStrategy::LoadLevelProgress(const LevelConfig& config,
                                                                    const ILevelMetaInfo* info) {
  if (GameTypeOf(info) != GameType::Default) return {};
  return core::ProjectContext::Get<IProgressSaveManager>().LoadLevelProgress(config.Mode);
}

// The old game is recorded as abandoned before its save is cleared, because the record is made
// from the loaded progress. For a level of another kind LoadLevelProgress() is empty, so nothing
// is recorded or cleared.
void DefaultGameStrategy::ChangedSaveOnNewGame(const LevelConfig& config, const ILevelMetaInfo* info) {
  const auto left = LoadLevelProgress(config, info);
  if (!left) return;
  AddAbandonedLevel(*left, GameType::Default);
  core::ProjectContext::Get<IProgressSaveManager>().ClearSavedProgress(config.Mode);
}

// --- two kinds with a screen of their own

void OwnScreenStrategy::SetStatusBar() {
  // Reads and resets the flag in one step. After a forced return the first call sets the menu's
  // bar, and the second sets the kind's own again.
  if (std::exchange(_isMenuNext, false))
    BaseGameStrategy::SetStatusBar();
  else
    SetOwnStatusBar();
}

void OwnScreenStrategy::LoadMenuAfterForceQuit(ui::WindowsManager& windows) {
  _isMenuNext = true;
  LoadDefaultMainScreen(windows, std::string(WindowsId::ForceQuit));
}

// --- the daily challenge

namespace {
// Any id other than the three tested here counts as the start screen.
ShowCalendarPlacement PlacementOf(std::string_view screen) {
  if (screen == WindowsId::WinWindow) return ShowCalendarPlacement::win_screen;
  if (screen == WindowsId::GameWindow || screen == WindowsId::ForceQuit)
    return ShowCalendarPlacement::game_screen;
  return ShowCalendarPlacement::start_screen;
}
}  // namespace

void DailyChallengeGameStrategy::LoadMainScreen(ui::WindowsManager& windows,
                                                const std::string& openFromWindowId,
                                                const ILevelMetaInfo* info) {
  auto* days = Find<ISudokuDcController>();
  // The origin of the game decides here, not `info`. Without the feature, or for a game started
  // elsewhere, the inherited screen opens.
  if (!days || !core::ProjectContext::Get<CrossSceneData>().GameStartedFromCalendar)
    return OwnScreenStrategy::LoadMainScreen(windows, openFromWindowId, info);
  days->OpenCalendar(PlacementOf(openFromWindowId), std::string(WindowsId::DcWinScreen));
}

void DailyChallengeGameStrategy::LoadMainScreenOnForceQuit(ui::WindowsManager& windows,
                                                           const ILevelMetaInfo* info) {
  auto* days = Find<ISudokuDcController>();
  // The calendar returns only for a daily level that was started from it and was interrupted in
  // the game scene. This path leaves `_isMenuNext` alone, so the next SetStatusBar() picks the
  // calendar's bar and not the menu's.
  if (days && As<DcLevelInfo>(info) && core::ProjectContext::Get<CrossSceneData>().GameStartedFromCalendar &&
      ForceQuitScene() == ProjectScenes::Game)
    return days->OpenCalendar(ShowCalendarPlacement::game_screen, std::string(WindowsId::ForceQuit));
  LoadMenuAfterForceQuit(windows);
}

void DailyChallengeGameStrategy::SetOwnStatusBar() {
  // The same flag sends the player to the calendar in LoadMainScreen(), so the bar and the screen
  // must keep using it together.
  SetStatusBarForTheme(/*alwaysLight=*/core::ProjectContext::Get<CrossSceneData>().GameStartedFromCalendar);
}

void DailyChallengeGameStrategy::SetupInGameBar(InGameBarModel& bar, const ILevelMetaInfo* info) {
  const auto* day = As<DcLevelInfo>(info);
  if (!day) return;
  bar.DateEnabled.Set(true);
  // DcLevelInfo can't be built without a date, so Date() has a value whenever the cast succeeds.
  // The other methods of this class rely on this too.
  bar.Date.Set(*day->Date());
  bar.DifficultyEnabled.Set(false);
}

void DailyChallengeGameStrategy::OnLevelStarted(const LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  const auto* day = As<DcLevelInfo>(info);
  // ProgressOnStart is the value stored when the info was created, 0 by default, and not the
  // board's present progress.
  if (auto* days = Find<ISudokuDcController>(); day && days)
    days->OnLevelStarted(*day->Date(), day->ProgressOnStart, day->Source);
}

void DailyChallengeGameStrategy::OnLevelProgressChanged(const ILevelMetaInfo* info, float progress) {
  const auto* day = As<DcLevelInfo>(info);
  if (auto* days = Find<ISudokuDcController>(); day && days)
    days->OnLevelProgressChanged(*day->Date(), progress);
}

void DailyChallengeGameStrategy::OnLevelFailed(const LevelData* /*data*/, const ILevelMetaInfo* info,
                                               float progress) {
  const auto* day = As<DcLevelInfo>(info);
  if (auto* days = Find<ISudokuDcController>(); day && days) days->OnLevelFailed(*day->Date(), progress);
}

void DailyChallengeGameStrategy::OnLevelCompleted(const LevelConfig& config, const LevelData* data,
                                                  const ILevelMetaInfo* info) {
  const auto* day = As<DcLevelInfo>(info);
  // Another kind of level also skips the inherited completion. A missing calendar feature skips
  // only its own notification, and the inherited step still runs.
  if (!day) return;
  if (auto* days = Find<ISudokuDcController>()) days->OnLevelCompleted(*day->Date(), MaxLevelProgress);
  OwnScreenStrategy::OnLevelCompleted(config, data, info);
}

// Saves are keyed by the challenge's date, so an unfinished game of one day isn't replaced by that
// of another.
void DailyChallengeGameStrategy::SaveProgress(const ILevelMetaInfo* info, const IBoardModel& model) {
  const auto* day = As<DcLevelInfo>(info);
  if (auto* saves = Find<IDcSaveManager>(); day && saves) saves->SaveDcLevelProgress(*day->Date(), model);
}

std::optional<LevelProgress> DailyChallengeGameStrategy::LoadLevelProgress(const LevelConfig& /*config*/,
                                                                           const ILevelMetaInfo* info) {
  const auto* day = As<DcLevelInfo>(info);
  auto* saves = Find<IDcSaveManager>();
  // A wrong kind or an absent save manager looks the same to the caller as having no saved game.
  return day && saves ? saves->LoadDcLevelProgress(*day->Date()) : std::nullopt;
}

void DailyChallengeGameStrategy::ClearProgress(const LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  const auto* day = As<DcLevelInfo>(info);
  if (auto* saves = Find<IDcSaveManager>(); day && saves) saves->ClearDcProgress(*day->Date());
}

void DailyChallengeGameStrategy::ChangedSaveOnNewGame(const LevelConfig& config, const ILevelMetaInfo* info) {
  const auto left = LoadLevelProgress(config, info);
  if (!left) return;
  // Progress without a Level can't be listed as abandoned, but its save is still cleared below.
  if (left->Level) AddAbandonedLevel(*left, GameType::DailyChallenge);
  ClearProgress(config, info);
}

void DailyChallengeGameStrategy::AddCompletedLevel(const IBoardModel& model, const ILevelMetaInfo* info) {
  const auto* day = As<DcLevelInfo>(info);
  if (auto* saves = Find<IDcSaveManager>(); day && saves) saves->AddCompletedDcLevel(model, *day->Date());
}

void DailyChallengeGameStrategy::UpdateTotalFinishedLevels() {
  auto& profile = core::ProjectContext::Get<core::GameProfileManager>();
  // Adds one on every call, for example 7 becomes 8, so call it once per win.
  profile.SetTotalFinishedDcLevels(profile.TotalFinishedDcLevels() + 1);
}

// --- the puzzle of the day

void SudokuOfTheDayStrategy::OnLevelFailed(const LevelData* /*data*/, const ILevelMetaInfo* info,
                                           float /*progress*/) {
  // The save goes at once, since a loss is final here. The empty config is enough because
  // ClearProgress() ignores that parameter.
  ClearProgress({}, info);
}

void SudokuOfTheDayStrategy::SaveProgress(const ILevelMetaInfo* info, const IBoardModel& model) {
  auto* saves = Find<ISudokuOfTheDaySaveManager>();
  // The manager gets neither date nor mode, so `info` is checked only for its kind.
  if (saves && As<SudokuOfTheDayLevelInfo>(info)) saves->SaveLevelProgress(model);
}

std::optional<LevelProgress> SudokuOfTheDayStrategy::LoadLevelProgress(const LevelConfig& /*config*/,
                                                                       const ILevelMetaInfo* info) {
  auto* saves = Find<ISudokuOfTheDaySaveManager>();
  return saves && As<SudokuOfTheDayLevelInfo>(info) ? saves->LoadLevelProgress() : std::nullopt;
}

void SudokuOfTheDayStrategy::ClearProgress(const LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  auto* saves = Find<ISudokuOfTheDaySaveManager>();
  if (saves && As<SudokuOfTheDayLevelInfo>(info)) saves->ClearSavedProgress();
}

// Unlike the daily challenge, the replaced game is deleted without being recorded as abandoned.
void SudokuOfTheDayStrategy::ChangedSaveOnNewGame(const LevelConfig& config, const ILevelMetaInfo* info) {
  if (LoadLevelProgress(config, info)) ClearProgress(config, info);
}

}  // namespace game
