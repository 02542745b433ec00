// One team race. It uses the server's clock, and stays hidden until the server's first response. The first
// response after the end of the race contains the result.
#pragma once

#include "features/events/contests/contest_event.h"
#include "features/team_race/race_backend.h"
#include "features/team_race/race_onboarding.h"
#include "features/team_race/screens/pack_data.h"
#include "features/team_race/screens/race_ui.h"

namespace team_race {

class TeamRaceEvent final : public events::ContestEvent {
 public:
  TeamRaceEvent(events::ContestModule& module, const events::MasterConfigEvent& config,
                events::ContestData::RecordPointer record);
  void Initialize() override;

  // --- saved data
  TeamRaceEventMetaData& RaceData() const { return static_cast<TeamRaceEventMetaData&>(MetaData()); }
  const TeamRaceResponseDataModel& Response() const { return RaceData().Backend.Response; }
  const TeamRaceEventData& EventData() const { return _file.Data(); }
  // Call SaveProgress() after changing the progress.
  TeamRaceEventProgressData& Progress() { return _file.Data().Progress; }
  void SaveProgress() { _file.Save(); }

  // --- time
  // Returns the latest time that the server has sent. It doesn't advance between two responses. Before the
  // first response, returns the device's local time.
  std::uint32_t ServerDate() const;
  base::TimeSpan UiTimeSpan() const;  // remaining time; decreases with the device clock
  base::Signal<> ShowPopupRequest;    // raised when the result has arrived

  // --- levels
  void AddWonLevel(int score);  // counts levels until the race is over, and then one more
  void RequestStartLevel();

  // --- banner, event screen and texts
  bool IsCanShowFullUi() const override {
    return ContestEvent::IsCanShowFullUi() && !_backend.IsUnpublished();
  }
  bool CanShowBanner() const override { return ContestEvent::CanShowBanner() && !_backend.IsSilent(); }
  bool IsCanShowWidget() const { return IsActive() && IsCanShowFullUi() && !_backend.IsSilent(); }
  engine::Template BannerView() override { return _packs.Banner; }
  bool OpenEventScreen(const std::string& placement) override { return _ui.TryOpenEventScreen(placement); }
  std::optional<std::string> GetEventTitle() override;
  std::string GetFormattedScore(std::int64_t score) const {
    return Assets().CounterText(score, "um_tr_counter_");
  }

  TeamRaceEventBackend& Backend() { return _backend; }
  TeamRaceEventOnboardingController& Onboarding() { return _onboarding; }
  TeamRaceUi& Ui() { return _ui; }
  const PackContents& Packs() const { return _packs; }

 private:
  std::uint32_t Now() const override { return ServerDate(); }
  core::ServerTimers* ServerClock() override { return &_timers; }
  std::string ReadPack(events::EventPackageType type, ui::Pack& pack) override;
  void ReportInvalidPackage(const events::MasterConfigEventPackage& package,
                            std::string_view message) const override;
  void StartCheckComplete() override { FinishIfResultReceived(); }
  void ClaimAwards() override;
  void OnResult() override;
  void OnRetiring() override;
  bool OpenFinishPopup(events::FinishPopupLocation location, events::Action onOpen,
                       events::Action onClosed) override;
  void CloseEventScreen() override { _ui.CloseEventScreen(); }

  void OnDataReceived();
  void FinishIfResultReceived();

  events::DataFile<TeamRaceEventData> _file;
  core::ServerTimers _timers;
  PackContents _packs;
  TeamRaceEventBackend _backend{*this};
  TeamRaceEventOnboardingController _onboarding;
  TeamRaceUi _ui{*this};
  bool _wasHidden = true;  // whether the race was hidden after the previous response
  base::Scope _subscriptions;
};

}  // namespace team_race
