#include "tools/kill-game/figures.h"

#include <algorithm>

#include "base/text.h"
#include "core/saves/db_provider.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/board_scene.h"
#include "game/levels/save_managers.h"
#include "tools/play-year/earnings.h"

namespace {
using core::ProjectContext;

std::int64_t CountMoves(const game::LevelConfig& level, const game::LevelData& data) {
  const auto emptyCellsAtStart = std::ranges::count(level.CellsVisibilityData, 0);
  const auto emptyCells = std::ranges::count(data.Cells, 0);
  return emptyCellsAtStart - emptyCells;
}

// Returns the id of the level's event, or an empty string. It is needed because events may have levels with
// the same number.
std::string FindEventId(const game::ILevelMetaInfo* info) {
  if (const auto* event = game::As<game::EventsLevelInfo>(info)) return std::to_string(event->EventId);
  const auto* season = game::As<game::LiveOpsLevelInfo>(info);
  return season ? std::to_string(season->EventId) : "";
}

std::int64_t CountOrdinaryWins() {
  return ProjectContext::Get<core::DbProvider>().DoCommand([](core::DbCommand& command) {
    constexpr std::string_view Wins =
        "SELECT COUNT(*) AS wins FROM completed_levels JOIN started_levels USING (id) WHERE game_type = 0";
    return command.Select(Wins).at(0).Integer("wins");
  });
}

// Returns 0 if there is no ordinary saved game. This reveals if the game has lost it.
std::int64_t CountMovesOfSavedGame() {
  const auto savedGame =
      ProjectContext::Get<game::IProgressSaveManager>().LoadLevelProgress(base::GameMode::Classic);
  return savedGame ? CountMoves(*savedGame->Level, *savedGame->Data) : 0;
}

// Adds the number of moves in the ordinary saved game and in the level on the screen. The names of these
// figures depend on the number of wins so far, because the same puzzle may be played again.
void AddMoves(engine::Engine& engine, ProgressFigures& figures) {
  const std::string ordinaryLevel = base::Format("moves of ordinary game {0}", CountOrdinaryWins() + 1);
  figures[ordinaryLevel] = CountMovesOfSavedGame();

  auto* scene = engine.GetScenes().FindFirst<game::BoardScene>();
  const auto board = scene && scene->Level() ? scene->Level()->BoardController().Model() : nullptr;
  if (!board || board->IsResolved()) return;
  const game::LevelConfig& level = board->Config();
  const auto info = scene->Level()->LevelMetaInfo();
  const base::GameType type = game::GameTypeOf(info.get());
  const std::int64_t moves = CountMoves(level, board->Data());
  if (type == base::GameType::Default) {
    figures[ordinaryLevel] = moves;
    return;
  }
  const std::string otherLevel =
      base::Format("moves of {0}{1} {2} {3} after {4} wins", base::NameOf(type), FindEventId(info.get()),
                   base::NameOf(level.Difficulty), level.LevelId, figures.at("wins"));
  figures[otherLevel] = moves;
}
}  // namespace

ProgressFigures ReadProgressFigures(engine::Engine& engine) {
  const auto earnings = year::ReadEarnings();
  if (!earnings) return {};
  const std::string prizes = "cups, medals and avatars";
  ProgressFigures figures{{prizes, 0}};  // never missing, so that a loss of all prizes is noticed
  for (const year::Earning& earning : *earnings) {
    // Skip an outdated score. If the game was killed while it was saving new standings, the score is wrong
    // until the server responds again.
    if (earning.isOutdated) continue;
    const bool isPrize = earning.kind == year::Earning::Kind::Prize;
    figures[isPrize ? prizes : earning.name] += earning.amount + earning.unsentAmount;
  }
  AddMoves(engine, figures);
  return figures;
}
