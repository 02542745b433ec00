/*
 * Runs one level from loading to leaving. InitContainer binds the scene's services, prepares the
 * controller for the end of the game and stores what the next launch needs; OnStart then opens the
 * game window with the level from CrossSceneData. Wins and losses come back through the window's
 * callbacks to the end controller. OnUnload erases the stored data, so it survives only if the
 * game ends without leaving the scene in the normal way.
 */
#include "app/scenes/game_scene_context.h"

#include "base/terms/global_signals.h"
#include "core/settings/profiles.h"
#include "engine/engine.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/flow/end/are_you_sure_controller.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/start/start_level_controller.h"
#include "menu/popups/win_screen_popups.h"
#include "platform/ads/ad_module_screen_provider.h"
#include "platform/ads/main_cross_promo_controller.h"
#include "platform/services/vard_utils.h"
#include "ui/windows/windows_by_record.h"

namespace app {

using base::GameType;
using platform::MainCrossPromoController;

// A null level has no date, so it is never described as a daily challenge.
game::GameData DescribeLevelForNextLaunch(const game::ILevelMetaInfo* level) {
  const GameType gameType = game::GameTypeOf(level);
  game::GameData quitData;
  const bool mayEventBeOverByThen = gameType == GameType::LiveOps || gameType == GameType::EventsLimited;
  quitData.LoadGameScene = !mayEventBeOverByThen;
  quitData.IsSudokuOfTheDay = gameType == GameType::SudokuOfTheDay;
  if (const auto challengeDate = level ? level->Date() : std::nullopt) {
    quitData.IsDcLevel = true;
    // The date is stored as a decimal text of its ticks, and the start scene parses it back with
    // ParseTicks.
    quitData.DcDate = std::to_string(challengeDate->Ticks());
  }
  return quitData;
}

void GameSceneContext::Describe(engine::Fields& fields) {
  BaseSceneContext::Describe(fields);
  fields("gameManager", _gameManager);
}

// The base class comes first because it sets up the windows and the status bar used below. The end
// controller needs services bound by BindServices or earlier.
void GameSceneContext::InitContainer() {
  BaseSceneContext::InitContainer();
  BindServices();
  CreateGameEndController();
  StatusBar().RestoreThemeStyle();
  RememberLevelForNextLaunch();
  Get<MainCrossPromoController>().ShowCrossPromo(MainCrossPromoController::Placement::Game);
}

// The windows manager and game manager are components of the scene, so they are bound as existing
// objects; only FastModeController is handed over to the container.
void GameSceneContext::BindServices() {
  Services().BindExisting(Windows());
  Services().BindExisting(*_gameManager);
  Services().Bind(
      std::make_unique<game::FastModeController>(Get<game::FastModeHelper>(), Get<base::GlobalSignals>()));
}

void GameSceneContext::RememberLevelForNextLaunch() {
  const game::ILevelMetaInfo* level = Get<game::CrossSceneData>().LevelMetaInfo.get();
  Get<game::GameQuitDataSerializationController>().SetData(DescribeLevelForNextLaunch(level));
}

void GameSceneContext::CreateGameEndController() {
  _gameEndController.emplace(
      game::GameEndController::Services{
          {Windows(), Get<platform::AdModuleScreenProvider>(), Get<platform::RewardedManager>(),
           Get<game::StartLevelController>(), Get<game::AreYouSureController>()},
          engine().GetInput(),
          Get<core::GameProfileManager>(),
          Get<base::GlobalSignals>()},
      Get<menu::WinScreenPopups>().CreateResolver(Windows()));
  // Subscribed only after the controller has been created, because the handler uses it without a
  // check.
  Listen(Get<game::SleepController>().OnLoadMenu, [this] { _gameEndController->OnLoadMenu(); });
}

// While the scene is loading, a fade covers the screen. The game window hides the fade when the level is
// ready. If the window can't be opened, the game returns to the menu.
void GameSceneContext::OnStart() {
  // Stays false if OpenGameWindow fails before it returns, so a failure and a refused window both
  // lead to the menu. The end controller is missing if InitContainer didn't get that far, and then
  // the window isn't tried at all.
  bool isOpen = false;
  if (_gameEndController) engine::RunSafely(*this, "OnStart", [&] { isOpen = OpenGameWindow(); });
  if (!isOpen) Get<game::SceneHelper>().LoadScene(game::ProjectScenes::Menu);
}

bool GameSceneContext::OpenGameWindow() {
  auto& level = Get<game::CrossSceneData>();
  // The game type is updated before the window opens, so that code run by the opening already sees
  // the new level.
  Get<game::GameTypeController>().UpdateData(level.Config, level.Data, level.LevelMetaInfo);
  game::GameWindowSettings settings{.Services = &Services(),
                                    .LevelConfig = level.Config,
                                    .LevelData = level.Data,
                                    .LevelMetaInfo = level.LevelMetaInfo,
                                    .IsPause = level.IsPause,
                                    .From = level.From};
  // Both callbacks use this scene and its end controller, so they must not be called after the
  // scene is gone. OnStart opens the window only if the controller exists.
  settings.OnWin = [this](auto type, auto screen, auto closeBoard, auto hideBanner) {
    _gameEndController->Win(type, std::move(screen), std::move(closeBoard), std::move(hideBanner));
  };
  settings.OnLose = [this](game::GameOverSettings gameOver) {
    _gameEndController->Failed(std::move(gameOver));
  };
  return ui::OpenFor(Windows(), std::move(settings));
}

// The system may have changed the status bar while the game was paused, so set it again.
void GameSceneContext::OnPause(bool isPaused) {
  if (!isPaused) Get<platform::VardUtils>().ShowStatusBar();
}

// The end controller is told first, while the windows are still open; the base class closes them
// last.
void GameSceneContext::OnUnload() {
  if (_gameEndController) _gameEndController->OnLoadMenu();
  // Empty data means that this level is not reopened. A game that is killed during the level never
  // gets here and keeps its record.
  Get<game::GameQuitDataSerializationController>().SetData({});
  BaseSceneContext::OnUnload();
}

}  // namespace app
