#include "features/events/host/events_game_strategy.h"

#include "base/terms/window_ids.h"
#include "features/events/host/croco_quest_cache.h"
#include "features/events/host/events_core_wrapper.h"
#include "game/levels/saves/save_managers.h"
#include "platform/analytics/screens_analytics.h"

namespace events {

using base::WindowsId;
using game::As;
using game::EventsLevelInfo;
using game::ILevelMetaInfo;
using platform::ScreensAnalytics;

void ReportPendingLoss(EventsCoreWrapper& events, CrocoQuestCacheController& cache) {
  const auto fail = cache.CachedFail();
  if (!fail) return;
  events.OnLevelFailed(fail->Info, fail->SecondsPlayed);
  cache.ClearCachedFail();
}

// --- screens that follow a level

void EventsGameStrategy::LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                                        const ILevelMetaInfo* info) {
  ReportPendingLoss(_events, _cache);
  if (_events.OpenEventScreen(openFromWindowId)) return;
  BaseGameStrategy::LoadMainScreen(windows, openFromWindowId, info);
}

void EventsGameStrategy::LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const ILevelMetaInfo* info) {
  ReportPendingLoss(_events, _cache);
  const auto* level = As<EventsLevelInfo>(info);
  const bool wasPlaying = ForceQuitScene() == game::ProjectScenes::Game;
  if (level && wasPlaying && !_events.IsEventFinished(level->EventId)) {
    ScreensAnalytics::SendScreen(WindowsId::EventsCoreScreen, WindowsId::ForceQuit);
    if (_events.OpenEventScreen(std::string(WindowsId::ForceQuit))) return;
  }
  BaseGameStrategy::LoadMainScreenOnForceQuit(windows, info);
}

// --- level progress

void EventsGameStrategy::OnLevelStarted(const game::LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  if (const auto* level = As<EventsLevelInfo>(info)) _events.OnLevelStarted(*level);
}

void EventsGameStrategy::OnLevelProgressChanged(const ILevelMetaInfo* info, float progress) {
  if (const auto* level = As<EventsLevelInfo>(info)) _events.OnLevelProgressChanged(*level, progress);
}

void EventsGameStrategy::OnLevelFailed(const game::LevelData* levelData, const ILevelMetaInfo* info,
                                       float /*progress*/) {
  const auto* level = As<EventsLevelInfo>(info);
  if (!level) return;
  const float secondsPlayed = levelData ? levelData->Statistics.TimePlayed : 0;
  const bool canUseSecondChance = IsCrocoQuest(info);
  if (canUseSecondChance)
    _cache.CacheFail({.Info = *level, .SecondsPlayed = secondsPlayed});
  else
    _events.OnLevelFailed(*level, secondsPlayed);
}

void EventsGameStrategy::DropCachedFail(const ILevelMetaInfo* info) {
  if (IsCrocoQuest(info)) _cache.ClearCachedFail();
}

void EventsGameStrategy::OnSecondChance(const ILevelMetaInfo* info) {
  DropCachedFail(info);
}

void EventsGameStrategy::OnLevelCompleted(const game::LevelConfig& config, const game::LevelData* levelData,
                                          const ILevelMetaInfo* info) {
  DropCachedFail(info);
  if (const auto* level = As<EventsLevelInfo>(info); level && levelData)
    _events.OnLevelCompleted(*level, *levelData);
  BaseGameStrategy::OnLevelCompleted(config, levelData, info);
}

// --- saved levels

void EventsGameStrategy::SaveProgress(const ILevelMetaInfo* info, const game::BoardModel& model) {
  if (const auto* level = As<EventsLevelInfo>(info))
    _saves.SaveLiveOpsLevelProgress(static_cast<int>(level->EventId), model, level->LevelId);
}

std::optional<game::LevelProgress> EventsGameStrategy::LoadLevelProgress(const game::LevelConfig& /*config*/,
                                                                         const ILevelMetaInfo* info) {
  const auto* level = As<EventsLevelInfo>(info);
  if (!level) return {};
  return _saves.LoadLiveOpsLevelProgress(static_cast<int>(level->EventId), level->LevelId);
}

void EventsGameStrategy::ClearProgress(const game::LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  if (const auto* level = As<EventsLevelInfo>(info))
    _saves.ClearLiveOpsProgress(static_cast<int>(level->EventId), level->LevelId);
}

}  // namespace events
