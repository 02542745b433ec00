/*
 * Derives a calendar and event progress from imported rows and old preferences.
 * MigrateOldDailyData reads the daily levels back from the new database, so won and unfinished
 * ones must have been written there before. MigrateOldLiveOpsData starts from the medals, adds the
 * levels of the started event from JSON in the preferences, and hands the combined progress to the
 * store.
 */
#include "features/migration/android/follow_ups.h"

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

// The share of cells that are given in the puzzle, for example 27 / 81 = 0.33. Digits entered by
// the player aren't part of the config and don't count.
float RatioOfGivens(const SavedProgressDTO& day) {
  const auto config = day.serializer == game::CurrentSerializer
                          ? game::LevelProgressSerializer::TryDeserializeLevelConfig(day.config)
                          : game::ReadLegacyConfig(day.config);
  if (!config) throw MigrationException("LevelConfig == null");
  const auto givens = std::ranges::count_if(config->CellsVisibilityData, [](int value) { return value > 0; });
  return static_cast<float>(givens) / static_cast<float>(config->CellCount());
}

// The preferences hold the JSON with its quotes escaped as &quot;, so they are restored before
// parsing. An empty text means no levels; other text that isn't a list throws.
core::Json::List ReadOldList(const std::string& text) {
  if (text.empty()) return {};
  const auto json = core::Json::Parse(base::Replace(text, "&quot;", "\""));
  if (!json || !json->IsList()) throw MigrationException("The levels of the event can't be read");
  return json->Items();
}

seasons::LiveOpsLevel EventLevelOf(const core::Json& old) {
  const auto difficulty =
      DbDataConvertersAndroid::GameComplexity(old.Get("complexity").AsText().value_or(""));
  return {.Difficulty = game::LiveOpsDifficultyConverter::ToLiveOps(difficulty),
          .LevelId = std::to_string(old.Get("id").AsInteger().value_or(0))};
}

// The text is a list of postcards, each a list of levels. The stage is the postcard's position:
// [[a, b], [c]] gives the stages 0, 0, 1.
seasons::LiveOpsPostcardLevelsProgress ReadPostcards(const std::string& text) {
  seasons::LiveOpsPostcardLevelsProgress progress;
  int stage = 0;
  for (const core::Json& postcard : ReadOldList(text)) {
    for (const core::Json& old : postcard.Items()) {
      auto& level = progress.Levels.emplace_back(EventLevelOf(old));
      level.Stage = stage;
      // Old progress is a percentage, so 100 becomes 1 and completes the level.
      level.Progress = static_cast<float>(old.Get("progress").AsNumber().value_or(0) / 100);
      if (level.Progress >= 1) level.State = LevelState::Complete;
    }
    ++stage;
  }
  return progress;
}

seasons::MapProgress ReadMap(const std::string& text, int current) {
  seasons::MapProgress progress;
  for (const core::Json& old : ReadOldList(text)) {
    const std::int64_t id = old.Get("id").AsInteger().value_or(0);
    // With current = 3, level 2 is complete, 3 is unlocked and 4 is locked.
    progress.Levels.emplace_back(EventLevelOf(old)).State = id < current    ? LevelState::Complete
                                                            : id == current ? LevelState::Unlocked
                                                                            : LevelState::Locked;
  }
  return progress;
}

seasons::LiveOpsCommonProgress ProgressOfMedals(std::span<const SeasonMedalNewDTO> medals,
                                                base::DateTime installDate) {
  auto common = seasons::LiveOpsCommonProgress::Create(std::string(base::ModuleConstants::Version),
                                                       std::string(seasons::ModuleVersion),
                                                       core::LocalTime(installDate));
  common.IsOldUser = true;
  // Lost until a gold medal of the first event proves otherwise. Medals of other kinds still enter
  // their event as won in the list.
  common.StartEventState = EventState::Lost;
  for (const SeasonMedalNewDTO& medal : medals) {
    const core::LocalTime received(base::TimestampToDateTime(medal.receipt_time_unix, false));
    common.FinishedEvents.push_back(
        {medal.seasonId, seasons::LiveOpsTimeManager::ToLiveOpsLong(received), EventState::Won});
    if (medal.seasonId == FirstAndroidEventId && medal.medal == "GOLD")
      common.StartEventState = EventState::Won;
  }
  return common;
}
}  // namespace

daily::DailyChallengeCommonData MigrateOldDailyData(DbDataProvider& saves) {
  daily::DailyChallengeCommonData data;
  // Won days go first: the loop over unfinished games fills just the days that are still 0, so a
  // day with both keeps its 1.
  for (const DCCompletedLevelDTO& day : saves.GetDcCompletedLevels())
    FillDcFromLevelProgress(data, base::DayOfTimestamp(day.date_unix), 1);
  for (const SavedProgressDTO& day : saves.GetDcSavedProgresees()) {
    // value() relies on the date being a decimal timestamp, which is how MigrateSavedProgress
    // writes it.
    const auto date = base::DayOfTimestamp(base::ParseNumber<std::int64_t>(day.date).value());
    auto& month = GetOrAddMonthData(data, date.Year(), date.Month());
    if (month[date.Day()] == 0) month.Set(date.Day(), RatioOfGivens(day));
  }
  std::vector<CupDTO> cups;
  for (auto& month : data.Months) {
    // A complete month counts as already rewarded, and its cup is added in the same pass.
    month.IsAwardReceived = month.IsCompletedMonth = month.CountCompleteDays() == month.Count();
    if (month.IsCompletedMonth) cups.push_back({std::to_string(LocalMidnight(month.GetDateFromKey()))});
  }
  saves.SetCups(cups);
  return data;
}

bool MigrateOldLiveOpsData(const PrefUtils& old, std::span<const SeasonMedalNewDTO> medals,
                           base::DateTime installDate, core::IDataProvider& store) {
  const int started = old.GetInt("EVENT_STARTED", -1);
  // A missing popup preference reads as true, so a player with neither entry counts as new to
  // events.
  if (started == -1 && old.GetBoolean("SHOW_POPUP_COMPLETE1000000", true)) return false;
  auto common = ProgressOfMedals(medals, installDate);
  common.CurrentEventId = started;
  // This flag outranks the medals: the first event is lost even if a gold medal had set it to won.
  if (old.GetBoolean("EVENT_WITHOUT_AWARD1000000", false)) {
    common.StartEventState = EventState::Lost;
    common.CurrentEventId = FirstAndroidEventId;
    common.FinishedEvents.push_back({.Id = FirstAndroidEventId, .State = EventState::Lost});
  }
  const std::string id = std::to_string(started);
  SeasonalProgress progress{common, seasons::LiveOpsEventProgress{.EventId = id}};
  if (old.GetString("EVENT_STARTED_TYPE") == "POSTCARD")
    progress.Postcards = ReadPostcards(old.GetString("POSTCARD_LEVEL_GRID_" + id));
  else
    progress.Map = ReadMap(old.GetString("MAP_LEVELS_" + id), old.GetInt("CURRENT_LEVEL_" + id, 0));
  // Comes last, so that unreadable levels throw before the store is touched.
  HandOverSeasons(std::move(progress), store);
  return true;
}

}  // namespace migration
