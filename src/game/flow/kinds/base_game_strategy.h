// The base class for all kinds of levels. By default, does what ordinary levels need. Looks up services only
// when needed, because some features may be turned off.
#pragma once

#include "core/services/project_context.h"
#include "game/flow/kinds/game_strategy.h"

namespace game {

class BaseGameStrategy : public IGameStrategy {
 public:
  void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                      const ILevelMetaInfo* info) override;
  void LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const ILevelMetaInfo* info) override;
  void LoadDefaultMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId) override;
  void OnLoadMainScreen(ui::WindowsManager& windows) override;
  void OnUnloadMainScreen() override;
  void SetStatusBar() override;
  void ForceQuitStart(ProjectScenes scene) override { _forceQuitScene = scene; }
  void WinScreenNextLevel(const WinScreenData& data) override {
    core::ProjectContext::Get<SceneHelper>().ReturnToMenu(data.OpenFromWindowId);
  }
  void OnBackButtonClick(const std::string& openFromWindowId) override {
    core::ProjectContext::Get<SceneHelper>().ReturnToMenu(openFromWindowId);
  }

  void SetupInGameBar(InGameBarModel& bar, const ILevelMetaInfo* info) override;
  void OnLevelStarted(const LevelConfig&, const ILevelMetaInfo*) override {}
  void OnLevelProgressChanged(const ILevelMetaInfo*, float) override {}
  void OnLevelFailed(const LevelData*, const ILevelMetaInfo*, float) override {}
  void OnSecondChance(const ILevelMetaInfo*) override {}
  void OnLevelCompleted(const LevelConfig& config, const LevelData* data,
                        const ILevelMetaInfo* info) override;

  void SaveProgress(const ILevelMetaInfo* info, const BoardModel& model) override;
  std::optional<LevelProgress> LoadLevelProgress(const LevelConfig&, const ILevelMetaInfo*) override {
    return {};
  }
  void ClearProgress(const LevelConfig& config, const ILevelMetaInfo* info) override;
  void ChangedSaveOnNewGame(const LevelConfig&, const ILevelMetaInfo*) override {}
  void AddCompletedLevel(const BoardModel& model, const ILevelMetaInfo* info) override;
  void UpdateTotalFinishedLevels() override;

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

}  // namespace game
