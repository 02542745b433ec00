#include "features/events/content/packages_downloader.h"

#include <algorithm>

#include "base/text.h"
#include "base/vdr/vdr_check.h"
#include "core/schedule/moments.h"
#include "features/events/content/server_failures.h"
#include "features/events/events_controller.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_utils.h"

namespace events {

struct PackagesDownloader::Request : std::enable_shared_from_this<Request> {
  Package package;
  AnalyticsEventMeta meta;  // from the first caller
  std::vector<DownloadCallback> callbacks;
  bool keepsOldVersionUntilRestart = false;
  bool isAborted = false;
  bool isBeingChecked = false;  // a worker thread is checking the downloaded file
  // The following fields describe the latest attempt.
  std::string url;
  core::UtcTime startTime;
  PackageCallbackReason failure = PackageCallbackReason::Error;
  content::FailOver attempts;

  std::string Subject() const {
    return base::Format("package_{0}_{1}", static_cast<std::uint32_t>(package.PackageType),
                        package.PackageId);
  }

  // If a callback aborts the request, the remaining callbacks aren't called.
  void Notify(PackageCallbackReason reason) {
    const auto self = shared_from_this();
    for (const DownloadCallback& callback : std::vector(callbacks))
      if (!isAborted) base::CatchExceptions(callback)(reason);
  }
};

PackagesDownloader::PackagesDownloader(const EventsController& framework, Cache cache)
    : _framework(framework), _cache(std::move(cache)), _cdn(framework), _tasks(framework.Game().Engine) {
  _scope.Listen(_cdn.CdnReceived, [this] { StartPendingRequests(); });
  _scope.Listen(_cdn.CdnFailed, [this] {
    for (const RequestPointer& request : PendingRequests()) request->Notify(PackageCallbackReason::Error);
  });
  _scope.Listen(framework.Game().App.SessionStateChanged, [this](platform::VardSessionState state) {
    if (state != platform::VardSessionState::started) return;
    const bool hasCdnList = _cdn.IsCdnCorrect();
    if (hasCdnList)
      StartPendingRequests();
    else
      _cdn.RequestCdn();
  });
  _cdn.RequestCdn();
}

PackagesDownloader::RequestPointer PackagesDownloader::Find(const Package& package) const {
  const auto found = std::ranges::find_if(_requests, [&](const RequestPointer& request) {
    return request->package.PackageType == package.PackageType &&
           request->package.PackageId == package.PackageId &&
           request->package.UpdatedAtUnix == package.UpdatedAtUnix;
  });
  return found == _requests.end() ? nullptr : *found;
}

std::vector<PackagesDownloader::RequestPointer> PackagesDownloader::PendingRequests() const {
  std::vector<RequestPointer> pending = _requests;
  std::erase_if(pending, [](const RequestPointer& request) { return request->attempts.IsRunning(); });
  return pending;
}

void PackagesDownloader::Download(const Package& package, const AnalyticsEventMeta& meta,
                                  DownloadCallback onDone, DownloadOptions options) {
  RequestPointer request = Find(package);
  if (!request) {
    request = _requests.emplace_back(std::make_shared<Request>());
    request->meta = meta;
  }
  // If the server now lists the same version with a different URL or size, start the download again.
  const bool isNewOrChanged = request->package != package;
  request->package = package;
  if (onDone) request->callbacks.push_back(std::move(onDone));
  request->keepsOldVersionUntilRestart |= options.UseColdUpdate;
  if (!isNewOrChanged || options.WaitForNextSession) return;
  const bool hasCdnList = _cdn.IsCdnCorrect();
  if (hasCdnList)
    Start(*request);
  else
    _cdn.RequestCdn();
}

void PackagesDownloader::AbortDownload(const Package& package) {
  const RequestPointer request = Find(package);
  if (!request) return;
  request->isAborted = true;
  request->attempts.Abort();
  if (request->isBeingChecked) base::DeleteFile(_cache.GetDownloadPath(package));
  std::erase(_requests, request);
}

void PackagesDownloader::StartPendingRequests() {
  for (const RequestPointer& request : PendingRequests())
    if (!request->isAborted) Start(*request);
}

// The callbacks can safely use a plain reference to the request: they are stored in `attempts`, which is a
// member of the request.
void PackagesDownloader::Start(Request& request) {
  const auto tryCdn = [this, &request](const std::string& cdnAddress, const auto& reportIsDownloaded) {
    return TryCdn(request, cdnAddress, reportIsDownloaded);
  };
  const auto onAttemptsEnded = [this, &request](bool isDownloaded) {
    if (isDownloaded)
      Finish(request);
    else
      request.Notify(request.failure);
  };
  request.attempts.Start(_cdn.GetApi(), tryCdn, onAttemptsEnded);
}

base::Subscription PackagesDownloader::TryCdn(Request& request, const std::string& cdnAddress,
                                              const content::FailOver::OnDone& reportIsDownloaded) {
  if (!CheckDiskSpace(request)) {
    request.attempts.Abort();
    request.Notify(PackageCallbackReason::NoSpace);
    return {};
  }
  request.url = content::JoinAddress(cdnAddress, request.package.Url);
  const base::Path file = _cache.GetDownloadPath(request.package);
  base::MakeFolder(file.parent_path());
  request.startTime = core::UtcNow();
  const auto onSuccess = [this, &request, reportIsDownloaded](const content::ENetworkRequestSucceedResult&) {
    CheckFile(request, reportIsDownloaded);
  };
  const auto onFailed = [&request, reportIsDownloaded](const content::ENetworkRequestFailedResult& result) {
    ReportFailedRequest(request.meta, request.Subject(), result);
    const bool isOffline = result.Reason == content::ENetworkRequestFailedReason::NoInternet;
    request.failure = isOffline ? PackageCallbackReason::NoInternet : PackageCallbackReason::Error;
    reportIsDownloaded(false);
  };
  content::ENetwork& network = _framework.Game().Network;
  const auto requestId = network.Get(
      {.Url = request.url,
       .DownloadHandlerProvider = content::ENetworkDownloadHandlerProviders::FileHandlerProvider(file),
       .TimeOutSeconds = _framework.Settings().TimeoutPackage,
       .OnSuccess = onSuccess,
       .OnFailed = onFailed});
  return base::Subscription([&network, requestId] { network.Abort(requestId); });
}

bool PackagesDownloader::CheckDiskSpace(const Request& request) const {
  const std::int64_t freeBytes = _framework.Game().Utils.GetAvailableDiskMemoryBytes();
  if (freeBytes >= request.package.SizeBytes) return true;
  analytics::DownloadError(
      request.meta, request.Subject(), "NoSpace",
      base::Format("Available space: '{0}'. Required: '{1}'", freeBytes, request.package.SizeBytes),
      request.package.Url);
  return false;
}

// Checks the whole file before accepting it. Otherwise, a damaged pack could replace a valid one, and might
// never be downloaded again.
void PackagesDownloader::CheckFile(Request& request, const content::FailOver::OnDone& reportIsDownloaded) {
  const base::Path path = _cache.GetDownloadPath(request.package);
  const auto file = base::FileExists(path) ? base::OpenPackageFile(path) : std::nullopt;
  if (!file) return RejectFile(request, "File not exists after download", reportIsDownloaded);
  if (file->size != request.package.SizeBytes)
    return RejectFile(request,
                      base::Format("File has wrong size after download. has: {0}. need {1}. remove",
                                   file->size, request.package.SizeBytes),
                      reportIsDownloaded);
  request.isBeingChecked = true;
  const auto checkContents = [file = *file] { return base::IsIntactPackage(file); };
  const auto onChecked = [this, weakRequest = request.weak_from_this(), reportIsDownloaded](bool isIntact) {
    const RequestPointer checkedRequest = weakRequest.lock();
    if (!checkedRequest || checkedRequest->isAborted) return;
    checkedRequest->isBeingChecked = false;
    if (isIntact)
      reportIsDownloaded(true);
    else
      RejectFile(*checkedRequest, "File is damaged after download. remove", reportIsDownloaded);
  };
  _tasks.RunInBackground(checkContents, onChecked);
}

void PackagesDownloader::RejectFile(Request& request, std::string_view error,
                                    const content::FailOver::OnDone& reportIsDownloaded) const {
  base::DeleteFile(_cache.GetDownloadPath(request.package));
  analytics::DownloadError(request.meta, request.Subject(), "Bad File", error, request.url);
  request.failure = PackageCallbackReason::BadFile;
  reportIsDownloaded(false);
}

void PackagesDownloader::Finish(Request& request) {
  const RequestPointer keptAlive = request.shared_from_this();
  std::erase(_requests, keptAlive);
  constexpr float BytesPerMegabyte = 1024 * 1024;
  const double secondsTaken = (core::UtcNow() - request.startTime).TotalSeconds();
  const auto freeBytes = static_cast<float>(_framework.Game().Utils.GetAvailableDiskMemoryBytes());
  const bool isStored =
      _cache.StoreDownloaded(request.package, request.meta,
                             {.Category = request.package.PackageType,
                              .Url = request.url,
                              .Seconds = static_cast<std::uint32_t>(std::max(secondsTaken, 0.0)),
                              .FreeMegabytes = freeBytes / BytesPerMegabyte,
                              .IsUpdate = request.keepsOldVersionUntilRestart});
  request.Notify(isStored ? PackageCallbackReason::Success : PackageCallbackReason::Error);
}

}  // namespace events
