// Simulates the daily-challenge service, which lists the months that can be played. The puzzles themselves
// are part of the game.
#include <algorithm>

#include "base/text.h"
#include "features/daily/wire/content_data.h"
#include "features/daily/wire/month_key.h"
#include "servers/awards/award_ids.h"
#include "servers/services.h"

namespace servers {
namespace {

constexpr const char* PlaceholderPackage = "daily/month.pack";

base::DateTime RequireMonthHeader(const Call& call, std::string_view header) {
  const auto month = daily::FromDateStringBackend(call.RequireHeader(header));
  Require(month.has_value(), "the header " + std::string(header) + " must contain a month");
  return *month;
}

// Lists the requested months, except those before 2015 or after next month.
std::vector<daily::DailyChallengeContent> ListMonths(const Call& call) {
  call.RequireHeaders({"x-vard-status", "x-vard-platform", "x-vard-app-version", "x-vard-module-version"});
  call.RequireNumberHeader("x-vard-eaid");
  const base::DateTime firstMonth = RequireMonthHeader(call, "x-vard-from");
  const base::DateTime lastMonth = std::min(RequireMonthHeader(call, "x-vard-to"), call.now.AddMonths(1));
  const std::string version = base::Format("{0:X8}", call.files.Crc(PlaceholderPackage));

  std::vector<daily::DailyChallengeContent> months;
  for (auto month = std::max(firstMonth, base::DateTime(FirstYearOfCups, 1, 1)); month <= lastMonth;
       month = month.AddMonths(1))
    months.push_back({.date = daily::ToDateStringBackend(month),
                      .dc_path = PlaceholderPackage,
                      .updated_at = version,
                      .award_id = CupId(month.Year(), month.Month())});
  return months;
}

}  // namespace

// The ETag depends on the whole response. So a client that asks for more months gets a new list, even if it
// sends its old ETag.
Response ServeDaily(Call& call) {
  constexpr const char* TagHeader = "x-vard-etag";
  if (call.method != Method::Get) return NotFound();
  call.RequireHeader("user-agent");
  if (call.path == "/api/v1/coord")
    return call.RespondIfChanged(JsonResponse(daily::CdnResponse{.success = true, .content = {call.Cdns()}}),
                                 TagHeader);
  if (call.path == "/api/v1/dc-content")
    return call.RespondIfChanged(JsonResponse(ListMonths(call)), TagHeader);
  if (call.path != "/api/v1/current-date") return NotFound();
  return JsonResponse(daily::ServerTime{static_cast<std::uint8_t>(call.now.Month()),
                                        static_cast<std::uint16_t>(call.now.Year())});
}

}  // namespace servers
