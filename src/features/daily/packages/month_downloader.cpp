#include "features/daily/packages/month_downloader.h"

#include "base/vdr/vdr_check.h"
#include "engine/engine.h"

namespace daily {

namespace {
Failure MakePackageFailure(const std::string& monthKey, Failure cause) {
  auto failure = std::make_shared<PackageFallbackData>();
  failure->Id = monthKey;
  failure->InternalFallBackData = std::move(cause);
  return failure;
}
}  // namespace

bool MonthDownloader::IsDownloadNeeded(const DailyChallengeContent& month) const {
  const bool isMissingOrOutdated = _cache.GetVersion(month.date) != month.updated_at;
  return isMissingOrOutdated && !_cache.HasUpdate(month.date);
}

void MonthDownloader::Download(const DailyChallengeContent& month,
                               const std::vector<std::string>& cdnAddresses,
                               std::function<void(Failure)> onFailure, content::FailOver::OnDone onDone) {
  const auto tryCdn = [=, this](const std::string& cdnAddress, content::FailOver::OnDone onCdnDone) {
    const auto onFinished = [onFailure, onCdnDone = std::move(onCdnDone)](const Failure& failure) {
      if (failure) onFailure(failure);
      const bool isSuccess = !failure;
      onCdnDone(isSuccess);
    };
    const std::string url = content::JoinAddress(cdnAddress, month.dc_path);
    const auto download = _tasks.Start(DownloadFrom(month, url, onFinished));
    return base::Subscription([download] { download.Stop(); });
  };
  _failOver.Start(cdnAddresses, tryCdn, std::move(onDone));
}

engine::Routine MonthDownloader::DownloadFrom(DailyChallengeContent month, std::string url,
                                              std::function<void(Failure)> onDone) {
  auto request = _backend.RequestResource(url);
  DailyChallengeAnalytics::DailyChallengeDownloadPackStart(month.date);
  std::uint64_t receivedBytes = 0;
  float stalledSeconds = 0;
  while (!request->IsDone() && stalledSeconds <= StallSeconds) {
    ProgressChanged.Invoke(month.date, request->DownloadProgress());
    co_await engine::NextFrame();
    stalledSeconds =
        request->ReceivedBytes() > receivedBytes ? 0 : stalledSeconds + _engine.UnscaledDeltaTime();
    receivedBytes = request->ReceivedBytes();
  }
  const DownloadError error = SaveResponse(month, url, *request);
  const bool mustReport = !error.failure || _monthsWithReportedFailure.insert(month.date).second;
  if (mustReport)
    DailyChallengeAnalytics::DailyChallengeDownloadPackFinish(month.date, error.nameInAnalytics);
  const bool canBeUsed = !error.failure && !_cache.HasUpdate(month.date);
  if (canBeUsed) Downloaded.Invoke(month.date);
  request.reset();
  onDone(error.failure);
}

MonthDownloader::DownloadError MonthDownloader::SaveResponse(const DailyChallengeContent& month,
                                                             const std::string& url,
                                                             const engine::WebRequest& request) {
  using core::MessageFallbackData;
  if (!request.IsDone()) return {"timeout", std::make_shared<core::NetworkFallbackData>()};
  const auto fail = [&](std::string name, Failure cause) -> DownloadError {
    return {std::move(name), MakePackageFailure(month.date, std::move(cause))};
  };
  const engine::WebResponse& response = request.Response();
  if (!response.IsSuccess()) return fail(GetResponseError(response), MakeServerFailure(url, response));
  // Check the package before storing it, because it won't be downloaded again.
  const bool isIntact = base::IsIntactPackage(base::OpenPackageBytes(response.body));
  if (!isIntact) return fail("damaged", std::make_shared<MessageFallbackData>("the package is damaged"));
  const bool isUpdate = _cache.IsPackExist(month.date);
  const bool isSaved =
      isUpdate ? _cache.AddToUpdate(month, response.body) : _cache.SaveToCache(month, response.body);
  if (!isSaved)
    return fail("write", std::make_shared<MessageFallbackData>("the package could not be written"));
  return {};
}

}  // namespace daily
