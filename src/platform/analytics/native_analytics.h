// Sends analytics events for modules that can't include `platform`. Also adds the parameter "code_base",
// which identifies the C++ version of the game, to all later events.
#pragma once

#include "core/reports/error_handler.h"
#include "platform/analytics/screens_analytics.h"

namespace platform {

class NativeAnalytics final : public core::IAnalyticsEvents {
 public:
  NativeAnalytics() { VardimontAnalytics::SetCommonParam("code_base", CodeBase); }
  void SendEvent(std::string_view eventId, const core::Json::Object& parameters) override {
    VardimontAnalytics::SendEvent(eventId, parameters);
  }
};

}  // namespace platform
