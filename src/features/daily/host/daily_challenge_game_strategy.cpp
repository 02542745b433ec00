/*
 * Routes the game flow's callbacks for one level to the calendar, the progress signals and the
 * save manager. GetDay turns the level's meta info into a date, and that date is the key for saves
 * and reports; without it most handlers return early. The way back after a level depends on
 * CurrentGame.GameStartedFromCalendar rather than on the date, so a daily level that was started
 * elsewhere leaves through the ordinary menu paths.
 */
#include "features/daily/host/daily_challenge_game_strategy.h"

#include "base/terms/window_ids.h"
#include "core/settings/profiles.h"
#include "features/daily/host.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/levels/saves/save_managers.h"

namespace daily {

using base::WindowsId;
using game::As;
using game::DcLevelInfo;
using game::ILevelMetaInfo;

namespace {
// Ids that match none of the cases fall through to start_screen, so a new in-game window needs its
// own case here. For example, ForceQuit gives game_screen, just like GameWindow.
ShowCalendarPlacement GetPlacement(std::string_view screen) {
  if (screen == WindowsId::WinWindow) return ShowCalendarPlacement::win_screen;
  if (screen == WindowsId::GameWindow || screen == WindowsId::ForceQuit)
    return ShowCalendarPlacement::game_screen;
  return ShowCalendarPlacement::start_screen;
}

// Returns std::nullopt if the level isn't a daily challenge.
std::optional<base::DateTime> GetDay(const ILevelMetaInfo* info) {
  // The result is also empty when the info is a DcLevelInfo whose own Date() is empty, so callers
  // need only one check.
  const auto* dailyLevel = As<DcLevelInfo>(info);
  return dailyLevel ? dailyLevel->Date() : std::nullopt;
}
}  // namespace

// --- screens outside the level

void DailyChallengeGameStrategy::LoadMainScreen(ui::WindowsManager& windows,
                                                const std::string& openFromWindowId,
                                                const ILevelMetaInfo* info) {
  // DailyLevelStarter sets this flag only for PlayClickSource::calendar. A level started from the
  // banner therefore takes the base class's route.
  if (!_services.CurrentGame.GameStartedFromCalendar)
    return OwnScreenStrategy::LoadMainScreen(windows, openFromWindowId, info);
  // openFromWindowId affects only the placement. The source handed to the calendar is the constant
  // DcWinScreen.
  _services.Calendar.OpenCalendar(GetPlacement(openFromWindowId), std::string(WindowsId::DcWinScreen));
}

// Opens the calendar only if three things hold: the level is a daily one, it was started from the
// calendar, and the force quit leads to the Game scene. In all other cases the menu is loaded.
void DailyChallengeGameStrategy::LoadMainScreenOnForceQuit(ui::WindowsManager& windows,
                                                           const ILevelMetaInfo* info) {
  const bool wasStartedFromCalendar = As<DcLevelInfo>(info) && _services.CurrentGame.GameStartedFromCalendar;
  if (wasStartedFromCalendar && ForceQuitScene() == game::ProjectScenes::Game)
    return _services.Calendar.OpenCalendar(ShowCalendarPlacement::game_screen,
                                           std::string(WindowsId::ForceQuit));
  LoadMenuAfterForceQuit(windows);
}

void DailyChallengeGameStrategy::SetOwnStatusBar() {
  // This is the same flag that decides the way back in LoadMainScreen, so a banner start passes
  // false.
  const bool isAlwaysLight = _services.CurrentGame.GameStartedFromCalendar;
  SetStatusBarForTheme(isAlwaysLight);
}

// --- level events

void DailyChallengeGameStrategy::SetupInGameBar(game::InGameBarModel& bar, const ILevelMetaInfo* info) {
  // For other levels the bar is left as it was; for a daily level the date is shown and the
  // difficulty is switched off.
  const auto day = GetDay(info);
  if (!day) return;
  bar.DateEnabled.Set(true);
  bar.Date.Set(*day);
  bar.DifficultyEnabled.Set(false);
}

// Reads the DcLevelInfo directly instead of calling GetDay, because the report also needs the
// starting progress and the click source.
void DailyChallengeGameStrategy::OnLevelStarted(const game::LevelConfig& /*config*/,
                                                const ILevelMetaInfo* info) {
  if (const auto* dailyLevel = As<DcLevelInfo>(info))
    _services.Progress.LevelStarted.Invoke(*dailyLevel->Date(), dailyLevel->ProgressOnStart,
                                           dailyLevel->Source);
}

void DailyChallengeGameStrategy::OnLevelProgressChanged(const ILevelMetaInfo* info, float progress) {
  if (const auto day = GetDay(info)) _services.Progress.LevelProgressChanged.Invoke(*day, progress);
}

// Sends the progress reached at the moment of failure, while OnLevelCompleted reports the maximum
// instead.
void DailyChallengeGameStrategy::OnLevelFailed(const game::LevelData* /*data*/, const ILevelMetaInfo* info,
                                               float progress) {
  if (const auto day = GetDay(info)) _services.Progress.LevelFailed.Invoke(*day, progress);
}

// The full progress is reported before the base class handles the completion. For a level without
// a day the base handler is not called either.
void DailyChallengeGameStrategy::OnLevelCompleted(const game::LevelConfig& config,
                                                  const game::LevelData* data, const ILevelMetaInfo* info) {
  const auto day = GetDay(info);
  if (!day) return;
  _services.Progress.LevelComplete.Invoke(*day, MaxLevelProgress);
  OwnScreenStrategy::OnLevelCompleted(config, data, info);
}

// --- saved games

void DailyChallengeGameStrategy::SaveProgress(const ILevelMetaInfo* info, const game::BoardModel& model) {
  // The day is the only key passed with the board, so saving, loading and clearing must all derive
  // it the same way, through GetDay.
  if (const auto day = GetDay(info)) _services.Saves.SaveDcLevelProgress(*day, model);
}

// The lookup ignores the config and uses the day alone. An empty result can mean that the level
// has no day or that nothing is saved for it.
std::optional<game::LevelProgress> DailyChallengeGameStrategy::LoadLevelProgress(
    const game::LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  const auto day = GetDay(info);
  return day ? _services.Saves.LoadDcLevelProgress(*day) : std::nullopt;
}

void DailyChallengeGameStrategy::ClearProgress(const game::LevelConfig& /*config*/,
                                               const ILevelMetaInfo* info) {
  if (const auto day = GetDay(info)) _services.Saves.ClearDcProgress(*day);
}

// The save has to be loaded before it is cleared, or there would be nothing left to record as
// abandoned. A save without a level is not recorded but is still cleared.
void DailyChallengeGameStrategy::ChangedSaveOnNewGame(const game::LevelConfig& config,
                                                      const ILevelMetaInfo* info) {
  const auto saved = LoadLevelProgress(config, info);
  if (!saved) return;
  if (saved->Level) AddAbandonedLevel(*saved, base::GameType::DailyChallenge);
  ClearProgress(config, info);
}

void DailyChallengeGameStrategy::AddCompletedLevel(const game::BoardModel& model,
                                                   const ILevelMetaInfo* info) {
  if (const auto day = GetDay(info)) _services.Saves.AddCompletedDcLevel(model, *day);
}

// Reads the stored total and writes it back plus one, so 4 becomes 5. It gets no level info and
// cannot tell repeated calls apart, so call it once per finished level.
void DailyChallengeGameStrategy::UpdateTotalFinishedLevels() {
  _services.Profile.SetTotalFinishedDcLevels(_services.Profile.TotalFinishedDcLevels() + 1);
}

}  // namespace daily
