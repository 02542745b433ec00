// Stores the current level and forwards calls about it to the IGameStrategy for its type, such as ordinary
// level or daily challenge. The functions are called in this order:
//
//  1. Before the game's scene is loaded: RequestGameStart.
//  2. In the game's scene: UpdateData, ChangedSaveOnNewGame (only for new levels), LoadLevelProgress,
//     SetupInGameBar, OnLevelStarted, UpdateLevelData.
//  3. Each time the level is saved: SaveLevelProgress, OnLevelProgressChanged.
//  4. After a win: UpdateTotalFinishedLevels, OnLevelCompleted, ClearLevelProgress, AddCompletedLevel, Flush.
//     After a loss: OnLevelFailed, OnLevelProgressChanged(0), ClearLevelProgress, and OnSecondChance if the
//     player continues.
//  5. When the player leaves the level: OnBackButtonClick, WinScreenNextLevel or ForceQuitStart.
//  6. In the menu's scene: LoadMainScreen, OnUnloadMainScreen.
//
// The data of the last level is kept, so that the menu knows where the player comes from.
//
// Each feature with its own kind of level adds a strategy for it:
//
//   project.gameScope.Own(games.AddGameType(
//       GameType::DailyChallenge, [&] { return std::make_unique<DailyChallengeGameStrategy>(days); }));
#pragma once

#include <map>

#include "game/core/play/level_services.h"
#include "game/flow/kinds/base_game_strategy.h"
#include "game/flow/scenes/scene_helper.h"

namespace game {

class GameTypeController final : public IGameTypeController {
 public:
  using StrategyFactory = std::function<std::unique_ptr<IGameStrategy>()>;

  // `createDefaultStrategy` creates the strategy for `GameType::Default`.
  explicit GameTypeController(StrategyFactory createDefaultStrategy);

  // Adds a game type. It is removed when the returned subscription is destroyed.
  [[nodiscard]] base::Subscription AddGameType(base::GameType type, StrategyFactory createStrategy);

  // --- start of a level
  //
  // These functions throw an exception if the game type doesn't exist. Otherwise, the level would overwrite a
  // saved game of another type.
  void UpdateData(const LevelConfig& config, std::shared_ptr<LevelData> data,
                  std::shared_ptr<ILevelMetaInfo> metaInfo);
  void RequestGameStart(const LevelConfig& config, std::shared_ptr<LevelData> data,
                        std::shared_ptr<ILevelMetaInfo> metaInfo) {
    UpdateData(config, std::move(data), std::move(metaInfo));
  }
  void TryUpdateGameType(base::GameType type);  // changes the game type without setting a level
  // Sets the player's progress. Call this when the board has been created, because a new level has no
  // progress before that.
  void UpdateLevelData(std::shared_ptr<LevelData> data) { _levelData = std::move(data); }
  void ChangedSaveOnNewGame() { _strategy->ChangedSaveOnNewGame(_levelConfig, Info()); }
  void SetupInGameBar(InGameBarModel& bar) { _strategy->SetupInGameBar(bar, Info()); }

  // --- events of the level
  void OnLevelStarted() { _strategy->OnLevelStarted(_levelConfig, Info()); }
  void OnLevelProgressChanged(float progress) override {
    _strategy->OnLevelProgressChanged(Info(), progress);
  }
  void OnLevelFailed(float progress) override {
    _strategy->OnLevelFailed(_levelData.get(), Info(), progress);
  }
  void OnSecondChance(const ILevelMetaInfo* info) { _strategy->OnSecondChance(info); }
  void OnLevelCompleted() override { _strategy->OnLevelCompleted(_levelConfig, _levelData.get(), Info()); }

  // --- saved games and completed levels
  // Returns true if `board` belongs to the current level and isn't solved. It can then still be saved, even
  // if it was closed.
  bool IsInProgress(const BoardModel& board) const {
    return _levelData.get() == &board.Data() && !board.IsResolved();
  }
  void SaveLevelProgress(BoardModel& model) override { _strategy->SaveProgress(Info(), model); }
  std::optional<LevelProgress> LoadLevelProgress() override {
    return _strategy->LoadLevelProgress(_levelConfig, Info());
  }
  void ClearLevelProgress() override { _strategy->ClearProgress(_levelConfig, Info()); }
  void AddCompletedLevel(BoardModel& model) override { _strategy->AddCompletedLevel(model, Info()); }
  void BatchWrites(const std::function<void()>& changePlayerData) override;
  void Flush() override;
  void InOneTransaction(const std::function<void()>& saveChanges) override;
  void UpdateTotalFinishedLevels() override { _strategy->UpdateTotalFinishedLevels(); }

  // --- end of a level
  void WinScreenNextLevel(const WinScreenData& data) { _strategy->WinScreenNextLevel(data); }
  void OnBackButtonClick(const std::string& openFromWindowId) {
    _strategy->OnBackButtonClick(openFromWindowId);
  }
  // Opens the window that the player sees on returning to the menu.
  void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                      const std::shared_ptr<ILevelMetaInfo>& metaInfo);
  void OnUnloadMainScreen() { _previousStrategy->OnUnloadMainScreen(); }
  // Called when the player is taken to the menu after a long absence. `scene` is the scene that was open.
  void ForceQuitStart(ProjectScenes scene) { _strategy->ForceQuitStart(scene); }

  base::GameType CurrentGameType() const { return _gameType; }

 private:
  const ILevelMetaInfo* Info() const { return _levelMetaInfo.get(); }

  std::map<base::GameType, StrategyFactory> _strategyFactories;
  std::shared_ptr<IGameStrategy> _strategy;
  // The strategy before the last change, or the current one if there was none. OnUnloadMainScreen() is
  // forwarded to it.
  std::shared_ptr<IGameStrategy> _previousStrategy;
  base::GameType _gameType = base::GameType::Default;
  LevelConfig _levelConfig;
  std::shared_ptr<LevelData> _levelData;
  std::shared_ptr<ILevelMetaInfo> _levelMetaInfo;
};

}  // namespace game
