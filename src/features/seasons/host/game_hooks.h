// Small classes that connect the seasonal events to other parts of the game.
#pragma once

#include "features/seasons/content/storage_info_provider.h"
#include "features/seasons/host/ui_adapter.h"
#include "game/flow/hooks/feature_links.h"
#include "menu/win/win_features.h"
#include "platform/notifications/notifications_controller.h"

namespace awards {
class AwardsManager;
}

namespace seasons {

// Gives the core game one object for event links and win screen colours. It owns neither the
// controller nor the UI adapter, so both must outlive it.
class LiveOpsHooks final : public game::ILiveOpsLinks, public menu::ILiveOpsWinColours {
 public:
  LiveOpsHooks(LiveOpsController& controller, SudokuLiveOpsUiAdapter& ui)
      : _controller(controller), _ui(ui) {}

  // Returns true if the event screen really opened. The controller reports the link to analytics
  // either way.
  bool OpenLiveOpsScreenFromDeeplink(const std::string& link) override {
    return _controller.OpenLiveOpsScreenFromDeeplink(link);
  }
  // Does nothing while the UI adapter has no windows manager for the start screen, as during a
  // level.
  void CloseStartScreen() override { _ui.CloseStartScreen(); }

  // The game type is ignored: the colours depend on the event alone.
  std::optional<menu::WinEventColours> FindWinScreenColours(base::GameType gameType) const override;

 private:
  LiveOpsController& _controller;
  SudokuLiveOpsUiAdapter& _ui;
};

class AwardedMedals final : public IMedals {
 public:
  explicit AwardedMedals(awards::AwardsManager& awards) : _awards(awards) {}
  void CacheThumbnail(std::uint32_t awardId) override;
  // Claims the award as an event award and asks for it to be synchronised.
  void Claim(std::uint32_t awardId) override;

 private:
  awards::AwardsManager& _awards;
};

class SudokuStorageInfoProvider final : public IStorageInfoProvider {
 public:
  explicit SudokuStorageInfoProvider(const platform::VardUtils& device) : _device(device) {}
  // The result is in bytes, read from the device on each call and not cached.
  std::int64_t GetAvailableSpace() const override;

 private:
  const platform::VardUtils& _device;
};

// Returns the current event's reminders, which are scheduled when the game loses focus.
std::vector<platform::PriorityNotificationData> CreateReminders(const LiveOpsController& controller);

}  // namespace seasons
