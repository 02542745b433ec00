#include "features/events/content/server_failures.h"

#include <array>

#include "base/text_list.h"

namespace events {

void ReportFailedRequest(const AnalyticsEventMeta& meta, std::string_view subject,
                         const content::ENetworkRequestFailedResult& failure) {
  constexpr std::array Reasons{"Undefined",    "DownloadHandlerDisposed", "TimeOut", "NoInternet",
                               "ResponseCode", "MaxRetryAttemptsAchieved"};
  analytics::DownloadError(meta, subject, Reasons.at(static_cast<std::size_t>(failure.Reason)),
                           std::to_string(failure.ResponseCode), failure.Url);
}

void ReportRefusal(std::string_view subject, std::span<const std::string> errors, std::string_view url) {
  analytics::DownloadError(FrameworkMeta(), subject, "Backend",
                           errors.empty() ? "unknown server errors (empty)" : base::Join(errors, ", "), url);
}

}  // namespace events
