#include "content/cached/vdcs_content_provider.h"

#include <algorithm>

#include "base/checksum.h"
#include "content/reports.h"
#include "engine/engine.h"

namespace content {

bool VDCSContentProvider::Download::IsBundleRequested() const {
  return std::ranges::any_of(requests, [](const auto& request) { return request.OnSuccess != nullptr; });
}

bool VDCSContentProvider::Download::AnyRequestUsesCache() const {
  return std::ranges::any_of(requests, &BundleRequest::CacheAvailable);
}

VDCSContentProvider::VDCSContentProvider(Services services, core::FileDataType contentType,
                                         std::string_view subfolder)
    : CacheController(services.engine,
                      {services.folders, contentType, "com.vardimont.vdcs/" + std::string(subfolder)}),
      _services(services) {}

VDCSContentProvider::~VDCSContentProvider() {
  for (const auto& [path, download] : _downloads) _services.network.Abort(download.networkRequestId);
}

// Calls the OnCached callbacks. These may add requests to the download.
static void NotifyCached(const std::vector<BundleRequest>& requests) {
  for (const BundleRequest& request : std::vector(requests))
    if (request.OnCached) engine::RunSafely("VDCS.OnCached", request.OnCached);
}

void VDCSContentProvider::RequestContent(BundleRequest request) {
  const auto [entry, isFirstRequest] = _downloads.try_emplace(request.Path);
  Download& download = entry->second;
  download.requests.push_back(request);
  const std::uint64_t id = ++_requestsCreated;
  if (request.OnRegister) engine::RunSafely("VDCS.OnRegister", [&] { request.OnRegister(id); });
  if (!isFirstRequest) return;
  if (!CacheController.GetContentAbsolutePath(request.Path)) {
    CachedPackageErrors.Report(FailureReason::invalid_value, request.Path,
                               "the path points outside the cache folder");
    return FinishDownload(download, nullptr);
  }
  if (const Bundle cached = request.CacheAvailable ? CacheController.GetContent(request.Path) : nullptr)
    return FinishDownload(download, cached);
  RequestFromServer(download);
}

void VDCSContentProvider::RequestFromServer(Download& download) {
  const BundleRequest& settings = download.Settings();
  if (download.cdnIndex >= settings.Cdns.size()) return FinishDownload(download, nullptr);

  ENetworkRequestModel model{
      .Url = settings.Cdns[download.cdnIndex] + settings.Path,
      .Priority = settings.Priority,
      .Headers = {{"user-agent", _services.application.UserAgent()}},
      .TimeOutSeconds = settings.TimeOutSeconds,
      .OnFailed = [this, &download](const auto& failure) { OnRequestFailed(download, failure.Reason); },
      .InternetCheck = settings.InternetCheck,
      .AllowsLocalFile = settings.AllowsLocalFile};
  SetDownloadTarget(model, download);
  constexpr ENetwork::Id Refused = 0;
  const ENetwork::Id requestId = _services.network.Get(std::move(model));
  // If the request was refused, OnFailed has already been called, and the download may no longer exist.
  if (requestId != Refused) download.networkRequestId = requestId;
}

// Makes the request download the package into a file, or into memory if it can't or mustn't be cached.
void VDCSContentProvider::SetDownloadTarget(ENetworkRequestModel& model, Download& download) {
  const bool canUseFile = download.AnyRequestUsesCache() && TryMakeDownloadFolder(download.Path());
  download.isInMemory = !canUseFile;
  if (download.isInMemory) {
    model.OnSuccess = [this, &download](const auto& result) {
      OnBodyDownloaded(download, std::move(result.DownloadHandler->Data));
    };
  } else {
    model.DownloadHandlerProvider =
        ENetworkDownloadHandlerProviders::FileHandlerProvider(CacheController.DownloadPath(download.Path()));
    model.OnSuccess = [this, &download](const auto&) { OnFileDownloaded(download); };
  }
}

// After the first failure, doesn't try again, and all later packages are downloaded into memory.
bool VDCSContentProvider::TryMakeDownloadFolder(const std::string& path) {
  if (!_canWriteFiles) return false;
  if (base::MakeFolder(CacheController.DownloadPath(path).parent_path())) return true;
  CachedPackageErrors.Report(FailureReason::invalid_value, path, "cannot make the file's folder");
  _canWriteFiles = false;
  return false;
}

void VDCSContentProvider::OnRequestFailed(Download& download, ENetworkRequestFailedReason reason) {
  const bool couldNotWrite = reason == ENetworkRequestFailedReason::DownloadHandlerDisposed;
  if (!couldNotWrite || download.isInMemory) return TryNextCdn(download);
  _canWriteFiles = false;
  RequestFromServer(download);
}

void VDCSContentProvider::OnFileDownloaded(Download& download) {
  const std::string& path = download.Path();
  if (!VDCSCacheController::FileExists(CacheController.DownloadPath(path))) return TryNextCdn(download);
  CacheController.CacheDownload(path, download.Settings().Crc, [this, &download](bool isCached) {
    if (isCached)
      DeliverCachedFile(download);
    else
      TryNextCdn(download);
  });
}

void VDCSContentProvider::DeliverCachedFile(Download& download) {
  NotifyCached(download.requests);
  const auto loadBundle = [&] {
    const std::string& path = download.Path();
    Bundle bundle = LoadBundle(_services.engine, *CacheController.GetContentAbsolutePath(path));
    if (!bundle)
      CachedPackageErrors.Report(FailureReason::read_exception, path, "error on load asset bundle from file");
    return bundle;
  };
  DeliverBundleIfRequested(download, loadBundle);
}

void VDCSContentProvider::OnBodyDownloaded(Download& download, base::Bytes bytes) {
  const auto body = std::make_shared<base::Bytes>(std::move(bytes));
  const auto checkBody = [body, crc = download.Settings().Crc] {
    const bool hasValidCrc = crc == 0 || base::Crc32(*body) == crc;
    return !body->empty() && hasValidCrc;
  };
  _tasks.RunInBackground(checkBody, [this, &download, body](bool isValid) {
    if (isValid)
      CacheAndDeliverBody(download, body);
    else
      TryNextCdn(download);
  });
}

void VDCSContentProvider::CacheAndDeliverBody(Download& download, const std::shared_ptr<base::Bytes>& body) {
  // Another request that allows caching may have joined this download.
  const bool cacheNeedsBody = download.AnyRequestUsesCache();
  Bundle bundle;
  if (download.IsBundleRequested()) {
    bundle = LoadBundle(_services.engine, download.Path(), cacheNeedsBody ? *body : std::move(*body));
    if (!bundle) return TryNextCdn(download);
  }
  if (cacheNeedsBody) {
    constexpr std::uint32_t SkipCrcCheck = 0;  // the body has already been checked
    CacheController.CacheContent(download.Path(), body, SkipCrcCheck);
    NotifyCached(download.requests);
  }
  // Even if no request needed the bundle at first, an OnCached callback may have added one that does.
  const auto getOrLoadForLateRequest = [&] {
    return bundle ? bundle : LoadBundle(_services.engine, download.Path(), *body);
  };
  DeliverBundleIfRequested(download, getOrLoadForLateRequest);
}

// `loadBundle` opens the package. It is only called if the package is needed.
void VDCSContentProvider::DeliverBundleIfRequested(Download& download,
                                                   const std::function<Bundle()>& loadBundle) {
  if (!download.IsBundleRequested()) {
    _downloads.extract(download.Path());
  } else if (const Bundle bundle = loadBundle()) {
    FinishDownload(download, bundle);
  } else {
    CacheController.InvalidateCachedFile(download.Path());
    TryNextCdn(download);
  }
}

void VDCSContentProvider::TryNextCdn(Download& download) {
  ++download.cdnIndex;
  RequestFromServer(download);
}

// Removes the download first, so that the callbacks can request the same path again.
void VDCSContentProvider::FinishDownload(const Download& download, const Bundle& bundle) {
  const auto removed = _downloads.extract(download.Path());
  for (const BundleRequest& request : removed.mapped().requests)
    engine::RunSafely("VDCS.End", [&] {
      if (bundle && request.OnSuccess) request.OnSuccess(bundle);
      if (!bundle && request.OnFailed) request.OnFailed();
    });
}

}  // namespace content
