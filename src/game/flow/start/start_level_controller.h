// Starts new, saved and restarted levels, after showing an advertisement if one is due.
//
//   start.StartLevelWithAds(AdsPlacements::GameStartInterstitial, [=] {
//     return CrossSceneData{.Config = level, .LevelMetaInfo = info, .From = here, …};
//   });
#pragma once

#include "engine/scene/node.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/levels/saves/save_managers.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/ads/interstitial_ad.h"

namespace platform {
class AdWarningController;
}

namespace game {

class SceneHelper;

class StartLevelController {
 public:
  using Action = std::function<void()>;
  using CreateLevel = std::function<CrossSceneData()>;
  struct Services {
    platform::AdsSudokuManager& Ads;
    const platform::AdWarningController& AdWarning;
    ICommonSaveManager& Common;
    IProgressSaveManager& Progress;
    game::CrossSceneData& CrossSceneData;
    SceneHelper& Scenes;
    base::Signal<>& OnLoadMenu;  // raised when the player is taken to the menu after a long absence
  };
  explicit StartLevelController(const Services& services);

  // `createLevel` is called once `ui::GlobalFade` covers the screen. If it throws an exception, the player
  // returns to the menu. `beforeSceneChange` may be empty.
  void StartLevelWithAds(std::string_view placement, CreateLevel createLevel, Action beforeSceneChange = {});
  // Like StartLevelWithAds(), but removes the extra time that the player got through second chances.
  void RestartLevelWithAds(std::string_view placement, CreateLevel createLevel,
                           Action beforeSceneChange = {});

  struct SavedGame {
    base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
    LevelProgress Progress;
  };
  // Returns the saved level that the menu offers to continue.
  std::optional<SavedGame> TryGetSavedProgress();
  std::optional<LevelProgress> TryGetDcSavedProgress(base::DateTime date);
  // Continues the saved level. Returns false if there is none. If `fromScreenId` is empty, uses the id of the
  // top window.
  bool TryContinueLevel(std::string fromScreenId = {}, Action beforeOpen = {});
  // Called by the menu's "New game" button. Lets the player choose a difficulty.
  void StartLevelFromSelector(base::Ref<engine::Node> buttonRt, bool isTabletAnimation);

  // Reopens a saved level on launch, without an advertisement.
  void LoadSavedGame(const LevelProgress& progress, std::shared_ptr<ILevelMetaInfo> levelMetaInfo,
                     std::string startScreenId, std::string previousScreenId, bool isPause);
  void RequestGameStart();

  static std::string FromScreenId();  // the id of the top window, or an empty string

 private:
  void StartGameWithInter(const std::string& placement, const CreateLevel& createLevel);
  void PassLevelToDifficultySheet(const std::optional<SavedGame>& savedLevel);
  void OnInterstitialEnded();
  void CancelLevelStart();

  Services _services;
  Action _closeCallback;
  platform::InterstitialAd _interstitial;
  bool _isTransitionToMenu = false;
  base::Subscription _menuForcedSubscription;
};

}  // namespace game
