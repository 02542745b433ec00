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

void VDCSContentProvider::RequestContent(BundleRequest request) {
  const std::string path = request.Path;
  const bool isAlreadyDownloading = _downloads.contains(path);
  _downloads[path].requests.push_back(request);
  const std::uint64_t id = ++_requestsCreated;
  if (request.OnRegister) engine::RunSafely("VDCS.OnRegister", [&] { request.OnRegister(id); });
  if (isAlreadyDownloading) return;
  if (!CacheController.GetContentAbsolutePath(path)) {
    CachedPackageErrors.Report(FailureReason::invalid_value, path,
                               "the path points outside the cache folder");
    return FinishDownload(path, nullptr);
  }
  if (const Bundle cached = request.CacheAvailable ? CacheController.GetContent(path) : nullptr)
    return FinishDownload(path, cached);
  RequestFromServer(path);
}

void VDCSContentProvider::RequestFromServer(const std::string& path) {
  const Download& download = _downloads.at(path);
  const BundleRequest& settings = download.Settings();
  if (download.cdnIndex >= settings.Cdns.size()) return FinishDownload(path, nullptr);

  ENetworkRequestModel model{
      .Url = settings.Cdns[download.cdnIndex] + path,
      .Priority = settings.Priority,
      .Headers = {{"user-agent", _services.application.UserAgent()}},
      .TimeOutSeconds = settings.TimeOutSeconds,
      .OnFailed = [this, path](const auto& failure) { OnRequestFailed(path, failure.Reason); },
      .InternetCheck = settings.InternetCheck,
      .AllowsLocalFile = settings.AllowsLocalFile};
  SetDownloadTarget(model, path);
  constexpr ENetwork::Id Refused = 0;
  const ENetwork::Id requestId = _services.network.Get(std::move(model));
  // If the request was refused, OnFailed has already been called, and the download may no longer exist.
  if (requestId != Refused) _downloads.at(path).networkRequestId = requestId;
}

// Makes the request download the package into a file, or into memory if it can't or mustn't be cached.
void VDCSContentProvider::SetDownloadTarget(ENetworkRequestModel& model, const std::string& path) {
  Download& download = _downloads.at(path);
  const bool canUseFile = download.AnyRequestUsesCache() && TryMakeDownloadFolder(path);
  download.isInMemory = !canUseFile;
  if (download.isInMemory) {
    model.OnSuccess = [this, path](const auto& result) {
      OnBodyDownloaded(path, std::move(result.DownloadHandler->Data));
    };
  } else {
    model.DownloadHandlerProvider =
        ENetworkDownloadHandlerProviders::FileHandlerProvider(CacheController.DownloadPath(path));
    model.OnSuccess = [this, path](const auto&) { OnFileDownloaded(path); };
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

void VDCSContentProvider::OnRequestFailed(const std::string& path, ENetworkRequestFailedReason reason) {
  const bool couldNotWrite = reason == ENetworkRequestFailedReason::DownloadHandlerDisposed;
  if (!couldNotWrite || _downloads.at(path).isInMemory) return TryNextCdn(path);
  _canWriteFiles = false;
  RequestFromServer(path);
}

void VDCSContentProvider::OnFileDownloaded(const std::string& path) {
  if (!VDCSCacheController::FileExists(CacheController.DownloadPath(path))) return TryNextCdn(path);
  const std::uint32_t crc = _downloads.at(path).Settings().Crc;
  CacheController.CacheDownload(path, crc, [this, path](bool isCached) {
    if (isCached)
      DeliverCachedFile(path);
    else
      TryNextCdn(path);
  });
}

void VDCSContentProvider::DeliverCachedFile(const std::string& path) {
  NotifyCached(path);
  const auto loadBundle = [&] {
    Bundle bundle = LoadBundle(_services.engine, *CacheController.GetContentAbsolutePath(path));
    if (!bundle)
      CachedPackageErrors.Report(FailureReason::read_exception, path, "error on load asset bundle from file");
    return bundle;
  };
  DeliverBundleIfRequested(path, loadBundle);
}

void VDCSContentProvider::OnBodyDownloaded(const std::string& path, base::Bytes bytes) {
  const auto body = std::make_shared<base::Bytes>(std::move(bytes));
  const std::uint32_t crc = _downloads.at(path).Settings().Crc;
  const auto checkBody = [body, crc] {
    const bool hasValidCrc = crc == 0 || base::Crc32(*body) == crc;
    return !body->empty() && hasValidCrc;
  };
  _tasks.RunInBackground(checkBody, [this, path, body](bool isValid) {
    if (isValid)
      CacheAndDeliverBody(path, body);
    else
      TryNextCdn(path);
  });
}

void VDCSContentProvider::CacheAndDeliverBody(const std::string& path,
                                              const std::shared_ptr<base::Bytes>& body) {
  // Another request that allows caching may have joined this download.
  const bool cacheNeedsBody = _downloads.at(path).AnyRequestUsesCache();
  Bundle bundle;
  if (_downloads.at(path).IsBundleRequested()) {
    bundle = LoadBundle(_services.engine, path, cacheNeedsBody ? *body : std::move(*body));
    if (!bundle) return TryNextCdn(path);
  }
  if (cacheNeedsBody) {
    constexpr std::uint32_t SkipCrcCheck = 0;  // the body has already been checked
    CacheController.CacheContent(path, body, SkipCrcCheck);
    NotifyCached(path);
  }
  // Even if no request needed the bundle at first, an OnCached callback may have added one that does.
  const auto getOrLoadForLateRequest = [&] {
    return bundle ? bundle : LoadBundle(_services.engine, path, *body);
  };
  DeliverBundleIfRequested(path, getOrLoadForLateRequest);
}

// Calls the OnCached callbacks. Call this before DeliverBundleIfRequested(), which removes the download from
// the list.
void VDCSContentProvider::NotifyCached(const std::string& path) const {
  for (const BundleRequest& request : std::vector(_downloads.at(path).requests))
    if (request.OnCached) engine::RunSafely("VDCS.OnCached", request.OnCached);
}

// `loadBundle` opens the package. It is only called if the package is needed.
void VDCSContentProvider::DeliverBundleIfRequested(const std::string& path,
                                                   const std::function<Bundle()>& loadBundle) {
  if (!_downloads.at(path).IsBundleRequested()) {
    _downloads.erase(path);
  } else if (const Bundle bundle = loadBundle()) {
    FinishDownload(path, bundle);
  } else {
    CacheController.InvalidateCachedFile(path);
    TryNextCdn(path);
  }
}

void VDCSContentProvider::TryNextCdn(const std::string& path) {
  ++_downloads.at(path).cdnIndex;
  RequestFromServer(path);
}

// Removes the download first, so that the callbacks can request the same path again.
void VDCSContentProvider::FinishDownload(const std::string& path, const Bundle& bundle) {
  const auto download = _downloads.extract(path);
  for (const BundleRequest& request : download.mapped().requests)
    engine::RunSafely("VDCS.End", [&] {
      if (bundle && request.OnSuccess) request.OnSuccess(bundle);
      if (!bundle && request.OnFailed) request.OnFailed();
    });
}

}  // namespace content
