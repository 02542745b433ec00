/*
 * Connects the difficulty locks to the rest of the game. Bind creates the controller from the
 * settings, the old values and a save file, then feeds it with finished levels and offers it to
 * other code through its interface. Wins flow in through the listener, and announcements flow out
 * through a popup made for the win screen. The listener and the popup factory both hold a
 * reference to the controller, so it has to outlive them.
 */
#include "features/unlock/feature.h"

#include "features/unlock/screens/difficulty_ladder.h"
#include "features/unlock/screens/unlock_difficulty_win_screen_popup.h"
#include "game/core/play/level_events_provider.h"
#include "game/levels/difficulty/level_data_utils.h"
#include "platform/services/feature_config.h"

namespace unlock {

static void StartCountingWonLevels(core::Binding& project, UnlockDifficultyController& unlockController) {
  const auto countIfWon = [&unlockController](bool isWin, const game::ILevelMetaInfo* info,
                                              const game::LevelConfig& level, const game::LevelStatistics&) {
    const bool isOrdinaryLevel = game::GameTypeOf(info) == base::GameType::Default;
    // A lost level or one of another game type, such as a daily challenge, adds nothing to the
    // counts.
    if (isWin && isOrdinaryLevel) unlockController.SaveSolvedCount(level.Difficulty, 1);
  };
  project.Listen(project.Get<game::LevelEventsProvider>().LevelFinished, countIfWon);
}

void RegisterTypes(engine::Types& types) {
  types.Add<UnlockDifficultyItem>("UnlockDifficultyItem");
  types.Add<UnlockDifficultyPopupLastItemHelper>("UnlockDifficultyPopupLastItemHelper");
  types.Add<UnlockDifficultyPopupView, ui::AbstractWindowView>("UnlockDifficultyPopupView");
}

void Bind(core::Binding& project) {
  const auto& levels = project.Get<game::LevelDataUtils>();
  auto& unlockController = project.Bind<UnlockDifficultyController>(
      UnlockDifficultyController::Services{.RemoteConfig = project.Get<core::IConfigController>(),
                                           .OldValues = project.Get<core::IDataProvider>(),
                                           .Defaults = levels.UnlockDifficultyData,
                                           .Supported = levels.SupportedDifficulties},
      project.SaveFile("unlock_diff.dat"));
  StartCountingWonLevels(project, unlockController);
  project.services.BindExisting<game::IUnlockDifficultyController>(unlockController);
  // Returns only after the listener and the interface are set up, so a disabled feature loses its
  // popup but still counts wins.
  if (project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::UnlockDifficulty)) return;
  project.Get<menu::WinScreenPopups>().Add(
      [&unlockController] { return std::make_unique<UnlockDifficultyWinScreenPopup>(unlockController); });
}

}  // namespace unlock
