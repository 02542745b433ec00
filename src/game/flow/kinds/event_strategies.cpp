// The levels of timed and of seasonal events.
#include "base/terms/window_ids.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/game_strategies.h"
#include "game/levels/save_managers.h"
#include "platform/analytics/screens_analytics.h"

namespace game {

using base::WindowsId;
using platform::ScreensAnalytics;

void TellCachedFail() {
  auto* cache = core::ProjectContext::GetInstance<ICrocoQuestCache>();
  const auto fail = cache ? cache->CachedFail() : std::nullopt;
  if (!fail) return;
  if (auto* events = core::ProjectContext::GetInstance<IEventsCoreWrapper>())
    events->OnLevelFailed(fail->Info, fail->SecondsPlayed);
  cache->ClearCachedFail();
}

namespace {
void DropCachedFail(const ILevelMetaInfo* info) {
  if (auto* cache = core::ProjectContext::GetInstance<ICrocoQuestCache>(); cache && IsCrocoQuest(info))
    cache->ClearCachedFail();
}

float SecondsOf(const LevelData* data) {
  return data ? data->Statistics.TimePlayed : 0;
}
}  // namespace

// --- timed events

void EventsGameStrategy::LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                                        const ILevelMetaInfo* info) {
  TellCachedFail();
  auto* events = Find<IEventsCoreWrapper>();
  if (events && events->OpenEventScreen(openFromWindowId)) return;
  BaseGameStrategy::LoadMainScreen(windows, openFromWindowId, info);
}

void EventsGameStrategy::LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const ILevelMetaInfo* info) {
  TellCachedFail();
  auto* events = Find<IEventsCoreWrapper>();
  const auto* level = As<EventsLevelInfo>(info);
  if (events && level && ForceQuitScene() == ProjectScenes::Game &&
      !events->IsEventFinished(level->EventId)) {
    ScreensAnalytics::SendScreen(WindowsId::EventsCoreScreen, WindowsId::ForceQuit);
    if (events->OpenEventScreen(std::string(WindowsId::ForceQuit))) return;
  }
  BaseGameStrategy::LoadMainScreenOnForceQuit(windows, info);
}

void EventsGameStrategy::OnLevelStarted(const LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  const auto* level = As<EventsLevelInfo>(info);
  if (auto* events = Find<IEventsCoreWrapper>(); level && events) events->OnLevelStarted(*level);
}

void EventsGameStrategy::OnLevelProgressChanged(const ILevelMetaInfo* info, float progress) {
  const auto* level = As<EventsLevelInfo>(info);
  if (auto* events = Find<IEventsCoreWrapper>(); level && events)
    events->OnLevelProgressChanged(*level, progress);
}

void EventsGameStrategy::OnLevelFailed(const LevelData* data, const ILevelMetaInfo* info,
                                       float /*progress*/) {
  const auto* level = As<EventsLevelInfo>(info);
  if (!level) return;
  if (auto* cache = Find<ICrocoQuestCache>(); cache && IsCrocoQuest(info))
    cache->CacheFail({*level, SecondsOf(data)});
  else if (auto* events = Find<IEventsCoreWrapper>())
    events->OnLevelFailed(*level, SecondsOf(data));
}

void EventsGameStrategy::OnSecondChance(const ILevelMetaInfo* info) {
  DropCachedFail(info);
}

void EventsGameStrategy::OnLevelCompleted(const LevelConfig& config, const LevelData* data,
                                          const ILevelMetaInfo* info) {
  DropCachedFail(info);
  const auto* level = As<EventsLevelInfo>(info);
  if (auto* events = Find<IEventsCoreWrapper>(); level && events && data)
    events->OnLevelCompleted(*level, *data);
  BaseGameStrategy::OnLevelCompleted(config, data, info);
}

void EventsGameStrategy::SaveProgress(const ILevelMetaInfo* info, const IBoardModel& model) {
  const auto* level = As<EventsLevelInfo>(info);
  if (auto* saves = Find<ILiveOpsSaveManager>(); level && saves)
    saves->SaveLiveOpsLevelProgress(static_cast<int>(level->EventId), model, level->LevelId);
}

std::optional<LevelProgress> EventsGameStrategy::LoadLevelProgress(const LevelConfig& /*config*/,
                                                                   const ILevelMetaInfo* info) {
  const auto* level = As<EventsLevelInfo>(info);
  auto* saves = Find<ILiveOpsSaveManager>();
  if (!level || !saves) return {};
  return saves->LoadLiveOpsLevelProgress(static_cast<int>(level->EventId), level->LevelId);
}

void EventsGameStrategy::ClearProgress(const LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  const auto* level = As<EventsLevelInfo>(info);
  if (auto* saves = Find<ILiveOpsSaveManager>(); level && saves)
    saves->ClearLiveOpsProgress(static_cast<int>(level->EventId), level->LevelId);
}

// --- seasonal events

void LiveOpsGameStrategy::LoadLiveOpsScreen(ui::WindowsManager& windows,
                                            const std::string& openFromWindowId) {
  auto* events = Find<ILiveOpsController>();
  const bool isOpen =
      events && (openFromWindowId == WindowsId::WinWindow ? events->OpenLiveOpsScreenFromWinScreen()
                                                          : events->OpenLiveOpsScreenFromGame());
  if (!isOpen) LoadDefaultMainScreen(windows, openFromWindowId);
}

void LiveOpsGameStrategy::LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                                         const ILevelMetaInfo* /*info*/) {
  ScreensAnalytics::SendScreen(WindowsId::LiveOpsScreen, openFromWindowId);
  LoadLiveOpsScreen(windows, openFromWindowId);
}

void LiveOpsGameStrategy::LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const ILevelMetaInfo* info) {
  if (!As<LiveOpsLevelInfo>(info) || ForceQuitScene() != ProjectScenes::Game)
    return LoadMenuAfterForceQuit(windows);
  ScreensAnalytics::SendScreen(WindowsId::LiveOpsScreen, WindowsId::ForceQuit);
  LoadLiveOpsScreen(windows, std::string(WindowsId::ForceQuit));
}

void LiveOpsGameStrategy::SetOwnStatusBar() {
  const auto* events = Find<ILiveOpsController>();
  SetStatusBarForTheme(/*alwaysLight=*/events &&
                       events->CurrentEventType() == ILiveOpsController::EventType::postcard);
}

void LiveOpsGameStrategy::WinScreenNextLevel(const WinScreenData& data) {
  ScreensAnalytics::SendScreenAction(data.OpenFromWindowId, "lo_continue");
  OwnScreenStrategy::WinScreenNextLevel(data);
}

void LiveOpsGameStrategy::OnBackButtonClick(const std::string& openFromWindowId) {
  ScreensAnalytics::SendScreen(WindowsId::LiveOpsScreen, openFromWindowId);
  OwnScreenStrategy::OnBackButtonClick(openFromWindowId);
}

void LiveOpsGameStrategy::OnLevelStarted(const LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  const auto* level = As<LiveOpsLevelInfo>(info);
  if (auto* listener = Find<ISudokuAppStateListener>(); level && listener)
    listener->OnLiveOpsLevelStarted(*level);
}

void LiveOpsGameStrategy::OnLevelProgressChanged(const ILevelMetaInfo* info, float progress) {
  const auto* level = As<LiveOpsLevelInfo>(info);
  if (auto* listener = Find<ISudokuAppStateListener>(); level && listener)
    listener->OnLiveOpsLevelProgressChanged(level->LOLevelId, progress);
}

void LiveOpsGameStrategy::OnLevelFailed(const LevelData* data, const ILevelMetaInfo* info, float progress) {
  const auto* level = As<LiveOpsLevelInfo>(info);
  if (auto* listener = Find<ISudokuAppStateListener>(); level && listener && data)
    listener->OnLiveOpsLevelFailed(*level, progress, data->Statistics.Time1S());
}

void LiveOpsGameStrategy::OnLevelCompleted(const LevelConfig& config, const LevelData* data,
                                           const ILevelMetaInfo* info) {
  const auto* level = As<LiveOpsLevelInfo>(info);
  if (auto* listener = Find<ISudokuAppStateListener>(); level && listener && data)
    listener->OnLiveOpsLevelComplete(*level, MaxLevelProgress, data->Statistics.Time1S(),
                                     SudokuAnalytics::GetUsedBoosters(*data->Analytics, false));
  OwnScreenStrategy::OnLevelCompleted(config, data, info);
}

void LiveOpsGameStrategy::SaveProgress(const ILevelMetaInfo* info, const IBoardModel& model) {
  const auto* level = As<LiveOpsLevelInfo>(info);
  if (auto* saves = Find<ILiveOpsSaveManager>(); level && saves)
    saves->SaveLiveOpsLevelProgress(level->EventId, model, level->LOLevelId);
}

std::optional<LevelProgress> LiveOpsGameStrategy::LoadLevelProgress(const LevelConfig& /*config*/,
                                                                    const ILevelMetaInfo* info) {
  const auto* level = As<LiveOpsLevelInfo>(info);
  auto* saves = Find<ILiveOpsSaveManager>();
  return level && saves ? saves->LoadLiveOpsLevelProgress(level->EventId, level->LOLevelId) : std::nullopt;
}

void LiveOpsGameStrategy::ClearProgress(const LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  const auto* level = As<LiveOpsLevelInfo>(info);
  if (auto* saves = Find<ILiveOpsSaveManager>(); level && saves)
    saves->ClearLiveOpsProgress(level->EventId, level->LOLevelId);
}

}  // namespace game
