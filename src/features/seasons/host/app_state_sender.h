// Starts the levels of seasonal events, and provides information about the player, such as the install date.
#pragma once

#include "features/seasons/host/ui_adapter.h"
#include "game/levels/difficulty/event_segments.h"
#include "game/levels/difficulty/event_user_level.h"

namespace core {
class GameProfileManager;
class IPreferences;
}  // namespace core
namespace platform {
class VardAppController;
}

namespace seasons {

class SudokuLiveOpsAppStateSender final : public ILiveOpsAppStateSender, public game::ILiveOpsStartEvent {
 public:
  struct Services {
    LiveOpsController& Controller;
    AppStateSignals& LevelSignals;
    SudokuLiveOpsUiAdapter& UiAdapter;
    platform::VardAppController& App;
    const core::GameProfileManager& Profile;
    const core::IPreferences& Preferences;
    const game::EventLevelServices& Levels;
  };
  explicit SudokuLiveOpsAppStateSender(Services services);

  AppStateSignals& Signals() override { return _services.LevelSignals; }
  bool IsTutorialComplete() const override;
  int SessionNumber() const override;
  int LevelsComplete() const override;
  core::LocalTime InstallDate() const override;
  bool CanShowReward(LiveOpsRewardType type) const override { return type == LiveOpsRewardType::Medal; }
  void RequestLevelStart(const PlayRequestData& request) override;
  int GetContentSegment() override;
  std::optional<std::string> ValidateLevelPack() override { return std::nullopt; }
  std::string GetBannerType() const override { return "standard"; }

  LiveOpsEventState StartEventState() const override { return _services.Controller.GetStartEventState(); }
  bool IsLiveOpsClosed() const { return !_services.UiAdapter.LiveOpsUiActive(); }
  // For level designers: starts the puzzle `levelId` as a new level of the current event.
  bool RequestLevelStartDebug(int levelId, base::LevelDifficulty difficulty);

 private:
  Services _services;
  game::LiveOpsLevelStartResolver _levelStart;
  base::Scope _scope;
};

}  // namespace seasons
