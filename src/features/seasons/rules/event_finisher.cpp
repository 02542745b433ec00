/*
 * Ends events that have run out of time or that the player may no longer get, and records the
 * result. Both checks settle the final state in the progress record and then call Finish(), which
 * reports it, cleans up older records, updates the common progress and notifies listeners. Whether
 * the player counts as new is shared through the common progress and affects both checks, so it is
 * brought up to date before they rely on it.
 */
#include "features/seasons/rules/event_finisher.h"

#include "features/seasons/host.h"
#include "features/seasons/rules/common_progress.h"
#include "features/seasons/rules/live_ops_analytics.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/rules/progress_collection.h"

namespace seasons {

namespace {
constexpr base::TimeSpan NewUserPeriod = base::TimeSpan::FromDays(14);

EventTag GetTagWithoutSegment(const LiveOpsEventConfig& eventConfig) {
  return {eventConfig.analytics_id, eventConfig.id, EventTag::UnknownSegment};
}

// Returns the time until which the event can be selected.
core::LocalTime GetExpiryTime(const LiveOpsEventConfig& eventConfig, const LiveOpsEventProgress& progress,
                              core::LocalTime eventStart, bool isOldUser) {
  const core::LocalTime eventEnd = eventStart.AddSeconds(eventConfig.duration);
  const bool isStarted = progress.State >= LiveOpsEventState::Started;
  const bool wasBannerShown = isStarted && progress.IsCustomValue(LiveOpsEventProgress::BannerShown);
  // A player who has started the event and seen its banner gets extra time after the end, whether
  // new or not.
  if (wasBannerShown) return eventEnd + UiGracePeriod;
  const double minSecondsLeftForNewUsers = eventConfig.duration_min;
  // New players must have a minimum time left. With a duration of 1000 seconds and a minimum of
  // 300, the event expires for them 700 seconds after its start, for others after 1000.
  return isOldUser ? eventEnd : eventEnd.AddSeconds(-minSecondsLeftForNewUsers);
}
}  // namespace

// `progress.State` must already be final, because it is copied to the finished events and passed
// to the listeners.
void EventFinisher::Finish(const EventTag& event, LiveOpsEventProgress& progress, bool isStartEvent) {
  const bool wasBannerShown = progress.IsCustomValue(LiveOpsEventProgress::BannerShown);
  _services.Analytics.LiveOpsState(event, AnalyticsEventState::state_finished,
                                   wasBannerShown ? "hidden" : "skipped");
  // All records are saved each time the player makes a move, so keep only those that are still needed. The
  // common progress still lists the earlier events as finished.
  for (const int earlierId : _services.CommonProgress.GetFinishedEventsIds())
    if (earlierId != event.Id) _services.ProgressCollection.DeleteEvent(earlierId);
  const bool isNewlyFinished = progress.SetCustomValue(LiveOpsEventProgress::Finished);
  if (isNewlyFinished) _services.ProgressCollection.SetProgress(event.Id, progress);
  LiveOpsSubControllerCommonProgress& common = _services.CommonProgress;
  // Start events are for new players only. A player who has seen an event is no longer new.
  if (wasBannerShown) common.MarkAsOldUser();
  common.AddFinishedEvent(event.Id, progress.State, progress.FinishTimeLong);
  if (isStartEvent) common.AdvanceStartEventState(progress.State);
  // Raised last, so that listeners already find the event among the finished ones.
  EventFinished.Invoke(event.Id, progress.State);
}

// --- expired events

bool EventFinisher::FinishIfExpired(const LiveOpsEventConfig& eventConfig, LiveOpsEventProgress& progress) {
  // A started event runs from the player's own start time, others from the configured date. If
  // there is no such date, the event cannot expire.
  const bool isStarted = progress.State >= LiveOpsEventState::Started;
  const auto start =
      isStarted ? LiveOpsTimeManager::FromLiveopsLong(progress.StartTimeLong) : eventConfig.GetStartDate();
  if (!start) return false;
  // Must precede the expiry check, which gives old users a later end than new ones.
  MarkAsOldUserIfDue();
  const bool isOldUser = _services.CommonProgress.IsOldUser();
  const bool isExpired = GetExpiryTime(eventConfig, progress, *start, isOldUser) < LiveOpsTimeManager::Now();
  if (!isExpired) return false;
  // An event that was never started becomes Missed, and a running one becomes Lost and is reported
  // as timed out. An event that already has a result keeps it and only goes through Finish().
  if (progress.State < LiveOpsEventState::Started) progress.State = LiveOpsEventState::Missed;
  if (progress.State == LiveOpsEventState::Started) {
    progress.State = LiveOpsEventState::Lost;
    LiveOpsAnalytics::ReportEventEnded({eventConfig.analytics_id, eventConfig.id, progress.Segment},
                                       eventConfig.seasonal_type, FinishReason::timeout, progress.EventStage);
    _services.Analytics.LiveOpsState({eventConfig.analytics_id, eventConfig.id},
                                     AnalyticsEventState::state_completed, "time");
  }
  Finish(GetTagWithoutSegment(eventConfig), progress, eventConfig.start_event);
  return true;
}

// --- events for new players

bool EventFinisher::FinishIfPlayerIsNotNew(const LiveOpsEventConfig& eventConfig) {
  const bool hasPlayedAnyEvent = _services.CommonProgress.HasNotMissedFinishedEvent();
  // Having played an event is enough to not be new, so the age of the installation matters only
  // without one. A player with nothing but missed events, who installed 10 days ago and is not
  // marked as old, is still new.
  if (!hasPlayedAnyEvent) MarkAsOldUserIfDue();
  const bool isNewPlayer = !hasPlayedAnyEvent && !_services.CommonProgress.IsOldUser();
  if (isNewPlayer) return false;
  // The event gets a fresh record with the state Missed, so that it is listed as finished and not
  // offered again.
  LiveOpsEventProgress missed = LiveOpsEventProgress::GetStartProgress(eventConfig.id);
  missed.State = LiveOpsEventState::Missed;
  Finish(GetTagWithoutSegment(eventConfig), missed, eventConfig.start_event);
  return true;
}

void EventFinisher::MarkAsOldUserIfDue() {
  const bool isNewUserPeriodOver =
      _services.AppState.InstallDate() + NewUserPeriod < LiveOpsTimeManager::Now();
  // The second check avoids saving the common progress again on each call once the player is
  // marked.
  if (isNewUserPeriodOver && !_services.CommonProgress.IsOldUser()) _services.CommonProgress.MarkAsOldUser();
}

}  // namespace seasons
