// Reports failed requests for live events to analytics.
#pragma once

#include <span>

#include "content/network/network.h"
#include "features/events/analytics.h"

namespace events {

void ReportFailedRequest(const AnalyticsEventMeta& meta, std::string_view subject,
                         const content::ENetworkRequestFailedResult& result);
// Reports a response whose content says that the request has failed.
void ReportServerErrors(std::string_view subject, std::span<const std::string> errors, std::string_view url);

}  // namespace events
