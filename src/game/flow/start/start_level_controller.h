// Every level of the board game begins here: a new one, a saved one, the same one again. `beforeOpen` answers
// with all that CrossSceneData holds, and only this class writes it there; then the kind of game hears of it,
// an advertisement may come, and the game's scene is loaded.
//
//   start.StartLevelWithAds(AdsPlacements::GameStartInterstitial, [=] {
//     return CrossSceneData{.Config = level, .LevelMetaInfo = info, .From = here, …};
//   });
#pragma once

#include "engine/scene/node.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/levels/save_managers.h"
#include "platform/ads/ads_rules.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/ads/interstitial_wait.h"

namespace game {

class SceneHelper;

class StartLevelController {
 public:
  using Action = std::function<void()>;
  using MakeLevel = std::function<CrossSceneData()>;
  struct Services {
    platform::AdsSudokuManager& Ads;
    const platform::AdWarningController& AdWarning;
    ICommonSaveManager& Common;
    IProgressSaveManager& Progress;
    game::CrossSceneData& CrossSceneData;
    SceneHelper& Scenes;
    base::Signal<>& OnLoadMenu;  // the sleep controller forces the menu
  };
  explicit StartLevelController(const Services& services);

  // `beforeOpen` runs when the screen is covered, perhaps after a warning of advertisements. When it throws,
  // the player is back in the menu. `closeCallBack`, if any, runs right before the scene is loaded.
  void StartLevelWithAds(std::string_view placement, MakeLevel beforeOpen, Action closeCallBack = {});
  // The same, without the time that second chances have added.
  void RestartLevelWithAds(std::string_view placement, MakeLevel beforeOpen, Action closeCallBack = {});

  struct SavedGame {
    base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
    LevelProgress Progress;
  };
  // The classic game that the menu offers to continue.
  std::optional<SavedGame> TryGetSavedProgress();
  std::optional<LevelProgress> TryGetDcSavedProgress(base::DateTime date);
  // False when there is none, and then nothing happens. No id: the player comes from the window on top.
  bool TryContinueLevel(std::string fromScreenId = {}, Action beforeOpen = {});
  // The menu's button for a new game: opens the difficulty sheet.
  void StartLevelFromSelector(base::Ref<engine::Node> buttonRt, bool isTabletAnimation);

  // Opens it at once, without advertisements: the application starts with this game.
  void LoadSavedGame(const LevelProgress& progress, std::shared_ptr<ILevelMetaInfo> levelMetaInfo,
                     std::string startId, std::string from, bool isPause);
  // Tells the kind of game what stands in CrossSceneData.
  void RequestGameStart();

  static std::string FromScreenId();  // of the window on top; empty without one

 private:
  void StartGameWithInter(const std::string& placement, const MakeLevel& beforeOpen);
  void OnInterstitialEnded();
  void LoadMenu();

  Services _services;
  Action _closeCallback;
  platform::InterstitialWait _interstitial;
  bool _isWaiting = false;  // for it
  bool _isTransitionToMenu = false;
  base::Subscription _menuForced;
};

}  // namespace game
