/*
 * Keeps one stored record per event and sends a report when an event reaches a state. Report()
 * first updates the record and then sends, whereas StoreStart() only fills in the segment and
 * finish time of an existing record. ReportListChanges() compares the records with a new list:
 * unknown events are added and reported, and events missing from a server list get their
 * outstanding end states, so it relies on what the other calls stored. The records are loaded
 * once, and Save() writes them all back.
 */
#include "features/seasons/rules/event_state_reports.h"

#include <algorithm>

#include "core/saves/data_provider.h"
#include "features/seasons/rules/live_ops_time.h"
#include "platform/analytics/vardimont_analytics.h"

// Maps each member to its key in the stored JSON. Renaming a key would cut off the values that
// were saved under the old name.
template <>
struct core::JsonRecord<seasons::LiveOpsStateEventData> {
  using T = seasons::LiveOpsStateEventData;
  static constexpr std::tuple Fields{JsonField{"Uid", &T::Uid},
                                     JsonField{"State", &T::State},
                                     JsonField{"SegmentId", &T::SegmentId},
                                     JsonField{"FinishDate", &T::FinishDate},
                                     JsonField{"IsStartEvent", &T::IsStartEvent},
                                     JsonField{"AnalyticsId", &T::AnalyticsId},
                                     JsonField{"IsUpdated", &T::IsUpdated}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsStateData> {
  using T = seasons::LiveOpsStateData;
  static constexpr std::tuple Fields{JsonField{"Events", &T::Events}};
};

namespace seasons {

using enum AnalyticsEventState;

namespace {
constexpr std::string_view StateDataKey = "liveops_state_2.3";
// For example, state_new (1) gives index 0, "new", and state_active (20) gives index 2, "active".
constexpr std::string_view StateNames[]{"new",       "wait",     "active",
                                        "completed", "finished", "disappeared"};  // index: state / 10

void SendState(const EventTag& event, AnalyticsEventState state, std::string_view message = {}) {
  // If the stored state is damaged, the index may be too large.
  const auto nameIndex = static_cast<std::size_t>(static_cast<int>(state) / 10);
  platform::VardimontAnalytics::Create("liveops_state")
      .AddParam("id", event.AnalyticsId)
      .AddParam("uid", event.Id)
      .AddParam("module_ver", ModuleVersion)
      .AddParam("state", nameIndex < std::size(StateNames) ? StateNames[nameIndex] : "")
      .AddParam("segment_id", event.Segment)
      .AddOptionalParam("message", !message.empty(), message)
      .Send();
}

// Reports the states that the event has reached because its time was up, but that haven't been reported yet.
void SendMissedEndStates(const EventTag& event, AnalyticsEventState lastReported) {
  // An event last reported as active gets both reports, completed and then finished. One last
  // reported as completed gets only the second, and one that was still waiting gets neither,
  // because it never ran.
  if (lastReported == state_active) SendState(event, state_completed, "time");
  if (lastReported == state_active || lastReported == state_completed)
    SendState(event, state_finished, "hidden");
}
}  // namespace

EventStateReports::EventStateReports(core::IDataProvider& store)
    : _store(store), _eventStates(store.GetValue<LiveOpsStateData>(StateDataKey)) {}

void EventStateReports::StoreStart(const EventTag& event, std::int64_t packedFinishTime) {
  // Events without a record are ignored here, so Report() or ReportListChanges() must have added
  // the event before.
  LiveOpsStateEventData* record = FindRecord(event.Id);
  if (!record) return;
  const bool isFinishDateMissing = record->FinishDate == 0;
  const bool hasSegmentChanged = record->SegmentId != event.Segment;
  // The first known finish time is kept, even if a later call passes another one.
  if (isFinishDateMissing) record->FinishDate = packedFinishTime;
  record->SegmentId = event.Segment;
  if (isFinishDateMissing || hasSegmentChanged) Save();
}

void EventStateReports::Report(const EventTag& event, AnalyticsEventState state, std::string_view message) {
  StoreState(event, state);
  SendState(event, state, message);
}

// The stored state never goes back: if 40 (finished) is stored and 20 (active) is reported, the
// record keeps 40, although Report() still sends 20. A changed segment is stored in either case.
void EventStateReports::StoreState(const EventTag& event, AnalyticsEventState state) {
  LiveOpsStateEventData* record = FindRecord(event.Id);
  const bool isNew = !record;
  if (isNew)
    record = &_eventStates.Events.emplace_back(
        LiveOpsStateEventData{.Uid = event.Id, .AnalyticsId = event.AnalyticsId});
  const bool hasChanged = isNew || state > record->State || event.Segment != record->SegmentId;
  if (!hasChanged) return;
  record->State = std::max(record->State, state);
  record->SegmentId = event.Segment;
  Save();
}

void EventStateReports::ReportListChanges(const LiveOpsConfig& config, bool isFromCache, int currentEventId) {
  const bool hasNewEvents = AddAndReportNewEvents(config);
  // This must come after the new events are added and before the unpublished ones are reported,
  // because ReportUnpublishedEvents() reads these flags. They are recalculated on each call, so a
  // change in them alone isn't saved.
  for (LiveOpsStateEventData& record : _eventStates.Events)
    record.IsUpdated = config.Find(record.Uid) != nullptr;
  // A cached list may be outdated, so an event missing from it doesn't count as unpublished.
  const bool hasUnpublishedEvents = !isFromCache && ReportUnpublishedEvents(currentEventId);
  if (hasNewEvents || hasUnpublishedEvents) Save();
}

bool EventStateReports::AddAndReportNewEvents(const LiveOpsConfig& config) {
  bool hasNewEvents = false;
  for (const LiveOpsEventConfig& event : config.content) {
    if (FindRecord(event.id)) continue;
    LiveOpsStateEventData record{
        .Uid = event.id, .IsStartEvent = event.start_event, .AnalyticsId = event.analytics_id};
    // Without a start date, the finish time stays 0 (unknown) until StoreStart() provides it.
    if (const auto start = event.GetStartDate())
      record.FinishDate = LiveOpsTimeManager::ToLiveOpsLong(start->AddSeconds(event.duration));
    _eventStates.Events.push_back(std::move(record));
    SendState({.AnalyticsId = event.analytics_id, .Id = event.id}, state_new);
    hasNewEvents = true;
  }
  return hasNewEvents;
}

bool EventStateReports::ReportUnpublishedEvents(int currentEventId) {
  bool hasUnpublishedEvents = false;
  for (LiveOpsStateEventData& record : _eventStates.Events) {
    const bool isPublished = record.IsUpdated;
    if (isPublished || record.State == state_disappeared) continue;
    ReportUnpublished(record, currentEventId);
    hasUnpublishedEvents = true;
  }
  return hasUnpublishedEvents;
}

void EventStateReports::ReportUnpublished(LiveOpsStateEventData& record, int currentEventId) {
  const EventTag event{record.AnalyticsId, record.Uid, record.SegmentId};
  const bool isFinishDateKnown = record.FinishDate > 0;
  // Without a finish time, it's impossible to tell whether the event is over, so its last state is
  // repeated and the record stays unchanged.
  if (!isFinishDateKnown) return SendState(event, record.State, "unpublished");
  const bool isOver = LiveOpsTimeManager::FromLiveopsLong(record.FinishDate) < LiveOpsTimeManager::Now();
  const bool isCurrent = record.Uid == currentEventId;
  // For example, an event last reported as active whose time is up sends completed, finished and
  // disappeared, in this order. The current event skips the first two, because it is still in use.
  if (isOver && !isCurrent) SendMissedEndStates(event, record.State);
  // This is the highest state, so StoreState() can't lower it, and later lists don't report the
  // event as unpublished again.
  record.State = state_disappeared;
  SendState(event, state_disappeared, isOver ? "completed" : "unpublished");
}

// The pointer becomes invalid when an event is added to the list, so don't keep it beyond that.
LiveOpsStateEventData* EventStateReports::FindRecord(int eventId) {
  const auto found = std::ranges::find(_eventStates.Events, eventId, &LiveOpsStateEventData::Uid);
  return found == _eventStates.Events.end() ? nullptr : &*found;
}

void EventStateReports::Save() {
  _store.SetValue(StateDataKey, _eventStates);
}

}  // namespace seasons
