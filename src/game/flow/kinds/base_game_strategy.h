// Defines how a kind of level (ordinary, daily challenge, event, …) is saved, which features are notified
// about it, and which screen follows it. This class does what ordinary levels need. The other kinds override
// what differs.
//
// Services are looked up when they are needed, because some features may be turned off.
#pragma once

#include <optional>
#include <string>

#include "core/services/project_context.h"
#include "game/core/board/board_model.h"
#include "game/core/level/level_meta_info.h"
#include "game/core/level/level_progress.h"
#include "game/flow/hooks/window_records.h"
#include "game/flow/play/in_game_bar_model.h"
#include "game/flow/scenes/scene_helper.h"

namespace game {

class BaseGameStrategy {
 public:
  virtual ~BaseGameStrategy() = default;

  // --- screens outside the level
  virtual void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                              const ILevelMetaInfo* info);
  virtual void LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const ILevelMetaInfo* info);
  virtual void LoadDefaultMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId);
  virtual void OnLoadMainScreen(ui::WindowsManager& windows);
  virtual void OnUnloadMainScreen();
  virtual void SetStatusBar() { SetStatusBarForTheme(); }
  virtual void ForceQuitStart(ProjectScenes scene) { _forceQuitScene = scene; }
  virtual void WinScreenNextLevel(const WinScreenData& data);
  virtual void OnBackButtonClick(const std::string& openFromWindowId);

  // --- during a level; `progress` is the fraction of correct cells, from 0 to 1
  virtual void SetupInGameBar(InGameBarModel& bar, const ILevelMetaInfo* info);
  virtual void OnLevelStarted(const LevelConfig& /*config*/, const ILevelMetaInfo* /*info*/) {}
  virtual void OnLevelProgressChanged(const ILevelMetaInfo* /*info*/, float /*progress*/) {}
  virtual void OnLevelFailed(const LevelData* /*data*/, const ILevelMetaInfo* /*info*/, float /*progress*/) {}
  virtual void OnSecondChance(const ILevelMetaInfo* /*info*/) {}
  virtual void OnLevelCompleted(const LevelConfig& config, const LevelData* data, const ILevelMetaInfo* info);

  // --- saved games and completed levels
  virtual void SaveProgress(const ILevelMetaInfo* info, const BoardModel& model);
  virtual std::optional<LevelProgress> LoadLevelProgress(const LevelConfig& /*config*/,
                                                         const ILevelMetaInfo* /*info*/) {
    return {};
  }
  virtual void ClearProgress(const LevelConfig& config, const ILevelMetaInfo* info);
  // Called before a new level starts. Deletes the saved game that it replaces.
  virtual void ChangedSaveOnNewGame(const LevelConfig& /*config*/, const ILevelMetaInfo* /*info*/) {}
  virtual void AddCompletedLevel(const BoardModel& model, const ILevelMetaInfo* info);
  virtual void UpdateTotalFinishedLevels();

 protected:
  static constexpr float MaxLevelProgress = 1;

  template <class T>
  static T* Find() {
    return core::ProjectContext::GetInstance<T>();
  }
  static void SetStatusBarForTheme(bool alwaysLight = false);
  // Records that the player gave up a saved level by restarting it or starting another one.
  static void AddAbandonedLevel(const LevelProgress& progress, base::GameType type);

  // The scene from which the player was last taken to the menu after a long absence.
  ProjectScenes ForceQuitScene() const { return _forceQuitScene; }

 private:
  ProjectScenes _forceQuitScene = ProjectScenes::GDPR;
};

using IGameStrategy = BaseGameStrategy;

}  // namespace game
