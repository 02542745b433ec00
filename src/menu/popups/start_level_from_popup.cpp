#include "menu/popups/start_level_from_popup.h"

#include "base/terms/game_modes.h"
#include "core/services/project_context.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/selection/level_provider.h"

namespace menu {

using core::ProjectContext;

void StartLevelFromPopup(std::string_view popupId, std::string_view screenId,
                         base::LevelDifficulty difficulty) {
  const std::string previousScreenId = std::string(screenId) + "_" + std::string(popupId);
  const auto createSceneData = [difficulty, previousScreenId, screenId = std::string(screenId)] {
    return game::CrossSceneData{
        .Config = ProjectContext::Get<game::LevelProviders>().Default.GetLevelData(
            base::GameModeHelper::CurrentGameMode, difficulty, base::GameType::Default),
        .LevelMetaInfo = std::make_shared<game::DefaultLevelMetaInfo>(),
        .From = previousScreenId,
        .StartingGameWindowId = screenId};
  };
  ProjectContext::Get<game::StartLevelController>().StartLevelWithAds(
      platform::AdsPlacements::GameStartInterstitial, createSceneData);
}

}  // namespace menu
