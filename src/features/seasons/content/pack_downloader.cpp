/*
 * Fetches one pack at a time from the current server and hands it to the pack store. Download
 * checks for a server and for free space, then sends the request; OnReceived checks and writes the
 * file in the background, and OnWritten registers it. Each path ends in _onStored or _onFailure.
 * The steps share _pack and _url, so a second Download before that callback would mix up two
 * packs.
 */
#include "features/seasons/content/pack_downloader.h"

#include "base/vdr/vdr_check.h"
#include "core/saves/data_provider.h"
#include "features/seasons/content/download_failures.h"
#include "features/seasons/host.h"
#include "features/seasons/rules/live_ops_time.h"

template <>
struct core::JsonRecord<content::CdnList> {
  using T = content::CdnList;
  static constexpr std::tuple Fields{JsonField{"CdnHash", &T::CdnHash}, JsonField{"Cdn", &T::Cdn},
                                     JsonField{"CdnIndex", &T::CdnIndex}};
};

namespace seasons {

namespace {
constexpr std::string_view CdnListKey = "LiveOpsResourceManager.Data";
}

// Starts with the list of servers saved last. _services must stay declared before _cdnList and
// _tasks, because both are initialised from it.
PackDownloader::PackDownloader(Services services, std::function<void(int)> onStored, OnFailure onFailure)
    : _services(services),
      _onStored(std::move(onStored)),
      _onFailure(std::move(onFailure)),
      _cdnList(_services.Store.GetValue<content::CdnList>(CdnListKey)),
      _tasks(_services.Packs.Engine()) {}

void PackDownloader::RefreshCdnList(std::function<void()> onDone) {
  _services.BackendApi.RequestCdn(
      _cdnList.CdnHash, _onFailure,
      [this, onDone = std::move(onDone)](std::optional<std::vector<std::string>> cdns, std::string hash) {
        // Without a new list in the reply, the present one stays, together with its hash.
        if (cdns) _cdnList.Replace(*std::move(cdns), std::move(hash));
        SaveCdnList();
        onDone();
      });
}

void PackDownloader::Download(PackageData pack) {
  _pack = std::move(pack);
  const std::optional<std::string> cdn = CdnUrl();
  if (!cdn) {
    const std::runtime_error noCdnUrl("[liveops] no cdn url");
    return _onFailure(core::ExceptionFallbackData(std::make_exception_ptr(noCdnUrl)));
  }
  // The comparison is strict: a pack of 500 bytes with exactly 500 bytes free counts as too big.
  const bool hasEnoughSpace = _pack.RequiredResource.size < _services.Storage.GetAvailableSpace();
  if (!hasEnoughSpace) return OnStorageFull();
  _pack.StartDownloadTime = LiveOpsTimeManager::Now();
  _url = content::JoinAddress(*cdn, _pack.RequiredResource.url);
  _services.BackendApi.RequestResource(
      _url, [this](content::WebRequestResponse response) { OnReceived(std::move(response)); });
}

void PackDownloader::OnReceived(content::WebRequestResponse response) {
  if (!response.Success) return OnServerFailure(response);
  enum class Result { Written, Damaged, NotWritten };
  // Shared, so that copying the task doesn't copy the whole pack.
  const auto bytes = std::make_shared<const base::Bytes>(std::move(response.Bytes));
  const base::Path file = _services.Packs.GetDownloadPath(_pack.Id, _pack.RequiredResource.updated_at);
  // Captures only the path and the bytes, not `this`, so the background work doesn't touch members
  // that belong to the calling thread.
  const auto checkAndWritePack = [file, bytes] {
    if (!base::IsIntactPackage(base::OpenPackageBytes(*bytes))) return Result::Damaged;
    return base::WriteFileSafely(file, *bytes) ? Result::Written : Result::NotWritten;
  };
  const auto onDone = [this, response](Result result) {
    // A damaged pack counts as the server's failure, so the next attempt can use another server. A
    // failed write is reported as full storage and leaves the server as it is.
    if (result == Result::Damaged) return OnServerFailure(response);
    if (result == Result::NotWritten) return OnStorageFull();
    OnWritten();
  };
  _tasks.RunInBackground(checkAndWritePack, onDone);
}

void PackDownloader::OnWritten() {
  const bool isStored =
      _services.Packs.StoreDownloadedPack(_pack.Id, _pack.RequiredResource.updated_at, _pack.IsUpdate);
  if (!isStored) return OnStorageFull();
  _onStored(LiveOpsTimeManager::GetTime1s(_pack.StartDownloadTime));
}

void PackDownloader::OnServerFailure(const content::WebRequestResponse& response) {
  // Without a connection the server isn't to blame, so the selection only moves on while the
  // device is online. Saving it lets a PackDownloader created later start from the same server.
  if (_services.BackendApi.IsInternetConnection()) {
    _cdnList.SelectNextCdn();
    SaveCdnList();
  }
  PackageFallbackData failure;
  // Uses the address and start time of this download, which is why Download keeps both in members.
  failure.InternalFallBackData = CreateServerFailure(_url, response, _pack.StartDownloadTime);
  failure.Time1s = failure.InternalFallBackData.Time1s;
  failure.Id = _pack.Id.ToString();
  _onFailure(failure);
}

void PackDownloader::OnStorageFull() {
  core::StorageFallbackData failure;
  failure.AvailableSpace = _services.Storage.GetAvailableSpace();
  failure.RequiredStorageSpace = _pack.RequiredResource.size;
  _onFailure(failure);
}

void PackDownloader::SaveCdnList() {
  _services.Store.SetValue(CdnListKey, _cdnList);
}

}  // namespace seasons
