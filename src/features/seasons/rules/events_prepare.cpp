#include "features/seasons/rules/events_prepare.h"

#include <algorithm>
#include <ranges>

#include "base/number_text.h"
#include "features/seasons/boundary.h"
#include "features/seasons/content/resource_manager.h"
#include "features/seasons/rules/common_progress.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/rules/progress_collection.h"

namespace seasons {

using Selection = LiveOpsSubControllerEventsPrepare;

namespace {
constexpr base::TimeSpan NewUserPeriod = base::TimeSpan::FromDays(14);

bool IsValidOrReported(const LiveOpsEventConfig& entry) {
  std::string error;
  if (entry.IsValid(&error)) return true;
  LiveOpsAnalytics::LiveOpsValidationError({entry.analytics_id, entry.id}, FailReason::config_error, error);
  return false;
}

// Returns the highest type among the event's conditions, which is the event's priority. An event without
// conditions has the highest priority.
LiveOpsConditionType PriorityOf(const LiveOpsEventConfig& entry) {
  auto highest = LiveOpsConditionType::None;
  for (const LiveOpsCondition& condition : entry.GetConditions())
    if (condition.IsReal) highest = std::max(highest, condition.ConditionType);
  return highest == LiveOpsConditionType::None ? LiveOpsConditionType::after_completing_tutorial : highest;
}

bool GoesBefore(const LiveOpsEventConfig& entry, const LiveOpsEventConfig& chosen) {
  const LiveOpsConditionType priority = PriorityOf(entry);
  if (priority != PriorityOf(chosen)) return priority > PriorityOf(chosen);
  return priority == LiveOpsConditionType::start_date && entry.GetStartDate() < chosen.GetStartDate();
}
}  // namespace

void Selection::WorkWithConfig(const LiveOpsConfig& config, bool isChanged) {
  Event resumed;
  if (isChanged || !_isPrepared) {
    _downloads.ClearDownloadQueue();
    resumed = UpdateSelectables(config);
    std::vector<LiveOpsEventConfig> toLoad;
    for (const Event& event : _selectables) toLoad.push_back(event->Config());
    _downloads.DownloadDependencies(toLoad);
  } else {
    _downloads.StartDownloadOnNewSession();
  }
  if (resumed && !_owner.CurrentEvent) return _owner.SetNewCurrentEvent(resumed);
  TryToSelectEvent();
}

void Selection::TryToSelectEvent() {
  if (_isUpdating || _owner.CurrentEvent) return;
  if (const Event event = GetPriorityEvent()) _owner.SetNewCurrentEvent(event);
}

Selection::Event Selection::GetSelectableById(int eventId) const {
  const auto found = std::ranges::find(_selectables, eventId, &LiveOpsEvent::Id);
  return found == _selectables.end() ? nullptr : *found;
}

void Selection::RemoveSelectableById(int eventId) {
  std::erase(_selectables, GetSelectableById(eventId));
}

// --- the list of events

Selection::Event Selection::UpdateSelectables(const LiveOpsConfig& config) {
  _isUpdating = true;
  for (const Event& event : std::exchange(_selectables, {})) event->StopChecking();
  const Event current = _owner.CurrentEvent;  // kept, even if the server doesn't list it any more
  if (current) _selectables.push_back(current);
  const int firstId = current ? current->Id() : _data.CommonProgress.CurrentEventId();
  const LiveOpsEventConfig* first = config.Find(firstId);
  const bool isFirstValid = first && IsValidOrReported(*first);
  if (isFirstValid && current) current->UpdateConfig(*first);
  const Event resumed = isFirstValid && !current ? Resume(*first) : nullptr;
  if (resumed) _selectables.push_back(resumed);
  for (const LiveOpsEventConfig& entry : config.content) {
    const bool isValid = &entry == first ? isFirstValid : IsValidOrReported(entry);
    if (!isValid || GetSelectableById(entry.id)) continue;
    if (const Event event = Prepare(entry)) _selectables.push_back(event);
  }
  for (const Event& event : std::vector(_selectables)) event->StartChecking();
  _isPrepared = true;
  _isUpdating = false;
  return resumed;
}

Selection::Event Selection::Resume(const LiveOpsEventConfig& entry) {
  auto progress = _data.ProgressCollection.GetProgress<LiveOpsEventProgress>(entry.id);
  if (entry.id < 1 || !progress || progress->IsCustomValue(LiveOpsEventProgress::Finished)) return nullptr;
  if (!UpdateAheadSince(*progress, entry.id) || !IsEventSelectableByTime(entry, *progress)) return nullptr;
  return std::make_shared<LiveOpsEvent>(entry, *progress, /*checksConditions*/ false, _data);
}

// If an event has started but its start time lies in the future, the device clock has been changed. The clock
// may be wrong only for a while, so the event continues for a day. If its start still lies in the future
// after that, the clock was probably wrong when the event started. The event is then suspended until its
// start time, so that it doesn't block others.
bool Selection::UpdateAheadSince(LiveOpsEventProgress& progress, int eventId) {
  const core::LocalTime now = LiveOpsTimeManager::Now();
  const auto* stored = progress.GetNonSyncableCustomValue(LiveOpsEventProgress::AheadSince);
  const std::optional<std::string> known = stored ? stored->Value : std::nullopt;
  const auto since =
      known ? LiveOpsTimeManager::TryFromLiveopsLong(base::ParseNumber<std::int64_t>(*known).value_or(0))
            : std::nullopt;
  if (progress.LiesAhead() && since && *since <= now) return now < since->AddDays(1);
  std::optional<std::string> fresh;
  if (progress.LiesAhead()) fresh = std::to_string(LiveOpsTimeManager::ToLiveOpsLong(now));
  if (fresh != known) {
    progress.SetNonSyncableCustomValue(LiveOpsEventProgress::AheadSince, std::move(fresh));
    _data.ProgressCollection.SetProgress(eventId, progress);
  }
  return true;
}

Selection::Event Selection::Prepare(const LiveOpsEventConfig& entry) {
  if (_data.CommonProgress.IsEventFinished(entry.id)) return nullptr;
  LiveOpsEventProgress progress =
      _data.ProgressCollection.GetProgress<LiveOpsEventProgress>(entry.id).value_or(
          LiveOpsEventProgress::GetStartProgress(entry.id));
  if (progress.LiesAhead()) {
    if (progress.IsCustomValue(LiveOpsEventProgress::HasDoneLevels)) return nullptr;
    progress = LiveOpsEventProgress::GetStartProgress(entry.id);
  }
  if (!IsEventSelectableByTime(entry, progress)) return nullptr;
  if (entry.start_event && !IsPossibleLaunchStartEvent(entry, progress)) return nullptr;
  return std::make_shared<LiveOpsEvent>(entry, progress, /*checksConditions*/ true, _data);
}

// Iterates in reverse order: if several events have the same priority, the last one is chosen.
Selection::Event Selection::GetPriorityEvent() {
  const int first = _data.CommonProgress.CurrentEventId();
  Event chosen;
  const std::vector<Event> listed = _selectables;
  for (const Event& event : std::views::reverse(listed)) {
    const LiveOpsEventConfig& entry = event->Config();
    if (_data.CommonProgress.IsEventFinished(entry.id) ||
        !IsEventSelectableByTime(entry, event->Progress()) ||
        (entry.start_event && !IsPossibleLaunchStartEvent(entry, event->Progress())))
      std::erase(_selectables, event);
    else if (entry.start_event)
      return event->AreConditionsReached() ? event : nullptr;
    else if (event->AreConditionsReached() &&
             (!chosen || entry.id == first || (chosen->Id() != first && GoesBefore(entry, chosen->Config()))))
      chosen = event;
  }
  return chosen;
}

// --- expired events

// Returns true if the event still has time left. Otherwise, finishes the event permanently and returns false.
bool Selection::IsEventSelectableByTime(const LiveOpsEventConfig& entry, LiveOpsEventProgress& progress) {
  const bool isStarted = progress.State >= LiveOpsEventState::Started;
  const auto start =
      isStarted ? LiveOpsTimeManager::FromLiveopsLong(progress.StartTimeLong) : entry.GetStartDate();
  if (!start) return true;
  const bool isOldUser = IsOldUser();
  core::LocalTime end = start->AddSeconds(entry.duration);
  if (isStarted && progress.IsCustomValue(LiveOpsEventProgress::BannerShown))
    end = end + UiGracePeriod;
  else if (!isOldUser)
    end = end.AddSeconds(-static_cast<double>(entry.duration_min));
  if (end >= LiveOpsTimeManager::Now()) return true;
  Expire(entry, progress);
  return false;
}

void Selection::Expire(const LiveOpsEventConfig& entry, LiveOpsEventProgress& progress) {
  if (progress.State < LiveOpsEventState::Started) progress.State = LiveOpsEventState::Missed;
  if (progress.State == LiveOpsEventState::Started) {
    progress.State = LiveOpsEventState::Lost;
    LiveOpsAnalytics::LiveOpsFinish({entry.analytics_id, entry.id, progress.Segment}, entry.seasonal_type,
                                    FinishReason::timeout, progress.EventStage);
    _data.Analytics.LiveOpsState({entry.analytics_id, entry.id, 0}, AnalyticsEventState::state_completed,
                                 "time");
  }
  _data.Analytics.LiveOpsState(
      {entry.analytics_id, entry.id, -1}, AnalyticsEventState::state_finished,
      progress.IsCustomValue(LiveOpsEventProgress::BannerShown) ? "hidden" : "skipped");
  _owner.SetEventFinished(entry.id, progress, entry.start_event);
}

bool Selection::IsOldUser() {
  LiveOpsSubControllerCommonProgress& common = _data.CommonProgress;
  if (!common.IsOldUser() && _data.AppState.InstallDate() + NewUserPeriod < LiveOpsTimeManager::Now()) {
    common.SetOldUser();
    common.SaveCommonProgress();
  }
  return common.IsOldUser();
}

// --- start events, which only new players get

// Returns true if the player can get this start event now. The limits on days and sessions since the
// installation are checked only until the player has met them once. If the player is no longer new, the event
// is finished permanently.
bool Selection::IsPossibleLaunchStartEvent(const LiveOpsEventConfig& entry, LiveOpsEventProgress& progress) {
  if (_owner.CurrentEvent && _owner.CurrentEvent->Id() != entry.id) return false;
  if (progress.IsCustomValue(LiveOpsEventProgress::StartEvent)) return true;
  const LiveOpsSubControllerCommonProgress& common = _data.CommonProgress;
  if (common.HasNotMissedFinishedEvent() || IsOldUser()) {
    _data.Analytics.LiveOpsState({entry.analytics_id, entry.id, -1}, AnalyticsEventState::state_finished,
                                 "skipped");
    LiveOpsEventProgress missed = LiveOpsEventProgress::GetStartProgress(entry.id);
    missed.State = LiveOpsEventState::Missed;
    _owner.SetEventFinished(entry.id, missed, /*isStartEvent*/ true);
    return false;
  }
  const LiveopsEventConditionsMeta limits = entry.GetConditionsMeta();
  const double days = (LiveOpsTimeManager::Now().Date() - common.InstallDate().Date()).TotalDays();
  const auto isBeyond = [](double reached, int limit) { return limit > 0 && reached > limit; };
  if (isBeyond(days, limits.max_days_after_install) ||
      isBeyond(_data.AppState.SessionNumber(), limits.max_sessions_after_install))
    return false;
  progress.SetCustomValue(LiveOpsEventProgress::StartEvent);
  _data.ProgressCollection.SetProgress(entry.id, progress);
  return true;
}

}  // namespace seasons
