#include "features/awards/awards_analytics.h"

#include "features/awards/rules/award_terms.h"
#include "platform/analytics/module_exception.h"
#include "platform/analytics/vardimont_analytics.h"

namespace awards {

namespace {
using platform::VardimontAnalytics;

constexpr std::array ActionNames{"back", "dc_calendar", "retry"};
constexpr std::array ToastNames{"offline", "error"};
constexpr std::array LoadFailNames{"", "server", "disk_space", "config_error", "content"};
constexpr std::array ExceptionNames{"no_data", "invalid_value",  "parse_error",     "serialize_error",
                                    "no_file", "read_exception", "write_exception", "download_error"};

const char* NameIn(const auto& names, auto value) {
  return names.at(static_cast<std::size_t>(value));
}

void SendWithVersion(VardimontAnalytics event) {
  event.AddParam("module_ver", ModuleVersion).Send();
}
}  // namespace

void Analytics::Open() {
  SendWithVersion(VardimontAnalytics::Create("g_awards_open"));
}

void Analytics::Action(AwardsActions action) {
  SendWithVersion(
      VardimontAnalytics::Create("g_awards_action").AddParam("action", NameIn(ActionNames, action)));
}

void Analytics::DownloadSuccess(int eventUid, int time1s, std::int64_t diskSpaceBytes) {
  SendWithVersion(VardimontAnalytics::Create("awards_download_success")
                      .AddParam("uid", eventUid)
                      .AddParam("time_1s", time1s)
                      .AddParam("disk_space", diskSpaceBytes / (1024 * 1024)));
}

void Analytics::DownloadError(int eventUid, AwardsLoadFailReason reason, const std::string& message,
                              int time1s) {
  SendWithVersion(VardimontAnalytics::Create("awards_download_error")
                      .AddParam("uid", eventUid)
                      .AddParam("reason", NameIn(LoadFailNames, reason))
                      .AddParam("time_1s", time1s)
                      .AddParam("message", message));
}

void Analytics::ToastShow(ToastType type) {
  SendWithVersion(VardimontAnalytics::Create("awards_toast_show").AddParam("type", NameIn(ToastNames, type)));
}

void Analytics::SendGameHandledException(std::string_view source, GameHandledException reason,
                                         const std::optional<std::string>& object,
                                         const std::optional<std::string>& message) {
  platform::ModuleExceptions{"awards", ModuleVersion}.Send(source, NameIn(ExceptionNames, reason), object,
                                                           message);
}

}  // namespace awards
