// Stores a feature's downloaded packages and their versions in a folder. While a package is in use, a newer
// version can be stored next to it (staged), and replace it later.
//
//   PackageCache cache({.Folder = folder}, ToRegistry(stored));
//   _saving = cache.Changed.Subscribe([this] { Store(FromRegistry(_cache.Registry())); });
//   cache.Has(name) ? cache.Stage({name, version}, bytes) : cache.Save({name, version}, bytes);
//
// If the game is killed at any moment, all packages are still complete. At worst, one is downloaded again.
// Names come from servers, so names that would lead to a path outside the folder are rejected.
#pragma once

#include <functional>
#include <map>

#include "base/files.h"
#include "base/signal.h"

namespace content {

struct CachedPackage {
  std::string Name;  // also the name of its file: "5_2024", "Banner/7"
  std::string Version;
  std::map<std::string, std::string> Notes;  // other values that the feature stores with a version
  friend bool operator==(const CachedPackage&, const CachedPackage&) = default;
};

struct PackageRegistry {
  std::vector<CachedPackage> Current;
  std::vector<CachedPackage> Staged;
};

// Returns "NAME_VERSION", with "_" for each character of the version that isn't suitable for file names.
std::string DefaultStagedName(const CachedPackage& package);

class PackageCache {
 public:
  struct Settings {
    base::Path Folder;
    std::function<std::string(const CachedPackage&)> StagedName = DefaultStagedName;
    // If true, a staged version that can't replace the old one is kept for another try. Otherwise, it is
    // deleted.
    bool KeepsFailedUpdates = false;
  };
  enum class Step { Write, Stage, Apply, Delete };
  using Filter = std::function<bool(const CachedPackage&)>;

  // If several stored entries have the same name, the last one is used.
  PackageCache(Settings settings, const PackageRegistry& stored);

  const PackageRegistry& Registry() const { return _registry; }
  base::Signal<> Changed;  // raised when the registry should be stored
  base::Signal<Step, const CachedPackage&, const base::Path&> Failed;

  // Returns null if the package isn't registered or its file is missing. The pointer is valid until the
  // registry changes.
  const CachedPackage* Find(std::string_view name) const;
  const CachedPackage* FindStaged(std::string_view name) const;
  bool Has(std::string_view name) const { return Find(name) != nullptr; }
  // Returns an empty path if the name is invalid.
  base::Path PathOf(std::string_view name) const;
  base::Path StagedPathOf(const CachedPackage& package) const;

  // Save() replaces the current version. Stage() stores the new version next to it. Both delete any version
  // that was staged earlier.
  bool Save(const CachedPackage& package, std::span<const std::uint8_t> content);
  bool Stage(const CachedPackage& package, std::span<const std::uint8_t> content);
  // Like Save() and Stage(), but for a file that was downloaded to StagedPathOf(). The file isn't copied, so
  // this is fast even if it is large.
  bool SaveDownloaded(const CachedPackage& package);
  bool StageDownloaded(const CachedPackage& package);

  // Replaces the selected packages with their staged versions, or all packages if there is no filter.
  void ApplyUpdates(const Filter& filter = {});
  // Remove() and RemoveIf() delete the current and the staged versions of packages. RemoveStaged() only
  // deletes staged versions.
  void Remove(std::string_view name);
  void RemoveIf(const Filter& isUnused);
  void RemoveStaged(std::string_view name);

 private:
  bool ReportFailure(Step step, const CachedPackage& package, const base::Path& file) const;
  bool InstallStaged(const CachedPackage& package);
  void Register(const CachedPackage& package);
  void DeleteStaged(const Filter& filter, const base::Path& excludedFile = {});

  Settings _settings;
  PackageRegistry _registry;
};

}  // namespace content
