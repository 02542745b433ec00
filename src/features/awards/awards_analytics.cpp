#include "features/awards/awards_analytics.h"

#include "features/awards/rules/award_terms.h"
#include "platform/analytics/module_exception.h"
#include "platform/analytics/vardimont_analytics.h"

namespace awards {

namespace {
using platform::VardimontAnalytics;

void SendWithVersion(VardimontAnalytics event) {
  event.AddParam("module_ver", ModuleVersion).Send();
}
}  // namespace

void Analytics::Open() {
  SendWithVersion(VardimontAnalytics::Create("g_awards_open"));
}

void Analytics::Action(AwardsActions action) {
  SendWithVersion(VardimontAnalytics::Create("g_awards_action").AddParam("action", action));
}

void Analytics::DownloadSuccess(int eventUid, int time1s, std::int64_t diskSpaceBytes) {
  constexpr std::int64_t bytesPerMegabyte = 1024 * 1024;
  SendWithVersion(VardimontAnalytics::Create("awards_download_success")
                      .AddParam("uid", eventUid)
                      .AddParam("time_1s", time1s)
                      .AddParam("disk_space", diskSpaceBytes / bytesPerMegabyte));
}

void Analytics::DownloadError(int eventUid, AwardsLoadFailReason reason, const std::string& message,
                              int time1s) {
  SendWithVersion(VardimontAnalytics::Create("awards_download_error")
                      .AddParam("uid", eventUid)
                      .AddParam("reason", reason)
                      .AddParam("time_1s", time1s)
                      .AddParam("message", message));
}

void Analytics::ToastShow(ToastType type) {
  SendWithVersion(VardimontAnalytics::Create("awards_toast_show").AddParam("type", type));
}

void Analytics::SendGameHandledException(std::string_view source, GameHandledException reason,
                                         const std::optional<std::string>& object,
                                         const std::optional<std::string>& message) {
  platform::ModuleExceptions{"awards", ModuleVersion}.Send(source, base::NameOf(reason), object, message);
}

}  // namespace awards
