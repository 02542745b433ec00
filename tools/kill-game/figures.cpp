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
  return std::ranges::count(level.CellsVisibilityData, 0) - std::ranges::count(data.Cells, 0);
}

// Returns the id of the event to which the level belongs, or an empty string. Several events may have levels
// with the same number at the same time, and this id distinguishes them.
std::string EventOf(const game::ILevelMetaInfo* info) {
  if (const auto* event = game::As<game::EventsLevelInfo>(info)) return std::to_string(event->EventId);
  const auto* season = game::As<game::LiveOpsLevelInfo>(info);
  return season ? std::to_string(season->EventId) : "";
}

// Adds the number of moves in the saved ordinary level and in the running level. The ordinary level, which
// doesn't belong to an event, always gets an entry, even if it is missing. Otherwise, nobody would notice if
// the game lost it. The names contain the number of wins, because the same puzzle may be played again later.
void ReadMoves(engine::Engine& engine, Figures& figures) {
  const std::int64_t ordinaryWins = ProjectContext::Get<core::DbProvider>().DoCommand([](core::DbCommand&
                                                                                             command) {
    constexpr std::string_view Wins =
        "SELECT COUNT(*) AS wins FROM completed_levels JOIN started_levels USING (id) WHERE game_type = 0";
    return command.Select(Wins).at(0).Integer("wins");
  });
  std::int64_t& ordinary = figures[base::Format("moves of ordinary game {0}", ordinaryWins + 1)];
  if (const auto saved =
          ProjectContext::Get<game::IProgressSaveManager>().LoadLevelProgress(base::GameMode::Classic))
    ordinary = CountMoves(*saved->Level, *saved->Data);

  auto* scene = engine.GetScenes().FindFirst<game::BoardScene>();
  const auto board = scene && scene->Level() ? scene->Level()->BoardController().Model() : nullptr;
  if (!board || board->IsResolved()) return;
  const game::LevelConfig& level = board->Config();
  const auto info = scene->Level()->LevelMetaInfo();
  const base::GameType type = game::GameTypeOf(info.get());
  const std::string name =
      base::Format("moves of {0}{1} {2} {3} after {4} wins", base::NameOf(type), EventOf(info.get()),
                   base::NameOf(level.Difficulty), level.LevelId, figures.at("wins"));
  (type == base::GameType::Default ? ordinary : figures[name]) = CountMoves(level, board->Data());
}
}  // namespace

Figures ReadFigures(engine::Engine& engine) {
  const auto earnings = year::ReadEarnings();
  if (!earnings) return {};
  const std::string prizes = "cups, medals and avatars";
  Figures figures{{prizes, 0}};
  for (const year::Earning& each : *earnings) {
    // Skip a race score if the server hasn't responded since the last start. When the player's wins have been
    // sent, they are removed from one file before the new standings are saved in another. If the game is
    // killed in between, the score is too low until the server responds.
    if (each.isOld) continue;
    figures[each.kind == year::Earning::Kind::Prize ? prizes : each.name] += each.amount + each.unsent;
  }
  ReadMoves(engine, figures);
  return figures;
}
