#include "features/rating/rules/rate_us_analytics.h"

#include <algorithm>

#include "base/text_list.h"
#include "platform/analytics/module_exception.h"
#include "platform/analytics/vardimont_analytics.h"

namespace rating {

using platform::VardimontAnalytics;

namespace {
constexpr std::string_view ModuleId = "com.vardimont.rateus";
constexpr std::string_view ModuleVersion = "1.6.0";

VardimontAnalytics CreateEventWithWins(std::string event, int wins) {
  return VardimontAnalytics::Create(std::move(event)).AddParam("game_number_complete", std::to_string(wins));
}
}  // namespace

void RateUsAnalytics::SendDisplay(int wins, Type type, Placement placement, Reason reason) {
  CreateEventWithWins("rate_us_display", wins)
      .AddParam("type", type)
      .AddParam("placement", placement)
      .AddParam("module_ver", ModuleVersion)
      .AddParam("reason", reason == Reason::planned ? "planned" : "extended")
      .Send();
}

void RateUsAnalytics::SendFailed(int wins, std::vector<RateFailedReason> reasons, Type type,
                                 Placement placement) {
  std::ranges::sort(reasons);
  base::TextList list;
  for (const RateFailedReason reason : reasons) list.Add(base::NameOf(reason));
  CreateEventWithWins("rate_us_failed", wins)
      .AddParam("reason", "[" + list.Text() + "]")
      .AddParam("type", type)
      .AddParam("placement", placement)
      .AddParam("module_ver", ModuleVersion)
      .Send();
}

void RateUsAnalytics::SendAction(int wins, PopupAction action, Placement placement) {
  CreateEventWithWins("rate_us_action", wins)
      .AddParam("type", Type::custom)
      .AddParam("action", action == PopupAction::yes ? "yes" : "no")
      .AddParam("placement", placement)
      .AddParam("module_ver", ModuleVersion)
      .Send();
}

void RateUsAnalytics::SendLocalizationFailed(std::string_view source, LocalizationFailedReason reason,
                                             std::string_view message) {
  platform::ModuleExceptions{ModuleId, ModuleVersion}.Send(
      source, reason == LocalizationFailedReason::read_exception ? "read_exception" : "download_error",
      std::nullopt, message);
}

}  // namespace rating
