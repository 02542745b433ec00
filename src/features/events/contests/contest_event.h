// Base class for events in which the player competes against others, such as the team race and the croco
// quest. Nothing is shown until the necessary packages are downloaded and valid.
//
//   Idle      Waiting for the start conditions, then for valid packages.
//   Active    The event was launched and has a banner.
//   Finished  The event has expired, or the result is known. The event stays in this state until the player
//             has seen the final popup and the banner has disappeared, but for two days at most.
//
// The event is then retired: its packages are deleted, and its windows are closed. This can happen during
// almost any call to one of its functions.
#pragma once

#include "core/schedule/start_conditions.h"
#include "features/events/contests/contest_module.h"
#include "features/events/contests/contest_packages.h"
#include "features/events/contests/contest_windows.h"
#include "features/events/event_instance.h"
#include "features/events/rules/event_time.h"
#include "features/events/rules/start_conditions.h"

namespace events {

struct ContestRules {
  // If true, a server determines the result. After the event has expired, the final popup isn't shown until
  // the result has arrived.
  bool HasResultFromServer = false;
  bool LaunchNeedsLevels = true;
};

class ContestEvent : public EventInstance {
 public:
  ContestEvent(ContestModule& module, const MasterConfigEvent& config, ContestData::RecordPointer record,
               ContestRules rules = {});

  // Called once, after the event has been added to its module's list. By default, calls
  // StartPackageDownloads() and StartStateMachine().
  virtual void Initialize();
  void UpdateConfig(const MasterConfigEvent& config);

  // --- saved record
  ContestRecord& MetaData() const { return *_record; }
  const ContestData::RecordPointer& SharedRecord() const { return _record; }
  ContestData& CommonData() const { return _module.CommonData(); }
  GeneralState State() const { return _record->GeneralState; }
  bool IsActive() const { return State() == GeneralState::Active; }
  bool IsFinished() const { return State() == GeneralState::Finished; }
  // Returns true if the player has won the last level, or if the server has sent the result.
  bool HasResult() const { return _record->FinishReason == FinishReason::Complete; }
  bool HasFlag(std::uint64_t flags) const { return _record->HasFlag(flags); }  // see EventFlags
  void SetFlag(std::uint64_t flags);                                           // also saves the record
  void Save() const { CommonData().SaveCommon(); }

  std::uint32_t StartDate() const final { return _record->StartDate; }
  std::uint32_t FinishDate() const final { return _record->StartDate + _record->Duration; }
  bool IsRetired() const final { return _isRetired; }
  // Returns true if the event was removed automatically, two days after its finish time.
  bool IsTerminated() const { return HasFlag(EventFlags::Terminated); }
  const EventPackages& StoredPackages() const final { return CommonData().PackagesOf(*_record); }
  CommonEventPackagesController& Packages() { return _packages; }
  bool IsLevelsValidated() const final { return _packages.IsValid(EventPackageType::Levels); }
  virtual void ReportInvalidPackage(const MasterConfigEventPackage& package,
                                    std::string_view message) const = 0;
  void ReportPackageException(const MasterConfigEventPackage& package, ExceptionReason reason,
                              std::string_view message) const;

  virtual bool IsCanShowFullUi() const { return _isLaunched; }
  bool CanShowBanner() const override;
  std::optional<EventPlayInfo> GetEventInfo() override;

  base::Signal<> EventStateChanged;
  base::Signal<> CanShowFullUi;
  base::Signal<> EventTerminated;  // the event is being retired

  // --- called by the banner
  void OnBannerShown(std::string_view bannerType = {}, const Additions& additions = {});
  void OnBannerHide();  // reports the event's end once, and retires it

  // --- windows (see ContestWindows)
  bool TryOpen(const std::string& placement, std::function<bool()> openScreen) {
    return !_isRetired && _windows.TryOpenScreen(placement, std::move(openScreen));
  }
  void SetOpenState(bool isOpen) { _windows.SetScreenOpen(isOpen); }  // called by the event screen
  bool ShowFinishPopup(FinishPopupLocation location, Action onClosed) {
    return _windows.ShowFinishPopup(location, std::move(onClosed));
  }
  // Returns true if the final popup can be shown in the menu or on the win screen. Not called for
  // FinishPopupLocation::EventScreen.
  virtual bool CanShowFinishPopup(FinishPopupLocation location) const;
  void SetFinishPopupShown();
  // Opens the reward popup or the finish popup. The popup must call `onOpen` and `onClosed`.
  virtual bool OpenFinishPopup(FinishPopupLocation location, Action onOpen, Action onClosed) = 0;
  virtual void CloseEventScreen() = 0;

 protected:
  // StartPackageDownloads() and StartStateMachine() may be called repeatedly.
  void StartPackageDownloads();
  void StartStateMachine();
  // Derived classes call this with Complete when the result is known. Timeouts are handled by this class.
  void OnFinishReached(FinishReason reason);
  void Retire();
  // Returns true if the level that the player has just won counts. After the event has expired, one more win
  // counts, because the player may have started that level in time.
  bool TryCountWin();
  void ReportState(std::string_view state, std::string_view message = {}) const;
  // Reports to analytics that the event is waiting, whether its start conditions have been met, and which
  // packages are ready.
  void ReportWaiting() const;

  // --- clock (by default, the device clock; an event with a server's clock must override both functions)
  virtual std::uint32_t Now() const { return LocalUnixTime(); }
  virtual core::ServerTimers* ServerClock() { return nullptr; }

  // --- packages
  // Reads the contents of the banner pack or the resource pack. Returns an error message, or an empty string
  // if the pack is valid. The pack's colours are already available, but its text and sounds are added only
  // afterwards. Not called for the localization pack.
  virtual std::string ReadPack(EventPackageType type, ui::Pack& pack) = 0;
  virtual bool ValidateLevels(const MasterConfigEventPackage&) { return true; }  // must report errors itself

  // --- progress of the event
  virtual void OnFirstLaunch() {}  // called while the state is still Idle
  // Called once after each launch, until the result has been saved. The derived class must call
  // OnFinishReached(Complete) as soon as the result is known.
  virtual void StartCheckComplete() = 0;
  virtual void ClaimAwards() {}     // called before Complete is saved; may be called twice
  virtual void OnFinishStored() {}  // called after a finish reason is saved
  virtual void OnResult() {}    // called once the result is final, but only if the player has seen the event
  virtual void OnRetiring() {}  // must end its own requests and timers, and close its own popups

 private:
  void UpdateDuration();
  void DownloadUpdates();
  bool TryUsePackage(const MasterConfigEventPackage& package);  // returns false if the package is invalid
  std::string MountAndFindError(const MasterConfigEventPackage& package);
  void WaitForConditions();
  enum class ConditionsMet { Earlier, JustNow };
  void AfterConditionsReached(ConditionsMet conditionsMet);
  void FinishOverdueEvent(ConditionsMet conditionsMet);
  void ResumeFinishedEvent();
  bool AwaitsResult() const;  // the server's result is missing, and the player has seen the event
  bool WasSeen() const;       // the banner or the event screen was shown
  bool AreLaunchPackagesValid() const;
  void TryLaunch();
  void ShowLaunchedEvent();
  std::string_view FinishedStateName() const;
  void SaveFinish(FinishReason reason);
  void ShowResultOrRetire(bool wasSeen);
  core::TimerHandle SetTimer(std::uint32_t unixTime, Action callback);
  void SetFinishTimer();
  // Terminates the event two days after its finish. If that time has already passed, terminates it
  // immediately and returns false.
  bool ScheduleTermination();
  void Terminate();

  ContestModule& _module;
  const ContestData::RecordPointer _record;
  const ContestRules _rules;
  CommonEventPackagesController _packages;
  ContestWindows _windows{*this};
  core::StartConditions _conditions;
  core::TimerHandle _finishTimer;
  core::TimerHandle _terminationTimer;
  bool _isLaunched = false;
  bool _isRetired = false;
  base::Scope _scope;
};

}  // namespace events
