#include "tools/kill-game/figures.h"

#include <algorithm>

#include "base/text.h"
#include "core/saves/db_provider.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/board_scene.h"
#include "game/levels/saves/save_managers.h"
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

// Returns 0 if there is no ordinary saved game. If the game loses it, this number therefore decreases, which
// is reported as an error.
std::int64_t CountMovesOfSavedGame() {
  const auto savedGame =
      ProjectContext::Get<game::IProgressSaveManager>().LoadLevelProgress(base::GameMode::Classic);
  return savedGame ? CountMoves(*savedGame->Level, *savedGame->Data) : 0;
}

// The name contains the number of wins so far, because the same puzzle may be played again.
std::string NameMovesInFeatureLevel(const game::LevelConfig& level, const game::ILevelMetaInfo* info,
                                    std::int64_t winsSoFar) {
  return base::Format("moves of {0}{1} {2} {3} after {4} wins", base::NameOf(game::GameTypeOf(info)),
                      FindEventId(info), base::NameOf(level.Difficulty), level.LevelId, winsSoFar);
}

// Adds a figure with the number of moves in the unfinished ordinary level. If the screen shows another type
// of level, adds a second figure with the moves in that level.
void AddMovesInUnfinishedLevels(engine::Engine& engine, ProgressFigures& figures) {
  const std::string ordinaryLevel = base::Format("moves of ordinary game {0}", CountOrdinaryWins() + 1);
  std::int64_t& movesInOrdinaryLevel = figures[ordinaryLevel];
  movesInOrdinaryLevel = CountMovesOfSavedGame();

  auto* scene = engine.GetScenes().FindFirst<game::BoardScene>();
  const auto board = scene && scene->Level() ? scene->Level()->BoardController().Model() : nullptr;
  if (!board || board->IsResolved()) return;
  const std::int64_t movesOnScreen = CountMoves(board->Config(), board->Data());
  const auto info = scene->Level()->LevelMetaInfo();
  const bool isOrdinaryLevel = game::GameTypeOf(info.get()) == base::GameType::Default;
  if (isOrdinaryLevel)
    movesInOrdinaryLevel = movesOnScreen;  // the saved game may be older
  else
    figures[NameMovesInFeatureLevel(board->Config(), info.get(), figures.at("wins"))] = movesOnScreen;
}
}  // namespace

ProgressFigures ReadProgressFigures(engine::Engine& engine) {
  const auto earnings = year::ReadEarnings();
  if (!earnings) return {};
  const std::string nameOfPrizes = "cups, medals and avatars";
  ProgressFigures figures{{nameOfPrizes, 0}};  // never missing, so that a loss of all prizes is noticed
  for (const year::Earning& earning : *earnings) {
    // If the game was killed while it was saving new standings, the score is wrong until the server responds
    // again.
    if (earning.awaitsServerResponse) continue;
    const bool isPrize = earning.kind == year::Earning::Kind::Prize;
    figures[isPrize ? nameOfPrizes : earning.name] += earning.amount + earning.unsentAmount;
  }
  AddMovesInUnfinishedLevels(engine, figures);
  return figures;
}
