#include "app/open_level.h"

#include "core/services/project_context.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/scene_helper.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/board_storage_provider.h"

namespace app {

using core::ProjectContext;
using game::ProjectScenes;

namespace {
std::optional<game::LevelConfig> FindLevel(base::GameMode mode, base::LevelDifficulty difficulty,
                                           std::optional<int> id) {
  auto& levels = ProjectContext::Get<game::BoardStorageProvider>();
  for (const auto& storages : {levels.NormalGameStorage(), levels.OtherVariants()}) {
    const auto storage = storages.find(mode);
    if (storage == storages.end()) continue;
    if (id) return storage->second->TryGetLevel({.id = id, .difficulty = difficulty});
    auto dealt = storage->second->TryGetLevelFilteredOrAny(difficulty, {});
    return dealt ? std::optional(std::move(dealt->Config)) : std::nullopt;
  }
  return {};
}
}  // namespace

std::string OpenLevel(base::GameMode mode, base::LevelDifficulty difficulty, std::optional<int> id) {
  const auto* scenes = ProjectContext::GetInstance<game::SceneHelper>();
  if (!scenes || (scenes->CurrentScene != ProjectScenes::Menu && scenes->CurrentScene != ProjectScenes::Game))
    return "the game is still starting";
  auto level = FindLevel(mode, difficulty, id);
  if (!level) return "there is no such level";
  auto& next = ProjectContext::Get<game::CrossSceneData>();
  next.Config = *std::move(level);
  next.Data = nullptr;
  next.LevelMetaInfo = std::make_shared<game::DefaultLevelMetaInfo>();
  ProjectContext::Get<game::StartLevelController>().StartLevelWithAds(
      platform::AdsPlacements::GameStartInterstitial);
  return {};
}

}  // namespace app
