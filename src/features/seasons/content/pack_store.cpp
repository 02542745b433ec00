/*
 * Keeps downloaded packs in a cache folder and opens them for the rest of the feature. A PackId is
 * turned into a file name by GetResourceName, and the cache looks up, stages and deletes packs by
 * that name. A new pack is written to GetDownloadPath and then registered by StoreDownloadedPack;
 * an update waits as a staged package until ApplyUpdates. Each change of the cache's registry is
 * saved as JSON and read back by the constructor.
 */
#include "features/seasons/content/pack_store.h"

#include <algorithm>
#include <set>

#include "base/text.h"
#include "core/saves/data_provider.h"
#include "engine/content/content_package.h"
#include "engine/engine.h"
#include "features/seasons/rules/live_ops_analytics.h"

namespace seasons {
namespace {
struct PackToUpdate {
  std::string OriginalPackPath;
  std::string UpdatedPackPath;
  std::string PackVersion;
};
// The saved form of the registry. Versions maps the name of a pack to its version in use, and
// PackToUpdates lists the staged ones.
struct CacheManagerData {
  std::map<std::string, std::string> Versions;
  std::vector<PackToUpdate> PackToUpdates;
};
}  // namespace
}  // namespace seasons

template <>
struct core::JsonRecord<seasons::PackToUpdate> {
  using T = seasons::PackToUpdate;
  static constexpr std::tuple Fields{JsonField{"OriginalPackPath", &T::OriginalPackPath},
                                     JsonField{"UpdatedPackPath", &T::UpdatedPackPath},
                                     JsonField{"PackVersion", &T::PackVersion}};
};

template <>
struct core::JsonRecord<seasons::CacheManagerData> {
  using T = seasons::CacheManagerData;
  static constexpr std::tuple Fields{JsonField{"Versions", &T::Versions},
                                     JsonField{"PackToUpdates", &T::PackToUpdates}};
};

namespace seasons {

using content::CachedPackage;

namespace {
constexpr std::string_view CacheDataKey = "Vardimont.ResourceManagers.CacheManager";
constexpr std::string_view PackFolderName = "com.vardimont.liveops";
constexpr std::string_view OldPackFolderName = "LiveOps";

// Skips updates in which either path is empty. Otherwise UpdatedPackPath isn't carried over: the
// registry holds only name and version.
content::PackageRegistry ToRegistry(const CacheManagerData& stored) {
  content::PackageRegistry registry;
  for (const auto& [name, version] : stored.Versions) registry.Current.push_back({name, version});
  for (const PackToUpdate& update : stored.PackToUpdates)
    if (!update.OriginalPackPath.empty() && !update.UpdatedPackPath.empty())
      registry.Staged.push_back({update.OriginalPackPath, update.PackVersion});
  return registry;
}

CacheManagerData FromRegistry(const content::PackageRegistry& registry) {
  CacheManagerData data;
  for (const CachedPackage& package : registry.Current) data.Versions[package.Name] = package.Version;
  // The path of a staged file is derived again from its name and version, since the registry
  // doesn't hold it.
  for (const CachedPackage& package : registry.Staged)
    data.PackToUpdates.push_back({package.Name, content::DefaultStagedName(package), package.Version});
  return data;
}
}  // namespace

// _folders must stay declared before _cache, which takes its folder from it. The listener keeps a
// reference to `store`, so the store must outlive this object.
LiveOpsPackStore::LiveOpsPackStore(engine::Engine& engine, core::IDataProvider& store,
                                   core::ApplicationFolders folders)
    : _engine(engine),
      _folders(std::move(folders)),
      _cache({.Folder = _folders.OpsResources() / PackFolderName, .KeepsFailedUpdates = true},
             ToRegistry(store.GetValue<CacheManagerData>(CacheDataKey))) {
  _scope.Listen(_cache.Changed,
                [this, &store] { store.SetValue(CacheDataKey, FromRegistry(_cache.Registry())); });
  _scope.Listen(_cache.Failed, [](auto, const CachedPackage&, const base::Path& file) {
    base::LogWarning("[liveops]", "Can't write, move or delete " + file.string());
  });
}

// --- files

std::string LiveOpsPackStore::GetResourceName(PackId pack) {
  // Only level packs get an extension: "LevelsPack/42.vdr", but "Banner/7". These names are also
  // the keys in the saved registry, so changing them would orphan packs that are already on the
  // device.
  return pack.ToString() + (pack.Type == LiveOpsResourceType::LevelsPack ? ".vdr" : "");
}

std::optional<std::string> LiveOpsPackStore::GetResourceVersion(PackId pack) const {
  const CachedPackage* existing = _cache.Find(GetResourceName(pack));
  return existing ? std::optional(existing->Version) : std::nullopt;
}

bool LiveOpsPackStore::IsUpdateStored(PackId pack, const std::string& version) const {
  const CachedPackage* update = _cache.FindStaged(GetResourceName(pack));
  // A staged pack of another version doesn't count: if "5" is staged and "6" is asked for, the
  // result is false.
  return update && update->Version == version;
}

base::Path LiveOpsPackStore::GetDownloadPath(PackId pack, const std::string& version) const {
  // First downloads are written to the staged path too. StoreDownloadedPack must therefore get the
  // same pack and version, or it looks for a different file.
  return _cache.StagedPathOf({GetResourceName(pack), version});
}

bool LiveOpsPackStore::StoreDownloadedPack(PackId pack, const std::string& version, bool isUpdate) {
  const CachedPackage package{GetResourceName(pack), version};
  // A first download comes into use at once, while an update is only staged next to the version in
  // use.
  return isUpdate ? _cache.StageDownloaded(package) : _cache.SaveDownloaded(package);
}

void LiveOpsPackStore::ApplyUpdates(const std::vector<PackId>& packs) {
  // Applies only updates whose names belong to `packs`. An empty list applies none, unlike the
  // overload without arguments.
  _cache.ApplyUpdates([&packs](const CachedPackage& package) {
    return std::ranges::count(packs, package.Name, GetResourceName) > 0;
  });
}

// A pack stays if its event is current, or is in the config and not finished. With event 7
// current, 7, 8 and 9 in the config, and 7 and 8 finished, the packs of 7 and 9 stay and those of
// 8 go.
void LiveOpsPackStore::RemoveUnusedPackages(const LiveOpsEventConfig* current, const LiveOpsConfig& config,
                                            const std::vector<int>& finishedIds) {
  std::set<std::string> neededNames;
  const auto addPacks = [&neededNames](const LiveOpsEventConfig& event) {
    for (const PackId pack : event.GetPackIds()) neededNames.insert(GetResourceName(pack));
  };
  // Added without looking at finishedIds, so that a finished event keeps its packs while it is
  // still the current one.
  if (current) addPacks(*current);
  for (const LiveOpsEventConfig& event : config.content)
    if (std::ranges::count(finishedIds, event.id) == 0) addPacks(event);
  _cache.RemoveIf(
      [&neededNames](const CachedPackage& package) { return !neededNames.contains(package.Name); });
}

// Uses the error_code forms of the file functions, so a failed step is reported instead of thrown,
// and the later steps are skipped. After a successful move the old folder is gone, and another
// call ends at the first check.
void LiveOpsPackStore::MoveCacheFolder() const {
  const base::Path oldFolder = _folders.PersistentDirectory() / OldPackFolderName;
  const base::Path newParentFolder = _folders.OpsResources();
  const base::Path newFolder = newParentFolder / PackFolderName;
  std::error_code error;
  // Holds `error` by reference, so the message is that of the step that has just failed.
  const auto reportError = [&error](const std::string& step) {
    LiveOpsAnalytics::HandledException("resource_manager", "exception", "cache_directory",
                                       step + ": " + error.message());
  };

  const bool oldFolderExists = std::filesystem::exists(oldFolder, error);
  // Must come before the test below: exists() also returns false on an error, which would pass for
  // a missing folder.
  if (error) return reportError("on check old directory. path: '" + oldFolder.string() + "'");
  if (!oldFolderExists) return;

  // rename() doesn't create missing parent folders. It is no error if the folder already exists.
  std::filesystem::create_directories(newParentFolder, error);
  if (error) return reportError("on check/create ops directory: '" + newParentFolder.string() + "'");

  std::filesystem::rename(oldFolder, newFolder, error);
  if (error) reportError("on move. from: '" + oldFolder.string() + "', to: '" + newFolder.string() + "'");
}

// --- whole packs

std::shared_ptr<ui::Pack> LiveOpsPackStore::LoadResource(PackId pack) const {
  // Level packs aren't mounted as a ui::Pack; LevelPackReader reads them through their own parser.
  if (pack.Type == LiveOpsResourceType::LevelsPack) throw std::out_of_range("resourceType");
  return ui::Pack::Mount(_engine, GetResourceFile(pack));
}

base::Subscription LiveOpsPackStore::LoadAssetAsync(PackId pack, std::string assetName,
                                                    AsyncResultHandle callback) const {
  const std::string name = GetResourceName(pack);
  if (!base::FileExists(GetResourceFile(pack))) {
    // The callback runs before this method returns, so the caller must be ready for it before it
    // has the subscription.
    callback(nullptr, "[AssetBundlesResourceManager] AssetBundle file not exists. File: " + name);
    return {};
  }
  // Copies the name, asset name and callback, because this method has returned by the time the
  // package is open. Only the engine is held by reference.
  const auto onOpened = [=, &engine = _engine](engine::ContentPackage* package) {
    const auto assetPack = package ? std::make_shared<ui::Pack>(engine, *package) : nullptr;
    const std::string noError;
    if (assetPack && assetPack->Has(assetName)) return callback(assetPack, noError);
    // Also reached if the package couldn't be opened, so this text doesn't prove that the file
    // itself is readable.
    callback(nullptr, "[AssetBundlesResourceManager] Asset not exists in bundle. File: " + name +
                          "; Asset: " + assetName);
  };
  return _engine.GetAssets().OpenLater(GetResourceFile(pack), onOpened);
}

}  // namespace seasons
