// Sends analytics about the seasonal events. Stores the events' last states, to report the end of an event
// that the server no longer lists.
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

// The onboarding steps of an event. Each one is reported once.
namespace OnBoardingStep {
inline constexpr std::string_view BannerTapped = "1";
inline constexpr std::string_view ScreenOpened = "2";
inline constexpr std::string_view TutorialOpened = "3";  // followed by ".1", ".2" and so on for its pages
inline constexpr std::string_view LevelStarted = "4";
inline constexpr std::string_view LevelFinished = "5";
inline constexpr std::string_view ReturnedAfterLevel = "6";
}  // namespace OnBoardingStep

enum class PopupType {
  g_event_win = 0,
  g_event_time_over = 1,
  ge_screen = 2,
  g_event_reward = 3,
  g_event_no_connection = 4,
  g_event_smth_wrong = 5,
  g_event_full_storage = 6
};
enum class CloseAction {
  play = 0,
  claim = 1,
  continue_ = 2,
  ok = 3,
  go_to_the_postcard = 4,
  back = 5,
  time_end = 6,
  contact_us = 7
};
enum class FinishReason { win = 0, timeout = 1 };
enum class FailReason { server = 1, disk_space = 2, config_error = 3, content = 4, level_pack = 5 };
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
  std::int64_t FinishDate = 0;
  bool IsStartEvent = false;
  std::string AnalyticsId;
  bool IsUpdated = false;  // whether the latest list contains the event
};
struct LiveOpsStateData {
  std::vector<LiveOpsStateEventData> Events;
};

class LiveOpsAnalytics {
 public:
  explicit LiveOpsAnalytics(core::IDataProvider& store);

  // --- screens
  static void LiveOpsPopupOpen(const EventTag& event, PopupType type, OpenPlacement placement);
  static void LiveOpsPopupClose(const EventTag& event, PopupType type, CloseAction action);
  static void LiveOpsOnBoarding(const EventTag& event, std::string_view step);
  static void LiveOpsShowBanner(const EventTag& event, bool isReady, std::string_view bannerType);
  static void LiveOpsShowLoading(const EventTag& event);
  static void LiveOpsDeeplink(std::string_view url, bool result);
  static void HandledException(std::string_view source, std::string_view reason, std::string_view object,
                               std::string_view message);

  // --- levels
  struct Level {
    std::string Id;  // level id and stage, such as "12_2"
    int Number = -1;
    int Difficulty = -1;
    int Column = 0;  // Column and Row start at 1
    int Row = 0;
  };
  void LiveOpsLevelStart(const EventTag& event, const Level& level);
  static void LiveOpsLevelFinish(const EventTag& event, const Level& level, int time1s,
                                 std::string_view boosters);
  static void LiveOpsLevelLose(const EventTag& event, const Level& level, int time1s);
  const std::string& LastLevelId() const { return _lastLevel.Id; }
  int LastLevelNum() const { return _lastLevel.Number; }
  static void LiveOpsStageFinish(const EventTag& event, int stageIndex);
  static void LiveOpsGetReward(const EventTag& event, const RewardItems& rewards);

  // --- packs
  static void LiveOpsDownloadError(const EventTag& event, FailReason reason, int time1s,
                                   std::string_view message);
  static void LiveOpsDownloadSuccess(const EventTag& event, int time1s, std::int64_t freeBytes);
  static void LiveOpsPackageDownloadSuccess(const EventTag& event, int time1s, std::int64_t freeBytes,
                                            std::string_view url, LiveOpsResourceType type, bool isUpdate);
  static void LiveOpsValidationError(const EventTag& event, FailReason reason, std::string_view message);
  static void LiveOpsSegmentChanged(const EventTag& eventBefore, std::string_view levelPackUrl);

  // --- states of an event
  void LiveOpsStart(const EventTag& event, LiveOpsEventType type, std::int64_t finishTimeLong);
  static void LiveOpsFinish(const EventTag& event, LiveOpsEventType type, FinishReason reason, int stage);
  void LiveOpsState(const EventTag& event, AnalyticsEventState state, std::string_view message = {});
  void ConfigUpdated(const LiveOpsConfig& config, bool isFromCache, int currentEventId);

 private:
  LiveOpsStateEventData* FindRecord(int eventId);
  // Both functions return true if they have changed a record.
  bool AddNewEvents(const LiveOpsConfig& config);
  bool ReportUnpublishedEvents(int currentEventId);
  static void ReportUnpublished(LiveOpsStateEventData& record, int currentEventId);
  void Save();

  core::IDataProvider& _store;
  LiveOpsStateData _eventStates;
  Level _lastLevel;
};

}  // namespace seasons
