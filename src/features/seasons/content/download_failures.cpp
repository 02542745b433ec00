#include "features/seasons/content/download_failures.h"

#include "base/text.h"
#include "content/packages/fail_over.h"
#include "features/seasons/rules/live_ops_time.h"

namespace seasons {

namespace {
std::string GetExceptionMessage(const std::exception_ptr& exception) {
  try {
    std::rethrow_exception(exception);
  } catch (const std::exception& caught) {
    return caught.what();
  }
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

void ReportFailure(const EventTag& event, const core::IFallbackData& failure) {
  const auto report = [&event](FailReason reason, int seconds, const std::string& message) {
    LiveOpsAnalytics::ReportDownloadError(event, reason, seconds, message);
  };
  const auto describe = [](const core::ServerFallbackData& server) {
    return base::Format("{0} {1}", server.ServerCode, server.Message);
  };
  constexpr int NoDuration = 0;
  const bool isConfigRequest = event.Id == NoEvent;
  if (const auto* fullStorage = dynamic_cast<const core::StorageFallbackData*>(&failure)) {
    const std::int64_t availableMebibytes = fullStorage->AvailableSpace >> 20;
    return report(FailReason::disk_space, NoDuration, std::to_string(availableMebibytes));
  }
  if (const auto* pack = dynamic_cast<const PackageFallbackData*>(&failure))
    return report(FailReason::server, pack->Time1s, pack->Id + " " + describe(pack->InternalFallBackData));
  if (const auto* server = dynamic_cast<const core::ServerFallbackData*>(&failure)) {
    const FailReason reason = isConfigRequest ? FailReason::config_error : FailReason::server;
    return report(reason, server->Time1s, describe(*server));
  }
  const auto* exception = dynamic_cast<const core::ExceptionFallbackData*>(&failure);
  if (exception && isConfigRequest)
    report(FailReason::config_error, NoDuration, GetExceptionMessage(exception->Exception));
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
