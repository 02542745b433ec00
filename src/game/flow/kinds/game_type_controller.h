// Holds the level that is played and passes every question about it on to the strategy of its kind of game.
// The order of one level:
//
//   RequestGameStart · the game's scene: UpdateData · ChangedSaveOnNewGame (new games) · LoadLevelProgress ·
//   SetupInGameBar · OnLevelStarted · UpdateLevelData · with each save SaveLevelProgress,
//   OnLevelProgressChanged · won: UpdateTotalFinishedLevels and OnLevelCompleted, written together, then
//   ClearLevelProgress, AddCompletedLevel, Flush · lost: OnLevelFailed, OnLevelProgressChanged(0),
//   ClearLevelProgress, perhaps OnSecondChance · left: OnBackButtonClick, WinScreenNextLevel or
//   ForceQuitStart · the menu's scene: LoadMainScreen, OnUnloadMainScreen
//
// It keeps the values of the last level, for the menu asks where the player comes from.
//
// Each feature that has levels adds its kind in its binder:
//
//   project.lasting.Own(games.AddKind(GameType::DailyChallenge,
//                                     [&] { return std::make_unique<DailyChallengeGameStrategy>(days); }));
#pragma once

#include <map>

#include "game/core/play/level_services.h"
#include "game/flow/kinds/game_strategy.h"
#include "game/flow/kinds/game_type_scenes.h"

namespace game {

class GameTypeController final : public IGameTypeController, public IGameTypeScenes {
 public:
  using MakeStrategy = std::function<std::unique_ptr<IGameStrategy>()>;

  explicit GameTypeController(MakeStrategy makeOrdinary);  // of `GameType::Default`

  // The kind exists until the handle ends: with its feature, when that is switched off.
  [[nodiscard]] base::Subscription AddKind(base::GameType type, MakeStrategy make);

  // --- start: all throw for a kind that nobody has added, and then everything stays as it was. Playing it by
  // the rules of another would overwrite that one's saved game.
  void RequestGameStart(const LevelConfig& config, std::shared_ptr<LevelData> data,
                        std::shared_ptr<ILevelMetaInfo> metaInfo) override;
  void UpdateData(const LevelConfig& config, std::shared_ptr<LevelData> data,
                  std::shared_ptr<ILevelMetaInfo> metaInfo) override;
  void TryUpdateGameType(base::GameType type);  // without a level
  // The state of a new game, once the board has made it.
  void UpdateLevelData(std::shared_ptr<LevelData> data) { _levelData = std::move(data); }
  void ChangedSaveOnNewGame() { _strategy->ChangedSaveOnNewGame(_levelConfig, Info()); }
  void SetupInGameBar(InGameBarModel& bar) { _strategy->SetupInGameBar(bar, Info()); }

  // --- the level
  void OnLevelStarted() { _strategy->OnLevelStarted(_levelConfig, Info()); }
  void OnLevelProgressChanged(float progress) override {
    _strategy->OnLevelProgressChanged(Info(), progress);
  }
  void OnLevelFailed(float progress) override {
    _strategy->OnLevelFailed(_levelData.get(), Info(), progress);
  }
  void OnSecondChance(const ILevelMetaInfo* info) { _strategy->OnSecondChance(info); }
  void OnLevelCompleted() override { _strategy->OnLevelCompleted(_levelConfig, _levelData.get(), Info()); }

  // --- its records
  // For what comes after the board was left: it was begun last and isn't won, so it may still be saved.
  bool IsInProgress(const BoardModel& board) const {
    return _levelData.get() == &board.Data() && !board.IsResolved();
  }
  void SaveLevelProgress(BoardModel& model) override { _strategy->SaveProgress(Info(), model); }
  std::optional<LevelProgress> LoadLevelProgress() override {
    return _strategy->LoadLevelProgress(_levelConfig, Info());
  }
  void ClearLevelProgress() override { _strategy->ClearProgress(_levelConfig, Info()); }
  void AddCompletedLevel(BoardModel& model) override { _strategy->AddCompletedLevel(model, Info()); }
  void WriteTogether(const std::function<void()>& note) override;
  void Flush() override;
  void InOneTransaction(const std::function<void()>& write) override;
  void UpdateTotalFinishedLevels() override { _strategy->UpdateTotalFinishedLevels(); }

  // --- leaving it
  void WinScreenNextLevel(const WinScreenData& data) { _strategy->WinScreenNextLevel(data); }
  void OnBackButtonClick(const std::string& openFromWindowId) {
    _strategy->OnBackButtonClick(openFromWindowId);
  }
  void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                      const std::shared_ptr<ILevelMetaInfo>& metaInfo) override;
  void OnUnloadMainScreen() override { _previous->OnUnloadMainScreen(); }
  void ForceQuitStart(ProjectScenes scene) override { _strategy->ForceQuitStart(scene); }

  base::GameType CurrentGameType() const { return _gameType; }

 private:
  const ILevelMetaInfo* Info() const { return _levelMetaInfo.get(); }

  std::map<base::GameType, MakeStrategy> _kinds;
  std::shared_ptr<IGameStrategy> _strategy;
  std::shared_ptr<IGameStrategy> _previous;  // the one before it, or the first one itself
  base::GameType _gameType = base::GameType::Default;
  LevelConfig _levelConfig;
  std::shared_ptr<LevelData> _levelData;
  std::shared_ptr<ILevelMetaInfo> _levelMetaInfo;
};

}  // namespace game
