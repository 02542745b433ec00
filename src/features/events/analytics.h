// Sends analytics about live events. Parameters passed in `extra` are added after the fixed ones
// and can't override them.
//
//   analytics::Screen(event.Meta(), EventScreenType::ge_screen, placement, {{"progress", 3}});
#pragma once

#include <optional>
#include <span>
#include <string_view>

#include "core/json/json_value.h"
#include "features/events/event_levels.h"
#include "features/events/event_rewards.h"
#include "features/events/wire/master_config.h"
#include "platform/analytics/handled_exception.h"

namespace events {

// Identifies the live event, or the type of live event, that an analytics event is about.
struct AnalyticsEventMeta {
  std::string AnalyticsId;
  std::uint32_t EventId = 0;
  std::string EventTypeName;
  std::string ModuleVersion;
  std::uint32_t Segment = 0;
};
AnalyticsEventMeta FrameworkMeta();  // for analytics that isn't about a single event or module

using Additions = core::Json::Object;
using ExceptionReason = platform::HandledExceptionReason;

// Parameter values that several types of live events use. Other values are allowed too.
struct EventState {
  static constexpr const char *New = "new", *wait = "wait", *active = "active", *completed = "completed",
                              *time_out = "time_out", *disappeared = "disappeared",
                              *terminated = "terminated";
};
struct EventFinishReason {
  static constexpr const char *win = "win", *time = "time", *skipped = "skipped";
};
struct EventScreenType {
  static constexpr const char *g_event_reward = "g_event_reward", *g_event_tutorial = "g_event_tutorial",
                              *g_event_time_over = "g_event_time_over", *g_event_win = "g_event_win",
                              *g_event_no_connection = "g_event_no_connection",
                              *g_event_smth_wrong = "g_event_smth_wrong",
                              *g_event_full_storage = "g_event_full_storage", *ge_screen = "ge_screen";
};
struct ScreenActionType {
  static constexpr const char *play = "play", *Continue = "continue", *ok = "ok", *back = "back",
                              *contact_us = "contact_us", *tutorial = "tutorial";
};
struct WidgetActionType {
  static constexpr const char* open = "open";
};
struct OpenPlacement {
  static constexpr const char *ge_banner_coming_soon = "ge_banner_coming_soon",
                              *g_startscreen = "g_startscreen",
                              *g_event_banner_active = "g_event_banner_active",
                              *g_event_reminder = "g_event_reminder",
                              *g_event_winscreen = "g_event_winscreen",
                              *g_event_gamescreen = "g_event_gamescreen", *ge_screen = "ge_screen",
                              *g_event_no_connection = "g_event_no_connection",
                              *g_event_smth_wrong = "g_event_smth_wrong",
                              *g_event_full_storage = "g_event_full_storage";
};

namespace analytics {

using Meta = AnalyticsEventMeta;
using Text = std::string_view;

// --- errors
void GameHandledException(const Meta& module, Text source, ExceptionReason reason, Text subject = {},
                          Text message = {});
void GameHandledExceptionInternal(Text source, ExceptionReason reason, Text subject = {}, Text message = {});
void DownloadError(const Meta& meta, Text subject, Text reason, Text message, Text url,
                   const Additions& extra = {});
void ValidationError(const Meta& meta, Text subject, Text message, const Additions& extra = {});

// --- downloads and modules
struct Download {
  EventPackageType Category;
  std::string Url;
  std::uint32_t Seconds = 0;
  float FreeMegabytes = 0;
  bool IsUpdate = false;
};
void DownloadSuccess(const Meta& meta, const Download& download);
void AvailabilityChanged(Text typeName, Text version, bool isModuleEnabled, bool allowsNewEvents);

// --- screens
void ShowLoading(const Meta& meta);
void ShowBanner(const Meta& meta, bool isReady, Text bannerType, const Additions& extra = {});
void Screen(const Meta& meta, Text screen, Text placement, const Additions& extra = {});
void ScreenAction(const Meta& meta, Text screen, Text action, const Additions& extra = {});
void Deeplink(const Meta& meta, Text url, bool isAccepted, const Additions& extra = {});
void Onboarding(const Meta& meta, Text step, int totalSteps, const Additions& extra = {});
void WidgetShow(const Meta& meta, const Additions& extra = {});
void WidgetAction(const Meta& meta, Text action, const Additions& extra = {});

// --- event progress
void EventStateChanged(const Meta& meta, Text state, Text message = {}, const Additions& extra = {});
void EventStart(const Meta& meta, const Additions& extra = {});
void EventRestart(const Meta& meta, std::uint32_t attempt, const Additions& extra = {});
void EventFinish(const Meta& meta, Text reason, std::uint32_t stage, const Additions& extra = {});
void ProgressChanged(const Meta& meta, const Additions& extra = {});
void StageFinish(const Meta& meta, std::uint32_t stage, std::uint32_t seconds, const Additions& extra = {});
void RewardClaim(const Meta& meta, std::uint32_t seconds, std::optional<std::uint32_t> awardId,
                 std::span<const EventsReward> rewards, const Additions& extra = {});

// --- event levels
void LevelStart(const EventPlayRequest& level, const Meta& meta, std::uint32_t stage,
                const Additions& extra = {});
void LevelFinish(const EventPlayRequest& level, const Meta& meta, std::uint32_t stage,
                 const NamedAmounts& boosters, std::uint32_t seconds, const Additions& extra = {});
void LevelLose(const EventPlayRequest& level, const Meta& meta, std::uint32_t stage, std::uint32_t seconds,
               const Additions& extra = {});

std::string FormatToString(const NamedAmounts& entries);  // "hints:2,smart_hints:0"
// Sends the analytics event `name` with `parameters`, followed by `extra`. Their order is kept.
void Send(Text name, Additions parameters, const Additions& extra = {});

}  // namespace analytics
}  // namespace events
