#include "features/seasons/content/pack_store.h"

#include <algorithm>
#include <set>

#include "base/text.h"
#include "core/legacy/pvr_image.h"
#include "core/saves/data_provider.h"
#include "engine/content/content_package.h"
#include "engine/draw/decoding.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "features/seasons/rules/live_ops_analytics.h"

namespace seasons {
namespace {
struct PackToUpdate {
  std::string OriginalPackPath;
  std::string UpdatedPackPath;
  std::string PackVersion;
};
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
constexpr std::string_view SequenceName = "LiveOpsSequence";
constexpr float SpritePixelsPerUnit = 300;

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
  for (const CachedPackage& package : registry.Staged)
    data.PackToUpdates.push_back({package.Name, content::DefaultStagedName(package), package.Version});
  return data;
}

engine::SharedPicture CreateSprite(engine::Engine& engine, base::Bytes fileBytes, std::string_view name,
                                   VdrTextureType type) {
  if (type == VdrTextureType::Standard) return engine::DecodePicture(engine, std::move(fileBytes), name);
  if (type != VdrTextureType::ETC)
    throw std::out_of_range("textureType: The type of texture obtained is unknown");
  auto texture = core::LoadPvrTexture(engine.GetRenderer(), fileBytes);
  return texture ? std::make_shared<engine::Picture>(std::move(texture)) : nullptr;
}
}  // namespace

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
  return pack.ToString() + (pack.Type == LiveOpsResourceType::LevelsPack ? ".vdr" : "");
}

std::optional<std::string> LiveOpsPackStore::GetResourceVersion(PackId pack) const {
  const CachedPackage* existing = _cache.Find(GetResourceName(pack));
  return existing ? std::optional(existing->Version) : std::nullopt;
}

bool LiveOpsPackStore::IsUpdateStored(PackId pack, const std::string& version) const {
  const CachedPackage* update = _cache.FindStaged(GetResourceName(pack));
  return update && update->Version == version;
}

base::Path LiveOpsPackStore::GetDownloadPath(PackId pack, const std::string& version) const {
  return _cache.StagedPathOf({GetResourceName(pack), version});
}

bool LiveOpsPackStore::StoreDownloadedPack(PackId pack, const std::string& version, bool isUpdate) {
  const CachedPackage package{GetResourceName(pack), version};
  return isUpdate ? _cache.StageDownloaded(package) : _cache.SaveDownloaded(package);
}

void LiveOpsPackStore::ApplyUpdates(const std::vector<PackId>& packs) {
  _cache.ApplyUpdates([&packs](const CachedPackage& package) {
    return std::ranges::count(packs, package.Name, GetResourceName) > 0;
  });
}

void LiveOpsPackStore::RemoveUnusedPackages(const LiveOpsEventConfig* current, const LiveOpsConfig& config,
                                            const std::vector<int>& finishedIds) {
  std::set<std::string> neededNames;
  const auto addPacks = [&neededNames](const LiveOpsEventConfig& event) {
    for (const PackId pack : event.GetPackIds()) neededNames.insert(GetResourceName(pack));
  };
  if (current) addPacks(*current);
  for (const LiveOpsEventConfig& event : config.content)
    if (std::ranges::count(finishedIds, event.id) == 0) addPacks(event);
  _cache.RemoveIf(
      [&neededNames](const CachedPackage& package) { return !neededNames.contains(package.Name); });
}

void LiveOpsPackStore::MoveCacheFolder() const {
  const base::Path oldFolder = _folders.PersistentDirectory() / OldPackFolderName;
  const base::Path newParentFolder = _folders.OpsResources();
  const base::Path newFolder = newParentFolder / PackFolderName;
  std::error_code error;
  const auto reportError = [&error](const std::string& step) {
    LiveOpsAnalytics::HandledException("resource_manager", "exception", "cache_directory",
                                       step + ": " + error.message());
  };

  const bool oldFolderExists = std::filesystem::exists(oldFolder, error);
  if (error) return reportError("on check old directory. path: '" + oldFolder.string() + "'");
  if (!oldFolderExists) return;

  std::filesystem::create_directories(newParentFolder, error);
  if (error) return reportError("on check/create ops directory: '" + newParentFolder.string() + "'");

  std::filesystem::rename(oldFolder, newFolder, error);
  if (error) reportError("on move. from: '" + oldFolder.string() + "', to: '" + newFolder.string() + "'");
}

// --- whole packs

std::shared_ptr<ui::Pack> LiveOpsPackStore::LoadResource(PackId pack) const {
  if (pack.Type == LiveOpsResourceType::LevelsPack) throw std::out_of_range("resourceType");
  return ui::Pack::Mount(_engine, GetResourceFile(pack));
}

base::Subscription LiveOpsPackStore::LoadAssetAsync(PackId pack, std::string assetName,
                                                    AsyncResultHandle callback) const {
  const std::string name = GetResourceName(pack);
  if (!base::FileExists(GetResourceFile(pack))) {
    callback(nullptr, "[AssetBundlesResourceManager] AssetBundle file not exists. File: " + name);
    return {};
  }
  const auto onOpened = [=, &engine = _engine](engine::ContentPackage* package) {
    const auto assetPack = package ? std::make_shared<ui::Pack>(engine, *package) : nullptr;
    const std::string noError;
    if (assetPack && assetPack->Has(assetName)) return callback(assetPack, noError);
    callback(nullptr, "[AssetBundlesResourceManager] Asset not exists in bundle. File: " + name +
                          "; Asset: " + assetName);
  };
  return _engine.GetAssets().OpenLater(GetResourceFile(pack), onOpened);
}

// --- single resources

std::optional<base::VDRPackageParser> LiveOpsPackStore::GetLevelPackParser(PackId pack) const {
  const base::Path file = GetResourceFile(pack);
  if (!base::FileExists(file)) {
    base::LogWarning("[VDRResourceManager]", "File not exists: " + file.string());
    return std::nullopt;
  }
  base::VDRPackageParser parser;
  if (!parser.Initialize(file)) {
    base::LogWarning("[VDRResourceManager]", "Cant create parser for path: " + file.string());
    return std::nullopt;
  }
  return parser;
}

std::optional<base::Bytes> LiveOpsPackStore::LoadVdrBytes(std::string_view name, PackId pack) const {
  const auto parser = GetLevelPackParser(pack);
  return parser ? parser->ResourceBytes(name) : std::nullopt;
}

std::string LiveOpsPackStore::LoadVdrString(std::string_view name, PackId pack) const {
  return std::string(base::AsText(LoadVdrBytes(name, pack).value_or(base::Bytes())));
}

std::optional<LiveOpsPackStore::SequenceText> LiveOpsPackStore::LoadLevelSequenceText(PackId pack,
                                                                                      int segment) const {
  constexpr int CommonSegment = 0;
  if (segment > CommonSegment) {
    std::string segmentText = LoadVdrString(base::Format("{0}_{1}", SequenceName, segment), pack);
    if (!segmentText.empty()) return SequenceText{std::move(segmentText), segment};
    segment = CommonSegment;
  }
  std::string commonText = LoadVdrString(SequenceName, pack);
  if (commonText.empty()) return std::nullopt;
  return SequenceText{std::move(commonText), segment};
}

engine::SharedPicture LiveOpsPackStore::LoadVdrSprite(std::string_view name, PackId pack,
                                                      VdrTextureType type) {
  std::weak_ptr<engine::Picture>& cached = _sprites[pack.ToString() + "/" + std::string(name)];
  if (engine::SharedPicture existing = cached.lock()) return existing;
  auto file = LoadVdrBytes(name, pack);
  const engine::SharedPicture sprite = file ? CreateSprite(_engine, *std::move(file), name, type) : nullptr;
  if (sprite) sprite->pixelsPerUnit = SpritePixelsPerUnit;
  cached = sprite;
  return sprite;
}

}  // namespace seasons
