#include "features/seasons/content/download_failures.h"

#include "base/text.h"
#include "content/packages/fail_over.h"
#include "features/seasons/rules/live_ops_time.h"

namespace seasons {

namespace {
constexpr int UnknownDuration = 0;

std::string Describe(const core::ServerFallbackData& failure) {
  return base::Format("{0} {1}", failure.ServerCode, failure.Message);
}
}  // namespace

std::string PackageFallbackData::ToString() const {
  return base::Format(R"({{"Code": {0},"Id":"{1}","Time1s":{2},"InternalFallBackData":{3}}})", Code(), Id,
                      Time1s, InternalFallBackData.ToString());
}

core::ServerFallbackData CreateServerFailure(std::string url, const content::WebRequestResponse& response,
                                             core::LocalTime sentTime) {
  return core::ServerFallbackData(std::move(url), static_cast<int>(response.Code), response.Error,
                                  LiveOpsTimeManager::GetTime1s(sentTime));
}

void ReportConfigFailure(const core::IFallbackData& failure) {
  const auto report = [](int seconds, const std::string& message) {
    LiveOpsAnalytics::ReportDownloadError({}, FailReason::config_error, seconds, message);
  };
  if (const auto* server = dynamic_cast<const core::ServerFallbackData*>(&failure))
    return report(server->Time1s, Describe(*server));
  const auto* invalidResponse = dynamic_cast<const core::ExceptionFallbackData*>(&failure);
  if (!invalidResponse) return;
  try {
    std::rethrow_exception(invalidResponse->Exception);
  } catch (const std::exception& exception) {
    report(UnknownDuration, exception.what());
  }
}

void ReportPackFailure(const EventTag& event, const core::IFallbackData& failure) {
  if (const auto* fullStorage = dynamic_cast<const core::StorageFallbackData*>(&failure)) {
    const std::int64_t availableMebibytes = fullStorage->AvailableSpace >> 20;
    LiveOpsAnalytics::ReportDownloadError(event, FailReason::disk_space, UnknownDuration,
                                          std::to_string(availableMebibytes));
  } else if (const auto* pack = dynamic_cast<const PackageFallbackData*>(&failure)) {
    LiveOpsAnalytics::ReportDownloadError(event, FailReason::server, pack->Time1s,
                                          pack->Id + " " + Describe(pack->InternalFallBackData));
  } else if (const auto* server = dynamic_cast<const core::ServerFallbackData*>(&failure)) {
    LiveOpsAnalytics::ReportDownloadError(event, FailReason::server, server->Time1s, Describe(*server));
  }
}

bool CanPlayerFix(const core::IFallbackData& failure) {
  const bool isOffline = dynamic_cast<const core::NetworkFallbackData*>(&failure) != nullptr;
  const bool isStorageFull = dynamic_cast<const core::StorageFallbackData*>(&failure) != nullptr;
  return isOffline || isStorageFull;
}

engine::Routine RetryLater(int previousFailures, std::function<void()> action) {
  co_await engine::RealSeconds(content::GetRetryDelay(previousFailures));
  action();
}

}  // namespace seasons
