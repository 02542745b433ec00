// Downloads and stores the packages of live events. If UseColdUpdate is set, a newer version of a package is
// stored next to the one in use, and replaces it on the next launch.
#pragma once

#include <memory>

#include "base/scope.h"
#include "content/packages/package_cache.h"
#include "features/events/analytics.h"

namespace events {

class EventsController;
class PackagesDownloader;

enum class PackageCallbackReason { Success = 0, NoInternet = 1, NoSpace = 2, BadFile = 3, Error = 4 };

struct DownloadOptions {
  bool UseColdUpdate = false;       // if an older version exists, don't replace it before the next launch
  bool WaitForNextSession = false;  // don't start the download before the next session
};

// May be called before RequestDownloadPackage() returns. After a failed download, it is called again when a
// later attempt has ended.
using DownloadCallback = std::function<void(PackageCallbackReason)>;

base::Path FrameworkFolder(const EventsController& framework);

class PackageStore {
 public:
  using Package = MasterConfigEventPackage;

  explicit PackageStore(EventsController& framework);  // applies updates that are ready
  ~PackageStore();

  bool IsPackageDownloaded(const Package& package, bool withVersionCheck = true) const;
  // Returns true if this version of the package is already in use or will be from the next launch.
  bool IsPackageUpdateDownloaded(const Package& package) const;
  void RequestDownloadPackage(const Package& package, DownloadCallback onDone, const AnalyticsEventMeta& meta,
                              DownloadOptions options = {});
  // Aborts the download for everyone who requested it, without calling their callbacks.
  void AbortDownloadPackage(const Package& package);
  // Removes the package and any update that is waiting for the next launch. Does nothing if another version
  // is in use.
  void RemovePackage(const Package& package);
  // If this version is the waiting update, removes only the update. Otherwise, calls RemovePackage().
  void RemovePackageUpdate(const Package& package);
  // Aborts the downloads of these packages, and deletes their files. The files of versions that are also in
  // `packagesToKeep` are kept, even if they are listed with a different URL.
  void AbortAndRemove(std::span<const Package> packages, std::span<const Package> packagesToKeep = {});

  // --- reading files from a package
  //
  // These functions read the version in use, even if `package` describes another version. To use layouts,
  // pictures or text, mount the package instead (see EventAssets).
  base::Path PathOf(const Package& package) const;
  std::optional<base::Bytes> GetVdrResourceBytes(const Package& package, std::uint32_t fileHash) const;
  std::optional<base::Bytes> GetVdrResourceBytes(const Package& package, std::string_view fileName) const;
  std::string GetVdrResourceString(const Package& package, std::string_view fileName) const;

 private:
  bool AcceptDownload(const Package& package, const AnalyticsEventMeta& meta, analytics::Download download);
  void SaveRegistry() const;

  const base::Path _folder;
  content::PackageCache _cache;
  std::unique_ptr<PackagesDownloader> _downloader;
  base::Scope _scope;
};

}  // namespace events
