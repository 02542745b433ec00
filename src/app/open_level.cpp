#include "app/open_level.h"

#include "core/project_context.h"
#include "game/flow/level_meta_infos.h"
#include "game/flow/start_level_controller.h"
#include "game/levels/level_provider.h"
#include "ui/windows/windows_manager.h"

namespace app {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;
using core::ProjectContext;

namespace {
std::optional<game::LevelConfig> FindLevel(GameMode mode, LevelDifficulty difficulty, std::optional<int> id) {
  auto& offered = ProjectContext::GetInstance<game::LevelProviders>()->Default;
  auto others = ProjectContext::GetInstance<game::BoardStorageProvider>()->OtherVariants();
  game::ILevelStorage* other = others.contains(mode) ? others[mode] : nullptr;
  if (id) {
    const game::LevelProperties wanted{.id = id, .difficulty = difficulty};
    return other ? other->TryGetLevel(wanted) : offered.TryGetLevelData(mode, wanted);
  }
  if (!other) return offered.TryGetLevelData(mode, difficulty, GameType::Default);
  auto dealt = other->TryGetLevelFilteredOrAny(difficulty, {});
  return dealt ? std::optional(std::move(dealt->Config)) : std::nullopt;
}
}  // namespace

std::string StartLevel(GameMode mode, LevelDifficulty difficulty, std::optional<int> id) {
  auto* start = ProjectContext::GetInstance<game::StartLevelController>();
  if (!start || !ProjectContext::GetInstance<ui::WindowsManager>()) return "the game has not started yet";
  auto level = FindLevel(mode, difficulty, id);
  if (!level) return "there is no such level";
  const std::string from = game::StartLevelController::FromScreenId();
  start->LoadSavedGame(
      {.Mode = mode, .Difficulty = difficulty, .Id = level->LevelId, .Level = std::move(level)},
      std::make_shared<game::DefaultLevelMetaInfo>(), from, from, false);
  return {};
}

}  // namespace app
