// How the framework tells analytics that a request came to nothing.
#pragma once

#include <span>

#include "content/network/network.h"
#include "features/events/analytics.h"

namespace events {

void ReportFailedRequest(const AnalyticsEventMeta& meta, std::string_view subject,
                         const content::ENetworkRequestFailedResult& failure);
// The server has answered, and said no.
void ReportRefusal(std::string_view subject, std::span<const std::string> errors, std::string_view url);

}  // namespace events
