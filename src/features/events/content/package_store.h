// The events' packages on the device: which are there, and their downloads. A newer version of one in use
// can wait beside it until the next start.
#pragma once

#include <memory>

#include "base/scope.h"
#include "content/packages/package_cache.h"
#include "features/events/analytics.h"

namespace events {

class EventsController;
class PackagesDownloader;

struct DownloadOptions {
  bool UseColdUpdate = false;   // it goes live at the next start, if an older version is there
  bool IsOnNewSession = false;  // it is not fetched before the next session
};

// May be called inside the request, and after a failure again when a later try has ended.
using DownloadCallback = std::function<void(PackageCallbackReason)>;

base::Path FrameworkFolder(const EventsController& framework);

class PackageStore {
 public:
  using Package = MasterConfigEventPackage;

  explicit PackageStore(EventsController& framework);  // applies the updates that waited
  ~PackageStore();

  bool IsPackageDownloaded(const Package& package, bool withVersionCheck = true) const;
  bool IsPackageUpdateDownloaded(const Package& package) const;  // in use or waiting
  void RequestDownloadPackage(const Package& package, DownloadCallback onDone, const AnalyticsEventMeta& meta,
                              DownloadOptions options = {});
  void AbortDownloadPackage(const Package& package);  // for all who asked; nobody hears of it
  // Each only when this very version is there.
  void RemovePackage(const Package& package);
  void RemovePackageUpdate(const Package& package);
  // Aborted and removed, in use or waiting. A version that is still wanted stays, wherever it lies now.
  void Discard(std::span<const Package> packages, std::span<const Package> wanted = {});

  // --- reading whatever version is in use. Other packs are mounted, see EventAssets.
  base::Path PathOf(const Package& package) const;
  std::optional<base::Bytes> GetVdrResourceBytes(const Package& package, std::uint32_t hash) const;
  std::optional<base::Bytes> GetVdrResourceBytes(const Package& package, std::string_view name) const;
  std::string GetVdrResourceString(const Package& package, std::string_view name) const;

 private:
  bool TakeDownloaded(const Package& package, const AnalyticsEventMeta& meta, analytics::Download download);
  void SaveRegistry() const;

  const base::Path _folder;
  content::PackageCache _cache;
  std::unique_ptr<PackagesDownloader> _downloader;
  base::Scope _scope;
};

}  // namespace events
