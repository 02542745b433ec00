#include "content/cached/vdcs_content_provider.h"

#include <algorithm>

#include "base/checksum.h"
#include "content/reports.h"
#include "engine/engine.h"

namespace content {

// Downloads a package for one or more requests. Each step calls the next one. The last step, Finish() or
// DeliverBundleIfRequested(), destroys this object.
struct VDCSContentProvider::Download {
  explicit Download(VDCSContentProvider& owner) : provider(owner) {}

  VDCSContentProvider& provider;
  std::vector<BundleRequest> requests;
  std::size_t cdnIndex = 0;
  bool isInMemory = false;
  ENetwork::Id networkRequestId = 0;

  const BundleRequest& Settings() const { return requests.front(); }  // later requests can't change them
  const std::string& Path() const { return Settings().Path; }
  VDCSCacheController& Cache() const { return provider.CacheController; }
  // Returns false if the download only fills the cache.
  bool IsBundleRequested() const {
    return std::ranges::any_of(requests, [](const auto& request) { return request.OnSuccess != nullptr; });
  }
  bool AnyRequestUsesCache() const { return std::ranges::any_of(requests, &BundleRequest::CacheAvailable); }

  void RequestFromServer() {
    const BundleRequest& settings = Settings();
    if (cdnIndex >= settings.Cdns.size()) return Finish(nullptr);
    ENetworkRequestModel model{.Url = settings.Cdns[cdnIndex] + settings.Path,
                               .Priority = settings.Priority,
                               .Headers = {{"user-agent", provider._services.application.UserAgent()}},
                               .TimeOutSeconds = settings.TimeOutSeconds,
                               .OnFailed = [this](const auto& failure) { OnRequestFailed(failure.Reason); },
                               .InternetCheck = settings.InternetCheck,
                               .AllowsLocalFile = settings.AllowsLocalFile};
    SetTarget(model);
    constexpr ENetwork::Id Refused = 0;
    const ENetwork::Id requestId = provider._services.network.Get(std::move(model));
    // If the request was refused, OnFailed has already been called, and this object may no longer exist.
    if (requestId != Refused) networkRequestId = requestId;
  }

  void TryNextCdn() {
    ++cdnIndex;
    RequestFromServer();
  }

  // Makes the request download the package into a file, or into memory if it can't or mustn't be cached.
  void SetTarget(ENetworkRequestModel& model) {
    const bool canUseFile = AnyRequestUsesCache() && TryMakeFolder();
    isInMemory = !canUseFile;
    if (isInMemory) {
      model.OnSuccess = [this](const auto& result) {
        OnBodyDownloaded(std::move(result.DownloadHandler->Data));
      };
    } else {
      model.DownloadHandlerProvider =
          ENetworkDownloadHandlerProviders::FileHandlerProvider(Cache().DownloadPath(Path()));
      model.OnSuccess = [this](const auto&) { OnFileDownloaded(); };
    }
  }

  // After the first failure, doesn't try again, and all later packages are downloaded into memory.
  bool TryMakeFolder() {
    if (!provider._canWriteFiles) return false;
    provider._canWriteFiles = base::MakeFolder(Cache().DownloadPath(Path()).parent_path());
    if (!provider._canWriteFiles)
      CachedPackageErrors.Report(FailureReason::invalid_value, Path(), "cannot make the file's folder");
    return provider._canWriteFiles;
  }

  void OnRequestFailed(ENetworkRequestFailedReason reason) {
    const bool couldNotWrite = reason == ENetworkRequestFailedReason::DownloadHandlerDisposed;
    if (!couldNotWrite || isInMemory) return TryNextCdn();
    provider._canWriteFiles = false;
    RequestFromServer();
  }

  // --- packages that are downloaded into a file

  void OnFileDownloaded() {
    if (!VDCSCacheController::FileExists(Cache().DownloadPath(Path()))) return TryNextCdn();
    Cache().CacheDownload(Path(), Settings().Crc,
                          [this](bool isCached) { isCached ? DeliverCachedFile() : TryNextCdn(); });
  }

  void DeliverCachedFile() {
    NotifyCached();
    DeliverBundleIfRequested([this] {
      Bundle bundle = LoadBundle(provider._services.engine, *Cache().GetContentAbsolutePath(Path()));
      if (!bundle)
        CachedPackageErrors.Report(FailureReason::read_exception, Path(),
                                   "error on load asset bundle from file");
      return bundle;
    });
  }

  // --- packages that are downloaded into memory

  void OnBodyDownloaded(base::Bytes bytes) {
    const auto body = std::make_shared<base::Bytes>(std::move(bytes));
    const auto checkBody = [body, crc = Settings().Crc] {
      const bool hasValidCrc = crc == 0 || base::Crc32(*body) == crc;
      return !body->empty() && hasValidCrc;
    };
    provider._tasks.RunInBackground(
        checkBody, [this, body](bool isValid) { isValid ? CacheAndDeliverBody(body) : TryNextCdn(); });
  }

  void CacheAndDeliverBody(const std::shared_ptr<base::Bytes>& body) {
    engine::Engine& engine = provider._services.engine;
    // Another request that allows caching may have joined this download.
    const bool cacheNeedsBody = AnyRequestUsesCache();
    Bundle bundle;
    if (IsBundleRequested()) {
      bundle = LoadBundle(engine, Path(), cacheNeedsBody ? *body : std::move(*body));
      if (!bundle) return TryNextCdn();
    }
    if (cacheNeedsBody) {
      constexpr std::uint32_t SkipCrcCheck = 0;  // the body has already been checked
      Cache().CacheContent(Path(), body, SkipCrcCheck);
      NotifyCached();
    }
    // Even if no request needed the bundle at first, an OnCached callback may have added one that does.
    DeliverBundleIfRequested([&] { return bundle ? bundle : LoadBundle(engine, Path(), *body); });
  }

  // --- callbacks

  // The callbacks may add requests to this download.
  void NotifyCached() {
    for (const BundleRequest& request : std::vector(requests))
      if (request.OnCached) engine::RunSafely("VDCS.OnCached", request.OnCached);
  }

  // `loadBundle` opens the package. It is only called if the package is needed.
  void DeliverBundleIfRequested(const std::function<Bundle()>& loadBundle) {
    if (!IsBundleRequested()) {
      provider._downloads.extract(Path());
    } else if (const Bundle bundle = loadBundle()) {
      Finish(bundle);
    } else {
      Cache().InvalidateCachedFile(Path());
      TryNextCdn();
    }
  }

  // Removes this object from the list first, so that the callbacks can request the same path again.
  void Finish(const Bundle& bundle) {
    const auto thisDownload = provider._downloads.extract(Path());
    for (const BundleRequest& request : requests)
      engine::RunSafely("VDCS.End", [&] {
        if (bundle && request.OnSuccess) request.OnSuccess(bundle);
        if (!bundle && request.OnFailed) request.OnFailed();
      });
  }
};

VDCSContentProvider::VDCSContentProvider(Services services, core::FileDataType contentType,
                                         std::string_view subfolder)
    : CacheController(services.engine,
                      {services.folders, contentType, "com.vardimont.vdcs/" + std::string(subfolder)}),
      _services(services) {}

VDCSContentProvider::~VDCSContentProvider() {
  for (const auto& [path, download] : _downloads) _services.network.Abort(download->networkRequestId);
}

void VDCSContentProvider::RequestContent(BundleRequest request) {
  const auto [entry, isFirstRequest] = _downloads.try_emplace(request.Path);
  if (isFirstRequest) entry->second = std::make_unique<Download>(*this);
  Download& download = *entry->second;
  download.requests.push_back(request);
  const std::uint64_t id = ++_requestsCreated;
  if (request.OnRegister) engine::RunSafely("VDCS.OnRegister", [&] { request.OnRegister(id); });
  if (!isFirstRequest) return;
  if (!CacheController.GetContentAbsolutePath(request.Path)) {
    CachedPackageErrors.Report(FailureReason::invalid_value, request.Path,
                               "the path points outside the cache folder");
    return download.Finish(nullptr);
  }
  if (const Bundle cached = request.CacheAvailable ? CacheController.GetContent(request.Path) : nullptr)
    return download.Finish(cached);
  download.RequestFromServer();
}

}  // namespace content
