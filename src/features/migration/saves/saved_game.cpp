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
Json Instance(const std::string& name, Json::Object members) {
  members.emplace(members.begin(), std::string(core::ClassMember), name);
  return members;
}

Json GraphOf(const std::string& kind, const game::LevelConfig& config) {
  return Instance(kind + "LevelConfig", {{"Mode", static_cast<int>(config.Mode)},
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

Json GraphOf(const serialization::LevelStatisticsData& data) {
  return Instance("LevelStatistics", {{"Mistakes", data.Mistakes},
                                      {"AllMistakes", data.AllMistakes},
                                      {"TimePlayed", Json::FromNumber(data.TimePlayed)},
                                      {"LastActionTime", Json::FromNumber(data.LastActionTime)},
                                      {"Score", data.Score},
                                      {"Turns", std::max(data.Turns, 1)}});  // new levels begin with 1
}

Json GraphOf(const serialization::LevelAnalyticsData& data) {
  return Instance("LevelAnalytics", {{"_erases", data.Erases},
                                     {"_hintsUsed", data.HintsUsed},
                                     {"_hintsSmartUsed", data.HintsSmartUsed},
                                     {"_hintClicks", data.HintClicks},
                                     {"_notesFilled", data.NotesFilled},
                                     {"_pencilOffCount", data.PencilOffCount},
                                     {"_pencilOnCount", data.PencilOnCount},
                                     {"_undos", data.Undos},
                                     {"_attempts", data.Attempts}});
}

Json GraphOf(const std::string& kind, const serialization::LevelSaveData& state, base::GameType type) {
  const std::string owner = type == base::GameType::DailyChallenge ? "Dc"
                            : type == base::GameType::LiveOps      ? "LiveOps"
                                                                   : "";
  const auto& selected = state.SelectedCellPosition;
  return Instance(
      kind + "LevelData",
      {{"LocalSettings",
        Instance(owner + "LocalLevelSettings", {{"_errorsLimit", state.LocalSettings.ErrorsLimit}})},
       {"Statistics", GraphOf(state.Statistics)},
       {"Analytics", GraphOf(state.Analytics)},
       {"Cells", ToJsonValue(state.Cells)},
       {"Edits", ToJsonValue(state.Edits)},
       {"SelectedCellPosition", Instance("SelectedCellPosition", {{"x", selected.X}, {"y", selected.Y}})},
       {"EditEnabled", state.EditEnabled},
       {"HintsCount", state.HintsCount}});
}
}  // namespace

SavedProgressDTO EncodeGame(const game::LevelConfig& config, const serialization::LevelSaveData& state,
                            base::GameType type) {
  game::LevelProgress progress{
      .Mode = config.Mode, .Data = game::RestoreLevelData(config.Mode, state), .Level = config};
  if (const auto error = game::FixProgressIfNeed(progress)) throw MigrationException(*error);
  const std::string kind = config.Mode == base::GameMode::Killer ? "Killer" : "Classic";
  return {.config = core::WriteObjectGraph(GraphOf(kind, config)),
          .data = core::WriteObjectGraph(GraphOf(kind, state, type))};
}

}  // namespace migration
