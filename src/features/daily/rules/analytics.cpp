#include "features/daily/rules/analytics.h"

#include "base/text.h"
#include "features/daily/rules/settings.h"
#include "features/daily/rules/time_manager.h"
#include "features/daily/wire/month_key.h"
#include "features/daily/wire/progress_data.h"
#include "platform/analytics/vardimont_analytics.h"
#include "ui/texts/localization_controller.h"

namespace daily {

namespace {

constexpr std::size_t MaxCharactersForExceptionMessage = 32;
constexpr std::size_t MaxBytesPerCharacter = 4;

void SendDailyChallengeEvent(std::string_view event, core::Json::Object parameters = {}) {
  parameters.emplace_back("module_ver", std::string(PackageVersion));
  platform::VardimontAnalytics::SendEvent(event, parameters);
}

std::string FormatYearAndMonth(base::DateTime date) {
  return date.ToString("yyyy_MM");
}

const char* DescribeDay(base::DateTime date) {
  return date.Date() == Today() ? "current" : "past";
}

std::string FormatDaysFromToday(base::DateTime date) {
  return std::to_string(static_cast<int>((date.Date() - Today()).TotalDays()));
}

std::string FormatFractionOfMonth(int days, base::DateTime month) {
  const double fraction = static_cast<double>(days) / DaysInMonthOf(month);
  const auto* localization = ui::LocalizationController::Instance();
  return localization ? localization->NumberFormatter().FormatNumber(fraction, "0.00")
                      : base::Format("{0:0.00}", fraction);
}

const char* DescribeProgress(float progress) {
  const bool isStarted = progress > 0 && progress < 1;
  if (isStarted) return "inprogress";
  return IsComplete(progress) ? "completed" : "new";
}

const char* GetResultType(const std::vector<std::string>& widgets) {
  return widgets.empty() ? "default" : "widget";
}

void SendResult(std::string_view event, const ShownResult& result, std::optional<int> solvedPercent) {
  core::Json::Object parameters;
  parameters.emplace_back("type", GetResultType(result.Widgets));
  if (solvedPercent) parameters.emplace_back("issue", *solvedPercent);
  parameters.emplace_back("widgets", base::Join(result.Widgets, "/"));
  parameters.emplace_back("level_id", result.LevelId);
  parameters.emplace_back("month", FirstDayOfMonth(result.Date).ToString("yyyy-MM-dd"));
  parameters.emplace_back("day", DescribeDay(result.Date));
  parameters.emplace_back("day_diff", FormatDaysFromToday(result.Date));
  SendDailyChallengeEvent(event, std::move(parameters));
}

}  // namespace

void DailyChallengeAnalytics::DailyChallengeCalendarShow(ShowCalendarPlacement placement,
                                                         LoadingState state) {
  SendDailyChallengeEvent("dc_calendar_show", {{"from", std::string(base::NameOf(placement))},
                                               {"state", std::string(base::NameOf(state))}});
}

void DailyChallengeAnalytics::DailyChallengeCalendarInfoShow() {
  SendDailyChallengeEvent("dc_calendar_info_show");
}

void DailyChallengeAnalytics::DailyChallengeMonthShow(base::DateTime month, CalendarMoving by) {
  SendDailyChallengeEvent("dc_calendar_month_show",
                          {{"month", FormatYearAndMonth(month)}, {"by", std::string(base::NameOf(by))}});
}

void DailyChallengeAnalytics::DailyChallengeCalendarPlay(const PlayedDay& day) {
  const int monthsFromToday = MonthDifference(day.Date, Today());
  const int availableDays = monthsFromToday == 0 ? Today().Day() : DaysInMonthOf(day.Date);
  SendDailyChallengeEvent("dc_calendar_play",
                          {{"day", DescribeDay(day.Date)},
                           {"day_diff", FormatDaysFromToday(day.Date)},
                           {"month", FormatYearAndMonth(day.Date)},
                           {"month_diff", std::to_string(monthsFromToday)},
                           {"state", DescribeProgress(day.Progress)},
                           {"progress", FormatFractionOfMonth(day.CompletedDaysOfMonth, day.Date)},
                           {"available", FormatFractionOfMonth(availableDays, day.Date)},
                           {"user_level", day.UserLevel},
                           {"level_id", day.LevelId},
                           {"source", std::string(base::NameOf(day.Source))},
                           {"type", IsComplete(day.Progress) ? "restart" : "start"}});
}

void DailyChallengeAnalytics::DailyChallengeCupGot(int count, base::DateTime month,
                                                   std::string_view userLevel) {
  SendDailyChallengeEvent("dc_calendar_cupGot",
                          {{"count", std::to_string(count)},
                           {"month_diff", std::to_string(MonthDifference(month, Today()))},
                           {"month", FormatYearAndMonth(month)},
                           {"user_level", std::string(userLevel)}});
}

void DailyChallengeAnalytics::DailyChallengeBanner(LoadingState state) {
  SendDailyChallengeEvent("dc_banner", {{"state", std::string(base::NameOf(state))}});
}

void DailyChallengeAnalytics::DailyChallengeNoContent(PopupReason reason) {
  SendDailyChallengeEvent("dc_no_content", {{"reason", std::string(base::NameOf(reason))}});
}

void DailyChallengeAnalytics::DailyChallengeToastShow(ToastScreen screen, DailyChallengeToastType type) {
  SendDailyChallengeEvent("dc_toast_show", {{"screen", std::string(base::NameOf(screen))},
                                            {"type", std::string(base::NameOf(type))}});
}

void DailyChallengeAnalytics::DailyChallengeError(ErrorCode code, std::string_view context, ErrorType type) {
  // `context` may be a complete server response, so shorten it before decoding it.
  const std::string shortContext(context.substr(0, MaxBytesPerCharacter * MaxCharactersForExceptionMessage));
  const auto message = base::ToCodePoints(std::to_string(static_cast<int>(code)) + ":" + shortContext);
  SendDailyChallengeEvent("dc_error",
                          {{"type", std::string(base::NameOf(type))},
                           {"message", base::ToUtf8(message.substr(0, MaxCharactersForExceptionMessage))}});
}

void DailyChallengeAnalytics::DailyChallengeWinScreen(const ShownResult& result) {
  SendResult("dc_win_screen", result, {});
}

void DailyChallengeAnalytics::DailyChallengeLoseScreen(const ShownResult& result, int solvedPercent) {
  SendResult("dc_lose_screen", result, solvedPercent);
}

void DailyChallengeAnalytics::DailyChallengeLoseScreenClose(const std::vector<std::string>& widgets,
                                                            LoseScreenAction action) {
  SendDailyChallengeEvent("dc_lose_screen_close",
                          {{"type", GetResultType(widgets)}, {"action", std::string(base::NameOf(action))}});
}

void DailyChallengeAnalytics::DailyChallengeDownloadCatalogFinished(std::string_view from,
                                                                    std::string_view to,
                                                                    std::string_view error) {
  SendDailyChallengeEvent("dc_download_catalog_finish", {{"from", ConvertDateToYYYYMMFormat(from)},
                                                         {"to", ConvertDateToYYYYMMFormat(to)},
                                                         {"success", error.empty() ? 1 : 0},
                                                         {"error", std::string(error)}});
}

void DailyChallengeAnalytics::DailyChallengeDownloadPackStart(std::string_view month) {
  SendDailyChallengeEvent("dc_download_pack_start", {{"month", ConvertDateToYYYYMMFormat(month)}});
}

void DailyChallengeAnalytics::DailyChallengeDownloadPackFinish(std::string_view month,
                                                               std::string_view error) {
  SendDailyChallengeEvent("dc_download_pack_finish", {{"month", ConvertDateToYYYYMMFormat(month)},
                                                      {"success", error.empty() ? 1 : 0},
                                                      {"error", std::string(error)}});
}

std::string DailyChallengeAnalytics::ConvertDateToYYYYMMFormat(std::string_view monthKey) {
  const auto parts = base::Split(monthKey, '_');
  if (parts.size() != 2) return {};
  return parts[1] + (parts[0].size() == 1 ? "_0" : "_") + parts[0];
}

}  // namespace daily
