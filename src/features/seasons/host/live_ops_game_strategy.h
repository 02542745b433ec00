// Saves the levels of seasonal events, reports their progress, and returns to the event's screen afterwards.
#pragma once

#include "game/flow/kinds/own_screen_strategy.h"

namespace game {
class ILiveOpsSaveManager;
}

namespace seasons {

// The header holds only references to these classes, so declarations are enough. The .cpp file
// includes the full definitions.
class LiveOpsController;
class SudokuAppStateListener;

// Ignores levels that don't belong to a seasonal event: they are neither saved nor reported.
class LiveOpsGameStrategy final : public game::OwnScreenStrategy {
 public:
  // Stores references without taking ownership: the three objects must outlive the strategy.
  LiveOpsGameStrategy(LiveOpsController& events, SudokuAppStateListener& listener,
                      game::ILiveOpsSaveManager& saves)
      : _events(events), _listener(listener), _saves(saves) {}

  // Sends the screen change to analytics, then opens the event's screen or falls back to the
  // default one. `info` isn't used.
  void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                      const game::ILevelMetaInfo* info) override;
  // Unlike LoadMainScreen, this checks `info`, because a forced quit may also come from another
  // kind of level or another scene.
  void LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const game::ILevelMetaInfo* info) override;
  void WinScreenNextLevel(const game::WinScreenData& data) override;
  void OnBackButtonClick(const std::string& openFromWindowId) override;
  void OnLevelStarted(const game::LevelConfig& config, const game::ILevelMetaInfo* info) override;
  void OnLevelProgressChanged(const game::ILevelMetaInfo* info, float progress) override;
  // `data` may be null; the failure is then not reported.
  void OnLevelFailed(const game::LevelData* data, const game::ILevelMetaInfo* info, float progress) override;
  // Calls the base class as well, after the report to the event.
  void OnLevelCompleted(const game::LevelConfig& config, const game::LevelData* data,
                        const game::ILevelMetaInfo* info) override;
  void SaveProgress(const game::ILevelMetaInfo* info, const game::BoardModel& model) override;
  std::optional<game::LevelProgress> LoadLevelProgress(const game::LevelConfig& config,
                                                       const game::ILevelMetaInfo* info) override;
  void ClearProgress(const game::LevelConfig& config, const game::ILevelMetaInfo* info) override;
  // This and the next override are empty, so a level finished under this strategy changes nothing
  // through them.
  void AddCompletedLevel(const game::BoardModel&, const game::ILevelMetaInfo*) override {}
  void UpdateTotalFinishedLevels() override {}

 protected:
  // Looks up the current event on each call, because the status bar depends on the event's type.
  void SetOwnStatusBar() override;

 private:
  // Shared by the normal return and the forced quit; the window id tells it whether the player has
  // won.
  void LoadLiveOpsScreen(ui::WindowsManager& windows, const std::string& openFromWindowId);

  LiveOpsController& _events;
  SudokuAppStateListener& _listener;
  game::ILiveOpsSaveManager& _saves;
};

}  // namespace seasons
