#include "features/events/analytics.h"

#include <algorithm>

#include "base/text.h"
#include "base/text_list.h"
#include "platform/analytics/module_exception.h"

namespace events {

AnalyticsEventMeta FrameworkMeta() {
  return {.EventTypeName = "events.core", .ModuleVersion = "1.3.0"};
}

namespace analytics {

namespace {
Additions::value_type Parameter(const char* name, Text text) {
  return {name, std::string(text)};
}

Additions::value_type Parameter(const char* name, std::uint32_t number) {
  return {name, std::int64_t{number}};
}

Additions::value_type Segment(const Meta& meta) {
  return Parameter("segment_id", meta.Segment);
}

// Returns the parameters that identify the event, followed by `parameters` and the module version.
Additions EventParameters(const Meta& meta, const Additions& parameters) {
  Additions result{{"id", meta.AnalyticsId}, Parameter("uid", meta.EventId), {"lo_type", meta.EventTypeName}};
  result.insert(result.end(), parameters.begin(), parameters.end());
  result.emplace_back("module_ver", meta.ModuleVersion);
  return result;
}

void SendAbout(const Meta& meta, Text name, const Additions& parameters, const Additions& extra = {}) {
  Send(name, EventParameters(meta, parameters), extra);
}

void SendLevelEvent(Text name, const EventPlayRequest& level, Meta meta, std::uint32_t stage,
                    Additions parameters, const NamedAmounts* boosters, const Additions& extra) {
  meta.AnalyticsId = level.EventAnalyticsId;
  meta.EventId = level.EventId;
  parameters.push_back(Parameter("level_num", level.LevelNum));
  parameters.emplace_back("level_id", level.LevelId);
  if (boosters) parameters.emplace_back("boosters", FormatToString(*boosters));
  parameters.push_back(Segment(meta));
  parameters.push_back(Parameter("stage", stage));
  parameters.push_back(Parameter("difficulty_level", level.Difficulty));
  SendAbout(meta, name, parameters, extra);
}
}  // namespace

void Send(Text name, Additions parameters, const Additions& extraParameters) {
  for (const auto& parameter : extraParameters)
    if (std::ranges::count(parameters, parameter.first, &Additions::value_type::first) == 0)
      parameters.push_back(parameter);
  platform::VardimontAnalytics::SendEvent(name, parameters);
}

std::string FormatToString(const NamedAmounts& amounts) {
  base::TextList text;
  for (const auto& [key, value] : amounts) text.Add("{0}:{1}", key, value);
  return text.Text();
}

// --- errors

void GameHandledException(const Meta& module, Text source, ExceptionReason reason, Text subject,
                          Text message) {
  const auto ifGiven = [](Text text) { return text.empty() ? std::nullopt : std::optional(text); };
  platform::ModuleExceptions{module.EventTypeName, module.ModuleVersion}.Send(
      source, base::NameOf(reason), ifGiven(subject), ifGiven(message));
}

void GameHandledExceptionInternal(Text source, ExceptionReason reason, Text subject, Text message) {
  GameHandledException(FrameworkMeta(), source, reason, subject, message);
}

void DownloadError(const Meta& meta, Text subject, Text reason, Text message, Text url,
                   const Additions& extra) {
  const Additions parameters{Parameter("object", subject), Parameter("reason", reason),
                             Parameter("message", message), Parameter("url", url)};
  SendAbout(meta, "lo_download_error", parameters, extra);
}

void ValidationError(const Meta& meta, Text subject, Text message, const Additions& extra) {
  SendAbout(meta, "lo_validation_error", {Parameter("object", subject), Parameter("message", message)},
            extra);
}

// --- downloads and modules

void DownloadSuccess(const Meta& meta, const Download& download) {
  SendAbout(meta, "lo_package_download_success",
            {Parameter("time_1s", download.Seconds),
             {"disk_space", core::Json::FromNumber(download.FreeMegabytes)},
             {"url", download.Url},
             {"category", base::ToLower(base::NameOf(download.Category))},
             {"update", download.IsUpdate ? "true" : "false"}});
}

void AvailabilityChanged(Text typeName, Text version, bool isModuleEnabled, bool allowsNewEvents) {
  Send("lo_availability", {Parameter("lo_type", typeName),
                           {"state", isModuleEnabled ? "on" : "off"},
                           {"result", allowsNewEvents ? "on" : "off"},
                           Parameter("module_ver", version)});
}

// --- screens

void ShowLoading(const Meta& meta) {
  SendAbout(meta, "lo_show_loading", {});
}

void ShowBanner(const Meta& meta, bool isReady, Text bannerType, const Additions& extra) {
  const auto type = Parameter("type", bannerType.empty() ? "standard" : bannerType);
  SendAbout(meta, "lo_show_banner", {Segment(meta), {"state", isReady ? "ready" : "loading"}, type}, extra);
}

void Screen(const Meta& meta, Text screen, Text placement, const Additions& extra) {
  SendAbout(meta, "lo_screen", {Parameter("type", screen), Parameter("placement", placement), Segment(meta)},
            extra);
}

void ScreenAction(const Meta& meta, Text screen, Text action, const Additions& extra) {
  SendAbout(meta, "lo_screen_action", {Parameter("type", screen), Parameter("action", action), Segment(meta)},
            extra);
}

void Deeplink(const Meta& meta, Text url, bool isAccepted, const Additions& extra) {
  SendAbout(meta, "lo_deeplink", {Parameter("url", url), {"result", isAccepted ? 1 : 0}}, extra);
}

void Onboarding(const Meta& meta, Text step, int totalSteps, const Additions& extra) {
  SendAbout(meta, "lo_onboarding", {Parameter("step", step), {"total_steps", totalSteps}}, extra);
}

void WidgetShow(const Meta& meta, const Additions& extra) {
  SendAbout(meta, "lo_widget", {}, extra);
}

void WidgetAction(const Meta& meta, Text action, const Additions& extra) {
  SendAbout(meta, "lo_widget_action", {Parameter("action", action)}, extra);
}

// --- event progress

void EventStateChanged(const Meta& meta, Text state, Text message, const Additions& extra) {
  Additions parameters = EventParameters(meta, {Segment(meta), Parameter("message", message)});
  parameters.insert(parameters.begin(), Parameter("state", state));
  Send("lo_state", std::move(parameters), extra);
}

void EventStart(const Meta& meta, const Additions& extra) {
  SendAbout(meta, "lo_start", {Segment(meta)}, extra);
}

void EventRestart(const Meta& meta, std::uint32_t attempt, const Additions& extra) {
  SendAbout(meta, "lo_restart", {Segment(meta), Parameter("attempt_num", attempt)}, extra);
}

void EventFinish(const Meta& meta, Text reason, std::uint32_t stage, const Additions& extra) {
  SendAbout(meta, "lo_finish", {Parameter("reason", reason), Parameter("stage", stage), Segment(meta)},
            extra);
}

void ProgressChanged(const Meta& meta, const Additions& extra) {
  SendAbout(meta, "lo_progress", {Segment(meta)}, extra);
}

void StageFinish(const Meta& meta, std::uint32_t stage, std::uint32_t seconds, const Additions& extra) {
  SendAbout(meta, "lo_stage_finish",
            {Parameter("time_1s", seconds), Segment(meta), Parameter("stage", stage)}, extra);
}

void RewardClaim(const Meta& meta, std::uint32_t seconds, std::optional<std::uint32_t> awardId,
                 std::span<const EventsReward> rewards, const Additions& extra) {
  NamedAmounts claimedRewards;
  if (awardId) claimedRewards.emplace_back("award", std::to_string(*awardId));
  for (const EventsReward& reward : rewards)
    claimedRewards.emplace_back(base::NameOf(reward.RewardType), std::to_string(reward.Amount));
  const auto message = Parameter("message", FormatToString(claimedRewards));
  SendAbout(meta, "lo_reward_claim", {Parameter("time_1s", seconds), Segment(meta), message}, extra);
}

// --- event levels

void LevelStart(const EventPlayRequest& level, const Meta& meta, std::uint32_t stage,
                const Additions& extra) {
  SendLevelEvent("lo_level_start", level, meta, stage, {}, nullptr, extra);
}

void LevelFinish(const EventPlayRequest& level, const Meta& meta, std::uint32_t stage,
                 const NamedAmounts& boosters, std::uint32_t seconds, const Additions& extra) {
  SendLevelEvent("lo_level_finish", level, meta, stage, {Parameter("time_1s", seconds)}, &boosters, extra);
}

void LevelLose(const EventPlayRequest& level, const Meta& meta, std::uint32_t stage, std::uint32_t seconds,
               const Additions& extra) {
  SendLevelEvent("lo_level_lose", level, meta, stage, {Parameter("time_1s", seconds)}, nullptr, extra);
}

}  // namespace analytics
}  // namespace events
