// A day's level: it is saved by its date, told to the calendar, and leads back there when it was begun there.
#pragma once

#include "game/flow/kinds/own_screen_strategy.h"

namespace game {
class IDcSaveManager;
}

namespace daily {

class SudokuDcController;

// With a level that is no day's it saves and tells nothing.
class DailyChallengeGameStrategy final : public game::OwnScreenStrategy {
 public:
  DailyChallengeGameStrategy(SudokuDcController& days, game::IDcSaveManager& saves)
      : _days(days), _saves(saves) {}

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
  SudokuDcController& _days;
  game::IDcSaveManager& _saves;
};

}  // namespace daily
