// Base class for events in which the player wins a series of levels one by one, such as the story book.
//
// SetState() may remove the event before it returns. The data of a removed event is empty, and changes to it
// aren't saved.
#pragma once

#include "core/schedule/start_conditions.h"
#include "features/events/chains/chain_module.h"
#include "features/events/chains/chain_opener.h"
#include "features/events/chains/chain_packages.h"
#include "features/events/event_instance.h"
#include "features/events/rules/event_time.h"
#include "features/events/rules/onboarding.h"

namespace events {

struct CommonPagedPopupSettings;

class ChainEvent : public EventInstance {
 public:
  ChainEvent(ChainModule& module, const MasterConfigEvent& config);

  // --- state
  ChainState State() const { return _finalState ? *_finalState : StoredProgress().State; }
  void SetState(ChainState state) { ChangeState(state, /*isEndedByTime*/ false); }
  void FinishEvent(bool autoFinishedByTime = false);  // ends the event permanently
  base::Signal<ChainState> StateChanged;

  std::uint32_t StartDate() const final { return StoredProgress().StartTime; }
  std::uint32_t FinishDate() const final { return StoredProgress().FinishTime; }
  std::uint32_t Segment() const final { return StoredProgress().ContentSegment; }
  bool IsRetired() const final { return _finalState.has_value(); }
  // Returns true if the event was already over when its start conditions were met. This isn't saved, so the
  // function returns false after a restart.
  bool IsSkipped() const { return _wasOverAtStart; }
  bool IsFinishedByTime() const;
  bool IsAutoFinishedByTime() const;  // the event ended more than two days ago
  std::uint32_t SecondsFromStart() const { return std::max(LocalUnixTime(), StartDate()) - StartDate(); }
  virtual std::uint32_t Stage() const = 0;

  void Save() const;  // saves the player's progress
  CommonEventOnboardingController& Onboarding() { return _onboarding; }
  bool CanShowBanner() const override;
  bool IsBannerShown() const { return StoredProgress().IsBannerShown; }
  bool IsEventScreenShown() const { return StoredProgress().IsEventScreenShown; }
  void SetBannerShown(std::string_view bannerType = {});
  void SetEventScreenShown();  // also records it as an onboarding step
  bool CanShowFinishPopUpByTime() const;
  virtual void OnBannerClick() = 0;  // must play the click sound and call OpenFromBanner()
  bool OpenByDeeplink() override;    // returns false after the event's end
  // Opens the tutorial popup and records the pages that the player reaches as onboarding steps.
  bool OpenTutorialPopup(CommonPagedPopupSettings settings);

  // --- packages
  ChainPackages& Packages() { return _packages; }
  const ChainPackages& Packages() const { return _packages; }
  const EventPackages& StoredPackages() const final { return _packages.Data(); }
  // Downloads the banner package first, because the menu can show the banner before the other packages are
  // there. Then calls DownloadResources().
  void DownloadPackages();
  // Downloads the resources package and the levels package, and raises ResourcesLoaded with the result,
  // possibly before this function returns.
  void DownloadResources();
  base::Signal<PackageCallbackReason> ResourcesLoaded;

  // --- balance: the levels and rewards for each group of players, from the levels package
  virtual bool HasBalance() const = 0;
  bool TrySetBalance();
  void TryUpdateBalance();  // applies a newer level configuration; called before the event screen opens
  bool IsLevelsValidated() const final { return _isLevelsValidated; }

  // --- called by the module
  void InitState();
  void MergeFromEvent(const MasterConfigEvent& newConfig);
  void ContinueOrEnd(bool isListedByServer);
  // If the player has won a level and then set the device clock back to before the event's start, hides the
  // banner and returns true.
  bool SuspendIfClockWasSetBack();

 protected:
  bool IsSuspended() const { return _isSuspended; }
  ChainProgress& StoredProgress() const { return _progress->Data(); }
  // Opens the event screen after a tap on the banner (see ChainOpener). Don't capture a shared_ptr to the
  // event in `openScreen`, because the event stores this function while packages are downloaded.
  void OpenFromBanner(const std::string& placement, std::function<bool()> openScreen,
                      IfOffline ifOffline = IfOffline::ShowAlert) {
    _opener.Open(placement, std::move(openScreen), ifOffline);
  }

  // Called after each state change and at startup, before timers are set or the event's data is removed.
  virtual void OnStateEntered() {}
  virtual bool EndsWithoutPopup() const { return false; }  // whether the event ends without a final popup
  virtual std::string FinishedStateName() const = 0;       // for analytics
  // Returns the reason to send with the analytics event "lo_finish" when the event ends. If it is
  // std::nullopt, "lo_finish" isn't sent.
  virtual std::optional<std::string> FinishReason() const = 0;
  virtual bool CanApplyNewBalance() const { return true; }

  enum class BalanceResult { Invalid, Replaced, Merged, Unchanged };
  virtual BalanceResult ApplyBalance(std::span<const std::uint8_t> content) = 0;
  BalanceResult RejectBalance(ExceptionReason reason, std::string_view details);  // returns Invalid

 private:
  // Does what the current state requires. For example, shows the banner and waits for the event's end, or
  // deletes the data of an ended event.
  void UpdateState();
  void ChangeState(ChainState state, bool isEndedByTime);
  void WaitForConditions();
  void OnConditionsMet(std::uint32_t startTime);
  void SetTimer(std::int64_t unixTime, Action callback);
  void WaitForFinish();
  void WaitForRemoval();
  bool HasEnded() const { return State() >= ChainState::Disappeared; }
  void EndUnlessAllowedToContinue();
  void Retire();
  void RemoveData();
  void ReportState(bool isEndedByTime = false) const;
  void ReportPendingSteps() const;  // reports what the event waits for, or that it's active

  // Called when the package's download has ended, or immediately if the package is already on the device.
  void OnBannerDownloaded(PackageCallbackReason reason);
  void OnResourcesDownloaded(PackageCallbackReason reason);  // then downloads the levels package
  void OnLevelsDownloaded(PackageCallbackReason reason);
  // Marks a step in PackagesFlags as complete, and reports what the event still waits for. Does nothing if
  // the step was already complete or the event is over.
  void CompleteDownloadStep(std::uint64_t flag);
  void MarkLevelsValidated();
  BalanceResult ReadBalance();

  ChainModule& _module;
  const std::unique_ptr<IDataFile<ChainProgress>> _progress;
  const std::unique_ptr<IDataFile<ChainPackagesData>> _packagesFile;
  ChainPackages _packages;
  CommonEventOnboardingController _onboarding;
  ChainOpener _opener{*this};
  core::StartConditions _conditions;
  core::TimerHandle _timer;               // for the event's end, or for its removal two days later
  std::optional<ChainState> _finalState;  // set when the event is removed, because its saved data is deleted
  bool _wasOverAtStart = false;
  bool _isLevelsValidated = false;
  bool _isSuspended = false;
  base::Scope _scope;
};

// Base class for one type of chain event. `Progress` stores the player's progress, and `EventBalance` the
// levels and rewards. The namespace of `EventBalance` must contain these functions:
//
//   std::string FindErrors(const EventBalance&);   // returns an empty string if the balance is valid
//   void CalculateUnsavedFields(EventBalance&);    // calculates the fields that aren't stored in the file
template <class Progress, class EventBalance>
class ChainEventOf : public ChainEvent {
 public:
  using ProgressRecord = Progress;
  using PackagesRecord = EventPackagesPersistantData<EventBalance>;
  using SegmentRecord = typename decltype(EventBalance::Segments)::value_type;

  ChainEventOf(ChainModule& module, const MasterConfigEvent& config) : ChainEvent(module, config) {
    CalculateUnsavedFields(StoredBalance());
  }

  // Call Save() after changing the progress.
  Progress& Data() const { return static_cast<Progress&>(StoredProgress()); }

  bool HasBalance() const final { return !StoredBalance().Segments.empty(); }
  const EventBalance* Balance() const { return HasBalance() ? &StoredBalance() : nullptr; }
  const SegmentRecord* SegmentBalance() const {
    return Balance() ? &Balance()->Segments[SegmentIndex()] : nullptr;
  }

 protected:
  std::size_t SegmentIndex() const { return Segment() < StoredBalance().Segments.size() ? Segment() : 0; }

  // Returns true if the player has begun the event. From then on, a newer level configuration only replaces
  // the levels of the player's own group.
  virtual bool HasPlayerStarted() const = 0;
  // Checks whether `newBalance` can replace the balance of an event that the player has already begun.
  // Returns an error such as "update_error:wrong_mode", or an empty string if it can. `newSegment` is the
  // part of `newBalance` for the player's group, or null if there is none.
  virtual std::string FindBalanceUpdateError(const EventBalance& newBalance,
                                             const SegmentRecord* newSegment) const = 0;
  // Adapts the player's progress to the new levels in `newSegment`. Balance() still returns the old balance
  // during this call.
  virtual void AdaptProgress(const SegmentRecord& newSegment) = 0;
  virtual void OnBalanceStored(bool /*wasMerged*/) {}

 private:
  EventBalance& StoredBalance() const { return static_cast<PackagesRecord&>(Packages().Data()).Balance; }

  BalanceResult ApplyBalance(std::span<const std::uint8_t> content) final {
    std::string parseError;
    auto newBalance = serialization::TryDeserialize<EventBalance>(content, &parseError);
    if (!newBalance && parseError.empty())
      return RejectBalance(ExceptionReason::no_data, " error: null after success deserialize");
    if (!newBalance) return RejectBalance(ExceptionReason::parse_error, " error: " + parseError);
    if (const std::string balanceError = FindErrors(*newBalance); !balanceError.empty())
      return RejectBalance(ExceptionReason::invalid_value, " error:" + balanceError);
    if (HasBalance() && HasPlayerStarted()) return MergeBalance(*newBalance);
    return StoreBalance(*std::move(newBalance), BalanceResult::Replaced);
  }

  BalanceResult MergeBalance(EventBalance& newBalance) {
    CalculateUnsavedFields(newBalance);
    const std::size_t index = SegmentIndex();
    const SegmentRecord* newSegment =
        index < newBalance.Segments.size() ? &newBalance.Segments[index] : nullptr;
    std::string error = FindBalanceUpdateError(newBalance, newSegment);
    if (error.empty() && !newSegment) error = "update_error:wrong_segments_count";
    if (!error.empty()) {
      Packages().Report(EventPackageType::Levels, ExceptionReason::invalid_value, "balance", " " + error);
      return BalanceResult::Unchanged;
    }
    AdaptProgress(*newSegment);
    EventBalance merged = StoredBalance();
    merged.Segments[index] = *newSegment;
    return StoreBalance(std::move(merged), BalanceResult::Merged);
  }

  BalanceResult StoreBalance(EventBalance balance, BalanceResult use) {
    StoredBalance() = std::move(balance);
    CalculateUnsavedFields(StoredBalance());
    Packages().Save();
    OnBalanceStored(use == BalanceResult::Merged);
    return use;
  }
};

}  // namespace events
