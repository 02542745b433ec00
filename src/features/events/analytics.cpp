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
core::Json JsonText(Text text) {
  return std::string(text);
}

core::Json JsonNumber(std::uint32_t number) {
  return std::int64_t{number};
}

Additions::value_type SegmentParameter(const Meta& meta) {
  return {"segment_id", JsonNumber(meta.Segment)};
}

// Returns the parameters that identify the event, followed by `parameters` and the module version.
Additions EventParameters(const Meta& meta, const Additions& parameters) {
  Additions result{
      {"id", meta.AnalyticsId}, {"uid", JsonNumber(meta.EventId)}, {"lo_type", meta.EventTypeName}};
  result.insert(result.end(), parameters.begin(), parameters.end());
  result.emplace_back("module_ver", meta.ModuleVersion);
  return result;
}

struct LevelOutcome {
  std::optional<std::uint32_t> SecondsPlayed;
  const NamedAmounts* Boosters = nullptr;
};

void SendLevelEvent(Text name, const EventPlayRequest& level, Meta meta, std::uint32_t stage,
                    const LevelOutcome& outcome, const Additions& extraParameters) {
  meta.AnalyticsId = level.EventAnalyticsId;
  meta.EventId = level.EventId;
  Additions parameters;
  if (outcome.SecondsPlayed) parameters.emplace_back("time_1s", JsonNumber(*outcome.SecondsPlayed));
  parameters.emplace_back("level_num", JsonNumber(level.LevelNum));
  parameters.emplace_back("level_id", level.LevelId);
  if (outcome.Boosters) parameters.emplace_back("boosters", FormatToString(*outcome.Boosters));
  parameters.push_back(SegmentParameter(meta));
  parameters.emplace_back("stage", JsonNumber(stage));
  parameters.emplace_back("difficulty_level", JsonNumber(level.Difficulty));
  Send(name, EventParameters(meta, parameters), extraParameters);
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
                   const Additions& extraParameters) {
  const Additions parameters{{"object", JsonText(subject)},
                             {"reason", JsonText(reason)},
                             {"message", JsonText(message)},
                             {"url", JsonText(url)}};
  Send("lo_download_error", EventParameters(meta, parameters), extraParameters);
}

void ValidationError(const Meta& meta, Text subject, Text message, const Additions& extraParameters) {
  Send("lo_validation_error",
       EventParameters(meta, {{"object", JsonText(subject)}, {"message", JsonText(message)}}),
       extraParameters);
}

// --- downloads and modules

void DownloadSuccess(const Meta& meta, const Download& download) {
  Send("lo_package_download_success",
       EventParameters(meta, {{"time_1s", JsonNumber(download.Seconds)},
                              {"disk_space", core::Json::FromNumber(download.FreeMegabytes)},
                              {"url", download.Url},
                              {"category", base::ToLower(base::NameOf(download.Category))},
                              {"update", download.IsUpdate ? "true" : "false"}}));
}

void AvailabilityChanged(Text typeName, Text version, bool isModuleEnabled, bool allowsNewEvents) {
  Send("lo_availability", {{"lo_type", JsonText(typeName)},
                           {"state", isModuleEnabled ? "on" : "off"},
                           {"result", allowsNewEvents ? "on" : "off"},
                           {"module_ver", JsonText(version)}});
}

// --- screens

void ShowLoading(const Meta& meta) {
  Send("lo_show_loading", EventParameters(meta, {}));
}

void ShowBanner(const Meta& meta, bool isReady, Text bannerType, const Additions& extraParameters) {
  const Additions parameters{SegmentParameter(meta),
                             {"state", isReady ? "ready" : "loading"},
                             {"type", JsonText(bannerType.empty() ? "standard" : bannerType)}};
  Send("lo_show_banner", EventParameters(meta, parameters), extraParameters);
}

void Screen(const Meta& meta, Text screen, Text placement, const Additions& extraParameters) {
  Send("lo_screen",
       EventParameters(
           meta, {{"type", JsonText(screen)}, {"placement", JsonText(placement)}, SegmentParameter(meta)}),
       extraParameters);
}

void ScreenAction(const Meta& meta, Text screen, Text action, const Additions& extraParameters) {
  Send("lo_screen_action",
       EventParameters(meta,
                       {{"type", JsonText(screen)}, {"action", JsonText(action)}, SegmentParameter(meta)}),
       extraParameters);
}

void Deeplink(const Meta& meta, Text url, bool isAccepted, const Additions& extraParameters) {
  Send("lo_deeplink", EventParameters(meta, {{"url", JsonText(url)}, {"result", isAccepted ? 1 : 0}}),
       extraParameters);
}

void Onboarding(const Meta& meta, Text step, int totalSteps, const Additions& extraParameters) {
  Send("lo_onboarding", EventParameters(meta, {{"step", JsonText(step)}, {"total_steps", totalSteps}}),
       extraParameters);
}

void WidgetShow(const Meta& meta, const Additions& extraParameters) {
  Send("lo_widget", EventParameters(meta, {}), extraParameters);
}

void WidgetAction(const Meta& meta, Text action, const Additions& extraParameters) {
  Send("lo_widget_action", EventParameters(meta, {{"action", JsonText(action)}}), extraParameters);
}

// --- event progress

void EventStateChanged(const Meta& meta, Text state, Text message, const Additions& extraParameters) {
  Additions parameters = EventParameters(meta, {SegmentParameter(meta), {"message", JsonText(message)}});
  parameters.emplace(parameters.begin(), "state", JsonText(state));
  Send("lo_state", std::move(parameters), extraParameters);
}

void EventStart(const Meta& meta, const Additions& extraParameters) {
  Send("lo_start", EventParameters(meta, {SegmentParameter(meta)}), extraParameters);
}

void EventRestart(const Meta& meta, std::uint32_t attempt, const Additions& extraParameters) {
  Send("lo_restart", EventParameters(meta, {SegmentParameter(meta), {"attempt_num", JsonNumber(attempt)}}),
       extraParameters);
}

void EventFinish(const Meta& meta, Text reason, std::uint32_t stage, const Additions& extraParameters) {
  Send("lo_finish",
       EventParameters(meta,
                       {{"reason", JsonText(reason)}, {"stage", JsonNumber(stage)}, SegmentParameter(meta)}),
       extraParameters);
}

void ProgressChanged(const Meta& meta, const Additions& extraParameters) {
  Send("lo_progress", EventParameters(meta, {SegmentParameter(meta)}), extraParameters);
}

void StageFinish(const Meta& meta, std::uint32_t stage, std::uint32_t seconds,
                 const Additions& extraParameters) {
  Send("lo_stage_finish",
       EventParameters(
           meta, {{"time_1s", JsonNumber(seconds)}, SegmentParameter(meta), {"stage", JsonNumber(stage)}}),
       extraParameters);
}

void RewardClaim(const Meta& meta, std::uint32_t seconds, std::optional<std::uint32_t> awardId,
                 std::span<const EventsReward> rewards, const Additions& extraParameters) {
  NamedAmounts claimedRewards;
  if (awardId) claimedRewards.emplace_back("award", std::to_string(*awardId));
  for (const EventsReward& reward : rewards)
    claimedRewards.emplace_back(base::NameOf(reward.RewardType), std::to_string(reward.Amount));
  Send("lo_reward_claim",
       EventParameters(meta, {{"time_1s", JsonNumber(seconds)},
                              SegmentParameter(meta),
                              {"message", FormatToString(claimedRewards)}}),
       extraParameters);
}

// --- event levels

void LevelStart(const EventPlayRequest& level, const Meta& meta, std::uint32_t stage,
                const Additions& extraParameters) {
  SendLevelEvent("lo_level_start", level, meta, stage, {}, extraParameters);
}

void LevelFinish(const EventPlayRequest& level, const Meta& meta, std::uint32_t stage,
                 const NamedAmounts& boosters, std::uint32_t seconds, const Additions& extraParameters) {
  SendLevelEvent("lo_level_finish", level, meta, stage, {.SecondsPlayed = seconds, .Boosters = &boosters},
                 extraParameters);
}

void LevelLose(const EventPlayRequest& level, const Meta& meta, std::uint32_t stage, std::uint32_t seconds,
               const Additions& extraParameters) {
  SendLevelEvent("lo_level_lose", level, meta, stage, {.SecondsPlayed = seconds}, extraParameters);
}

}  // namespace analytics
}  // namespace events
