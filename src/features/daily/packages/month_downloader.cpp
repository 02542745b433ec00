#include "features/daily/packages/month_downloader.h"

#include "base/vdr/vdr_check.h"
#include "engine/engine.h"

namespace daily {

bool MonthDownloader::IsNeeded(const DailyChallengeContent& month, bool isForced) const {
  return (isForced || _cache.GetVersion(month.date) != month.updated_at) && !_cache.HasUpdate(month.date);
}

void MonthDownloader::Download(const DailyChallengeContent& month, const std::vector<std::string>& cdns,
                               std::function<void(Failure)> onFailure, content::FailOver::OnDone whenDone) {
  const auto attempt = [=, this](const std::string& cdn, content::FailOver::OnDone done) {
    const auto fetching =
        _tasks.Start(Fetch(month, content::JoinAddress(cdn, month.dc_path), [=](Failure failure) {
          if (failure) onFailure(failure);
          done(!failure);
        }));
    return base::Subscription([fetching] { fetching.Stop(); });
  };
  _failOver.Start(cdns, attempt, std::move(whenDone));
}

engine::Routine MonthDownloader::Fetch(DailyChallengeContent month, std::string url,
                                       std::function<void(Failure)> whenDone) {
  auto request = _backend.RequestResource(url);
  DailyChallengeAnalytics::DailyChallengeDownloadPackStart(month.date);
  std::uint64_t received = 0;
  float stalledSeconds = 0;
  while (!request->IsDone() && stalledSeconds <= StallSeconds) {
    ProgressChanged.Invoke(month.date, request->DownloadProgress());
    co_await engine::NextFrame();
    stalledSeconds = request->ReceivedBytes() > received ? 0 : stalledSeconds + _engine.UnscaledDeltaTime();
    received = request->ReceivedBytes();
  }
  const Failure failure = SaveResponse(month, url, *request);
  request.reset();
  whenDone(failure);
}

// Stores a downloaded package in the cache. Returns null if that succeeds.
Failure MonthDownloader::SaveResponse(const DailyChallengeContent& month, const std::string& url,
                                      const engine::WebRequest& request) {
  if (!request.IsDone())
    return ReportFailure(month.date, "timeout", std::make_shared<core::NetworkFallbackData>());
  const engine::WebResponse& response = request.Response();
  const auto failure = std::make_shared<PackageFallbackData>();
  failure->Id = month.date;
  if (!response.IsSuccess()) {
    failure->InternalFallBackData = FailureOf(url, response);
    return ReportFailure(month.date, ErrorTextOf(response), failure);
  }

  // Check the package before storing it, because the game doesn't download a cached version again.
  if (!base::IsIntactVdr(base::OpenVdrBytes(response.body))) {
    failure->InternalFallBackData = std::make_shared<core::MessageFallbackData>("the package is damaged");
    return ReportFailure(month.date, "damaged", failure);
  }

  const bool isUpdate = _cache.IsPackExist(month.date);
  if (!(isUpdate ? _cache.AddToUpdate(month, response.body) : _cache.SaveToCache(month, response.body))) {
    failure->InternalFallBackData =
        std::make_shared<core::MessageFallbackData>("the package could not be written");
    return ReportFailure(month.date, "write", failure);
  }
  DailyChallengeAnalytics::DailyChallengeDownloadPackFinish(month.date, {});
  if (!isUpdate) Downloaded.Invoke(month.date);
  return nullptr;
}

Failure MonthDownloader::ReportFailure(const std::string& key, std::string_view error, Failure failure) {
  if (_reported.insert(key).second) DailyChallengeAnalytics::DailyChallengeDownloadPackFinish(key, error);
  return failure;
}

}  // namespace daily
