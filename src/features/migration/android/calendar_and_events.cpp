#include "features/migration/android/calendar_and_events.h"

#include "base/number_text.h"
#include "base/terms/constants.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "features/migration/saves/calendar.h"
#include "features/migration/saves/seasonal_progress.h"
#include "features/migration/steps/exceptions.h"
#include "features/seasons/live_ops_controller.h"
#include "features/seasons/rules/live_ops_time.h"
#include "game/levels/event_user_level.h"
#include "game/levels/legacy_progress.h"
#include "game/levels/save_database.h"

namespace migration {

namespace {
constexpr int FirstAndroidEventId = 1000000;
using EventState = game::LiveOpsEventState;
using LevelState = seasons::LiveOpsLevelState;

float GetFractionOfGivens(const SavedProgressDTO& day) {
  const auto config = day.serializer == game::CurrentSerializer
                          ? game::LevelProgressSerializer::TryDeserializeLevelConfig(day.config)
                          : game::ReadLegacyConfig(day.config);
  if (!config) throw MigrationException("LevelConfig == null");
  const auto givens = std::ranges::count_if(config->CellsVisibilityData, [](int value) { return value > 0; });
  return static_cast<float>(givens) / static_cast<float>(config->CellCount());
}

core::Json::List ParseLevelList(const std::string& text) {
  if (text.empty()) return {};
  const auto json = core::Json::Parse(base::Replace(text, "&quot;", "\""));
  if (!json || !json->IsList()) throw MigrationException("The levels of the event can't be read");
  return json->Items();
}

seasons::LiveOpsLevel ToEventLevel(const core::Json& oldLevel) {
  const auto difficulty =
      DbDataConvertersAndroid::GameComplexity(oldLevel.Get("complexity").AsText().value_or(""));
  return {.Difficulty = game::LiveOpsDifficultyConverter::ToLiveOps(difficulty),
          .LevelId = std::to_string(oldLevel.Get("id").AsInteger().value_or(0))};
}

seasons::LiveOpsPostcardLevelsProgress ReadPostcards(const std::string& text) {
  seasons::LiveOpsPostcardLevelsProgress progress;
  int stage = 0;
  for (const core::Json& postcard : ParseLevelList(text)) {
    for (const core::Json& oldLevel : postcard.Items()) {
      auto& level = progress.Levels.emplace_back(ToEventLevel(oldLevel));
      level.Stage = stage;
      level.Progress = static_cast<float>(oldLevel.Get("progress").AsNumber().value_or(0) / 100);
      if (level.Progress >= 1) level.State = LevelState::Complete;
    }
    ++stage;
  }
  return progress;
}

LevelState GetMapLevelState(std::int64_t levelId, int currentLevelId) {
  if (levelId < currentLevelId) return LevelState::Complete;
  return levelId == currentLevelId ? LevelState::Unlocked : LevelState::Locked;
}

seasons::MapProgress ReadMap(const std::string& text, int currentLevelId) {
  seasons::MapProgress progress;
  for (const core::Json& oldLevel : ParseLevelList(text)) {
    const std::int64_t levelId = oldLevel.Get("id").AsInteger().value_or(0);
    auto& level = progress.Levels.emplace_back(ToEventLevel(oldLevel));
    level.State = GetMapLevelState(levelId, currentLevelId);
  }
  return progress;
}

seasons::LiveOpsCommonProgress MakeCommonProgress(std::span<const SeasonMedalNewDTO> medals,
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
    if (medal.seasonId == FirstAndroidEventId && medal.medal == "GOLD")
      commonProgress.StartEventState = EventState::Won;
  }
  return commonProgress;
}
}  // namespace

daily::DailyChallengeCommonData MigrateOldDailyData(DbDataProvider& saves) {
  daily::DailyChallengeCommonData data;
  for (const DCCompletedLevelDTO& day : saves.GetDcCompletedLevels())
    FillDcFromLevelProgress(data, base::DayOfTimestamp(day.date_unix), 1);
  for (const SavedProgressDTO& day : saves.GetDcSavedProgresees()) {
    const auto date = base::DayOfTimestamp(base::ParseNumber<std::int64_t>(day.date).value());
    auto& month = GetOrAddMonthData(data, date.Year(), date.Month());
    if (month[date.Day()] == 0) month.Set(date.Day(), GetFractionOfGivens(day));
  }
  std::vector<CupDTO> cups;
  for (auto& month : data.Months) {
    month.IsAwardReceived = month.IsCompletedMonth = month.CountCompleteDays() == month.Count();
    if (month.IsCompletedMonth) cups.push_back({std::to_string(LocalMidnight(month.GetDateFromKey()))});
  }
  saves.SetCups(cups);
  return data;
}

bool MigrateOldLiveOpsData(const PrefUtils& preferences, std::span<const SeasonMedalNewDTO> medals,
                           base::DateTime installDate, core::IDataProvider& store) {
  const int startedEventId = preferences.GetInt("EVENT_STARTED", -1);
  if (startedEventId == -1 && preferences.GetBoolean("SHOW_POPUP_COMPLETE1000000", true)) return false;
  auto commonProgress = MakeCommonProgress(medals, installDate);
  commonProgress.CurrentEventId = startedEventId;
  if (preferences.GetBoolean("EVENT_WITHOUT_AWARD1000000", false)) {
    commonProgress.StartEventState = EventState::Lost;
    commonProgress.CurrentEventId = FirstAndroidEventId;
    commonProgress.FinishedEvents.push_back({.Id = FirstAndroidEventId, .State = EventState::Lost});
  }
  const std::string eventId = std::to_string(startedEventId);
  SeasonalProgress progress{commonProgress, seasons::LiveOpsEventProgress{.EventId = eventId}};
  if (preferences.GetString("EVENT_STARTED_TYPE") == "POSTCARD")
    progress.Postcards = ReadPostcards(preferences.GetString("POSTCARD_LEVEL_GRID_" + eventId));
  else
    progress.Map = ReadMap(preferences.GetString("MAP_LEVELS_" + eventId),
                           preferences.GetInt("CURRENT_LEVEL_" + eventId, 0));
  ImportSeasonalProgress(std::move(progress), store);
  return true;
}

}  // namespace migration
