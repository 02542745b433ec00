// An event with a chain of levels that the player wins one by one, such as the story book and the holiday.
// Its banner shows as soon as that package is there; resources and levels follow. The states are in
// chain_records.h. Changes of state nest, and the event may be gone after any of them: its records are then
// new ones, and nothing is saved any more.
#pragma once

#include "core/schedule/start_conditions.h"
#include "features/events/chains/chain_module.h"
#include "features/events/chains/chain_opener.h"
#include "features/events/event_instance.h"
#include "features/events/rules/onboarding.h"

namespace events {

struct CommonPagedPopupSettings;

class ChainEvent : public EventInstance {
 public:
  ChainEvent(ChainModule& module, const MasterConfigEvent& config);

  const ChainRules& Rules() const { return _module.Rules(); }

  // --- its state
  ChainState State() const { return _isRemoved ? _lastState : Stored().State; }
  void SetState(ChainState state, bool isEndedByTime = false);
  void FinishEvent(bool autoFinishedByTime = false);  // for good
  base::Signal<ChainState> StateChanged;

  std::uint32_t StartDate() const final { return Stored().StartTime; }
  std::uint32_t FinishDate() const final { return Stored().FinishTime; }
  std::uint32_t Segment() const final { return Stored().ContentSegment; }
  bool IsRetired() const final { return _isRemoved; }
  bool IsSkipped() const { return _isSkipped; }  // it was over when it began
  bool IsFinishedByTime() const;
  bool IsAutoFinishedByTime() const;  // for more than two days
  std::uint32_t SecondsFromStart() const { return std::max(LocalSeconds(), StartDate()) - StartDate(); }
  virtual std::uint32_t Stage() const = 0;

  void Save() const;  // its progress
  CommonEventOnboardingController& Onboarding() { return _onboarding; }
  bool CanShowBanner() const override;
  bool IsBannerShown() const { return Stored().IsBannerShown; }
  bool IsEventScreenShown() const { return Stored().IsEventScreenShown; }
  void SetBannerShown(std::string_view bannerType = {});
  bool CanShowFinishPopUpByTime() const;
  // For its banner; see ChainOpener. `openScreen` is kept by the event, so it must not own the event.
  void OpenFromBanner(std::string placement, std::function<bool()> openScreen) {
    _opener.Open(std::move(placement), std::move(openScreen));
  }
  virtual void OnBannerClick() = 0;  // its sound, and OpenFromBanner
  bool OpenByDeeplink() override;    // until its finish
  // The shared popup, with the steps of the onboarding.
  bool OpenTutorialPopup(CommonPagedPopupSettings settings);

  // --- its packages
  const EventPackages& StoredPackages() const final { return _packages->Data(); }
  bool IsPackageDownloaded(EventPackageType type) const;
  bool AreResourcesAndLevelsLoaded() const;
  bool HasPackagesFlag(std::uint64_t flag) const { return (_packages->Data().Flags & flag) != 0; }
  void SetPackagesFlag(std::uint64_t flag, bool isSet = true);

  // The chain of downloads is banner, resources, levels. This begins it at the resources, for a player who
  // waits; ResourcesLoaded tells its end, perhaps inside, and Error for a balance that was refused.
  void DownloadResources();
  base::Signal<PackageCallbackReason> ResourcesLoaded;

  // Mounted, with its colours, texts and sounds. None when it isn't downloaded; one that is no pack is
  // refused.
  ui::Pack* GetPack(EventPackageType type);
  // Reports it and deletes it, so that it is fetched again. Without an `error` the subject is missing in it.
  void RefusePack(EventPackageType type, std::string_view subject, std::string_view error = {});
  // With the source "package_<type>_<id>"; the message is "event_id:<id>" and then `more`.
  void ReportPackage(EventPackageType type, ExceptionReason reason, std::string_view subject,
                     std::string_view more = {}) const;

  // --- its balance
  virtual bool HasBalance() const = 0;
  bool TrySetBalance();
  void TryUpdateBalance();  // before its screen opens: takes over a newer one
  bool IsLevelsValidated() const final { return _isLevelsValidated; }

  // --- from its module
  void InitState();
  void MergeFromEvent(const MasterConfigEvent& config);
  void SetListed(bool isListed);
  // One that isn't listed and lies ahead, because the clock was set back since the player won there, stays
  // for its time, without a banner. Answers whether it is one.
  bool TryKeepForLater();
  void DownloadPackages();  // the whole chain, and the updates

 protected:
  bool IsKeptForLater() const { return _isKeptForLater; }
  ChainProgress& Stored() const { return _progress->Data(); }
  ChainPackagesData& StoredPackagesData() const { return _packages->Data(); }
  void SavePackages() const;

  virtual void OnStateStored() {}   // with each change, before it is saved and told
  virtual void OnStateEntered() {}  // also at the start; before its timers, or before its data is removed
  virtual bool EndsWithoutPopup() const { return false; }  // at its finish
  virtual std::string FinishedStateName() const = 0;       // for analytics
  // For "lo_finish" at its end; none: it is not sent.
  virtual std::optional<std::string> FinishReason() const = 0;
  virtual bool HasBegun() const = 0;  // a newer balance is merged from then on, and taken whole before
  virtual bool TakesNewBalance() const { return true; }

  enum class BalanceUse { Refused, Stored, Merged, Kept };
  virtual BalanceUse TakeBalance(std::span<const std::uint8_t> content, bool merges) = 0;
  void RefuseBalance(ExceptionReason reason, std::string_view more);

 private:
  void UpdateState();
  void WaitForConditions();
  void OnReached(std::uint32_t start);
  void Track(std::int64_t seconds, Action callback);
  void TrackFinish();
  void TrackDisappear();
  void RemoveData();
  void ReportState(bool isEndedByTime = false) const;
  std::vector<std::string> MissingDownloads() const;

  void Fetch(EventPackageType type, void (ChainEvent::*then)(PackageCallbackReason));
  void TakeNewLevels();
  void OnBannerDownloaded(PackageCallbackReason reason);
  void OnResourcesDownloaded(PackageCallbackReason reason);
  void OnLevelsDownloaded(PackageCallbackReason reason);
  void NoteProgress(std::uint64_t flag);
  void NoteLevelsValidated();
  void RemovePackage(EventPackageType type) const;
  BalanceUse ReadBalance(bool merges);

  ChainModule& _module;
  std::unique_ptr<IDataFile<ChainProgress>> _progress;
  std::unique_ptr<IDataFile<ChainPackagesData>> _packages;
  CommonEventOnboardingController _onboarding;
  ChainOpener _opener{*this};
  core::StartConditions _conditions;
  core::TimerHandle _timer;  // to its finish, or to two days after it
  ChainState _lastState = ChainState::Disappeared;
  bool _isRemoved = false;
  bool _isSkipped = false;
  bool _isLevelsValidated = false;
  bool _isKeptForLater = false;
  base::Scope _scope;
};

// With its own records. An EventBalance has a vector `Segments`, of which each player plays one. A newer
// balance replaces only that segment, and only if the event agrees.
template <class Progress, class EventBalance>
class ChainEventOf : public ChainEvent {
 public:
  using ProgressRecord = Progress;
  using PackagesRecord = EventPackagesPersistantData<EventBalance>;
  using SegmentRecord = typename decltype(EventBalance::Segments)::value_type;
  using ChainEvent::ChainEvent;

  Progress& Data() const { return static_cast<Progress&>(Stored()); }  // change it, then Save

  bool HasBalance() const final { return !StoredBalance().Segments.empty(); }
  const EventBalance* Balance() const {
    if (!HasBalance()) return nullptr;
    if (!std::exchange(_isPrepared, true)) Prepare(StoredBalance());
    return &StoredBalance();
  }
  const SegmentRecord* SegmentBalance() const {
    return Balance() ? &Balance()->Segments[SegmentIndex()] : nullptr;
  }

 protected:
  std::size_t SegmentIndex() const { return Segment() < StoredBalance().Segments.size() ? Segment() : 0; }

  virtual void Prepare(EventBalance&) const {}  // computes what isn't stored
  // What is wrong with it, or nothing.
  virtual std::string CheckBalance(const EventBalance& balance) const = 0;
  // The same for a merge, as it is reported: "update_error:wrong_mode". `segment` is none when the new
  // balance has too few, which is refused here.
  virtual std::string CheckUpdate(const EventBalance& fresh, const SegmentRecord* segment) const = 0;
  // The player's place, while the old one is stored.
  virtual void MoveToSegment(const SegmentRecord& fresh) = 0;
  virtual void OnBalanceStored(bool /*wasMerged*/) {}

 private:
  EventBalance& StoredBalance() const { return static_cast<PackagesRecord&>(StoredPackagesData()).Balance; }

  BalanceUse TakeBalance(std::span<const std::uint8_t> content, bool merges) final {
    std::string error;
    auto fresh = serialization::TryDeserialize<EventBalance>(content, &error);
    if (!fresh && error.empty())
      RefuseBalance(ExceptionReason::no_data, " error: null after success deserialize");
    else if (!fresh)
      RefuseBalance(ExceptionReason::parse_error, " error: " + error);
    else if (error = CheckBalance(*fresh); !error.empty())
      RefuseBalance(ExceptionReason::invalid_value, " error:" + error);
    else
      return merges ? Merge(*fresh) : Store(*std::move(fresh), BalanceUse::Stored);
    return BalanceUse::Refused;
  }

  BalanceUse Merge(EventBalance& fresh) {
    Prepare(fresh);
    const std::size_t index = SegmentIndex();
    const SegmentRecord* segment = index < fresh.Segments.size() ? &fresh.Segments[index] : nullptr;
    std::string error = CheckUpdate(fresh, segment);
    if (error.empty() && !segment) error = "update_error:wrong_segments_count";
    if (!error.empty()) {
      ReportPackage(EventPackageType::Levels, ExceptionReason::invalid_value, "balance", " " + error);
      return BalanceUse::Kept;
    }
    MoveToSegment(*segment);
    EventBalance merged = StoredBalance();
    merged.Segments[index] = *segment;
    return Store(std::move(merged), BalanceUse::Merged);
  }

  BalanceUse Store(EventBalance balance, BalanceUse use) {
    StoredBalance() = std::move(balance);
    _isPrepared = false;
    SavePackages();
    OnBalanceStored(use == BalanceUse::Merged);
    return use;
  }

  mutable bool _isPrepared = false;
};

}  // namespace events
