#include "features/seasons/rules/live_ops_event.h"

#include <algorithm>

#include "base/text_list.h"
#include "features/seasons/host.h"
#include "features/seasons/rules/condition_checkers.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/rules/progress_collection.h"

namespace seasons {

using enum LiveOpsEventState;
using Keys = LiveOpsEventProgress;
using namespace LiveOpsTimeManager;

LiveOpsEvent::LiveOpsEvent(LiveOpsEventConfig config, LiveOpsEventProgress progress, bool mustCheckConditions,
                           LiveOpsEventInitializationData& services)
    : _config(std::move(config)),
      _progress(std::move(progress)),
      _services(services),
      _awards(_config.custom_awards.value().awards, _config.id, services.Medals),
      _implementation(services, _config, _awards, _progress),
      _validation(_config, services,
                  {.ValidateLevels = [this] { return ValidateSequence(); },
                   .OnLevelsValidated =
                       [this](const LiveOpsSequence& sequence) { _implementation.Initialize(sequence); },
                   .OnValidated = [this](LiveOpsResourceType type) { OnValidated(type); }}),
      _mustCheckConditions(mustCheckConditions) {}

core::LocalTime LiveOpsEvent::StartDate() const {
  return FromLiveopsLong(_progress.StartTimeLong);
}

core::LocalTime LiveOpsEvent::FinishDate() const {
  return FromLiveopsLong(_progress.FinishTimeLong);
}

// --- start

void LiveOpsEvent::InitializeEvent() {
  if (_isEventInitialized) return;
  _isEventInitialized = true;
  _validation.AllowValidation();
  TryStartAndShow();
}

void LiveOpsEvent::StartChecking() {
  if (State() != Idle || !_mustCheckConditions) return OnConditionsReached();
  if (_startConditions.IsStarted()) return;
  _startConditions.Start(GetSelectionCheckers(_config.GetConditionsMeta(), _progress.Current, _services),
                         [this] { OnConditionsReached(); });
}

void LiveOpsEvent::StopChecking() {
  _startConditions.Abort();
}

void LiveOpsEvent::OnConditionsReached() {
  if (_areConditionsReached) return;
  _areConditionsReached = true;
  const auto keepAlive = shared_from_this();
  StopChecking();
  TryStartAndShow();
  _services.ConditionsReached.Invoke(*this);
}

void LiveOpsEvent::OnValidated(LiveOpsResourceType type) {
  _services.PackValidated.Invoke(*this, type);
  TryStartAndShow();
}

LevelPackCheck LiveOpsEvent::ValidateSequence() {
  ChooseSegment();
  LevelPackCheck check = _implementation.TryValidateLevelPack(SegmentId());
  if (!check.Sequence) return check;
  const bool isSegmentMissingInPack = check.Segment != SegmentId();
  if (isSegmentMissingInPack) SetSegment(check.Segment);
  check.Error = GetLevelPackError();
  if (!check.Error.empty()) check.Sequence.reset();
  return check;
}

std::string LiveOpsEvent::GetLevelPackError() {
  const std::string resultKey = std::to_string(_config.level_pack->id) + _config.level_pack->updated_at;
  if (!_progress.GetNonSyncableCustomValue(resultKey)) {
    _progress.SetNonSyncableCustomValue(resultKey, _services.AppState.ValidateLevelPack());
    _services.ProgressCollection.SetProgress(Id(), _progress);
  }
  return _progress.GetNonSyncableCustomValue(resultKey)->Value.value_or("");
}

void LiveOpsEvent::TryStartAndShow() {
  const bool canStart = _isEventInitialized && _areConditionsReached && _validation.CanShowBanner();
  if (canStart) StartAndAllowBanner();
  const bool becomesReady = canStart && _validation.IsPackagesValidAll() && !_canShowFullUi;
  if (becomesReady)
    AllowFullUi();
  else
    _services.Analytics.LiveOpsState(Tag(), AnalyticsEventState::state_wait, DescribeReadiness());
}

void LiveOpsEvent::StartAndAllowBanner() {
  if (State() < Started) {
    ChooseSegment();
    SetState(Started);
  }
  if (_canShowBanner) return;
  _canShowBanner = true;
  _services.CanShowBanner.Invoke(*this);
}

void LiveOpsEvent::AllowFullUi() {
  SetCustomValue(Keys::WasInitialized);
  _services.Analytics.LiveOpsState(Tag(), AnalyticsEventState::state_active);
  _canShowFullUi = true;
  _services.CanShowFullUi.Invoke(*this);
}

// For analytics: lists the steps that the event has completed, such as "selected,download_all".
std::string LiveOpsEvent::DescribeReadiness() const {
  using enum LiveOpsResourceType;
  constexpr std::pair<LiveOpsResourceType, std::string_view> PackNames[]{
      {Banner, "banner"}, {ResourcePack, "res"}, {Localization, "local"}, {LevelsPack, "levels"}};
  const bool areAllDownloaded = _validation.IsPackagesDownloadedAll();
  const bool areAllValid = _validation.IsPackagesValidAll();
  base::TextList steps;
  steps.AddIf(_isEventInitialized, "selected");
  steps.AddIf(areAllDownloaded, "download_all");
  for (const auto& [type, name] : PackNames)
    steps.AddIf(!areAllDownloaded && _validation.IsPackageDownloaded(type), "download_{0}", name);
  steps.AddIf(areAllValid, "validate_all");
  for (const auto& [type, name] : PackNames)
    steps.AddIf(!areAllValid && _validation.IsPackageValid(type), "validate_{0}", name);
  steps.AddIf(_areConditionsReached, "pass_conditions");
  return steps.Text();
}

void LiveOpsEvent::ChooseSegment() {
  if (IsCustomValue(Keys::SegmentChosen)) return;
  const bool hasPlayed = IsCustomValue(Keys::HasDoneLevels) || IsCustomValue(Keys::GeScreen);
  if (SegmentId() == 0 && !hasPlayed) _progress.Segment = std::max(_services.AppState.GetContentSegment(), 0);
  _progress.SetCustomValue(Keys::SegmentChosen);
  _services.ProgressCollection.SetProgress(Id(), _progress);
}

// --- end

bool LiveOpsEvent::UpdateState(bool endsWhenTimeIsUp) {
  if (State() != Started) return false;
  const bool isWon =
      _isEventInitialized && _implementation.IsInitialized() && _implementation.CheckWinCondition();
  if (isWon) {
    _progress.ActualFinishTimeLong = ToLiveOpsLong(Now());
    SetState(Won);
    return true;
  }
  const bool isTimeOver = Now() >= FinishDate();
  if (!isTimeOver) return false;
  const bool waitsForCurrentLevel = !endsWhenTimeIsUp && _isEventInitialized && IsLastChance();
  if (waitsForCurrentLevel) return false;
  _progress.ActualFinishTimeLong = _progress.FinishTimeLong;
  const bool hasPlayed = _progress.EventStage != 0 || CompletePercent() != 0;
  SetState(hasPlayed ? Lost : Missed);
  return true;
}

bool LiveOpsEvent::IsLastChance() const {
  return _implementation.IsLastChance() && Now() <= FinishDate() + UiGracePeriod;
}

void LiveOpsEvent::SetState(LiveOpsEventState state) {
  if (_progress.State == state) return;
  _progress.State = state;
  const auto keepAlive = shared_from_this();
  if (state == Started) {
    const core::LocalTime start = _config.GetStartDate().value_or(Now());
    _progress.StartTimeLong = ToLiveOpsLong(start);
    _progress.FinishTimeLong = ToLiveOpsLong(start.AddSeconds(_config.duration));
    _services.Analytics.ReportEventStarted(Tag(), EventType(), _progress.FinishTimeLong);
  } else {
    LiveOpsAnalytics::ReportEventEnded(
        Tag(), EventType(), state == Won ? FinishReason::win : FinishReason::timeout, _progress.EventStage);
  }
  _services.StateChanged.Invoke(*this, state);
  SaveAndNotify();
}

// --- levels and rewards

void LiveOpsEvent::SetLevelProgress(const std::string& levelId, float progress) {
  const auto grantRewardAndSave = [this] {
    if (!ApplyReward()) SaveAndNotify();
  };
  _implementation.SetLevelProgress(levelId, progress, grantRewardAndSave);
  // Progress from another application may contain completed levels, but not this flag.
  const bool isCompleteMapLevel = EventType() == LiveOpsEventType::map && progress >= 1 && GetLevel(levelId);
  if (isCompleteMapLevel) SetCustomValue(Keys::HasDoneLevels);
}

void LiveOpsEvent::SetLevelComplete(const std::string& levelId) {
  constexpr float Complete = 1;
  SetLevelProgress(levelId, Complete);
  UpdateState(WaitForCurrentLevel);
}

const std::vector<LiveOpsLevel>* LiveOpsEvent::GetAllLevels() const {
  const LiveOpsStageBasedProgress* levels = _implementation.LevelsProgress();
  return levels ? &levels->Levels : nullptr;
}

const LiveOpsLevel* LiveOpsEvent::GetLevel(std::string_view levelId) const {
  const LiveOpsStageBasedProgress* levels = _implementation.LevelsProgress();
  return _isEventInitialized && levels ? levels->GetLevel(levelId) : nullptr;
}

std::optional<std::vector<LiveOpsLevel>> LiveOpsEvent::GetStageLevels(std::string_view levelId) const {
  const LiveOpsLevel* level = GetLevel(levelId);
  return level ? std::optional(_implementation.GetLevels(level->Stage)) : std::nullopt;
}

bool LiveOpsEvent::ApplyReward() {
  const RewardItems rewards = GetAvailableRewards();
  if (rewards.empty()) return false;
  LiveOpsAnalytics::ReportRewards(Tag(), rewards);
  _awards.ApplyIfExists(rewards);
  _services.ApplyReward.Invoke(Id(), rewards);
  _progress.NotVisitedRewards = rewards;
  SaveAndNotify();
  return true;
}

bool LiveOpsEvent::VisitReward() {
  if (!_progress.NotVisitedRewards) return false;
  _progress.NotVisitedRewards.reset();
  SaveAndNotify();
  return true;
}

// --- stored progress

const LiveOpsProgressKeyValue* LiveOpsEvent::GetCustomValue(std::string_view key) const {
  return _progress.GetCustomValue(key);
}

bool LiveOpsEvent::SetCustomValue(std::string_view key, std::optional<std::string> value) {
  if (!_progress.SetCustomValue(key, std::move(value))) return false;
  SaveAndNotify();
  return true;
}

void LiveOpsEvent::ReportOnBoardingStep(std::string_view step) {
  if (_progress.HasOnBoardingStep(step)) return;
  LiveOpsAnalytics::LiveOpsOnBoarding(Tag(), step);
  _progress.CompletedOnBoardingSteps.emplace_back(step);
  _services.ProgressCollection.SetProgress(Id(), _progress);
}

void LiveOpsEvent::SetSegment(int segment) {
  LiveOpsAnalytics::ReportSegmentChanged(Tag(), _config.level_pack->url);
  _progress.Segment = segment;
  SaveAndNotify();
}

bool LiveOpsEvent::Merge(ILiveOpsProgressCollection& syncCollection, const LiveOpsEventProgress& synced,
                         bool syncLevelsInProgress) {
  const bool hasRecordChanged = _progress.Merge(synced);
  // If another device has started the event, its conditions don't have to be met on this device, too.
  const bool hasStartedOnAnyDevice = State() > Idle;
  if (hasStartedOnAnyDevice) OnConditionsReached();
  const bool haveLevelsChanged =
      _implementation.OnMerge(syncCollection, syncLevelsInProgress, [this] { ApplyReward(); });
  if (!haveLevelsChanged && !hasRecordChanged) return false;
  SaveAndNotify();
  UpdateState(WaitForCurrentLevel);  // the merged levels may complete the event
  return true;
}

void LiveOpsEvent::SaveAndNotify() {
  _services.ProgressCollection.SetProgress(Id(), _progress);
  _services.ProgressChanged.Invoke(*this);
}

}  // namespace seasons
