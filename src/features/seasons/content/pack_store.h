// Stores and opens downloaded packs. If a pack is updated, its old version stays in use until the next
// launch, or until its event becomes the current one.
#pragma once

#include <functional>
#include <memory>

#include "base/scope.h"
#include "content/packages/package_cache.h"
#include "core/saves/application_folders.h"
#include "features/seasons/wire/config.h"
#include "ui/packs/pack.h"

namespace core {
class IDataProvider;
}

namespace seasons {

class LiveOpsPackStore {
 public:
  LiveOpsPackStore(engine::Engine& engine, core::IDataProvider& store, core::ApplicationFolders folders);
  engine::Engine& Engine() const { return _engine; }

  // --- files
  static std::string GetResourceName(PackId pack);  // "Banner/7", "LevelsPack/42.vdr"
  base::Path GetResourceFile(PackId pack) const { return _cache.PathOf(GetResourceName(pack)); }
  std::optional<std::string> GetResourceVersion(PackId pack) const;  // std::nullopt if the file is missing
  // Returns true if this version was downloaded, but ApplyUpdates hasn't been called for it yet.
  bool IsUpdateStored(PackId pack, const std::string& version) const;

  // To add a pack, write it to the path that GetDownloadPath returns, then call StoreDownloadedPack. If
  // `isUpdate` is true, the old version stays in use until ApplyUpdates is called.
  base::Path GetDownloadPath(PackId pack, const std::string& version) const;
  bool StoreDownloadedPack(PackId pack, const std::string& version, bool isUpdate);

  void ApplyUpdates() { _cache.ApplyUpdates(); }
  void ApplyUpdates(const std::vector<PackId>& packs);
  void RemoveFromCache(PackId pack) { _cache.Remove(GetResourceName(pack)); }
  // Deletes all packs except those of the current event and of unfinished events.
  void RemoveUnusedPackages(const LiveOpsEventConfig* current, const LiveOpsConfig& config,
                            const std::vector<int>& finishedIds);
  // Moves the packs from the folder used by versions before 3.0.0.
  void MoveCacheFolder() const;

  // --- whole packs: banners, resources and texts
  //
  // LoadResource returns null if the pack is missing or damaged, and throws std::out_of_range for level
  // packs.
  std::shared_ptr<ui::Pack> LoadResource(PackId pack) const;
  // Opens the pack in the background, then calls `callback` with it, or with null and an error. If the file
  // doesn't exist, calls it immediately.
  using AsyncResultHandle = std::function<void(std::shared_ptr<ui::Pack>, const std::string& error)>;
  [[nodiscard]] base::Subscription LoadAssetAsync(PackId pack, std::string assetName,
                                                  AsyncResultHandle callback) const;

 private:
  engine::Engine& _engine;
  core::ApplicationFolders _folders;
  content::PackageCache _cache;
  base::Scope _scope;
};

}  // namespace seasons
