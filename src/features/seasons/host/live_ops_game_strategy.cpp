/*
 * Connects the play of a level to the seasonal event it belongs to. The game calls these methods
 * with the level's meta info; if that is a LiveOpsLevelInfo, the report goes to the listener and
 * the saved game to the save manager, otherwise the call is skipped. After the level, the player
 * returns to the event's screen, or to the default main screen if the event's screen can't be
 * opened.
 */
#include "features/seasons/host/live_ops_game_strategy.h"

#include "base/terms/window_ids.h"
#include "features/seasons/host/app_state_listener.h"
#include "features/seasons/live_ops_controller.h"
#include "game/levels/saves/save_managers.h"
#include "platform/analytics/screens_analytics.h"

namespace seasons {

using base::WindowsId;
using game::As;
using game::ILevelMetaInfo;
using game::LiveOpsLevelInfo;
using platform::ScreensAnalytics;

// --- screens after the level

void LiveOpsGameStrategy::LoadLiveOpsScreen(ui::WindowsManager& windows,
                                            const std::string& openFromWindowId) {
  // Any source other than the win window, including a forced quit, counts as leaving the game
  // without a win.
  const bool hasWon = openFromWindowId == WindowsId::WinWindow;
  const bool isOpen = hasWon ? _events.OpenLiveOpsScreenFromWinScreen() : _events.OpenLiveOpsScreenFromGame();
  // The event may have ended during the level, so opening can fail. Without this fallback the
  // player would be left with no screen to return to.
  if (!isOpen) LoadDefaultMainScreen(windows, openFromWindowId);
}

void LiveOpsGameStrategy::LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                                         const ILevelMetaInfo* /*info*/) {
  ScreensAnalytics::SendScreen(WindowsId::LiveOpsScreen, openFromWindowId);
  LoadLiveOpsScreen(windows, openFromWindowId);
}

void LiveOpsGameStrategy::LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const ILevelMetaInfo* info) {
  // Both parts are needed: the level must belong to an event, and the quit must have happened in
  // the game scene. Otherwise the player goes to the menu.
  const bool wasEventLevelQuit = As<LiveOpsLevelInfo>(info) && ForceQuitScene() == game::ProjectScenes::Game;
  if (!wasEventLevelQuit) return LoadMenuAfterForceQuit(windows);
  ScreensAnalytics::SendScreen(WindowsId::LiveOpsScreen, WindowsId::ForceQuit);
  LoadLiveOpsScreen(windows, std::string(WindowsId::ForceQuit));
}

void LiveOpsGameStrategy::SetOwnStatusBar() {
  const auto event = _events.CurrentEvent();
  // Postcard events use the light status bar whatever the theme. Without a current event the theme
  // decides.
  const bool isAlwaysLight = event && event->EventType() == LiveOpsEventType::postcard;
  SetStatusBarForTheme(isAlwaysLight);
}

void LiveOpsGameStrategy::WinScreenNextLevel(const game::WinScreenData& data) {
  ScreensAnalytics::SendScreenAction(data.OpenFromWindowId, "lo_continue");
  // The base class does the actual move to the next level; this override adds the analytics action
  // before it.
  OwnScreenStrategy::WinScreenNextLevel(data);
}

void LiveOpsGameStrategy::OnBackButtonClick(const std::string& openFromWindowId) {
  ScreensAnalytics::SendScreen(WindowsId::LiveOpsScreen, openFromWindowId);
  OwnScreenStrategy::OnBackButtonClick(openFromWindowId);
}

// --- reports to the event

void LiveOpsGameStrategy::OnLevelStarted(const game::LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  // `level` is null for a level of another kind, and then nothing is reported. The methods below
  // use the same check.
  if (const auto* level = As<LiveOpsLevelInfo>(info)) _listener.OnLiveOpsLevelStarted(*level);
}

void LiveOpsGameStrategy::OnLevelProgressChanged(const ILevelMetaInfo* info, float progress) {
  if (const auto* level = As<LiveOpsLevelInfo>(info))
    _listener.OnLiveOpsLevelProgressChanged(*level, progress);
}

void LiveOpsGameStrategy::OnLevelFailed(const game::LevelData* data, const ILevelMetaInfo* info,
                                        float progress) {
  // `data` is needed for the time played, so a failure without level data isn't reported.
  if (const auto* level = As<LiveOpsLevelInfo>(info); level && data)
    _listener.OnLiveOpsLevelFailed(*level, progress, data->Statistics.Time1S());
}

void LiveOpsGameStrategy::OnLevelCompleted(const game::LevelConfig& config, const game::LevelData* data,
                                           const ILevelMetaInfo* info) {
  // The event hears of the win before the base class runs its own completion steps. Those run for
  // all levels, even when this report is skipped.
  if (const auto* level = As<LiveOpsLevelInfo>(info); level && data)
    _listener.OnLiveOpsLevelComplete(*level, MaxLevelProgress, data->Statistics.Time1S(),
                                     game::SudokuAnalytics::GetUsedBoosters(*data->Analytics, false));
  OwnScreenStrategy::OnLevelCompleted(config, data, info);
}

// --- saved games

void LiveOpsGameStrategy::SaveProgress(const ILevelMetaInfo* info, const game::BoardModel& model) {
  // Event id and level id together form the key, so level "5" of event 12 and level "5" of event
  // 13 have separate saves. Loading and clearing must use the same pair.
  if (const auto* level = As<LiveOpsLevelInfo>(info))
    _saves.SaveLiveOpsLevelProgress(level->EventId, model, level->LOLevelId);
}

std::optional<game::LevelProgress> LiveOpsGameStrategy::LoadLevelProgress(const game::LevelConfig& /*config*/,
                                                                          const ILevelMetaInfo* info) {
  const auto* level = As<LiveOpsLevelInfo>(info);
  // A level outside an event gives std::nullopt, the same as having no saved progress to restore.
  return level ? _saves.LoadLiveOpsLevelProgress(level->EventId, level->LOLevelId) : std::nullopt;
}

void LiveOpsGameStrategy::ClearProgress(const game::LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  if (const auto* level = As<LiveOpsLevelInfo>(info))
    _saves.ClearLiveOpsProgress(level->EventId, level->LOLevelId);
}

}  // namespace seasons
