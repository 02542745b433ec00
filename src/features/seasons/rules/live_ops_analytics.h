// Sends analytics about the seasonal events.
#pragma once

#include "features/seasons/rules/event_state_reports.h"

namespace seasons {

// The onboarding steps of an event. Each one is reported once.
namespace OnBoardingStep {
inline constexpr std::string_view BannerTapped = "1";
inline constexpr std::string_view ScreenOpened = "2";
inline constexpr std::string_view TutorialOpened = "3";  // followed by ".1", ".2" and so on for its pages
inline constexpr std::string_view LevelStarted = "4";
inline constexpr std::string_view LevelFinished = "5";
inline constexpr std::string_view ReturnedAfterLevel = "6";
}  // namespace OnBoardingStep

// Where the event's screen was opened from. The values are bit flags.
enum class LiveOpsScreenPlacement {
  None = 0,
  Tutorial = 1,
  RewardPopup = 2,
  GameScreen = 4,
  WinScreen = 8,
  Banner = 16,
  LoseScreen = 32,
  Deeplink = 64,
  LosePlacements = RewardPopup | GameScreen | WinScreen | LoseScreen
};

// Where a screen or popup was opened from. The names are those that analytics uses.
enum class OpenPlacement {
  none = 0,
  g_startscreen = 1,
  g_event_banner_active = 2,
  g_event_winscreen = 3,
  ge_screen = 4,
  g_event_gamescreen = 5,
  g_event_losescreen = 6,
  g_event_deeplink = 7
};
// Converts a placement to the type that analytics uses. Throws std::out_of_range for None and for combined
// flags.
OpenPlacement GetAnalytics(LiveOpsScreenPlacement placement);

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

class LiveOpsAnalytics {
 public:
  explicit LiveOpsAnalytics(core::IDataProvider& store) : _states(store) {}

  // --- screens
  static void ReportPopupOpened(const EventTag& event, PopupType type, OpenPlacement placement);
  static void ReportPopupClosed(const EventTag& event, PopupType type, CloseAction action);
  static void LiveOpsOnBoarding(const EventTag& event, std::string_view step);
  static void ReportBannerShown(const EventTag& event, bool isReady, std::string_view bannerType);
  static void ReportLoadingScreen(const EventTag& event);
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
  static void LiveOpsLevelFinish(const EventTag& event, const Level& level, int seconds,
                                 std::string_view boosters);
  static void LiveOpsLevelLose(const EventTag& event, const Level& level, int seconds);
  const std::string& LastLevelId() const { return _lastLevel.Id; }
  int LastLevelNum() const { return _lastLevel.Number; }
  static void ReportStageFinished(const EventTag& event, int stageIndex);
  static void ReportRewards(const EventTag& event, const RewardItems& rewards);

  // --- packs
  static void ReportDownloadError(const EventTag& event, FailReason reason, int seconds,
                                  std::string_view message);
  static void ReportDownloadFinished(const EventTag& event, int seconds, std::int64_t freeBytes);
  static void ReportPackDownloaded(const EventTag& event, int seconds, std::int64_t freeBytes,
                                   std::string_view url, LiveOpsResourceType type, bool isUpdate);
  static void ReportValidationError(const EventTag& event, FailReason reason, std::string_view message);
  static void ReportSegmentChanged(const EventTag& eventBefore, std::string_view levelPackUrl);

  // --- states of an event
  void ReportEventStarted(const EventTag& event, LiveOpsEventType type, std::int64_t packedFinishTime);
  static void ReportEventEnded(const EventTag& event, LiveOpsEventType type, FinishReason reason, int stage);
  void LiveOpsState(const EventTag& event, AnalyticsEventState state, std::string_view message = {}) {
    _states.Report(event, state, message);
  }
  void ConfigUpdated(const LiveOpsConfig& config, bool isFromCache, int currentEventId) {
    _states.ReportListChanges(config, isFromCache, currentEventId);
  }

 private:
  EventStateReports _states;
  Level _lastLevel;
};

}  // namespace seasons
