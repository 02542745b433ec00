// Creates the services that choose levels and difficulties, and those that count hints.
#include "app/binders/binders.h"

#include <algorithm>
#include <numeric>

#include "core/settings/config_controller.h"
#include "core/settings/profiles.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/levels/difficulty/fast_giant_delete_controller.h"
#include "game/levels/difficulty/level_data_utils_data.h"
#include "game/levels/difficulty/user_level_resolver.h"
#include "game/levels/difficulty/user_skill_data.h"
#include "game/levels/saves/played_levels.h"
#include "game/levels/selection/level_order.h"
#include "game/levels/selection/level_order_controller.h"
#include "game/levels/selection/level_provider.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "platform/services/feature_config.h"

namespace app {

// The hints are bound on their own and then given to the controller that stores them in hints.dat.
// Code that only counts hints can thus ask for HintsData without knowing about the file.
void BindHints(Binding& project) {
  auto& hints = project.Bind<game::HintsData>();
  project.Bind<game::HintsDataSerializationController>(project.SaveFile("hints.dat"), hints);
}

// Changes a single flag in a copy of the data and then writes the whole copy back, so all other
// values stay as they were.
static void OpenMenuAtNextLaunch(game::GameQuitDataSerializationController& quitDataStore) {
  game::GameData quitData = quitDataStore.Data();
  quitData.LoadGameScene = false;
  quitDataStore.SetData(quitData);
}

// An unfinished level adds at most 1, as the save manager only tells whether there is one. With 4
// ended levels since the date and one unfinished level, the result is 5. The date only limits the
// ended levels: the unfinished one counts whenever it was started.
static int CountStartedClassicLevels(const game::CommonSaveManager& endedLevels,
                                     game::IProgressSaveManager& unfinishedLevels,
                                     base::LevelDifficulty difficulty, base::DateTime since) {
  constexpr auto Mode = base::GameMode::Classic;
  const int unfinishedCount = unfinishedLevels.LevelProgressExists(Mode, difficulty) ? 1 : 0;
  return unfinishedCount + endedLevels.CountStartedLevels(Mode, difficulty, since);
}

// The difficulties Fast and Giant are no longer offered. Players who have updated from an older version get
// free hints instead.
void CompensateForRemovedDifficulties(Binding& project) {
  auto& quitDataStore = project.Get<game::GameQuitDataSerializationController>();
  const auto& endedLevels = project.Get<game::CommonSaveManager>();
  auto& unfinishedLevels = project.Get<game::IProgressSaveManager>();
  // The controller gets functions instead of the save managers. They refer to services of the
  // project and not to local variables, so they still work after this binder has returned.
  const auto countStartedLevels = [&endedLevels, &unfinishedLevels](base::LevelDifficulty difficulty,
                                                                    base::DateTime since) {
    return CountStartedClassicLevels(endedLevels, unfinishedLevels, difficulty, since);
  };
  const game::FastGiantDeleteController::Player player{
      .Hints = project.Get<game::HintsData>(),
      .CountStartedGames = countStartedLevels,
      .OpenMenuAtNextLaunch = [&quitDataStore] { OpenMenuAtNextLaunch(quitDataStore); }};
  // The controller is bound for new players too, so that other code can rely on it. Only the
  // removal itself is skipped for them.
  auto& fastGiantRemoval =
      project.Bind<game::FastGiantDeleteController>(project.SaveFile("fg_deleted.dat"), player);
  const bool isNewPlayer = project.Get<platform::AppSpecificAbTestController>().IsNewUser();
  // New players have never been offered these difficulties, so they have nothing to be compensated
  // for.
  if (!isNewPlayer) fastGiantRemoval.TryToDeleteFastGiant();
}

// The steps build on one another: the storage supplies the settings, these and the recorded pack
// give the difficulties, and the providers need both the storage and the difficulties.
void BindLevels(Binding& project) {
  auto& levels = project.Bind<game::BoardStorageProvider>(project.engine.Settings().assetsFolder / "levels");
  const game::LevelSettings& settings = levels.Settings();
  constexpr auto Pack = game::LevelsPack::DefaultExtreme;
  auto& packFile = project.Get<game::LevelDataUtilsSerializationController>();
  // The pack is recorded before ExtremeLevelsEnableFrom() is read below, so that the difficulties
  // are based on a file that already knows this pack.
  packFile.RecordLevelsPack(Pack);
  const auto& difficulties =
      project.Bind<game::LevelDataUtils>(settings, Pack, packFile.ExtremeLevelsEnableFrom());
  project.Bind<game::LevelProviders>(levels, project.Get<game::IExcludedLevelSaveManager>(), difficulties);
  project.Bind<game::ProbabilityAlgorithmData>(settings.ProbabilityAlgorithm);
  // Carries the events of levels between services that don't know each other. Both the user level
  // and the fixed level order use it.
  project.Bind<game::LevelEventsProvider>();
}

void BindUserLevel(Binding& project) {
  const auto& difficultySettings = project.Get<game::LevelDataUtils>();
  const auto& difficultyResolvers = project.Bind<game::DifficultyResolverHelper>(
      project.Get<game::CommonSaveManager>(), difficultySettings);
  // The listener below keeps a reference to these services. That works because it refers to the
  // bound object, not to the temporary one that it is created from.
  const auto& services = project.Bind<game::UserLevelServices>(
      game::UserLevelServices{.DifficultyResolvers = difficultyResolvers,
                              .Difficulties = difficultySettings,
                              .Weights = project.Get<game::ProbabilityAlgorithmData>(),
                              .Skills = project.Get<game::UserSkillDataSerializationController>(),
                              .Profile = project.Get<core::GameProfileManager>(),
                              .Config = project.Get<core::IConfigController>()});
  // The event passes more than the result, but only the result matters here, so the generic
  // parameter pack swallows the rest. Lost levels leave the stored user levels unchanged.
  project.Listen(project.Get<game::LevelEventsProvider>().LevelFinished, [&services](bool isWon, auto&&...) {
    if (isWon) game::UpdateStoredUserLevels(services);
  });
}

// Returns a provider that falls back to `randomLevels` if the order contains no suitable level.
static game::ILevelProvider& BindLevelsInFixedOrder(Binding& project, game::LevelOrder order,
                                                    game::ILevelProvider& randomLevels) {
  game::LevelOrderSerializationController orderedLevelIds(
      project.Get<game::BoardStorageProvider>().GetLevelOrderFiles(order));
  // The player's position in the order has its own save file. The excluded levels are shared with
  // the random provider, which gets the same save manager in BindLevels().
  const game::LevelOrderProvider::Player playerData{
      .File = project.SaveFile("diff_order.dat"),
      .ExcludedLevels = project.Get<game::IExcludedLevelSaveManager>(),
      .Events = project.Get<game::LevelEventsProvider>()};
  return project.Bind<game::LevelOrderProvider>(randomLevels, std::move(orderedLevelIds), playerData);
}

// Chooses how new levels are selected: at random or, for players in an A/B test, in a fixed order.
void BindLevelOrder(Binding& project) {
  // The flag is passed to the controller instead of skipping it. The controller is therefore
  // always bound and remains the one place that decides on the order.
  const bool isDisabled =
      project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::LevelOrder);
  const auto& levelOrderController = project.Bind<game::LevelOrderController>(
      project.Get<core::IConfigController>(), isDisabled, project.Get<game::LevelDataUtils>());
  const game::LevelOrder order = levelOrderController.LevelOrder();
  game::ILevelProvider& randomLevels = project.Get<game::LevelProviders>().Default;
  const bool hasFixedOrder = order != game::LevelOrder::Default;
  // Only the chosen branch runs, so without a fixed order no LevelOrderProvider is created. Both
  // branches give a reference to a bound provider, and the random one is in use either way:
  // directly or as the fallback.
  game::ILevelProvider& levelsForNewGames =
      hasFixedOrder ? BindLevelsInFixedOrder(project, order, randomLevels) : randomLevels;
  project.Bind<game::CoreOnlyLevelProviderResolver>(levelsForNewGames);
}

// The rules are part of the settings in the level storage, so BindLevels() has to run first.
void BindScoreRules(Binding& project) {
  project.Bind<game::ScoreHandlersSettings>(
      project.Get<game::BoardStorageProvider>().Settings().ScoreHandlersSettings);
}

// Entries are only ever added at the end of `hintsPerBonus`, so all entries after those that the player has
// already received are new.
static void AddNewBonusHints(game::HintsDataSerializationController& hints,
                             const std::vector<int>& hintsPerBonus) {
  // With the list {5, 3, 10} and 1 bonus already received, the player gets 3 + 10 = 13 hints, and
  // 3 is stored as the new number of received bonuses. The next call with the same list then adds
  // nothing.
  const int bonusCount = static_cast<int>(hintsPerBonus.size());
  const int receivedBonusCount = hints.LastHintsCompensationArraySize();
  // This also covers an empty list and one that has become shorter. Without it, the sum below
  // would start behind the end of the list.
  if (receivedBonusCount >= bonusCount) return;
  // The sum starts with a 64-bit zero, which makes std::accumulate add in 64 bits. Large entries
  // would overflow an int.
  const auto newHintCount =
      std::accumulate(hintsPerBonus.begin() + receivedBonusCount, hintsPerBonus.end(), std::int64_t{0});
  constexpr std::int64_t MaxHints = game::HintsData::MaxCount;
  // The limit applies in both directions, as entries from the configuration can be negative. After
  // it, the number fits into an int again.
  hints.AddBonusHints(static_cast<int>(std::clamp(newHintCount, -MaxHints, MaxHints)), bonusCount);
}

// Gives the player the bonus hints that are listed in the remote configuration, for example as compensation
// for a bug.
void AddBonusHintsFromConfig(Binding& project) {
  auto& config = project.Get<core::IConfigController>();
  // If the configuration has no such entry, the list is empty and nothing changes.
  const auto addHints = [&config, &hints = project.Get<game::HintsDataSerializationController>()] {
    AddNewBonusHints(hints, config.GetConfigValue("bonus_hints", std::vector<int>()));
  };
  // Runs once with the configuration that is known at launch, then after each update. Repeating it
  // is harmless, as bonuses that were already received are skipped.
  addHints();
  project.Listen(config.ConfigUpdated, addHints);
}

}  // namespace app
