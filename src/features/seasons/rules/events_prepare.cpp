/*
 * Turns the list of configs into events that can start, and passes one of them to the event slot.
 * WorkWithConfig() rebuilds the list if the configs have changed or no list exists yet, then
 * either resumes the last session's event or lets TryToSelectEvent() choose. Choosing first
 * removes the events that have become unavailable and then compares the rest by priority. Nothing
 * is chosen while the list is being rebuilt or while the slot holds an event. Checking
 * availability can also finish events permanently or save progress, so it isn't a mere query.
 */
#include "features/seasons/rules/events_prepare.h"

#include <algorithm>
#include <ranges>

#include "base/number_text.h"
#include "features/seasons/content/resource_manager.h"
#include "features/seasons/host.h"
#include "features/seasons/rules/common_progress.h"
#include "features/seasons/rules/event_finisher.h"
#include "features/seasons/rules/event_slot.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/rules/progress_collection.h"

namespace seasons {

using Selection = LiveOpsSubControllerEventsPrepare;

namespace {
bool ValidateAndReport(const LiveOpsEventConfig& eventConfig) {
  std::string error;
  if (eventConfig.IsValid(&error)) return true;
  LiveOpsAnalytics::ReportValidationError({eventConfig.analytics_id, eventConfig.id},
                                          FailReason::config_error, error);
  return false;
}

// The types of conditions are numbered by priority, and an event has the priority of its highest type. An
// event without conditions has the highest priority of all.
LiveOpsConditionType GetPriority(const LiveOpsEventConfig& eventConfig) {
  // Conditions without IsReal don't count, so an event that has only such conditions is treated
  // like one without any.
  auto highest = LiveOpsConditionType::None;
  for (const LiveOpsCondition& condition : eventConfig.GetConditions())
    if (condition.IsReal) highest = std::max(highest, condition.ConditionType);
  return highest == LiveOpsConditionType::None ? LiveOpsConditionType::after_completing_tutorial : highest;
}

bool HasPriorityOver(const LiveOpsEventConfig& eventConfig, const LiveOpsEventConfig& otherConfig) {
  const LiveOpsConditionType priority = GetPriority(eventConfig);
  const LiveOpsConditionType otherPriority = GetPriority(otherConfig);
  if (priority != otherPriority) return priority > otherPriority;
  // Among events that wait for a start date, the earlier start wins. Other ties return false, so
  // the event selected so far stays.
  return priority == LiveOpsConditionType::start_date &&
         eventConfig.GetStartDate() < otherConfig.GetStartDate();
}

// The preferred event beats all priorities, whether it is the candidate or already selected.
// Priorities decide only if neither of the two is preferred.
bool IsBetterChoice(const LiveOpsEventConfig& candidate, const LiveOpsEvent* selected, int preferredId) {
  if (!selected || candidate.id == preferredId) return true;
  if (selected->Id() == preferredId) return false;
  return HasPriorityOver(candidate, selected->Config());
}

std::optional<core::LocalTime> ReadClockWrongSince(const LiveOpsEventProgress& progress) {
  const auto* stored = progress.GetNonSyncableCustomValue(LiveOpsEventProgress::StartInFutureSince);
  // A mark that was cleared by RememberSinceWhenClockIsWrong() may still exist without a value.
  if (!stored || !stored->Value) return std::nullopt;
  const std::int64_t packedTime = base::ParseNumber<std::int64_t>(*stored->Value).value_or(0);
  return LiveOpsTimeManager::TryFromLiveopsLong(packedTime);
}

// If the wrong clock was noticed on Monday at 10:00, this becomes true on Tuesday at exactly
// 10:00. Without a mark, it is false.
bool HasClockBeenWrongForOneDay(const LiveOpsEventProgress& progress) {
  const std::optional<core::LocalTime> clockWrongSince = ReadClockWrongSince(progress);
  return clockWrongSince && clockWrongSince->AddDays(1) <= LiveOpsTimeManager::Now();
}
}  // namespace

void Selection::WorkWithConfig(const LiveOpsConfig& config, bool isChanged) {
  SharedEvent eventToResume;
  // The first call must build the list even if the configs haven't changed, because it is still
  // empty.
  const bool mustUpdateEvents = isChanged || !_isPrepared;
  if (mustUpdateEvents) {
    _resourceManager.ClearDownloadQueue();
    eventToResume = UpdateSelectables(config);
    std::vector<LiveOpsEventConfig> eventsToDownload;
    for (const SharedEvent& event : _selectableEvents) eventsToDownload.push_back(event->Config());
    _resourceManager.DownloadDependencies(eventsToDownload);
  } else {
    _resourceManager.StartDownloadOnNewSession();
  }
  // The slot is checked again, because events have started checking their conditions since
  // UpdateSelectables() looked at it. A resumed event bypasses the comparison of priorities.
  const bool canResume = eventToResume && !_currentEvent.Event();
  if (canResume) return _currentEvent.SetNewCurrentEvent(eventToResume);
  TryToSelectEvent();
}

void Selection::TryToSelectEvent() {
  if (_isUpdating || _currentEvent.Event()) return;
  // Must come before the choice, so that an event that expired while it was waiting can't win.
  RemoveUnavailableEvents();
  if (const SharedEvent event = GetPriorityEvent()) _currentEvent.SetNewCurrentEvent(event);
}

Selection::SharedEvent Selection::GetSelectableById(int eventId) const {
  const auto event = std::ranges::find(_selectableEvents, eventId, &LiveOpsEvent::Id);
  return event == _selectableEvents.end() ? nullptr : *event;
}

void Selection::RemoveSelectableById(int eventId) {
  // If the id isn't listed, this looks for null, which the list never contains, so nothing is
  // removed.
  std::erase(_selectableEvents, GetSelectableById(eventId));
}

// --- the list of events

Selection::SharedEvent Selection::UpdateSelectables(const LiveOpsConfig& config) {
  // Blocks TryToSelectEvent() until the list is complete. Otherwise, an event whose conditions are
  // met early could start before those with a higher priority have been checked.
  _isUpdating = true;
  RemoveAllExceptCurrentEvent();
  const SharedEvent current = _currentEvent.Event();
  // Without a running event, this is the stored id, which allows an event from the last session to
  // be resumed.
  const int currentId = current ? current->Id() : _services.CommonProgress.CurrentEventId();
  const LiveOpsEventConfig* currentConfig = config.Find(currentId);
  const bool isCurrentValid = currentConfig && ValidateAndReport(*currentConfig);
  // If the new config is missing or invalid, the running event keeps its previous one.
  if (isCurrentValid && current) current->UpdateConfig(*currentConfig);
  const bool mayResumeEvent = isCurrentValid && !current;
  const SharedEvent eventToResume = mayResumeEvent ? TryResumeEvent(*currentConfig) : nullptr;
  // Must be added before the loop, so that AddIfSelectable() finds its id and doesn't create a
  // second event that would have to meet its conditions again.
  if (eventToResume) _selectableEvents.push_back(eventToResume);
  for (const LiveOpsEventConfig& eventConfig : config.content) {
    // Compares addresses, to avoid validating the same config twice and reporting its error twice.
    const bool isAlreadyValidated = &eventConfig == currentConfig;
    const bool isValid = isAlreadyValidated ? isCurrentValid : ValidateAndReport(eventConfig);
    if (isValid) AddIfSelectable(eventConfig);
  }
  // Iterates over a copy, because the list may change when an event reaches its conditions. The
  // current event is included, as its checks may have been stopped above.
  for (const SharedEvent& event : std::vector(_selectableEvents)) event->StartChecking();
  _isPrepared = true;
  _isUpdating = false;
  return eventToResume;
}

// Keeps the current event even if the server no longer lists it.
void Selection::RemoveAllExceptCurrentEvent() {
  // Other owners may keep these events alive, so removing them from the list wouldn't be enough to
  // stop their checks.
  for (const SharedEvent& event : _selectableEvents) event->StopChecking();
  _selectableEvents.clear();
  if (const SharedEvent current = _currentEvent.Event()) _selectableEvents.push_back(current);
}

void Selection::AddIfSelectable(const LiveOpsEventConfig& eventConfig) {
  // Also applies if the configs contain an id twice: the first event created for it stays.
  const bool isAlreadyListed = GetSelectableById(eventConfig.id) != nullptr;
  if (isAlreadyListed) return;
  if (const SharedEvent event = CreateEventIfSelectable(eventConfig)) _selectableEvents.push_back(event);
}

Selection::SharedEvent Selection::TryResumeEvent(const LiveOpsEventConfig& eventConfig) {
  auto progress = _services.ProgressCollection.GetProgress<LiveOpsEventProgress>(eventConfig.id);
  if (eventConfig.id < 1 || !progress) return nullptr;
  const bool isFinished = progress->IsCustomValue(LiveOpsEventProgress::Finished);
  if (isFinished) return nullptr;
  // If the device's clock was set back, the event's start may be in the future. Such an event continues for
  // one day. It is then suspended until its start time, or can start again from the beginning if the player
  // hasn't completed any of its levels.
  RememberSinceWhenClockIsWrong(*progress, eventConfig.id);
  // Relies on the call above, which clears the mark once the clock is right again. An old mark
  // would otherwise suspend the event.
  if (HasClockBeenWrongForOneDay(*progress)) return nullptr;
  if (_finisher.FinishIfExpired(eventConfig, *progress)) return nullptr;
  // The event has already started in an earlier session, so its conditions don't need to be met
  // again.
  constexpr bool mustCheckConditionsAgain = false;
  return std::make_shared<LiveOpsEvent>(eventConfig, *progress, mustCheckConditionsAgain, _services);
}

void Selection::RememberSinceWhenClockIsWrong(LiveOpsEventProgress& progress, int eventId) {
  const core::LocalTime now = LiveOpsTimeManager::Now();
  const std::optional<core::LocalTime> clockWrongSince = ReadClockWrongSince(progress);
  const bool isClockWrong = progress.HasImpossibleStartTime();
  // A mark in the future means that the clock was set back again, so it is replaced. For example,
  // if a mark from Friday were kept after a change to Monday, the event would continue until
  // Saturday instead of Tuesday.
  const bool wasNoticedEarlier = clockWrongSince && *clockWrongSince <= now;
  const bool isUpToDate = isClockWrong ? wasNoticedEarlier : !clockWrongSince;
  if (isUpToDate) return;
  // Stays empty if the clock is right, which clears the mark.
  std::optional<std::string> since;
  if (isClockWrong) since = std::to_string(LiveOpsTimeManager::ToLiveOpsLong(now));
  progress.SetNonSyncableCustomValue(LiveOpsEventProgress::StartInFutureSince, std::move(since));
  _services.ProgressCollection.SetProgress(eventId, progress);
}

Selection::SharedEvent Selection::CreateEventIfSelectable(const LiveOpsEventConfig& eventConfig) {
  if (_services.CommonProgress.IsEventFinished(eventConfig.id)) return nullptr;
  LiveOpsEventProgress progress =
      _services.ProgressCollection.GetProgress<LiveOpsEventProgress>(eventConfig.id)
          .value_or(LiveOpsEventProgress::GetStartProgress(eventConfig.id));
  // Runs before OfferOrFinish(), so that expiry is judged by fresh progress and not by the
  // impossible start time.
  if (progress.HasImpossibleStartTime()) {
    const bool wouldLoseLevels = progress.IsCustomValue(LiveOpsEventProgress::HasDoneLevels);
    if (wouldLoseLevels) return nullptr;
    progress = LiveOpsEventProgress::GetStartProgress(eventConfig.id);
  }
  if (!OfferOrFinish(eventConfig, progress)) return nullptr;
  constexpr bool mustCheckConditions = true;
  return std::make_shared<LiveOpsEvent>(eventConfig, progress, mustCheckConditions, _services);
}

// Removes the events that can't be selected now, and finishes those that can never be selected again. Stops
// at an available event for new players, because GetPriorityEvent() doesn't consider the events before it
// either.
void Selection::RemoveUnavailableEvents() {
  // A copy, because events are erased from the list during the loop. The order must match that of
  // GetPriorityEvent().
  const std::vector<SharedEvent> events = _selectableEvents;
  for (const SharedEvent& event : std::views::reverse(events)) {
    const bool isFinished = _services.CommonProgress.IsEventFinished(event->Id());
    // Finished events are sorted out first, because OfferOrFinish() could otherwise offer them or
    // finish them again.
    const bool isAvailable = !isFinished && OfferOrFinish(event->Config(), event->Progress());
    if (!isAvailable)
      std::erase(_selectableEvents, event);
    else if (event->IsStartEvent())
      return;
  }
}

// Iterates backwards, so that the last event is chosen if several have the same priority.
Selection::SharedEvent Selection::GetPriorityEvent() const {
  const int preferredId = _services.CommonProgress.CurrentEventId();
  SharedEvent selected;
  // For example, if events 1, 2 and 3 have equal priority, 3 is selected first and 2 doesn't
  // replace it. Event 1 does so only if it is the preferred one.
  for (const SharedEvent& event : std::views::reverse(_selectableEvents)) {
    const bool canStart = event->AreConditionsReached();
    const bool mustStartBeforeOthers = event->IsStartEvent();
    // Overrides an event selected earlier in the loop. If the event for new players can't start
    // yet, null is returned, so that all others wait for it.
    if (mustStartBeforeOthers) return canStart ? event : nullptr;
    if (canStart && IsBetterChoice(event->Config(), selected.get(), preferredId)) selected = event;
  }
  return selected;
}

bool Selection::OfferOrFinish(const LiveOpsEventConfig& eventConfig, LiveOpsEventProgress& progress) {
  // Expiry comes first, so that an expired event for new players is finished even if it was
  // offered earlier.
  if (_finisher.FinishIfExpired(eventConfig, progress)) return false;
  const bool isOnlyForNewPlayers = eventConfig.start_event;
  return !isOnlyForNewPlayers || OfferOrFinishStartEvent(eventConfig, progress);
}

// --- start events (for new players only)

bool Selection::OfferOrFinishStartEvent(const LiveOpsEventConfig& eventConfig,
                                        LiveOpsEventProgress& progress) {
  const SharedEvent current = _currentEvent.Event();
  const bool isOtherEventRunning = current && current->Id() != eventConfig.id;
  // The event isn't finished here, so it can still be offered once the other one has ended.
  if (isOtherEventRunning) return false;
  const bool wasAvailableEarlier = progress.IsCustomValue(LiveOpsEventProgress::StartEvent);
  if (wasAvailableEarlier) return true;
  // Only the first check finishes the event permanently. Exceeding the limits merely keeps it from
  // being offered.
  if (_finisher.FinishIfPlayerIsNotNew(eventConfig) || !IsWithinNewPlayerLimits(eventConfig)) return false;
  // Let the player start this event later, even if they are no longer new then.
  progress.SetCustomValue(LiveOpsEventProgress::StartEvent);
  // Saved as soon as the event is offered, not when it starts, so the offer survives a restart
  // while its conditions are still unmet.
  _services.ProgressCollection.SetProgress(eventConfig.id, progress);
  return true;
}

bool Selection::IsWithinNewPlayerLimits(const LiveOpsEventConfig& eventConfig) const {
  const LiveopsEventConditionsMeta limits = eventConfig.GetConditionsMeta();
  const core::LocalTime installDate = _services.CommonProgress.InstallDate();
  // Counts calendar days, not periods of 24 hours: from Monday 23:00 to Tuesday 01:00 is one day.
  const double daysSinceInstall = (LiveOpsTimeManager::Now().Date() - installDate.Date()).TotalDays();
  // A limit of 0 or less means no limit. The limit itself is still allowed: with a limit of 3, day
  // 3 passes and day 4 doesn't.
  const auto exceeds = [](double value, int limit) { return limit > 0 && value > limit; };
  return !exceeds(daysSinceInstall, limits.max_days_after_install) &&
         !exceeds(_services.AppState.SessionNumber(), limits.max_sessions_after_install);
}

}  // namespace seasons
