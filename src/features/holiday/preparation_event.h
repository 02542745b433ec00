// A live event in which the player decorates a scene by winning levels. The base class handles states,
// packages and timers.
#pragma once

#include "features/events/chains/chain_event.h"
#include "features/holiday/preparation_progress.h"
#include "features/holiday/rules/player_progress.h"
#include "features/holiday/screens/pack_data.h"
#include "features/holiday/screens/preparation_ui.h"

namespace holiday {

class EventPreparationController;

class PreparationEvent final : public events::ChainEventOf<EventPersistantData, EventBalance> {
 public:
  PreparationEvent(EventPreparationController& controller, const events::MasterConfigEvent& config);

  EventPreparationController& Controller() const { return _controller; }
  PreparationPacks& Packs() { return _packs; }
  PreparationUi& Ui() { return _ui; }

  bool HasFlag(PreparationEventFlags flag) const;
  void SetFlag(PreparationEventFlags flag, bool isSet = true);
  bool IsWin() const { return HasFlag(PreparationEventFlags::IsWin); }

  // --- progress
  int CurrentLevelIndex() const { return GetCurrentLevelIndex(Data(), SegmentBalance()); }
  // Returns the last level whose changes to the scene were shown to the player, or -1.
  int LastAwardedLevelIndex() const { return GetLastAwardedLevelIndex(Data(), SegmentBalance()); }
  void SetCurrentLevel(int index, float progress = 0);
  void SetLastAwardedLevel(int index);
  PlayerProgress GetPlayerProgress() const { return {CurrentLevelIndex(), LastAwardedLevelIndex(), IsWin()}; }

  // --- levels
  std::uint32_t Stage() const override;
  // Returns true if the event uses `mode` and won levels still count for it. They count if the event has been
  // active at any time since the game was launched, even if it has ended in the meantime.
  bool IsLevelsModeActive(LevelsMode mode) const {
    return _areLevelsCounted && HasBalance() && Balance()->Mode == mode;
  }
  void RequestLevel(engine::Node& playButton);
  void LevelCompleted();
  void EventLevelStarted(const events::EventPlayRequest& level) override;
  void EventLevelProgressChanged(const events::EventPlayRequest& level, float progress) override;
  void EventLevelCompleted(const events::EventPlayRequest& level, std::uint32_t seconds,
                           const events::NamedAmounts& boosters) override;
  void EventLevelLose(const events::EventPlayRequest& level, std::uint32_t seconds) override;
  std::optional<events::EventPlayInfo> GetEventInfo() override;

  // --- banner, widget and screen
  bool CanShowBanner() const override;
  engine::Template BannerView() override;
  void OnBannerClick() override;
  bool CanShowWidget() const;
  bool OpenEventScreen(const std::string& placement) override { return _ui.OpenEventScreen(placement); }
  std::optional<std::string> GetEventTitle() override;
  std::optional<events::EventWinScreenData> GetWinScreenData() override { return _packs.GetWinScreenData(); }
  std::optional<ui::EventActionSheetData> GetActionSheetData() override {
    return _packs.GetActionSheetData();
  }

  // --- end (the Try functions may end the event instead of showing a popup)
  bool TryShowWinPopup(const events::Action& onPopupClosed);
  bool TryShowLosePopup(const events::Action& onPopupClosed);
  void SetFinishScreenShown();

 private:
  bool EndsWithWinPopup() const { return !HasBalance() || Balance()->FinishMode != FinishEventMode::ByTime; }
  enum class FinishPopupKind { Win, Lose };
  bool OpenFinishPopup(FinishPopupKind kind, const events::Action& onPopupClosed);
  void WinEvent();
  void DetermineUnknownLevels();  // does nothing while there is no level configuration

  void OnStateEntered() override;
  std::string FinishedStateName() const override { return "finished"; }
  std::optional<std::string> FinishReason() const override;

  bool HasPlayerStarted() const override { return Data().IsEventScreenShown; }
  std::string FindBalanceUpdateError(const EventBalance& newBalance,
                                     const SegmentRecord* segment) const override;
  void AdaptProgress(const SegmentRecord& newSegment) override;
  void OnBalanceStored(bool wasMerged) override;

  EventPreparationController& _controller;
  PreparationPacks _packs{*this};
  PreparationUi _ui{*this};
  bool _areLevelsCounted = false;
};

}  // namespace holiday
