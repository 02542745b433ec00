#include "features/seasons/rules/live_ops_event.h"

#include <algorithm>

#include "features/seasons/boundary.h"
#include "features/seasons/rules/condition_checkers.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/rules/progress_collection.h"

namespace seasons {

using enum LiveOpsEventState;
using Keys = LiveOpsEventProgress;
using namespace LiveOpsTimeManager;

LiveOpsEvent::LiveOpsEvent(LiveOpsEventConfig config, LiveOpsEventProgress progress, bool checksConditions,
                           LiveOpsEventInitializationData& data)
    : _config(std::move(config)),
      _progress(std::move(progress)),
      _data(data),
      _implementation(data, *this),
      _awards(_config.custom_awards.value().awards, _config.id, data.Medals),
      _validation(_config, data,
                  {[this] { return ValidateSequence(); },
                   [this](const LiveOpsSequence& sequence) { _implementation.Initialize(sequence); },
                   [this](LiveOpsResourceType type) { OnValidated(type); }}),
      _checksConditions(checksConditions) {}

core::LocalTime LiveOpsEvent::StartDate() const {
  return FromLiveopsLong(_progress.StartTimeLong);
}

core::LocalTime LiveOpsEvent::FinishDate() const {
  return FromLiveopsLong(_progress.FinishTimeLong);
}

// --- start

void LiveOpsEvent::InitializeEvent() {
  if (std::exchange(_isEventInitialized, true)) return;
  _validation.AllowValidation();
  TryStartAndShow();
}

void LiveOpsEvent::StartChecking() {
  if (State() != Idle || !_checksConditions) return OnConditionsReached();
  if (_startConditions.IsStarted()) return;
  _startConditions.Start(GetSelectionCheckers(_config.GetConditionsMeta(), _progress.Current, _data),
                         [this] { OnConditionsReached(); });
}

void LiveOpsEvent::StopChecking() {
  _startConditions.Abort();
}

void LiveOpsEvent::OnConditionsReached() {
  if (std::exchange(_areConditionsReached, true)) return;
  const auto alive = shared_from_this();
  StopChecking();
  TryStartAndShow();
  _data.ConditionsReached.Invoke(*this);
}

void LiveOpsEvent::OnValidated(LiveOpsResourceType type) {
  _data.PackValidated.Invoke(*this, type);
  TryStartAndShow();
}

LevelPackCheck LiveOpsEvent::ValidateSequence() {
  ChooseSegment();
  LevelPackCheck check = _implementation.TryValidateLevelPack(SegmentId());
  if (!check.Sequence) return check;
  if (check.Segment != SegmentId()) SetSegment(check.Segment);
  // Check each version of the level pack only once, and store the result.
  const std::string key = std::to_string(_config.level_pack->id) + _config.level_pack->updated_at;
  if (!_progress.GetNonSyncableCustomValue(key)) {
    _progress.SetNonSyncableCustomValue(key, _data.AppState.ValidateLevelPack());
    _data.ProgressCollection.SetProgress(Id(), _progress);
  }
  check.Error = _progress.GetNonSyncableCustomValue(key)->Value.value_or("");
  if (!check.Error.empty()) check.Sequence.reset();
  return check;
}

void LiveOpsEvent::TryStartAndShow() {
  if (_isEventInitialized && _areConditionsReached && _validation.CanShowBanner()) {
    if (State() < Started) {
      ChooseSegment();
      SetState(Started);
    }
    if (!std::exchange(_canShowBanner, true)) _data.CanShowBanner.Invoke(*this);
    if (_validation.IsPackagesValidAll() && !_canShowFullUi) {
      SetCustomValue(Keys::WasInitialized);
      _data.Analytics.LiveOpsState(Tag(), AnalyticsEventState::state_active);
      _canShowFullUi = true;
      return _data.CanShowFullUi.Invoke(*this);
    }
  }
  _data.Analytics.LiveOpsState(Tag(), AnalyticsEventState::state_wait, Readiness());
}

// Lists the steps that the event has completed, for analytics. For example,
// "selected,download_all,validate_banner,validate_res".
std::string LiveOpsEvent::Readiness() const {
  using enum LiveOpsResourceType;
  using Validation = LiveOpsEventPackagesValidationManager;
  constexpr std::pair<LiveOpsResourceType, const char*> Packs[]{
      {Banner, "banner,"}, {ResourcePack, "res,"}, {Localization, "local,"}, {LevelsPack, "levels,"}};
  const auto list = [&](const std::string& step, bool isOfAll,
                        bool (Validation::*isOf)(LiveOpsResourceType) const) {
    if (isOfAll) return step + "all,";
    std::string some;
    for (const auto& [type, name] : Packs)
      if ((_validation.*isOf)(type)) some += step + name;
    return some;
  };
  std::string text = _isEventInitialized ? "selected," : "";
  text += list("download_", _validation.IsPackagesDownloadedAll(), &Validation::IsPackageDownloaded);
  text += list("validate_", _validation.IsPackagesValidAll(), &Validation::IsPackageValid);
  if (_areConditionsReached) text += "pass_conditions,";
  if (!text.empty()) text.pop_back();
  return text;
}

void LiveOpsEvent::ChooseSegment() {
  if (IsCustomValue(Keys::SegmentChosen)) return;
  if (SegmentId() == 0 && !IsCustomValue(Keys::HasDoneLevels) && !IsCustomValue(Keys::GeScreen))
    _progress.Segment = std::max(_data.AppState.GetContentSegment(), 0);
  _progress.SetCustomValue(Keys::SegmentChosen);
  _data.ProgressCollection.SetProgress(Id(), _progress);
}

// --- end

bool LiveOpsEvent::UpdateState(bool allowFinish) {
  if (State() != Started) return false;
  if (_isEventInitialized && _implementation.IsInitialized() && _implementation.CheckWinCondition()) {
    _progress.ActualFinishTimeLong = ToLiveOpsLong(Now());
    SetState(Won);
    return true;
  }
  if (Now() < FinishDate() || (_isEventInitialized && IsLastChance() && !allowFinish)) return false;
  _progress.ActualFinishTimeLong = _progress.FinishTimeLong;
  SetState(_progress.EventStage != 0 || CompletePercent() != 0 ? Lost : Missed);
  return true;
}

bool LiveOpsEvent::IsLastChance() const {
  return _implementation.IsLastChance() && Now() <= FinishDate() + UiGracePeriod;
}

void LiveOpsEvent::SetState(LiveOpsEventState state) {
  if (std::exchange(_progress.State, state) == state) return;
  const auto alive = shared_from_this();
  if (state == Started) {
    const core::LocalTime start = _config.GetStartDate().value_or(Now());
    _progress.StartTimeLong = ToLiveOpsLong(start);
    _progress.FinishTimeLong = ToLiveOpsLong(start.AddSeconds(_config.duration));
    _data.Analytics.LiveOpsStart(Tag(), EventType(), _progress.FinishTimeLong);
  } else {
    LiveOpsAnalytics::LiveOpsFinish(
        Tag(), EventType(), state == Won ? FinishReason::win : FinishReason::timeout, _progress.EventStage);
  }
  _data.StateChanged.Invoke(*this, state);
  SaveAndAnnounce();
}

// --- levels and rewards

void LiveOpsEvent::SetLevelProgress(const std::string& levelId, float progress) {
  if (_implementation.SetLevelProgress(levelId, progress)) SaveAndAnnounce();
}

void LiveOpsEvent::SetLevelComplete(const std::string& levelId) {
  const bool isUnsaved = _implementation.SetLevelProgress(levelId, 1);
  if (!UpdateState(false) && isUnsaved) SaveAndAnnounce();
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
  LiveOpsAnalytics::LiveOpsGetReward(Tag(), rewards);
  _awards.ApplyIfExists(rewards);
  _data.ApplyReward.Invoke(Id(), rewards);
  _progress.NotVisitedRewards = rewards;
  SaveAndAnnounce();
  return true;
}

bool LiveOpsEvent::VisitReward() {
  if (!std::exchange(_progress.NotVisitedRewards, std::nullopt)) return false;
  SaveAndAnnounce();
  return true;
}

// --- stored progress

const LiveOpsProgressKeyValue* LiveOpsEvent::GetCustomValue(std::string_view key) const {
  return _progress.GetCustomValue(key);
}

bool LiveOpsEvent::SetCustomValue(std::string_view key, std::optional<std::string> value) {
  if (!_progress.SetCustomValue(key, std::move(value))) return false;
  SaveAndAnnounce();
  return true;
}

void LiveOpsEvent::ReportOnBoardingStep(std::string_view step) {
  if (_progress.HasOnBoardingStep(step)) return;
  LiveOpsAnalytics::LiveOpsOnBoarding(Tag(), step);
  _progress.CompletedOnBoardingSteps.emplace_back(step);
  _data.ProgressCollection.SetProgress(Id(), _progress);
}

void LiveOpsEvent::SetSegment(int segment) {
  LiveOpsAnalytics::LiveOpsSegmentChanged(Tag(), _config.level_pack->url);
  _progress.Segment = segment;
  SaveAndAnnounce();
}

bool LiveOpsEvent::Merge(ILiveOpsProgressCollection& syncCollection, const LiveOpsEventProgress& synced,
                         bool syncLevelsInProgress) {
  const bool hasRecordChanged = _progress.Merge(synced);
  if (State() > Idle) OnConditionsReached();
  if (!_implementation.OnMerge(syncCollection, syncLevelsInProgress) && !hasRecordChanged) return false;
  SaveAndAnnounce();
  UpdateState(false);
  return true;
}

void LiveOpsEvent::SaveAndAnnounce() {
  _data.ProgressCollection.SetProgress(Id(), _progress);
  _data.ProgressChanged.Invoke(*this);
}

}  // namespace seasons
