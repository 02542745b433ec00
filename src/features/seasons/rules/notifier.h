// The reminders of the current event: of its start, its second day, and five, three and one days before its
// end, each at 18:58.
#pragma once

#include <functional>

#include "features/seasons/rules/live_ops_event.h"

namespace seasons {

struct NotificationData {
  std::uint32_t Id = 0;
  std::string Title;
  std::string Text;
  core::LocalTime TimeToShow;
  int Priority = 0;  // of two on one day the higher one stays
};

std::vector<NotificationData> PlanNotifications(
    const LiveOpsEvent& event, const std::function<std::string(std::string_view key)>& translate);

}  // namespace seasons
