// Handles ordinary levels, and those of Team Races and tournaments.
#pragma once

#include "game/flow/kinds/base_game_strategy.h"

namespace game {

class DefaultGameStrategy final : public BaseGameStrategy {
 public:
  void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                      const ILevelMetaInfo* info) override;
  void WinScreenNextLevel(const WinScreenData& data) override;
  std::optional<LevelProgress> LoadLevelProgress(const LevelConfig& config,
                                                 const ILevelMetaInfo* info) override;
  void ChangedSaveOnNewGame(const LevelConfig& config, const ILevelMetaInfo* info) override;
};

}  // namespace game
