#include "features/migration/android/seasons.h"

#include "base/terms/constants.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "features/migration/saves/seasonal_progress.h"
#include "features/migration/steps/exceptions.h"
#include "features/seasons/live_ops_controller.h"
#include "features/seasons/rules/live_ops_time.h"
#include "game/levels/difficulty/event_segments.h"
#include "game/levels/saves/saved_game_rows.h"

namespace migration {

namespace {
constexpr int AndroidStartEventId = 1000000;
using EventState = game::LiveOpsEventState;
using LevelState = seasons::LiveOpsLevelState;

core::Json::List ParseLevelList(const std::string& text) {
  if (text.empty()) return {};
  const auto json = core::Json::Parse(base::Replace(text, "&quot;", "\""));
  if (!json || !json->IsList()) throw MigrationException("The levels of the event can't be read");
  return json->Items();
}

seasons::LiveOpsLevel ConvertEventLevel(const core::Json& oldLevel) {
  const auto difficulty =
      DbDataConvertersAndroid::GameComplexity(oldLevel.Get("complexity").AsText().value_or(""));
  return {.Difficulty = game::LiveOpsDifficultyConverter::ToLiveOps(difficulty),
          .LevelId = std::to_string(oldLevel.Get("id").AsInteger().value_or(0))};
}

seasons::LiveOpsPostcardLevelsProgress ParsePostcardProgress(const std::string& json) {
  seasons::LiveOpsPostcardLevelsProgress progress;
  int postcardIndex = 0;
  for (const core::Json& postcardLevels : ParseLevelList(json)) {
    for (const core::Json& oldLevel : postcardLevels.Items()) {
      const double percentage = oldLevel.Get("progress").AsNumber().value_or(0);
      auto& level = progress.Levels.emplace_back(ConvertEventLevel(oldLevel));
      level.Stage = postcardIndex;
      level.Progress = static_cast<float>(percentage / 100);
      if (level.Progress >= 1) level.State = LevelState::Complete;
    }
    ++postcardIndex;
  }
  return progress;
}

LevelState GetMapLevelState(std::int64_t levelId, int currentLevelId) {
  if (levelId < currentLevelId) return LevelState::Complete;
  return levelId == currentLevelId ? LevelState::Unlocked : LevelState::Locked;
}

seasons::MapProgress ParseMapProgress(const std::string& json, int currentLevelId) {
  seasons::MapProgress progress;
  for (const core::Json& oldLevel : ParseLevelList(json)) {
    const std::int64_t levelId = oldLevel.Get("id").AsInteger().value_or(0);
    auto& level = progress.Levels.emplace_back(ConvertEventLevel(oldLevel));
    level.State = GetMapLevelState(levelId, currentLevelId);
  }
  return progress;
}

seasons::LiveOpsCommonProgress CreateProgressFromMedals(std::span<const SeasonMedalNewDTO> medals,
                                                        base::DateTime installDate) {
  auto commonProgress = seasons::LiveOpsCommonProgress::Create(std::string(base::ModuleConstants::Version),
                                                               std::string(seasons::ModuleVersion),
                                                               core::LocalTime(installDate));
  commonProgress.IsOldUser = true;
  commonProgress.StartEventState = EventState::Lost;
  for (const SeasonMedalNewDTO& medal : medals) {
    const core::LocalTime received(base::TimestampToDateTime(medal.receipt_time_unix, base::DateKind::Local));
    commonProgress.FinishedEvents.push_back(
        {medal.seasonId, seasons::LiveOpsTimeManager::ToLiveOpsLong(received), EventState::Won});
    const bool wasStartEventWon = medal.seasonId == AndroidStartEventId && medal.medal == "GOLD";
    if (wasStartEventWon) commonProgress.StartEventState = EventState::Won;
  }
  return commonProgress;
}

void AddLostStartEvent(seasons::LiveOpsCommonProgress& commonProgress) {
  commonProgress.StartEventState = EventState::Lost;
  commonProgress.CurrentEventId = AndroidStartEventId;
  commonProgress.FinishedEvents.push_back({.Id = AndroidStartEventId, .State = EventState::Lost});
}

SeasonalProgress ReadEventProgress(const PrefUtils& preferences, const std::string& eventId) {
  SeasonalProgress progress{.Event = seasons::LiveOpsEventProgress{.EventId = eventId}};
  const bool isPostcardEvent = preferences.GetString("EVENT_STARTED_TYPE") == "POSTCARD";
  if (isPostcardEvent)
    progress.Postcards = ParsePostcardProgress(preferences.GetString("POSTCARD_LEVEL_GRID_" + eventId));
  else
    progress.Map = ParseMapProgress(preferences.GetString("MAP_LEVELS_" + eventId),
                                    preferences.GetInt("CURRENT_LEVEL_" + eventId, 0));
  return progress;
}

}  // namespace

bool MigrateOldLiveOpsData(const PrefUtils& preferences, std::span<const SeasonMedalNewDTO> medals,
                           base::DateTime installDate, core::IDataProvider& store) {
  constexpr int NoStartedEvent = -1;
  const int startedEventId = preferences.GetInt("EVENT_STARTED", NoStartedEvent);
  const bool hasFinishedStartEvent = !preferences.GetBoolean("SHOW_POPUP_COMPLETE1000000", true);
  if (startedEventId == NoStartedEvent && !hasFinishedStartEvent) return false;
  auto commonProgress = CreateProgressFromMedals(medals, installDate);
  commonProgress.CurrentEventId = startedEventId;
  const bool wasStartEventLost = preferences.GetBoolean("EVENT_WITHOUT_AWARD1000000", false);
  if (wasStartEventLost) AddLostStartEvent(commonProgress);
  SeasonalProgress progress = ReadEventProgress(preferences, std::to_string(startedEventId));
  progress.Common = std::move(commonProgress);
  ImportSeasonalProgress(std::move(progress), store);
  return true;
}

}  // namespace migration
