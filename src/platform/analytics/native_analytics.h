// Brings what the folders below report, such as handled errors, to the native analytics. Bound with the
// native layer; from then on every event says which program it comes from.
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
