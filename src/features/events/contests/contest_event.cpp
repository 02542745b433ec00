/*
 * Runs a contest event from its start conditions to its removal. Packages are downloaded while the
 * conditions are pending, but AfterConditionsReached() must allow their validation, and validated
 * packages then lead to TryLaunch(). Later, the finish timer or a derived class calls
 * OnFinishReached(), which saves the finish and then shows the result, waits for the server or
 * retires the event. Progress is kept in the shared record, from which StartStateMachine() resumes
 * after a restart. Retire() can run inside many of these steps, so code that continues after such
 * a step must check _isRetired.
 */
#include "features/events/contests/contest_event.h"

#include <algorithm>

#include "base/text.h"
#include "features/events/content/package_selection.h"
#include "features/events/screens/events_ui.h"

namespace events {

namespace {
// Also decides which types are mounted and checked: MountAndFindError() accepts a type that isn't
// listed here without mounting it.
constexpr std::pair<EventPackageType, const char*> MissingPackErrors[]{
    {EventPackageType::Banner, "Has no BannerData"},
    {EventPackageType::Resources, "Has no BundleData"},
    {EventPackageType::Localization, "Has no Localization"}};

// Runs inside the constructor's initializer list, so that the packages are selected before the
// controller receives them. It uses the record, so _record must stay declared before _packages.
const EventPackages& SelectEventPackages(ContestModule& module, const MasterConfigEvent& config,
                                         ContestRecord& record) {
  EventPackages& packages = module.CommonData().PackagesOf(record);
  SelectPackagesAndDeleteOthers(packages, config.Packages, module.Framework().Packages());
  return packages;
}
}  // namespace

ContestEvent::ContestEvent(ContestModule& module, const MasterConfigEvent& config,
                           ContestData::RecordPointer record, ContestRules rules)
    : EventInstance(module, config),
      _module(module),
      _record(std::move(record)),
      _rules(rules),
      _packages(Framework().Packages(), Meta(), SelectEventPackages(module, config, *_record).Current,
                [this](const MasterConfigEventPackage& package) { return TryUsePackage(package); }) {
  UpdateDuration();
  _scope.Listen(_packages.PackageDownloaded, [this](EventPackageType) { ReportWaiting(); });
  _scope.Listen(_packages.PackageValidated, [this](EventPackageType type) {
    // If the launch doesn't need levels, their validation can't complete it, and TryLaunch() could
    // only send one more waiting report.
    if (_rules.LaunchNeedsLevels || type != EventPackageType::Levels) TryLaunch();
  });
}

void ContestEvent::Initialize() {
  StartPackageDownloads();
  StartStateMachine();
}

void ContestEvent::UpdateConfig(const MasterConfigEvent& config) {
  if (_isRetired || IsFinished() || IsEquals(config, Config())) return;
  SetConfig(config);
  // The duration may change only before the first launch. An event that was already launched keeps
  // its finish time.
  const bool wasNeverLaunched = State() == GeneralState::Idle;
  if (wasNeverLaunched) {
    UpdateDuration();
    // A finish timer means that the conditions were met and the start date is set. If the event
    // started at 1000 and its duration drops from 500 to 300, the finish moves from 1500 to 1300,
    // so both timers must be set again.
    const bool isFinishScheduled = _finishTimer != nullptr;
    if (isFinishScheduled && ScheduleTermination()) SetFinishTimer();
    if (_isRetired) return;  // the new duration has ended the event
  }
  CacheAwards();
  DownloadUpdates();
  // Waits again with the conditions from the new config, because the pending ones came from the
  // old config.
  if (_conditions.IsStarted() && !HasFlag(EventFlags::ConditionsPassed)) WaitForConditions();
}

void ContestEvent::UpdateDuration() {
  // Once BalanceApplied is set, the record keeps its own duration, whatever the config says.
  if (!HasFlag(EventFlags::BalanceApplied)) _record->Duration = Config().Meta->DurationSec;
  Save();
}

void ContestEvent::SetFlag(std::uint64_t flags) {
  if (HasFlag(flags)) return;
  _record->Flags |= flags;
  Save();
}

// The timers must run on the clock that Now() reads. Otherwise, a finish timer could fire while
// Now() is still before FinishDate().
core::TimerHandle ContestEvent::SetTimer(std::uint32_t unixTime, Action callback) {
  if (core::ServerTimers* serverClock = ServerClock())
    return serverClock->SetupTimer(core::ServerTime::FromUnix(unixTime), std::move(callback));
  return Framework().Timers().SetupTimer(core::LocalTime::FromUnix(unixTime), std::move(callback));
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

void ContestEvent::ReportWaiting() const {
  std::vector<std::string> readyParts = _packages.ListReadyPackages();
  if (HasFlag(EventFlags::ConditionsPassed)) readyParts.emplace(readyParts.begin(), "conditions_passed");
  ReportState(EventState::wait, base::Join(readyParts, ","));
}

// --- packages

void ContestEvent::StartPackageDownloads() {
  if (_isRetired) return;
  CacheAwards();
  _packages.StartDownload();
  if (!_isRetired) DownloadUpdates();
}

void ContestEvent::DownloadUpdates() {
  EventPackages& packages = CommonData().PackagesOf(*_record);
  bool isChanged = false;
  // Each type must be requested, so the result is combined with |=, which doesn't skip the call
  // once isChanged is true. One save then covers all changes.
  for (const EventPackageType type : base::GetEnumValues<EventPackageType>())
    isChanged |= RequestListedVersion(packages, Config().Packages, type, Framework().Packages(), Meta());
  if (isChanged) Save();
}

bool ContestEvent::TryUsePackage(const MasterConfigEventPackage& package) {
  const EventPackageType type = package.PackageType;
  if (type == EventPackageType::Levels) return ValidateLevels(package);
  if (const std::string error = MountAndFindError(package); !error.empty()) {
    Assets().Unmount(type);
    ReportInvalidPackage(package, error);
    return false;
  }
  Assets().AddTexts(type);
  Assets().AddSounds(type);
  return true;
}

// Accepts packages of unknown types, because they may be intended for a later version of the game.
std::string ContestEvent::MountAndFindError(const MasterConfigEventPackage& package) {
  const EventPackageType type = package.PackageType;
  const auto* packError =
      std::ranges::find(MissingPackErrors, type, [](const auto& error) { return error.first; });
  if (packError == std::end(MissingPackErrors)) return {};
  ui::Pack* pack = Assets().Mount(package);
  if (!pack) return packError->second;
  if (type == EventPackageType::Localization) {
    const bool hasTexts = Assets().AddTexts(type);
    return hasTexts ? "" : packError->second;
  }
  const std::string error = ReadPack(type, *pack);
  if (error.empty() && !pack->AreLayoutsValid()) return "Has a damaged layout";
  return error;
}

void ContestEvent::ReportPackageException(const MasterConfigEventPackage& package, ExceptionReason reason,
                                          std::string_view message) const {
  const std::string type = base::ToLower(base::NameOf(package.PackageType));
  // Event 7 with banner package 3 gives ev_7_banner_3.
  ReportException("packages", reason, base::Format("ev_{0}_{1}_{2}", EventId(), type, package.PackageId),
                  message);
}

// --- start and launch

void ContestEvent::StartStateMachine() {
  if (_isRetired) return;
  if (IsFinished()) return ResumeFinishedEvent();
  // A saved state beyond Finished is reset to Idle. The flags are kept, so an event whose
  // conditions have passed doesn't wait for them again.
  const bool isStateValid = State() <= GeneralState::Finished;
  if (!isStateValid) {
    _record->GeneralState = GeneralState::Idle;
    Save();
  }
  if (IsActive() || HasFlag(EventFlags::ConditionsPassed))
    return AfterConditionsReached(ConditionsMet::Earlier);
  ReportWaiting();
  WaitForConditions();
}

void ContestEvent::WaitForConditions() {
  const EventStartConditions startConditions =
      GetConditions(Framework(), Config().Meta->StartConditions, ServerClock());
  _conditions.Start(startConditions.Conditions, [this, startDate = startConditions.StartDate] {
    // Set the start date before SetFlag(), whose save stores both. If the flag were saved with a
    // start date of 0, the next launch would skip the conditions and compute a finish date equal
    // to the duration, which is long past.
    _record->StartDate = startDate.value_or(Now());
    SetFlag(EventFlags::ConditionsPassed);
    AfterConditionsReached(ConditionsMet::JustNow);
  });
}

void ContestEvent::AfterConditionsReached(ConditionsMet conditionsMet) {
  if (!ScheduleTermination()) return;
  if (Now() < FinishDate()) {
    if (conditionsMet == ConditionsMet::JustNow) ReportWaiting();
    SetFinishTimer();
  } else {
    FinishOverdueEvent(conditionsMet);
  }
  // By now, an overdue event is saved as Finished, so TryLaunch() doesn't make it Active.
  if (!_isRetired) _packages.AllowValidations();  // launches the event when its packages are valid
}

void ContestEvent::FinishOverdueEvent(ConditionsMet conditionsMet) {
  _finishTimer = {};
  SaveFinish(FinishReason::Timeout);
  // If the conditions were met earlier and no server result is awaited, the end is shown only if
  // all packages are already downloaded. The event isn't kept just to download them.
  const bool canWaitForPackages = conditionsMet == ConditionsMet::JustNow || AwaitsResult();
  const bool canShowEnd = WasSeen() && (canWaitForPackages || _packages.IsAllDownloaded());
  if (!canShowEnd) Retire();
  if (!canShowEnd || _isLaunched) EventStateChanged.Invoke();
}

void ContestEvent::ResumeFinishedEvent() {
  if (!ScheduleTermination()) return;
  const bool wasResultShown = _rules.HasResultFromServer && HasResult();
  // Validation leads to another launch, which shows the end of the event. A stored server result
  // prevents this, but a win in an event without a server doesn't.
  if (AwaitsResult() || (_packages.IsAllDownloaded() && !wasResultShown)) return _packages.AllowValidations();
  Retire();
  EventStateChanged.Invoke();
}

bool ContestEvent::AwaitsResult() const {
  return _rules.HasResultFromServer && WasSeen() && !HasResult();
}

// Also checks the event screen, because a link or the win screen can open it before the player has seen the
// banner.
bool ContestEvent::WasSeen() const {
  return HasFlag(EventFlags::BannerShown) || HasFlag(EventFlags::ScreenShown);
}

bool ContestEvent::AreLaunchPackagesValid() const {
  using enum EventPackageType;
  return _packages.IsValid(Banner) && _packages.IsValid(Resources) && _packages.IsValid(Localization) &&
         (_packages.IsValid(Levels) || !_rules.LaunchNeedsLevels);
}

void ContestEvent::TryLaunch() {
  if (!AreLaunchPackagesValid()) return ReportWaiting();
  // Packages can be validated again after an update, and this must not launch the event twice.
  if (_isRetired || _isLaunched) return;
  _isLaunched = true;

  // True once in the event's life. After a restart, an active event is launched again without this
  // block.
  const bool isFirstLaunch = State() == GeneralState::Idle;
  if (isFirstLaunch) {
    // Runs before Active is saved. If the game is killed in between, it runs again on the next
    // launch.
    OnFirstLaunch();
    _record->GeneralState = GeneralState::Active;
    Save();
  }
  ReportState(IsActive() ? EventState::active : FinishedStateName());
  if (!HasResult()) StartCheckComplete();
  if (_isRetired) return;  // the result was known, and has ended the event
  if (isFirstLaunch) EventStateChanged.Invoke();
  ShowLaunchedEvent();
}

void ContestEvent::ShowLaunchedEvent() {
  InvokeLaunched();
  RequestShowBanner();
  CanShowFullUi.Invoke();
  if (IsFinished()) Framework().Ui().RequestShowPopup();
}

// --- end

std::string_view ContestEvent::FinishedStateName() const {
  // An event with a server result is named time_out even when that result has arrived.
  const bool isWon = !_rules.HasResultFromServer && HasResult();
  return isWon ? EventState::completed : EventState::time_out;
}

void ContestEvent::SaveFinish(FinishReason reason) {
  const bool wasFinished = IsFinished();
  _record->GeneralState = GeneralState::Finished;
  _record->FinishReason = reason;
  Save();
  OnFinishStored();
  // An event with a server result can be saved twice, first as a timeout and then with the result,
  // and only the first is reported. Other events report again, so a late win follows time_out with
  // completed.
  if (!wasFinished || !_rules.HasResultFromServer) ReportState(FinishedStateName());
}

void ContestEvent::OnFinishReached(FinishReason reason) {
  // Once Complete is saved, further calls do nothing, so the awards aren't claimed again.
  if (_isRetired || HasResult()) return;
  _finishTimer = {};
  const bool isResultKnown = reason == FinishReason::Complete;
  const bool isLongOver = Now() > FinishDate() + TerminationAfter;
  const bool wasSeen = WasSeen();
  // Claim the awards before marking the event as finished. If the game is killed in between, this function is
  // called again on the next launch, so no award is lost.
  if (isResultKnown && wasSeen && !isLongOver) ClaimAwards();
  const bool isRepeatedTimeout = IsFinished() && !isResultKnown;
  if (!isRepeatedTimeout) SaveFinish(reason);
  // The reason is saved before this call, so Terminate() finds the event finished and doesn't
  // replace Complete with Timeout.
  if (isLongOver) return Terminate();
  const bool mustWaitForServer = _rules.HasResultFromServer && !isResultKnown;
  // The event stays finished without a result. When the server answers, a second call with
  // Complete passes the check at the top and continues to the result.
  if (mustWaitForServer) return EventStateChanged.Invoke();
  ShowResultOrRetire(wasSeen);
}

void ContestEvent::ShowResultOrRetire(bool wasSeen) {
  if (wasSeen) OnResult();
  const bool canShowResult = wasSeen && IsCanShowFullUi();
  if (!canShowResult) Retire();
  EventStateChanged.Invoke();
  // Listeners of the signal may have retired the event, so check again.
  if (!_isRetired) Framework().Ui().RequestShowPopup();
}

bool ContestEvent::TryCountWin() {
  // The saved flag limits this to one late win. The next one finds the flag set and the event no
  // longer active, and returns false.
  const bool isLateWin = IsFinished() && !HasResult() && !HasFlag(EventFlags::LastChangeUsed);
  if (isLateWin) SetFlag(EventFlags::LastChangeUsed);
  return isLateWin || IsActive();
}

void ContestEvent::SetFinishTimer() {
  _finishTimer = SetTimer(FinishDate(), [this] { OnFinishReached(FinishReason::Timeout); });
}

bool ContestEvent::ScheduleTermination() {
  _terminationTimer = {};
  // With a start date and a duration of 0, there is no finish to count from, so no timer is set.
  if (FinishDate() == 0) return true;
  const std::uint32_t terminationTime = FinishDate() + TerminationAfter;
  // An event that starts at 1,000,000 and lasts 86,400 seconds finishes at 1,086,400 and is
  // terminated two days later, at 1,259,200. At exactly that second, the timer is still used.
  if (Now() > terminationTime)
    Terminate();
  else
    _terminationTimer = SetTimer(terminationTime, [this] { Terminate(); });
  return !_isRetired;
}

void ContestEvent::Terminate() {
  if (_isRetired) return;
  _record->Flags |= EventFlags::Terminated;
  ReportState(EventState::terminated);
  if (!IsFinished()) SaveFinish(FinishReason::Timeout);
  Retire();
}

void ContestEvent::Retire() {
  if (_isRetired) return;
  // Set this first. The signals and calls below can lead back here, and the check above then ends
  // the nested call.
  _isRetired = true;
  RequestHideBanner();
  EventTerminated.Invoke();
  _windows.CloseLoadingScreen();
  // Downloads, conditions and timers must end before the record is moved, or their callbacks could
  // still change an event that is over.
  _packages.StopDownload();
  _conditions.Abort();
  _finishTimer = {};
  _terminationTimer = {};
  OnRetiring();
  _module.MoveToFullyFinished(*this);
  _windows.CloseScreenAndPopups();
}

// --- banner and final popup

void ContestEvent::OnBannerShown(std::string_view bannerType, const Additions& additions) {
  if (_isRetired) return;
  // Check the flag before SetFlag() sets it, so that the first showing is reported once, even
  // across restarts.
  if (!HasFlag(EventFlags::BannerShown)) analytics::ShowBanner(Meta(), true, bannerType, additions);
  SetFlag(EventFlags::BannerShown | EventFlags::BannerShownWithReadyResources |
          (IsFinished() ? EventFlags::BannerShownAfterFinish : 0));
  if (HasFlag(EventFlags::FinishPopupShown)) Retire();
}

void ContestEvent::OnBannerHide() {
  if (HasFlag(EventFlags::BannerDisappearShown)) return;
  // Saved before the end is announced, so a restart can't announce it twice. CanShowBanner()
  // returns false from here on.
  SetFlag(EventFlags::BannerDisappearShown);
  InvokeFinished();
  Retire();
}

bool ContestEvent::CanShowFinishPopup(FinishPopupLocation) const {
  return !_isRetired && IsFinished() && IsCanShowFullUi() && !HasFlag(EventFlags::FinishPopupShown) &&
         (!_rules.HasResultFromServer || HasResult());
}

void ContestEvent::SetFinishPopupShown() {
  // Saves the flag together with the move, so SetFlag() isn't needed. The event keeps its shared
  // record and isn't retired until the banner disappears or the termination time comes.
  _record->Flags |= EventFlags::FinishPopupShown;
  CommonData().SoftFinishEvent(_record);
}

}  // namespace events
