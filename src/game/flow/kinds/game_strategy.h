// Defines how one kind of level (ordinary, daily challenge, event, …) differs from the others: where it is
// saved, which features are notified, and which screen follows it.
#pragma once

#include <optional>
#include <string>

#include "game/core/board/board_model.h"
#include "game/core/level/level_meta_info.h"
#include "game/core/level/level_progress.h"
#include "game/flow/hooks/window_records.h"
#include "game/flow/play/in_game_bar_model.h"
#include "game/flow/scenes/scene_helper.h"

namespace game {

class IGameStrategy {
 public:
  virtual ~IGameStrategy() = default;

  // --- screens outside the level
  virtual void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                              const ILevelMetaInfo* info) = 0;
  virtual void LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const ILevelMetaInfo* info) = 0;
  virtual void LoadDefaultMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId) = 0;
  virtual void OnLoadMainScreen(ui::WindowsManager& windows) = 0;
  virtual void OnUnloadMainScreen() = 0;
  virtual void SetStatusBar() = 0;
  virtual void ForceQuitStart(ProjectScenes scene) = 0;
  virtual void WinScreenNextLevel(const WinScreenData& data) = 0;
  virtual void OnBackButtonClick(const std::string& openFromWindowId) = 0;

  // --- during a level; `progress` is the fraction of correct cells, from 0 to 1
  virtual void SetupInGameBar(InGameBarModel& bar, const ILevelMetaInfo* info) = 0;
  virtual void OnLevelStarted(const LevelConfig& config, const ILevelMetaInfo* info) = 0;
  virtual void OnLevelProgressChanged(const ILevelMetaInfo* info, float progress) = 0;
  virtual void OnLevelFailed(const LevelData* data, const ILevelMetaInfo* info, float progress) = 0;
  virtual void OnSecondChance(const ILevelMetaInfo* info) = 0;
  virtual void OnLevelCompleted(const LevelConfig& config, const LevelData* data,
                                const ILevelMetaInfo* info) = 0;

  // --- saved games and completed levels
  virtual void SaveProgress(const ILevelMetaInfo* info, const BoardModel& model) = 0;
  virtual std::optional<LevelProgress> LoadLevelProgress(const LevelConfig& config,
                                                         const ILevelMetaInfo* info) = 0;
  virtual void ClearProgress(const LevelConfig& config, const ILevelMetaInfo* info) = 0;
  // Called before a new level starts. Deletes the saved game that it replaces.
  virtual void ChangedSaveOnNewGame(const LevelConfig& config, const ILevelMetaInfo* info) = 0;
  virtual void AddCompletedLevel(const BoardModel& model, const ILevelMetaInfo* info) = 0;
  virtual void UpdateTotalFinishedLevels() = 0;
};

}  // namespace game
