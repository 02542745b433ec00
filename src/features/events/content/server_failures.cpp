#include "features/events/content/server_failures.h"

#include <array>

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
                           errors.empty() ? "unknown server errors (empty)" : Joined(errors, ", "), url);
}

std::string Joined(std::span<const std::string> texts, std::string_view between) {
  std::string all;
  for (const std::string& text : texts) all.append(&text == texts.data() ? "" : between).append(text);
  return all;
}

}  // namespace events
