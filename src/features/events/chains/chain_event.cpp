/*
 * Drives a chain event through its states, from waiting for its start conditions to the deletion
 * of its data. ChangeState() stores and reports a new state, and then UpdateState() sets up the
 * condition, timer, banner or removal that this state needs. Timers, downloads and the server's
 * list lead back to SetState() or FinishEvent(), sometimes before the call that caused it has
 * returned, so callers check IsRetired() afterwards. Packages arrive as banner, resources, then
 * levels, and the levels package supplies the balance. Most decisions read the saved progress,
 * which is empty once Retire() has run.
 */
#include "features/events/chains/chain_event.h"

#include <functional>

#include "base/text.h"
#include "features/events/content/package_store.h"
#include "features/events/rules/start_conditions.h"
#include "features/events/screens/events_ui.h"

namespace events {

// The progress file must be open before _onboarding is built, because its first value is read from
// there. Later onboarding values are written back to the same record and saved at once.
ChainEvent::ChainEvent(ChainModule& module, const MasterConfigEvent& config)
    : EventInstance(module, config),
      _module(module),
      _progress(module.Data().OpenProgress(EventId())),
      _packagesFile(module.Data().OpenPackages(EventId())),
      _packages(*this, module.Rules(), *_packagesFile),
      _onboarding(Meta(), StoredProgress().OnboardingValue, [this](std::uint32_t value) {
        StoredProgress().OnboardingValue = value;
        Save();
      }) {}

// After Retire() the progress has been deleted, and saving would create the file again with empty
// data.
void ChainEvent::Save() const {
  if (!IsRetired()) _progress->Save();
}

// Equal dates mean that there is no end to reach, so an event with a duration of 0 never counts as
// over here.
bool ChainEvent::IsFinishedByTime() const {
  return StartDate() != FinishDate() && FinishDate() <= LocalUnixTime();
}

// The sum is made in 64 bits because a late finish date plus two days could overflow 32 bits. The
// comparison is strict: with a finish date of 1,000,000, the result becomes true at 1,172,801.
bool ChainEvent::IsAutoFinishedByTime() const {
  return StartDate() != FinishDate() && std::int64_t{FinishDate()} + TerminationAfter < LocalUnixTime();
}

// --- state changes

void ChainEvent::InitState() {
  // An event's data is deleted as soon as the event ends. If an ended event still has data, the game was
  // killed in between. In that case, UpdateState() deletes the data now.
  const bool wasRemovalInterrupted = HasEnded();
  // ChangeState() ignores an event that has already ended, so the two removal steps, leaving the
  // module and then retiring through UpdateState(), are called directly.
  if (wasRemovalInterrupted) _module.RemoveInstance(*this);
  UpdateState();
  if (IsRetired()) return;
  if (State() == ChainState::New) {
    ReportState();
    SetState(ChainState::Wait);
  }
  // ContinueOrEnd() saves this flag when the module's rules let an unlisted event go on. Such an
  // event therefore goes on only until the next start of the game, unless the server lists it
  // again before that.
  const bool wasUnlistedByServer = StoredProgress().IsDisappearedFromConfig;
  if (wasUnlistedByServer) SetState(ChainState::DisappearedFromConfig);
}

// An ended state is final, and setting the current state again does nothing. The new state is
// saved before anything else happens, so if the game is killed during the steps below, InitState()
// can finish the removal. The call can nest, because UpdateState() may move the event on to yet
// another state.
void ChainEvent::ChangeState(ChainState state, bool isEndedByTime) {
  if (HasEnded() || State() == state) return;
  StoredProgress().State = state;
  Save();
  ReportState(isEndedByTime);
  if (HasEnded())
    _module.RemoveInstance(*this);
  else
    _module.Data().SaveState(EventId(), state);
  // The signals come before UpdateState(), so that listeners can still read the progress of an
  // event that has just ended. Retire() deletes it afterwards.
  if (state == ChainState::Active) InvokeLaunched();
  if (state == ChainState::Disappeared) InvokeFinished();
  StateChanged.Invoke(state);
  UpdateState();
}

void ChainEvent::UpdateState() {
  if (IsRetired()) return;
  const ChainState enteredState = State();
  // Conditions and timers of the previous state must not fire in the new one.
  _conditions.Abort();
  _timer = {};
  OnStateEntered();
  // OnStateEntered() may call SetState(), and the nested UpdateState() has then already set up the
  // newer state. Going on here would start the older state's timers on top of it.
  const bool hasChangedAgain = IsRetired() || State() != enteredState;
  if (hasChangedAgain) return;
  switch (enteredState) {
    case ChainState::New:
      return RequestHideBanner();
    case ChainState::Wait:
      RequestHideBanner();
      return WaitForConditions();
    case ChainState::Active:
    case ChainState::Completed:
      WaitForFinish();
      return RequestShowBanner();
    case ChainState::Finished:
      WaitForRemoval();
      RequestShowBanner();
      // WaitForRemoval() ends the event at once if its time has already run out, and then there is
      // no popup to show.
      if (!IsRetired()) Framework().Ui().RequestShowPopup();
      return;
    default:  // the event has ended
      return Retire();
  }
}

void ChainEvent::WaitForConditions() {
  const EventStartConditions startConditions = GetConditions(Framework(), Config().Meta->StartConditions);
  // If the conditions name a start date, the event counts from that date and not from the moment
  // they were met. Its end may then already have passed.
  _conditions.Start(startConditions.Conditions, [this, startDate = startConditions.StartDate] {
    OnConditionsMet(startDate.value_or(LocalUnixTime()));
  });
}

// Fills in the schedule before the state changes, because SetState() saves the progress and starts
// the finish timer from it. For example, a start at 1000 with a duration of 3600 ends at 4600. If
// the clock already shows 5000, the event counts as skipped, and SetState() takes it straight on
// from Active.
void ChainEvent::OnConditionsMet(std::uint32_t startTime) {
  ChainProgress& progress = StoredProgress();
  progress.StartTime = startTime;
  progress.FinishTime = startTime + Config().Meta->DurationSec;
  const int segment = Framework().Game().AdapterLevels.GetSegmentationParameter(EventType());
  // A negative segment turns into a huge number here, which SegmentIndex() finds out of range and
  // replaces with 0.
  progress.ContentSegment = static_cast<std::uint32_t>(segment);
  _wasOverAtStart = IsFinishedByTime();
  if (_module.Rules().SetsBalanceAtStart) TrySetBalance();
  SetState(ChainState::Active);
  const bool hasEndedImmediately = IsRetired();
  if (!hasEndedImmediately) CacheAwards();
}

// Calls `callback` when LocalUnixTime() reaches `unixTime`. If that time has already passed, SetupTimer()
// calls the callback immediately and returns null. Don't store this null in _timer, because the callback may
// already have set _timer for the next state.
void ChainEvent::SetTimer(std::int64_t unixTime, Action callback) {
  _timer = {};
  if (auto timer = Framework().Timers().SetupTimer(core::LocalTime::FromUnix(unixTime), std::move(callback)))
    _timer = std::move(timer);
}

// Decides how the event ends when its time is up. A player who returns one day after the end gets
// the Finished state and its popup, but after three days the event ends directly and is reported
// as ended by time. If the end has already passed, this happens before the function returns.
void ChainEvent::WaitForFinish() {
  SetTimer(FinishDate(), [this] {
    if (IsAutoFinishedByTime() || EndsWithoutPopup())
      FinishEvent(IsAutoFinishedByTime());
    else
      SetState(ChainState::Finished);
  });
}

void ChainEvent::WaitForRemoval() {
  // An event without a final popup has nothing to wait for. If it is more than two days late, it
  // takes the timer path instead, which fires immediately and lets the module's rules decide
  // whether the late end is reported.
  if (!IsAutoFinishedByTime() && EndsWithoutPopup()) return FinishEvent();
  SetTimer(std::int64_t{FinishDate()} + TerminationAfter,
           [this] { FinishEvent(_module.Rules().ReportsLateEnd); });
}

void ChainEvent::FinishEvent(bool autoFinishedByTime) {
  if (HasEnded()) return;
  // These values depend on the saved progress, which ChangeState() deletes, so they are collected
  // first.
  const AnalyticsEventMeta meta = Meta();
  const std::uint32_t stage = Stage();
  const std::optional<std::string> reason = FinishReason();
  ChangeState(ChainState::Disappeared, autoFinishedByTime);
  if (reason) analytics::EventFinish(meta, *reason, stage);
}

void ChainEvent::Retire() {
  RequestHideBanner();
  _opener.OnRemoved();
  // Must be set before RemoveData(), because State() would otherwise read the emptied progress. It
  // also makes IsRetired() true, which keeps Save() from writing the file again.
  _finalState = State();
  _scope.Clear();
  RemoveData();
}

void ChainEvent::RemoveData() {
  // Stop the packages before their file is deleted.
  _packages.Stop();
  _module.DeleteEventData(EventId(), State(), *_packagesFile, *_progress);
}

// --- configuration

void ChainEvent::MergeFromEvent(const MasterConfigEvent& newConfig) {
  // A copy is needed, because Config() returns the new configuration after the next line.
  const MasterConfigEventMeta previousMeta = *Config().Meta;
  SetConfig(newConfig);
  const bool isNewer = newConfig.Meta->UpdatedAtUnix > previousMeta.UpdatedAtUnix;
  const bool isDifferent = *newConfig.Meta != previousMeta;
  const bool mustReschedule = _module.Rules().AppliesOnlyNewerConfig ? isNewer : isDifferent;
  if (!mustReschedule) return;
  if (State() == ChainState::Wait) return WaitForConditions();
  if (State() != ChainState::Active) return;
  // The start stays fixed and only the end moves: a duration raised from 3600 to 7200 gives the
  // player another hour. If a shorter duration puts the end in the past, WaitForFinish() acts on
  // it immediately.
  StoredProgress().FinishTime += newConfig.Meta->DurationSec - previousMeta.DurationSec;
  Save();
  WaitForFinish();
}

bool ChainEvent::SuspendIfClockWasSetBack() {
  _isSuspended = WasClockSetBack(StoredProgress());
  if (_isSuspended) RequestHideBanner();
  return _isSuspended;
}

void ChainEvent::ContinueOrEnd(bool isListedByServer) {
  const bool isUnlisted = !isListedByServer;
  // With the clock set back, the event is only suspended. Neither its state nor the saved flag
  // changes, so a later call can still decide.
  if (isUnlisted && SuspendIfClockWasSetBack()) return;
  if (_isSuspended) {
    // Clear the flag before requesting the banner, because CanShowBanner() returns false while it
    // is set.
    _isSuspended = false;
    RequestShowBanner();
  }
  const bool wasUnlisted = StoredProgress().IsDisappearedFromConfig;
  if (_module.Rules().ContinuesWhenUnlisted && wasUnlisted != isUnlisted) {
    StoredProgress().IsDisappearedFromConfig = isUnlisted;
    Save();
  }
  if (isUnlisted) EndUnlessAllowedToContinue();
}

// Called if the server no longer lists the event. Ends it, unless it has already started and the module's
// rules let it continue.
void ChainEvent::EndUnlessAllowedToContinue() {
  constexpr ChainState endedPermanently = ChainState::Disappeared;
  constexpr ChainState endedUntilListedAgain = ChainState::DisappearedFromConfig;
  const bool canContinue = _module.Rules().ContinuesWhenUnlisted;
  if (State() == ChainState::Finished) {
    // The final popup requires that the banner was shown (see CanShowFinishPopUpByTime()), so
    // without that there is no reason to keep the event.
    const bool canStillShowFinalPopup = canContinue && StoredProgress().IsBannerShown;
    if (!canStillShowFinalPopup) SetState(endedPermanently);
  } else {
    // Relies on the order of the values in ChainState, where the states before Active are those of
    // an event that hasn't started.
    const bool hasStarted = State() >= ChainState::Active;
    if (!canContinue || !hasStarted) SetState(endedUntilListedAgain);
  }
}

// --- packages and balance

void ChainEvent::DownloadPackages() {
  if (IsRetired()) return;
  _packages.ReplaceOutdatedLevelsPackage();
  _packages.Download(EventPackageType::Banner, std::bind_front(&ChainEvent::OnBannerDownloaded, this));
  // The banner callback may run inside Download() and end the event.
  if (!IsRetired()) _packages.DownloadUpdates();
}

void ChainEvent::OnBannerDownloaded(PackageCallbackReason reason) {
  // A failed banner download stops the sequence without raising ResourcesLoaded.
  if (reason != PackageCallbackReason::Success) return;
  CompleteDownloadStep(PackagesFlags::BannerLoaded);
  RequestShowBanner();
  if (!IsRetired()) DownloadResources();
}

void ChainEvent::DownloadResources() {
  _packages.Download(EventPackageType::Resources, std::bind_front(&ChainEvent::OnResourcesDownloaded, this));
}

void ChainEvent::OnResourcesDownloaded(PackageCallbackReason reason) {
  if (reason != PackageCallbackReason::Success) return ResourcesLoaded.Invoke(reason);
  CompleteDownloadStep(PackagesFlags::ResourcesLoaded);
  // Must be read before Download(), because afterwards the package is on the device in both cases.
  // Only a fresh download can contain levels that differ from the saved balance.
  const bool areLevelsNew = !_packages.IsPackageDownloaded(EventPackageType::Levels);
  _packages.Download(EventPackageType::Levels, [this, areLevelsNew](PackageCallbackReason levelsReason) {
    if (areLevelsNew && levelsReason == PackageCallbackReason::Success && HasBalance())
      _packages.SetFlag(PackagesFlags::NeedUpdateBalance);
    OnLevelsDownloaded(levelsReason);
  });
}

void ChainEvent::OnLevelsDownloaded(PackageCallbackReason reason) {
  // An event that is over needs the level configuration only if it has no saved copy.
  const bool needsBalance =
      State() == ChainState::Active || (State() > ChainState::Active && !IsRetired() && !HasBalance());
  // Listeners must not be told of success while an event that needs its levels has none, so an
  // unreadable balance turns the result into an error.
  if (reason == PackageCallbackReason::Success && needsBalance && !TrySetBalance())
    reason = PackageCallbackReason::Error;
  ResourcesLoaded.Invoke(reason);
}

bool ChainEvent::TrySetBalance() {
  if (_packages.HasFlag(PackagesFlags::BalanceSet) && HasBalance()) return true;
  if (ReadBalance() == BalanceResult::Invalid) return false;
  // The newest package has just been read, so no update is pending.
  _packages.SetFlag(PackagesFlags::NeedUpdateBalance, false);
  MarkLevelsValidated();
  CompleteDownloadStep(PackagesFlags::BalanceSet);
  return true;
}

void ChainEvent::TryUpdateBalance() {
  if (!_packages.HasFlag(PackagesFlags::NeedUpdateBalance) || !CanApplyNewBalance()) return;
  // Cleared before reading, so that a balance that can't be used isn't tried again each time the
  // screen opens.
  _packages.SetFlag(PackagesFlags::NeedUpdateBalance, false);
  if (ReadBalance() == BalanceResult::Merged) MarkLevelsValidated();
}

void ChainEvent::MarkLevelsValidated() {
  _isLevelsValidated = true;
  InvokeLevelsValidated();
}

ChainEvent::BalanceResult ChainEvent::ReadBalance() {
  if (!_packages.IsPackageDownloaded(EventPackageType::Levels)) return BalanceResult::Invalid;
  if (const auto content = GetBytesFromLevelPack("balance")) return ApplyBalance(*content);
  _packages.Reject(EventPackageType::Levels, "balance");
  return BalanceResult::Invalid;
}

ChainEvent::BalanceResult ChainEvent::RejectBalance(ExceptionReason reason, std::string_view details) {
  _packages.Report(EventPackageType::Levels, reason, "balance", details);
  if (_module.Rules().RemovesInvalidBalance) _packages.Remove(EventPackageType::Levels);
  return BalanceResult::Invalid;
}

// --- banner, popups and links

bool ChainEvent::CanShowBanner() const {
  if (_isSuspended) return false;
  const bool isOver = State() == ChainState::Completed || State() == ChainState::Finished;
  // An active event keeps its banner whatever the clock says. After the end, the banner stays for
  // two days at most.
  return State() == ChainState::Active || (isOver && !IsAutoFinishedByTime());
}

void ChainEvent::SetBannerShown(std::string_view bannerType) {
  // Only the first display counts, so the start of the event is reported once. It isn't reported
  // for an event that was already over at its start.
  if (IsRetired() || IsBannerShown()) return;
  StoredProgress().IsBannerShown = true;
  Save();
  if (!_wasOverAtStart) analytics::EventStart(Meta());
  analytics::ShowBanner(Meta(), _packages.AreResourcesAndLevelsLoaded(), bannerType);
}

void ChainEvent::SetEventScreenShown() {
  if (!IsEventScreenShown()) {
    StoredProgress().IsEventScreenShown = true;
    Save();
  }
  _onboarding.OpenEventScreen();
}

bool ChainEvent::CanShowFinishPopUpByTime() const {
  return State() == ChainState::Finished && IsFinishedByTime() && !IsAutoFinishedByTime() &&
         StoredProgress().IsBannerShown && !StoredProgress().IsFinishPopupShown;
}

bool ChainEvent::OpenByDeeplink() {
  return LocalUnixTime() < FinishDate() && OpenEventScreen(OpenPlacement::g_event_reminder);
}

bool ChainEvent::OpenTutorialPopup(CommonPagedPopupSettings settings) {
  settings.Popup.OnOpen = _scope.WhileAlive([this] { _onboarding.OpenTutorial(); });
  settings.OnPageChanged = _scope.WhileAlive([this](int page) { _onboarding.ChangeTutorialSlide(page); });
  return Framework().Ui().OpenCommonTutorial(*this, std::move(settings));
}

// --- analytics

void ChainEvent::CompleteDownloadStep(std::uint64_t flag) {
  if (_packages.HasFlag(flag) || (State() != ChainState::Wait && State() != ChainState::Active)) return;
  _packages.SetFlag(flag);
  ReportState();
}

void ChainEvent::ReportState(bool isEndedByTime) const {
  using enum ChainState;
  const ChainState state = State();
  const auto report = [this](std::string_view name, std::string_view message = {}) {
    analytics::EventStateChanged(Meta(), name, message);
  };
  if (state == New) report(EventState::New);
  if (state == Wait || (state == Active && !_wasOverAtStart)) ReportPendingSteps();
  if (state == Completed) report(EventState::completed);
  if (state == Finished || (state == Disappeared && isEndedByTime))
    report(FinishedStateName(), _wasOverAtStart ? "skipped" : "");
  if (state == DisappearedFromConfig) report(EventState::disappeared);
}

void ChainEvent::ReportPendingSteps() const {
  std::vector<std::string> pendingSteps = _packages.MissingDownloads();
  // While the event waits for its conditions the list is never empty, so "active" is reported only
  // for an active event with no download missing.
  if (State() == ChainState::Wait) pendingSteps.emplace(pendingSteps.begin(), "wait_condition");
  analytics::EventStateChanged(Meta(), pendingSteps.empty() ? EventState::active : EventState::wait,
                               base::Join(pendingSteps, ","));
}

}  // namespace events
