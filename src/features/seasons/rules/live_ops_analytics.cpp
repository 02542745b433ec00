#include "features/seasons/rules/live_ops_analytics.h"

#include <stdexcept>

#include "base/text.h"
#include "base/text_list.h"
#include "platform/analytics/module_exception.h"
#include "platform/analytics/vardimont_analytics.h"

namespace seasons {

using platform::VardimontAnalytics;

namespace {
constexpr int OnBoardingSteps = 6;
constexpr std::int64_t Mebibyte = 1 << 20;

// The names that are sent to analytics, indexed by enum value.
constexpr std::string_view PlacementNames[]{
    "none",      "g_startscreen",      "g_event_banner_active", "g_event_winscreen",
    "ge_screen", "g_event_gamescreen", "g_event_losescreen",    "g_event_deeplink"};
constexpr std::string_view PopupNames[]{"g_event_win",         "g_event_time_over",     "ge_screen",
                                        "g_event_reward",      "g_event_no_connection", "g_event_smth_wrong",
                                        "g_event_full_storage"};
constexpr std::string_view CloseActionNames[]{"play", "claim",    "continue",  "ok", "go_to_the_postcard",
                                              "back", "time_end", "contact_us"};
constexpr std::string_view FinishReasonNames[]{"win", "timeout"};
constexpr std::string_view FailReasonNames[]{"",        "server",    "disk_space", "config_error",
                                             "content", "level_pack"};
constexpr std::string_view PackCategories[]{"resources", "levels", "localization", "banner"};

std::string_view GetAnalyticsName(std::span<const std::string_view> names, auto value) {
  const auto index = static_cast<std::size_t>(value);
  return index < names.size() ? names[index] : "";
}

VardimontAnalytics CreateReport(std::string name, const EventTag& event) {
  VardimontAnalytics report(std::move(name));
  report.AddParam("id", event.AnalyticsId).AddParam("uid", event.Id).AddParam("module_ver", ModuleVersion);
  return report;
}

VardimontAnalytics CreateLevelReport(std::string name, const EventTag& event,
                                     const LiveOpsAnalytics::Level& level) {
  return CreateReport(std::move(name), event)
      .AddParam("level_num", level.Number)
      .AddParam("level_id", level.Id)
      .AddParam("difficulty_level", level.Difficulty);
}

std::string FormatLocation(const LiveOpsAnalytics::Level& level) {
  return base::Format("{0},{1}", level.Column, level.Row);
}
}  // namespace

OpenPlacement GetAnalytics(LiveOpsScreenPlacement placement) {
  using enum LiveOpsScreenPlacement;
  constexpr std::pair<LiveOpsScreenPlacement, OpenPlacement> Placements[]{
      {Tutorial, OpenPlacement::none},
      {RewardPopup, OpenPlacement::none},
      {GameScreen, OpenPlacement::g_event_gamescreen},
      {WinScreen, OpenPlacement::g_event_winscreen},
      {Banner, OpenPlacement::g_event_banner_active},
      {LoseScreen, OpenPlacement::g_event_losescreen},
      {Deeplink, OpenPlacement::g_event_deeplink}};
  for (const auto& [screenPlacement, analyticsPlacement] : Placements)
    if (screenPlacement == placement) return analyticsPlacement;
  throw std::out_of_range("placement");
}

// --- screens

void LiveOpsAnalytics::ReportPopupOpened(const EventTag& event, PopupType type, OpenPlacement placement) {
  CreateReport("liveops_popup_open", event)
      .AddParam("type", GetAnalyticsName(PopupNames, type))
      .AddParam("placement", GetAnalyticsName(PlacementNames, placement))
      .AddParam("segment_id", event.Segment)
      .Send();
}

void LiveOpsAnalytics::ReportPopupClosed(const EventTag& event, PopupType type, CloseAction action) {
  CreateReport("liveops_popup_close", event)
      .AddParam("type", GetAnalyticsName(PopupNames, type))
      .AddParam("action", GetAnalyticsName(CloseActionNames, action))
      .AddParam("segment_id", event.Segment)
      .Send();
}

void LiveOpsAnalytics::LiveOpsOnBoarding(const EventTag& event, std::string_view step) {
  CreateReport("liveops_onboarding", event)
      .AddParam("step", step)
      .AddParam("total_steps", OnBoardingSteps)
      .AddOptionalParam("segment_id", event.Segment != EventTag::UnknownSegment, event.Segment)
      .Send();
}

void LiveOpsAnalytics::ReportBannerShown(const EventTag& event, bool isReady, std::string_view bannerType) {
  CreateReport("liveops_show_banner", event)
      .AddParam("segment_id", event.Segment)
      .AddParam("state", isReady ? "ready" : "loading")
      .AddParam("type", bannerType)
      .Send();
}

void LiveOpsAnalytics::ReportLoadingScreen(const EventTag& event) {
  CreateReport("liveops_show_loading", event).Send();
}

void LiveOpsAnalytics::LiveOpsDeeplink(std::string_view url, bool result) {
  VardimontAnalytics::Create("liveops_deeplink")
      .AddParam("url", url)
      .AddParam("result", result)
      .AddParam("module_ver", ModuleVersion)
      .Send();
}

void LiveOpsAnalytics::HandledException(std::string_view source, std::string_view reason,
                                        std::string_view object, std::string_view message) {
  platform::ModuleExceptions{"liveops", ModuleVersion}.Send(source, reason, object, message);
}

// --- levels

void LiveOpsAnalytics::LiveOpsLevelStart(const EventTag& event, const Level& level) {
  _lastLevel = level;
  CreateLevelReport("liveops_level_start", event, level)
      .AddParam("segment_id", event.Segment)
      .AddParam("loc", FormatLocation(level))
      .Send();
}

void LiveOpsAnalytics::LiveOpsLevelFinish(const EventTag& event, const Level& level, int seconds,
                                          std::string_view boosters) {
  CreateLevelReport("liveops_level_finish", event, level)
      .AddParam("time_1s", seconds)
      .AddParam("loc", FormatLocation(level))
      .AddParam("boosters", boosters)
      .AddParam("segment_id", event.Segment)
      .Send();
}

void LiveOpsAnalytics::LiveOpsLevelLose(const EventTag& event, const Level& level, int seconds) {
  CreateLevelReport("liveops_level_lose", event, level)
      .AddParam("time_1s", seconds)
      .AddParam("segment_id", event.Segment)
      .Send();
}

void LiveOpsAnalytics::ReportStageFinished(const EventTag& event, int stageIndex) {
  CreateReport("liveops_stage_finish", event)
      .AddParam("stage", stageIndex + 1)
      .AddParam("segment_id", event.Segment)
      .Send();
}

void LiveOpsAnalytics::ReportRewards(const EventTag& event, const RewardItems& rewards) {
  base::TextList message;
  for (const LiveOpsRewardItem_v3& reward : rewards) {
    const std::int64_t value =
        reward.Type == LiveOpsRewardType::Medal ? std::int64_t{reward.Id} : reward.Data;
    message.Add("{0}:{1}", base::NameOf(reward.Type), value);
  }
  CreateReport("liveops_get_reward", event).AddParam("message", message.Text()).Send();
}

// --- packs

void LiveOpsAnalytics::ReportDownloadError(const EventTag& event, FailReason reason, int seconds,
                                           std::string_view message) {
  CreateReport("liveops_download_error", event)
      .AddParam("reason", GetAnalyticsName(FailReasonNames, reason))
      .AddParam("time_1s", seconds)
      .AddParam("message", message)
      .Send();
}

void LiveOpsAnalytics::ReportDownloadFinished(const EventTag& event, int seconds, std::int64_t freeBytes) {
  CreateReport("liveops_download_success", event)
      .AddParam("time_1s", seconds)
      .AddParam("disk_space", freeBytes / Mebibyte)
      .Send();
}

void LiveOpsAnalytics::ReportPackDownloaded(const EventTag& event, int seconds, std::int64_t freeBytes,
                                            std::string_view url, LiveOpsResourceType type, bool isUpdate) {
  CreateReport("liveops_package_download_success", event)
      .AddParam("time_1s", seconds)
      .AddParam("disk_space", freeBytes / Mebibyte)
      .AddParam("url", url)
      .AddParam("category", GetAnalyticsName(PackCategories, type))
      .AddParam("update", isUpdate)
      .Send();
}

void LiveOpsAnalytics::ReportValidationError(const EventTag& event, FailReason reason,
                                             std::string_view message) {
  CreateReport("liveops_validation_error", event)
      .AddParam("reason", static_cast<int>(reason))
      .AddParam("message", message)
      .Send();
}

void LiveOpsAnalytics::ReportSegmentChanged(const EventTag& eventBefore, std::string_view levelPackUrl) {
  CreateReport("liveops_segment_changed", eventBefore)
      .AddParam("url", levelPackUrl)
      .AddParam("segment_id", eventBefore.Segment)
      .Send();
}

// --- states of an event

void LiveOpsAnalytics::ReportEventStarted(const EventTag& event, LiveOpsEventType type,
                                          std::int64_t packedFinishTime) {
  CreateReport("liveops_start", event).AddParam("type", type).AddParam("segment_id", event.Segment).Send();
  _states.StoreStart(event, packedFinishTime);
}

void LiveOpsAnalytics::ReportEventEnded(const EventTag& event, LiveOpsEventType type, FinishReason reason,
                                        int stage) {
  CreateReport("liveops_finish", event)
      .AddParam("type", type)
      .AddParam("reason", GetAnalyticsName(FinishReasonNames, reason))
      .AddParam("stage", stage)
      .AddParam("segment_id", event.Segment)
      .Send();
}

}  // namespace seasons
