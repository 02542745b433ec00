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

// Returns the parameters that identify the event, followed by `own` and the module version.
Additions EventParameters(const Meta& meta, const Additions& own) {
  Additions all{{"id", meta.AnalyticsId}, {"uid", JsonNumber(meta.EventId)}, {"lo_type", meta.EventTypeName}};
  all.insert(all.end(), own.begin(), own.end());
  all.emplace_back("module_ver", meta.ModuleVersion);
  return all;
}

void SendLevel(Text name, const EventPlayRequest& level, Meta meta, std::uint32_t stage,
               std::optional<std::uint32_t> seconds, const Boosters* boosters, const Additions& more) {
  meta.AnalyticsId = level.EventAnalyticsId;
  meta.EventId = level.EventId;
  Additions own;
  if (seconds) own.emplace_back("time_1s", JsonNumber(*seconds));
  own.insert(own.end(), {{"level_num", JsonNumber(level.LevelNum)}, {"level_id", level.LevelId}});
  if (boosters) own.emplace_back("boosters", FormatToString(*boosters));
  own.insert(own.end(), {SegmentParameter(meta),
                         {"stage", JsonNumber(stage)},
                         {"difficulty_level", JsonNumber(level.Difficulty)}});
  Send(name, EventParameters(meta, own), more);
}
}  // namespace

void Send(Text name, Additions fixed, const Additions& more) {
  for (const auto& addition : more)
    if (std::ranges::count(fixed, addition.first, &Additions::value_type::first) == 0)
      fixed.push_back(addition);
  platform::VardimontAnalytics::SendEvent(name, fixed);
}

std::string FormatToString(const Boosters& entries) {
  base::TextList list;
  for (const auto& [key, value] : entries) list.Add("{0}:{1}", key, value);
  return list.Text();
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
                   const Additions& more) {
  const Additions own{{"object", JsonText(subject)},
                      {"reason", JsonText(reason)},
                      {"message", JsonText(message)},
                      {"url", JsonText(url)}};
  Send("lo_download_error", EventParameters(meta, own), more);
}

void ValidationError(const Meta& meta, Text subject, Text message, const Additions& more) {
  Send("lo_validation_error",
       EventParameters(meta, {{"object", JsonText(subject)}, {"message", JsonText(message)}}), more);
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

void ShowBanner(const Meta& meta, bool isReady, Text bannerType, const Additions& more) {
  const Additions own{SegmentParameter(meta),
                      {"state", isReady ? "ready" : "loading"},
                      {"type", JsonText(bannerType.empty() ? "standard" : bannerType)}};
  Send("lo_show_banner", EventParameters(meta, own), more);
}

void Screen(const Meta& meta, Text screen, Text placement, const Additions& more) {
  Send("lo_screen",
       EventParameters(
           meta, {{"type", JsonText(screen)}, {"placement", JsonText(placement)}, SegmentParameter(meta)}),
       more);
}

void ScreenAction(const Meta& meta, Text screen, Text action, const Additions& more) {
  Send("lo_screen_action",
       EventParameters(meta,
                       {{"type", JsonText(screen)}, {"action", JsonText(action)}, SegmentParameter(meta)}),
       more);
}

void Deeplink(const Meta& meta, Text url, bool isAccepted, const Additions& more) {
  Send("lo_deeplink", EventParameters(meta, {{"url", JsonText(url)}, {"result", isAccepted ? 1 : 0}}), more);
}

void Onboarding(const Meta& meta, Text step, int totalSteps, const Additions& more) {
  Send("lo_onboarding", EventParameters(meta, {{"step", JsonText(step)}, {"total_steps", totalSteps}}), more);
}

void WidgetShow(const Meta& meta, const Additions& more) {
  Send("lo_widget", EventParameters(meta, {}), more);
}

void WidgetAction(const Meta& meta, Text action, const Additions& more) {
  Send("lo_widget_action", EventParameters(meta, {{"action", JsonText(action)}}), more);
}

// --- event progress

void EventStateChanged(const Meta& meta, Text state, Text message, const Additions& more) {
  Additions all = EventParameters(meta, {SegmentParameter(meta), {"message", JsonText(message)}});
  all.emplace(all.begin(), "state", JsonText(state));
  Send("lo_state", std::move(all), more);
}

void EventStart(const Meta& meta, const Additions& more) {
  Send("lo_start", EventParameters(meta, {SegmentParameter(meta)}), more);
}

void EventRestart(const Meta& meta, std::uint32_t attempt, const Additions& more) {
  Send("lo_restart", EventParameters(meta, {SegmentParameter(meta), {"attempt_num", JsonNumber(attempt)}}),
       more);
}

void EventFinish(const Meta& meta, Text reason, std::uint32_t stage, const Additions& more) {
  Send("lo_finish",
       EventParameters(meta,
                       {{"reason", JsonText(reason)}, {"stage", JsonNumber(stage)}, SegmentParameter(meta)}),
       more);
}

void ProgressChanged(const Meta& meta, const Additions& more) {
  Send("lo_progress", EventParameters(meta, {SegmentParameter(meta)}), more);
}

void StageFinish(const Meta& meta, std::uint32_t stage, std::uint32_t seconds, const Additions& more) {
  Send("lo_stage_finish",
       EventParameters(
           meta, {{"time_1s", JsonNumber(seconds)}, SegmentParameter(meta), {"stage", JsonNumber(stage)}}),
       more);
}

void RewardClaim(const Meta& meta, std::uint32_t seconds, std::optional<std::uint32_t> awardId,
                 std::span<const EventsReward> rewards, const Additions& more) {
  Boosters items;
  if (awardId) items.emplace_back("award", std::to_string(*awardId));
  for (const EventsReward& each : rewards)
    items.emplace_back(base::NameOf(each.RewardType), std::to_string(each.Amount));
  Send("lo_reward_claim",
       EventParameters(
           meta,
           {{"time_1s", JsonNumber(seconds)}, SegmentParameter(meta), {"message", FormatToString(items)}}),
       more);
}

// --- event levels

void LevelStart(const EventPlayRequest& level, const Meta& meta, std::uint32_t stage, const Additions& more) {
  SendLevel("lo_level_start", level, meta, stage, {}, nullptr, more);
}

void LevelFinish(const EventPlayRequest& level, const Meta& meta, std::uint32_t stage,
                 const Boosters& boosters, std::uint32_t seconds, const Additions& more) {
  SendLevel("lo_level_finish", level, meta, stage, seconds, &boosters, more);
}

void LevelLose(const EventPlayRequest& level, const Meta& meta, std::uint32_t stage, std::uint32_t seconds,
               const Additions& more) {
  SendLevel("lo_level_lose", level, meta, stage, seconds, nullptr, more);
}

}  // namespace analytics
}  // namespace events
