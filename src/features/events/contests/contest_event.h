// An event against others, such as the team race and the croco quest. It shows nothing until all its packages
// are valid.
//
//   Idle      waits for its start conditions, then for its packages
//   Active    launched: it has its banner
//   Finished  by the clock or by its result; stays until the player has seen the popup and the banner has
//             gone, two days at most
//
// Then it is retired, once: its packages are deleted, its record goes to the finished ones, its windows
// close. That can happen inside nearly any call.
#pragma once

#include "core/schedule/start_conditions.h"
#include "features/events/contests/contest_module.h"
#include "features/events/contests/contest_packages.h"
#include "features/events/contests/screen_opener.h"
#include "features/events/event_instance.h"
#include "features/events/rules/start_conditions.h"

namespace events {

struct ContestRules {
  // A server has the result. So a timeout is not the end yet: the popup waits for FinishReason::Complete, and
  // an event that has its result is retired when StartState is next called.
  bool HasResultFromServer = false;
  bool LaunchNeedsLevels = true;
};

enum class FinishPopupPlace { StartScreen, WinScreen, EventScreen };

class ContestEvent : public EventInstance {
 public:
  ContestEvent(ContestModule& module, const MasterConfigEvent& config, ContestData::Entry meta,
               ContestRules rules = {});

  // Once, when it is in its module's list. By default StartPackages, then StartState.
  virtual void Initialize();
  void UpdateConfig(const MasterConfigEvent& config);

  // --- its record
  ContestMeta& MetaData() const { return *_meta; }
  const ContestData::Entry& Entry() const { return _meta; }
  ContestData& CommonData() const { return _module.CommonData(); }
  GeneralState State() const { return _meta->GeneralState; }
  bool IsActive() const { return State() == GeneralState::Active; }
  bool IsFinished() const { return State() == GeneralState::Finished; }
  bool HasFlag(std::uint64_t flags) const { return _meta->HasFlag(flags); }  // see EventFlags
  void SetFlag(std::uint64_t flags);                                         // and saves
  void Save() const { CommonData().SaveCommon(); }

  std::uint32_t StartDate() const final { return _meta->StartDate; }
  std::uint32_t FinishDate() const final { return _meta->StartDate + _meta->Duration; }
  bool IsRetired() const final { return _isRetired; }
  bool IsTerminated() const { return HasFlag(EventFlags::Terminated); }  // by the two days
  const EventPackages& StoredPackages() const final { return CommonData().PackagesOf(*_meta); }
  CommonEventPackagesController& Packages() { return _packages; }
  bool IsLevelsValidated() const final { return _packages.IsValid(EventPackageType::Levels); }

  virtual bool IsCanShowFullUi() const { return _isLaunched; }
  bool CanShowBanner() const override;
  std::optional<EventPlayInfo> GetEventInfo() override;

  base::Signal<> EventStateChanged;
  base::Signal<> CanShowFullUi;
  base::Signal<> EventTerminated;  // it is being retired

  // --- from its banner
  void OnBannerShown(std::string_view bannerType = {}, const Additions& more = {});
  void OnBannerHide();  // tells the game that it is finished, once, and retires it

  // --- from its screen
  // Through the loading screen and the alerts; see CommonEventScreenOpener.
  bool TryOpen(const std::string& placement, std::function<bool()> openScreen);
  void SetOpenState(bool isOpen) { _isScreenOpen = isOpen; }

  // --- its last popup
  virtual bool CanShowFinishPopup(FinishPopupPlace place) const;  // not asked for the event's own screen
  // Opening it marks the end as seen; closing it on the menu hides the banner.
  bool ShowFinishPopup(FinishPopupPlace place, Action onClosed);

 protected:
  // Both may be called again and again.
  void StartPackages();
  void StartState();
  void OnFinishReached(FinishReason reason);  // for Complete; the timeout is watched here
  void Retire();
  void ReportState(std::string_view state, std::string_view message = {}) const;
  void ReportWait() const;  // with what is ready
  void ReportPackageException(const MasterConfigEventPackage& package, ExceptionReason reason,
                              std::string_view message) const;

  // --- its clock; by default the device's
  virtual std::uint32_t Now() const { return LocalSeconds(); }
  virtual core::TimerHandle SetTimer(std::uint32_t at, Action callback);
  virtual ConditionAtTime AtServerTime() { return {}; }

  // --- its packages
  // Of the banner and the resources, whose colours are brought: what is wrong, or nothing. Afterwards their
  // texts and sounds are brought, as far as they have any. The localization is checked here.
  virtual std::string CheckPack(EventPackageType type, ui::Pack& pack) = 0;
  virtual bool ValidateLevels(const MasterConfigEventPackage&) { return true; }  // reports by itself
  virtual void ReportInvalid(const MasterConfigEventPackage& package, std::string_view message) const = 0;

  // --- its course
  virtual void OnFirstLaunch() {}  // while it is still Idle
  // At each launch, unless its result is known: from now on call OnFinishReached(Complete), also inside.
  virtual void StartCheckComplete() = 0;
  virtual void ClaimAwards() {}     // before Complete is stored; maybe for the second time
  virtual void OnFinishStored() {}  // each new reason, before the state is reported
  virtual void OnResult() {}        // it is over for a player who has seen it
  virtual void OnRetiring() {}      // end its own requests and timers, close its own popups

  // --- its windows
  // The reward or the finish popup, with these two as its OnOpen and OnClosed.
  virtual bool OpenFinishPopup(FinishPopupPlace place, Action onOpen, Action onClosed) = 0;
  virtual void CloseEventScreen() = 0;

 private:
  void FollowDuration();
  void FollowUpdates();
  bool Validate(const MasterConfigEventPackage& package);
  std::string FindFault(const MasterConfigEventPackage& package);
  void WaitForConditions();
  void AfterConditionsReached(bool isOnInitialize);
  void ResumeFinished();
  bool AwaitsResult() const;  // of its server, for a player who has seen it
  bool WasSeen() const;       // its banner or its screen
  void TryLaunch();
  std::string_view FinishedStateName() const;
  void StoreFinish(FinishReason reason);
  void WatchFinish();
  bool WatchTermination();  // false: it was due
  void Terminate();
  void CloseWindows();

  ContestModule& _module;
  const ContestData::Entry _meta;
  const ContestRules _rules;
  CommonEventPackagesController _packages;
  CommonEventScreenOpener _opener{*this};
  core::StartConditions _conditions;
  core::TimerHandle _timeout;
  core::TimerHandle _termination;
  bool _isLaunched = false;
  bool _isRetired = false;
  bool _isScreenOpen = false;
  bool _isFinishPopupOpen = false;
  base::Scope _scope;
};

}  // namespace events
