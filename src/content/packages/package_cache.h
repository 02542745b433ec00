// Downloaded packages in a folder, one file each, with their versions. A newer version of a package in use
// waits beside it, staged, until the feature says that it may go live.
//
//   PackageCache cache({.Folder = folder}, ToRegistry(stored));
//   _saving = cache.Changed.Subscribe([this] { Store(FromRegistry(_cache.Registry())); });
//   cache.Has(name) ? cache.Stage({name, version}, bytes) : cache.Save({name, version}, bytes);
//
// Files change before the registry does, and each in one step: a kill leaves a package whole, at worst under
// an older version, so that it is fetched once more. Names and versions come from servers; a name that would
// leave the folder is a failure.
#pragma once

#include <functional>
#include <map>

#include "base/files.h"
#include "base/signal.h"

namespace content {

struct CachedPackage {
  std::string Name;  // of its file in the folder: "5_2024", "Banner/7"
  std::string Version;
  std::map<std::string, std::string> Notes;  // whatever else the feature stores with a version
  friend bool operator==(const CachedPackage&, const CachedPackage&) = default;
};

struct PackageRegistry {
  std::vector<CachedPackage> Current;
  std::vector<CachedPackage> Staged;
};

// The name, "_", and the version with "_" for each character that a file's name shouldn't have.
std::string DefaultStagedName(const CachedPackage& package);

class PackageCache {
 public:
  struct Settings {
    base::Path Folder;
    std::function<std::string(const CachedPackage&)> StagedName = DefaultStagedName;
    bool KeepsFailedUpdates = false;  // staged versions that could not go live are tried again, not dropped
  };
  enum class Step { Write, Stage, Apply, Delete };
  using Filter = std::function<bool(const CachedPackage&)>;

  // Of several stored entries with one name the last counts.
  PackageCache(Settings settings, const PackageRegistry& stored);

  const PackageRegistry& Registry() const { return _registry; }
  base::Signal<> Changed;  // time to store the registry
  base::Signal<Step, const CachedPackage&, const base::Path&> Failed;

  // None when it is not registered or its file is gone. Good until the next change.
  const CachedPackage* Find(std::string_view name) const;
  const CachedPackage* FindStaged(std::string_view name) const;
  bool Has(std::string_view name) const { return Find(name) != nullptr; }
  // Empty for a name that is refused.
  base::Path PathOf(std::string_view name) const;
  base::Path StagedPathOf(const CachedPackage& package) const;

  // In use at once, or staged. Either takes the place of an earlier staged version.
  bool Save(const CachedPackage& package, std::span<const std::uint8_t> content);
  bool Stage(const CachedPackage& package, std::span<const std::uint8_t> content);
  // The same for a file that was downloaded to StagedPathOf, which costs no frame however large it is.
  bool SaveDownloaded(const CachedPackage& package);
  bool StageDownloaded(const CachedPackage& package);

  void ApplyUpdates(const Filter& which = {});  // all, without a filter
  // Files and entries, in use and staged.
  void Remove(std::string_view name);
  void RemoveIf(const Filter& isUnused);
  void RemoveStaged(std::string_view name);

 private:
  bool Fail(Step step, const CachedPackage& package, const base::Path& file) const;
  bool MoveIn(const CachedPackage& package);
  void Register(const CachedPackage& package);
  void DropStaged(const Filter& which, const base::Path& butFile = {});

  Settings _settings;
  PackageRegistry _registry;
};

}  // namespace content
