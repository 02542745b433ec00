/*
 * Rebuilds a saved game as two trees of JSON objects that carry legacy class names, one for the
 * level's configuration and one for the player's state, and writes each tree as a blob.
 * SerializeSavedGame first restores and checks the level, then chooses the class prefix from its
 * mode and passes it to the functions that build the trees. The class and member names are part of
 * the stored format, so they can't be renamed like ordinary identifiers.
 */
#include "features/migration/saves/saved_game.h"

#include <algorithm>

#include "core/json/json.h"
#include "core/legacy/object_graph.h"
#include "features/migration/steps/exceptions.h"
#include "game/core/level/level_progress.h"

namespace migration {

using core::Json;
using core::ToJsonValue;

namespace {
// Inserts the class name as the first member, under core::ClassMember, and keeps the order of the
// others. `members` is passed by value, so the insertion changes only this function's copy.
Json MakeLegacyObject(const std::string& className, Json::Object members) {
  members.emplace(members.begin(), std::string(core::ClassMember), className);
  return members;
}

// Mode and Difficulty are written as plain integers, so renumbering either enum would change what
// the blob means.
Json MakeLevelConfig(const std::string& classPrefix, const game::LevelConfig& config) {
  return MakeLegacyObject(classPrefix + "LevelConfig",
                          {{"Mode", static_cast<int>(config.Mode)},
                           {"Difficulty", static_cast<int>(config.Difficulty)},
                           {"MaxMistakesCount", config.MaxMistakesCount},
                           {"TimeLimit", config.TimeLimit},
                           {"OriginTimeLimit", config.OriginTimeLimit},
                           {"LevelId", config.LevelId},
                           {"CellsData", ToJsonValue(config.CellsData)},
                           {"CellsVisibilityData", ToJsonValue(config.CellsVisibilityData)},
                           {"Height", config.Height},
                           {"Width", config.Width},
                           {"MaxNumber", config.MaxNumber},
                           {"NonetHeight", config.NonetHeight},
                           {"NonetWidth", config.NonetWidth},
                           {"Groups", ToJsonValue(config.Groups)}});
}

Json MakeLevelStatistics(const serialization::LevelStatisticsData& data) {
  // The lowest turn count that is written: a saved game with 0 turns gets 1, while one with 7
  // keeps 7.
  constexpr int TurnsOfNewLevel = 1;
  return MakeLegacyObject("LevelStatistics", {{"Mistakes", data.Mistakes},
                                              {"AllMistakes", data.AllMistakes},
                                              {"TimePlayed", Json::FromNumber(data.TimePlayed)},
                                              {"LastActionTime", Json::FromNumber(data.LastActionTime)},
                                              {"Score", data.Score},
                                              {"Turns", std::max(data.Turns, TurnsOfNewLevel)}});
}

// These member names start with an underscore, unlike those of the statistics, and go into the
// object exactly as spelled here.
Json MakeLevelAnalytics(const serialization::LevelAnalyticsData& data) {
  return MakeLegacyObject("LevelAnalytics", {{"_erases", data.Erases},
                                             {"_hintsUsed", data.HintsUsed},
                                             {"_hintsSmartUsed", data.HintsSmartUsed},
                                             {"_hintClicks", data.HintClicks},
                                             {"_notesFilled", data.NotesFilled},
                                             {"_pencilOffCount", data.PencilOffCount},
                                             {"_pencilOnCount", data.PencilOnCount},
                                             {"_undos", data.Undos},
                                             {"_attempts", data.Attempts}});
}

// The class names depend on two independent choices: the mode, through `classPrefix`, names the
// outer object, and the game type names the settings inside it. A Killer daily challenge gives
// "KillerLevelData" with "DcLocalLevelSettings". A Classic level that is neither a daily challenge
// nor a live event gives "ClassicLevelData" with "LocalLevelSettings", because the settings prefix
// stays empty.
Json MakeLevelData(const std::string& classPrefix, const serialization::LevelSaveData& saveData,
                   base::GameType type) {
  std::string settingsPrefix;
  if (type == base::GameType::DailyChallenge) settingsPrefix = "Dc";
  if (type == base::GameType::LiveOps) settingsPrefix = "LiveOps";
  const auto& selected = saveData.SelectedCellPosition;
  return MakeLegacyObject(
      classPrefix + "LevelData",
      {{"LocalSettings", MakeLegacyObject(settingsPrefix + "LocalLevelSettings",
                                          {{"_errorsLimit", saveData.LocalSettings.ErrorsLimit}})},
       {"Statistics", MakeLevelStatistics(saveData.Statistics)},
       {"Analytics", MakeLevelAnalytics(saveData.Analytics)},
       {"Cells", ToJsonValue(saveData.Cells)},
       {"Edits", ToJsonValue(saveData.Edits)},
       {"SelectedCellPosition",
        MakeLegacyObject("SelectedCellPosition", {{"x", selected.X}, {"y", selected.Y}})},
       {"EditEnabled", saveData.EditEnabled},
       {"HintsCount", saveData.HintsCount}});
}
}  // namespace

SavedProgressDTO SerializeSavedGame(const game::LevelConfig& config,
                                    const serialization::LevelSaveData& saveData, base::GameType type) {
  game::LevelProgress progress{
      .Mode = config.Mode, .Data = game::RestoreLevelData(config.Mode, saveData), .Level = config};
  // An error ends the conversion before either blob is written, so the caller gets an exception
  // instead of a partly filled row.
  if (const auto error = game::FixProgressIfNeed(progress)) throw MigrationException(*error);
  // Every mode except Killer uses the Classic class names.
  const std::string classPrefix = config.Mode == base::GameMode::Killer ? "Killer" : "Classic";
  // Sets only the two blobs. The ids and the date of the row keep their defaults.
  return {.config = core::WriteObjectGraph(MakeLevelConfig(classPrefix, config)),
          .data = core::WriteObjectGraph(MakeLevelData(classPrefix, saveData, type))};
}

}  // namespace migration
