// Saves daily challenge levels by date, reports their progress to the calendar, and returns to the calendar
// afterwards if the level was started there.
#pragma once

#include "game/flow/kinds/own_screen_strategy.h"

namespace core {
class GameProfileManager;
}
namespace game {
struct CrossSceneData;
class IDcSaveManager;
class ISudokuDcController;
}  // namespace game

namespace daily {

class IDailyChallengeAppStateSender;

// Ignores levels without a `DcLevelInfo`: they are neither saved nor reported.
class DailyChallengeGameStrategy final : public game::OwnScreenStrategy {
 public:
  struct Services {
    game::ISudokuDcController& Calendar;
    IDailyChallengeAppStateSender& Progress;  // receives the progress of the levels
    game::IDcSaveManager& Saves;
    core::GameProfileManager& Profile;
    const game::CrossSceneData& CurrentGame;
  };
  explicit DailyChallengeGameStrategy(const Services& services) : _services(services) {}

  void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                      const game::ILevelMetaInfo* info) override;
  void LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const game::ILevelMetaInfo* info) override;
  void SetupInGameBar(game::InGameBarModel& bar, const game::ILevelMetaInfo* info) override;
  void OnLevelStarted(const game::LevelConfig& config, const game::ILevelMetaInfo* info) override;
  void OnLevelProgressChanged(const game::ILevelMetaInfo* info, float progress) override;
  void OnLevelFailed(const game::LevelData* data, const game::ILevelMetaInfo* info, float progress) override;
  void OnLevelCompleted(const game::LevelConfig& config, const game::LevelData* data,
                        const game::ILevelMetaInfo* info) override;
  void SaveProgress(const game::ILevelMetaInfo* info, const game::BoardModel& model) override;
  std::optional<game::LevelProgress> LoadLevelProgress(const game::LevelConfig& config,
                                                       const game::ILevelMetaInfo* info) override;
  void ClearProgress(const game::LevelConfig& config, const game::ILevelMetaInfo* info) override;
  void ChangedSaveOnNewGame(const game::LevelConfig& config, const game::ILevelMetaInfo* info) override;
  void AddCompletedLevel(const game::BoardModel& model, const game::ILevelMetaInfo* info) override;
  void UpdateTotalFinishedLevels() override;

 protected:
  void SetOwnStatusBar() override;

 private:
  Services _services;
};

}  // namespace daily
