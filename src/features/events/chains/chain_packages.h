// Downloads the packages of a chain event (see chain_event.h), and loads packs from them. Begins with the
// banner package, because the menu can show the banner before the other packages are there. The resources
// package and the levels package follow.
#pragma once

#include <functional>
#include <memory>

#include "base/scope.h"
#include "features/events/chains/chain_records.h"
#include "features/events/rules/data_file.h"

namespace ui {
class Pack;
}

namespace events {

class EventInstance;
class PackageStore;
struct ChainRules;
enum class PackageCallbackReason;

// Aborts the downloads of these packages, and deletes their files.
void DeletePackages(const ChainPackagesData& packages, PackageStore& store);

class ChainPackages {
 public:
  // Called for each package that is on the device, before the next one is downloaded. Must return false if
  // the event can't use the package.
  using UsePackage = std::function<bool(EventPackageType)>;
  // Selects which version of each package to use, and deletes the others.
  ChainPackages(EventInstance& event, const ChainRules& rules, IDataFile<ChainPackagesData>& file,
                UsePackage usePackage);

  // --- saved data
  ChainPackagesData& Data() const { return _file.Data(); }
  void Save() const;  // does nothing if the event was retired
  bool HasFlag(std::uint64_t flag) const { return (Data().Flags & flag) != 0; }  // see PackagesFlags
  void SetFlag(std::uint64_t flag, bool isSet = true);                           // also saves the data

  // --- downloads
  bool IsPackageDownloaded(EventPackageType type) const;
  bool AreResourcesAndLevelsLoaded() const;
  std::vector<std::string> MissingDownloads() const;  // as named in analytics, such as "download_banner"
  // Also downloads updates. Most of them replace the current packages on the next launch.
  void DownloadAll();
  // Downloads the resources package and the levels package, and raises ResourcesLoaded with the result,
  // possibly before this function returns.
  void DownloadResources();
  base::Signal<PackageCallbackReason> ResourcesLoaded;
  base::Signal<> LevelsDownloaded;  // raised only if the levels package wasn't on the device yet
  void Stop() { _scope.Clear(); }   // ignores the results of downloads that are still running

  // --- content
  // Returns the pack, or null if it is missing or invalid. On first use, adds the pack's colours, text and
  // sounds to the game.
  ui::Pack* Load(EventPackageType type);
  // Reports an invalid package, and deletes it so that it is downloaded again. If `error` is empty, the
  // report says that the package contains no `subject`.
  void Reject(EventPackageType type, std::string_view subject, std::string_view error = {});
  // Reports a package error to analytics. The source is "package_<type>_<id>". The message is
  // "event_id:<id>", followed by `details`.
  void Report(EventPackageType type, ExceptionReason reason, std::string_view subject,
              std::string_view details = {}) const;

  void Remove(EventPackageType type) const;

 private:
  using OnDownloaded = std::function<void(PackageCallbackReason)>;

  PackageStore& Store() const;
  void DownloadUpdates();
  void Download(EventPackageType type, const OnDownloaded& onDownloaded);
  void RestartDownload(const MasterConfigEventPackage& package, OnDownloaded onEnded);
  void OnBannerDownloaded(PackageCallbackReason reason);
  void OnResourcesDownloaded(PackageCallbackReason reason);
  void OnLevelsDownloaded(PackageCallbackReason reason);
  void ReplaceOutdatedLevelsPackage();

  EventInstance& _event;
  const ChainRules& _rules;
  IDataFile<ChainPackagesData>& _file;
  const UsePackage _usePackage;
  base::Scope _scope;
};

}  // namespace events
