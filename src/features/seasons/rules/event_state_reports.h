// Reports to analytics which states the seasonal events reach. Stores the last state of each event, to report
// the end of an event that the server no longer lists.
#pragma once

#include "features/seasons/wire/progress.h"

namespace core {
class IDataProvider;
}

namespace seasons {

// Identifies an event in analytics.
struct EventTag {
  static constexpr int UnknownSegment = -1;

  std::string AnalyticsId;
  int Id = NoEvent;
  int Segment = 0;
};

enum class AnalyticsEventState {
  state_new = 1,
  state_wait = 10,
  state_active = 20,
  state_completed = 30,
  state_finished = 40,
  state_disappeared = 50
};

struct LiveOpsStateEventData {
  int Uid = 0;
  AnalyticsEventState State = AnalyticsEventState::state_new;
  int SegmentId = -1;
  std::int64_t FinishDate = 0;  // 0 if unknown
  bool IsStartEvent = false;
  std::string AnalyticsId;
  bool IsUpdated = false;  // whether the latest list contains the event
};
struct LiveOpsStateData {
  std::vector<LiveOpsStateEventData> Events;
};

class EventStateReports {
 public:
  explicit EventStateReports(core::IDataProvider& store);

  void Report(const EventTag& event, AnalyticsEventState state, std::string_view message);
  // Stores the event's segment. Also stores its finish time, unless an earlier call has already done so.
  void StoreStart(const EventTag& event, std::int64_t packedFinishTime);
  // Reports new events. If the list is from the server, also reports events that it no longer contains.
  void ReportListChanges(const LiveOpsConfig& config, bool isFromCache, int currentEventId);

 private:
  LiveOpsStateEventData* FindRecord(int eventId);
  void StoreState(const EventTag& event, AnalyticsEventState state);
  // Both functions return true if they have sent any reports.
  bool AddAndReportNewEvents(const LiveOpsConfig& config);
  bool ReportUnpublishedEvents(int currentEventId);
  static void ReportUnpublished(LiveOpsStateEventData& record, int currentEventId);
  void Save();

  core::IDataProvider& _store;
  LiveOpsStateData _eventStates;
};

}  // namespace seasons
