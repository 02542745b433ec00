// ContestEvent's state machine. The functions for packages are in contest_event_packages.cpp.
#include "features/events/contests/contest_event.h"

#include "features/events/content/package_selection.h"
#include "features/events/screens/events_ui.h"

namespace events {

namespace {
const EventPackages& SelectedPackages(ContestModule& module, const MasterConfigEvent& config,
                                      ContestMeta& meta) {
  EventPackages& packages = module.CommonData().PackagesOf(meta);
  SelectPackages(packages, config.Packages, module.Framework().Packages());
  return packages;
}
}  // namespace

ContestEvent::ContestEvent(ContestModule& module, const MasterConfigEvent& config, ContestData::Entry meta,
                           ContestRules rules)
    : EventInstance(module, config),
      _module(module),
      _meta(std::move(meta)),
      _rules(rules),
      _packages(Framework().Packages(), Meta(), SelectedPackages(module, config, *_meta).Current,
                [this](const MasterConfigEventPackage& package) { return Validate(package); }) {
  UpdateDuration();
  _scope.Listen(_packages.PackageDownloaded, [this](EventPackageType) { ReportWait(); });
  _scope.Listen(_packages.PackageValidated, [this](EventPackageType type) {
    if (_rules.LaunchNeedsLevels || type != EventPackageType::Levels) TryLaunch();
  });
}

void ContestEvent::Initialize() {
  StartPackages();
  StartState();
}

void ContestEvent::UpdateConfig(const MasterConfigEvent& config) {
  if (_isRetired || IsFinished() || IsEquals(config, Config())) return;
  SetConfig(config);
  if (State() == GeneralState::Idle) {
    UpdateDuration();
    if (_timeout && SetTerminationTimer()) SetFinishTimer();
    if (_isRetired) return;
  }
  CacheAwards();
  DownloadUpdates();
  if (_conditions.IsStarted() && !HasFlag(EventFlags::ConditionsPassed)) WaitForConditions();
}

void ContestEvent::UpdateDuration() {
  if (!HasFlag(EventFlags::BalanceApplied)) _meta->Duration = Config().Meta->DurationSec;
  Save();
}

void ContestEvent::SetFlag(std::uint64_t flags) {
  if (HasFlag(flags)) return;
  _meta->Flags |= flags;
  Save();
}

core::TimerHandle ContestEvent::SetTimer(std::uint32_t at, Action callback) {
  return Framework().Timers().SetupTimer(core::LocalTime::FromUnix(at), std::move(callback));
}

bool ContestEvent::CanShowBanner() const {
  return !_isRetired && IsCanShowFullUi() && !HasFlag(EventFlags::BannerDisappearShown);
}

std::optional<EventPlayInfo> ContestEvent::GetEventInfo() {
  if (!IsActive() || !IsCanShowFullUi()) return std::nullopt;
  return EventPlayInfo{EventType(), EventId(), FinishDate()};
}

void ContestEvent::ReportState(std::string_view state, std::string_view message) const {
  analytics::EventStateChanged(Meta(), state, message, _module.StateAdditions());
}

// --- start and launch

void ContestEvent::StartState() {
  if (_isRetired) return;
  if (IsFinished()) return ResumeFinished();
  if (State() > GeneralState::Finished) {
    _meta->GeneralState = GeneralState::Idle;
    Save();
  }
  if (IsActive() || HasFlag(EventFlags::ConditionsPassed)) return AfterConditionsReached(true);
  ReportWait();
  WaitForConditions();
}

void ContestEvent::WaitForConditions() {
  const EventStartConditions start =
      GetConditions(Framework(), Config().Meta->StartConditions, AtServerTime());
  _conditions.Start(start.Conditions, [this, date = start.StartDate] {
    _meta->StartDate = date.value_or(Now());
    SetFlag(EventFlags::ConditionsPassed);
    AfterConditionsReached(false);
  });
}

void ContestEvent::AfterConditionsReached(bool isOnInitialize) {
  if (!SetTerminationTimer()) return;
  if (Now() < FinishDate()) {
    if (!isOnInitialize) ReportWait();
    SetFinishTimer();
  } else {
    _timeout = {};
    StoreFinish(FinishReason::Timeout);
    const bool cannotBeShown =
        !WasSeen() || (isOnInitialize && !_packages.IsAllDownloaded() && !AwaitsResult());
    if (cannotBeShown) Retire();
    if (cannotBeShown || _isLaunched) EventStateChanged.Invoke();
  }
  if (!_isRetired) _packages.AllowValidations();
}

void ContestEvent::ResumeFinished() {
  if (!SetTerminationTimer()) return;
  const bool hasHadItsResult = _rules.HasResultFromServer && _meta->FinishReason == FinishReason::Complete;
  if (AwaitsResult() || (_packages.IsAllDownloaded() && !hasHadItsResult))
    return _packages.AllowValidations();
  Retire();
  EventStateChanged.Invoke();
}

bool ContestEvent::AwaitsResult() const {
  return _rules.HasResultFromServer && WasSeen() && _meta->FinishReason != FinishReason::Complete;
}

// Checks the event screen, too, because a link or the win screen can open it before the player has seen the
// banner.
bool ContestEvent::WasSeen() const {
  return HasFlag(EventFlags::BannerShown) || HasFlag(EventFlags::ScreenShown);
}

void ContestEvent::TryLaunch() {
  using enum EventPackageType;
  if (!_packages.IsValid(Banner) || !_packages.IsValid(Resources) || !_packages.IsValid(Localization) ||
      (_rules.LaunchNeedsLevels && !_packages.IsValid(Levels)))
    return ReportWait();
  if (_isRetired || std::exchange(_isLaunched, true)) return;

  const bool isFirstLaunch = State() == GeneralState::Idle;
  if (isFirstLaunch) {
    OnFirstLaunch();
    _meta->GeneralState = GeneralState::Active;
    Save();
  }
  ReportState(IsActive() ? EventState::active : FinishedStateName());
  if (_meta->FinishReason != FinishReason::Complete) StartCheckComplete();
  if (_isRetired) return;
  if (isFirstLaunch) EventStateChanged.Invoke();
  InvokeLaunched();
  RequestShowBanner();
  CanShowFullUi.Invoke();
  if (IsFinished()) Framework().Ui().RequestShowPopup();
}

// --- end

std::string_view ContestEvent::FinishedStateName() const {
  const bool isWon = !_rules.HasResultFromServer && _meta->FinishReason == FinishReason::Complete;
  return isWon ? EventState::completed : EventState::time_out;
}

void ContestEvent::StoreFinish(FinishReason reason) {
  const bool wasFinished = IsFinished();
  _meta->GeneralState = GeneralState::Finished;
  _meta->FinishReason = reason;
  Save();
  OnFinishStored();
  if (!wasFinished || !_rules.HasResultFromServer) ReportState(FinishedStateName());
}

void ContestEvent::OnFinishReached(FinishReason reason) {
  if (_isRetired || _meta->FinishReason == FinishReason::Complete) return;
  _timeout = {};
  const bool isLongOver = Now() > FinishDate() + TerminationAfter;
  const bool wasSeen = WasSeen();
  // Claim the awards before saving the end. If the game is killed in between, this function is called again
  // after the next start, so no award is lost.
  if (reason == FinishReason::Complete && wasSeen && !isLongOver) ClaimAwards();
  if (!IsFinished() || reason == FinishReason::Complete) StoreFinish(reason);
  if (isLongOver) return Terminate();
  if (_rules.HasResultFromServer && reason != FinishReason::Complete) return EventStateChanged.Invoke();

  if (wasSeen) OnResult();
  if (!wasSeen || !IsCanShowFullUi()) Retire();
  EventStateChanged.Invoke();
  if (!_isRetired) Framework().Ui().RequestShowPopup();
}

void ContestEvent::SetFinishTimer() {
  _timeout = SetTimer(FinishDate(), [this] { OnFinishReached(FinishReason::Timeout); });
}

bool ContestEvent::SetTerminationTimer() {
  _termination = {};
  if (FinishDate() == 0) return true;
  const std::uint32_t end = FinishDate() + TerminationAfter;
  if (Now() > end)
    Terminate();
  else
    _termination = SetTimer(end, [this] { Terminate(); });
  return !_isRetired;
}

void ContestEvent::Terminate() {
  if (_isRetired) return;
  _meta->Flags |= EventFlags::Terminated;
  ReportState(EventState::terminated);
  if (!IsFinished()) StoreFinish(FinishReason::Timeout);
  Retire();
}

void ContestEvent::Retire() {
  if (std::exchange(_isRetired, true)) return;
  RequestHideBanner();
  EventTerminated.Invoke();
  _opener.OnTerminated();
  _packages.StopDownload();
  _conditions.Abort();
  _timeout = {};
  _termination = {};
  OnRetiring();
  _module.MoveToFullyFinished(*this);
  CloseWindows();
}

// Closes the event screen before any popups above it, because the window manager ignores requests to go back
// while a popup is fading out.
void ContestEvent::CloseWindows() {
  const EventsUi& ui = Framework().Ui();
  const bool wasScreenOpen = std::exchange(_isScreenOpen, false);
  if (wasScreenOpen) {
    CloseEventScreen();
    ui.CloseCommonTutorial();
  }
  if (wasScreenOpen || _isFinishPopupOpen) {
    ui.CloseCommonFinish();
    ui.CloseCommonReward();
  }
  if (wasScreenOpen) ui.OpenStartScreen();
}

// --- banner and windows

void ContestEvent::OnBannerShown(std::string_view bannerType, const Additions& more) {
  if (_isRetired) return;
  if (!HasFlag(EventFlags::BannerShown)) analytics::ShowBanner(Meta(), true, bannerType, more);
  SetFlag(EventFlags::BannerShown | EventFlags::BannerShownWithReadyResources |
          (IsFinished() ? EventFlags::BannerShownAfterFinish : 0));
  if (HasFlag(EventFlags::FinishPopupShown)) Retire();
}

void ContestEvent::OnBannerHide() {
  if (HasFlag(EventFlags::BannerDisappearShown)) return;
  SetFlag(EventFlags::BannerDisappearShown);
  InvokeFinished(Segment());
  Retire();
}

bool ContestEvent::TryOpen(const std::string& placement, std::function<bool()> openScreen) {
  return !_isRetired && _opener.TryOpen(placement, std::move(openScreen));
}

bool ContestEvent::CanShowFinishPopup(FinishPopupPlace) const {
  return !_isRetired && IsFinished() && IsCanShowFullUi() && !HasFlag(EventFlags::FinishPopupShown) &&
         (!_rules.HasResultFromServer || _meta->FinishReason == FinishReason::Complete);
}

bool ContestEvent::ShowFinishPopup(FinishPopupPlace place, Action onClosed) {
  const auto self = Shared<ContestEvent>();
  const auto onOpen = [self, place] {
    self->_isFinishPopupOpen = place != FinishPopupPlace::EventScreen;
    self->_meta->Flags |= EventFlags::FinishPopupShown;
    self->CommonData().SoftFinishEvent(self->_meta);
  };
  return OpenFinishPopup(place, onOpen, [self, place, onClosed = std::move(onClosed)] {
    self->_isFinishPopupOpen = false;
    if (place == FinishPopupPlace::StartScreen) self->RequestHideBanner();
    if (onClosed) onClosed();
  });
}

}  // namespace events
