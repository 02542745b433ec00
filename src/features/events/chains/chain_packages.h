// The packages of a chain event (see chain_event.h): downloads them, and loads packs from them.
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
  // Selects which version of each package to use, and deletes the others.
  ChainPackages(EventInstance& event, const ChainRules& rules, IDataFile<ChainPackagesData>& file);

  // --- saved data
  ChainPackagesData& Data() const { return _file.Data(); }
  void Save() const;  // does nothing if the event was retired
  bool HasFlag(std::uint64_t flag) const { return (Data().Flags & flag) != 0; }  // see PackagesFlags
  void SetFlag(std::uint64_t flag, bool isSet = true);                           // also saves the data

  // --- downloads
  bool IsPackageDownloaded(EventPackageType type) const;
  bool AreResourcesAndLevelsLoaded() const;
  std::vector<std::string> MissingDownloads() const;  // as named in analytics, such as "download_banner"
  using OnDownloaded = std::function<void(PackageCallbackReason)>;
  // Downloads the package unless it is already on the device. `onDownloaded` may be called before this
  // function returns.
  void Download(EventPackageType type, const OnDownloaded& onDownloaded);
  // If the server lists a newer levels package, deletes the current one. Call Download() to get the new one.
  void ReplaceOutdatedLevelsPackage();
  // Downloads newer versions of all other packages. They replace the current ones on the next launch.
  void DownloadUpdates();
  void Stop() { _scope.Clear(); }  // ignores the results of downloads that are still running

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
  PackageStore& Store() const;

  EventInstance& _event;
  const ChainRules& _rules;
  IDataFile<ChainPackagesData>& _file;
  base::Scope _scope;
};

}  // namespace events
