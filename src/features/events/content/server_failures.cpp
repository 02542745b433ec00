/*
 * Sends failed requests, and errors that a server lists in its response, to analytics as download
 * errors.
 */
#include "features/events/content/server_failures.h"

#include <array>

#include "base/text.h"

namespace events {

void ReportFailedRequest(const AnalyticsEventMeta& meta, std::string_view subject,
                         const content::ENetworkRequestFailedResult& result) {
  // The numeric value of result.Reason is the index, so this order must match the enum: value 2 is
  // reported as TimeOut. For 6 or more, at() throws std::out_of_range.
  constexpr std::array Reasons{"Undefined",    "DownloadHandlerDisposed", "TimeOut", "NoInternet",
                               "ResponseCode", "MaxRetryAttemptsAchieved"};
  analytics::DownloadError(meta, subject, Reasons.at(static_cast<std::size_t>(result.Reason)),
                           std::to_string(result.ResponseCode), result.Url);
}

void ReportServerErrors(std::string_view subject, std::span<const std::string> errors, std::string_view url) {
  analytics::DownloadError(FrameworkMeta(), subject, "Backend",
                           errors.empty() ? "unknown server errors (empty)" : base::Join(errors, ", "), url);
}

}  // namespace events
