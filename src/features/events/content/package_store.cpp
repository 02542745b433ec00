#include "features/events/content/package_store.h"

#include "base/number_text.h"
#include "base/text.h"
#include "base/vdr/vdr_package_parser.h"
#include "core/saves/application_folders.h"
#include "features/events/content/packages_downloader.h"
#include "features/events/events_controller.h"
#include "features/events/wire/package_registry.h"
#include "serialization/serializer.h"

namespace events {

namespace {
constexpr const char* RegistryFileName = "packages";
constexpr const char* StagedFolderName = "packages-update";

// The name in the cache is "packages-save/<type>_<id>".
content::CachedPackage ToCacheEntry(const CachedPackageMeta& registryEntry) {
  const std::string key = base::Format("{0}_{1}", registryEntry.PackageType, registryEntry.PackageId);
  return {"packages-save/" + key, std::to_string(registryEntry.PackageVersion), {{"key", key}}};
}

content::CachedPackage ToCacheEntry(const MasterConfigEventPackage& package) {
  return ToCacheEntry(CachedPackageMeta{static_cast<std::uint32_t>(package.PackageType), package.PackageId,
                                        package.UpdatedAtUnix});
}

CachedPackageMeta ToRegistryEntry(const content::CachedPackage& cachedPackage) {
  const auto parseNumber = [](const std::string& text) {
    return base::ParseNumber<std::uint32_t>(text).value_or(0);
  };
  const auto typeAndId = base::Split(cachedPackage.Notes.at("key"), '_');
  return {parseNumber(typeAndId.at(0)), parseNumber(typeAndId.at(1)), parseNumber(cachedPackage.Version)};
}

std::string StagedFileName(const content::CachedPackage& cachedPackage) {
  return base::Format("{0}/{1}_{2}", StagedFolderName, cachedPackage.Notes.at("key"), cachedPackage.Version);
}

// Returns an empty registry if the file is missing or damaged. The packages are then downloaded again.
content::PackageRegistry ReadRegistry(const base::Path& file) {
  const auto content = base::ReadFile(file);
  const auto savedRegistry =
      content ? serialization::TryDeserialize<PackagesCachingControllerData>(*content) : std::nullopt;
  content::PackageRegistry registry;
  if (!savedRegistry) return registry;
  for (const CachedPackageMeta& registryEntry : savedRegistry->Registry)
    registry.Current.push_back(ToCacheEntry(registryEntry));
  for (const CachedPackageMeta& registryEntry : savedRegistry->ToUpdate)
    registry.Staged.push_back(ToCacheEntry(registryEntry));
  return registry;
}

bool HasVersionOf(const content::CachedPackage* cachedPackage, const MasterConfigEventPackage& package) {
  return cachedPackage && cachedPackage->Version == std::to_string(package.UpdatedAtUnix);
}

enum class StoreResult { Failed, InUse, StagedForRestart };

// Moves a downloaded file into the cache. An update doesn't replace an older version before the next launch.
StoreResult StoreDownloadedFile(content::PackageCache& cache, const content::CachedPackage& cachedPackage,
                                bool isUpdate) {
  const bool mustKeepOldVersion = isUpdate && cache.Has(cachedPackage.Name);
  if (!mustKeepOldVersion && cache.SaveDownloaded(cachedPackage)) return StoreResult::InUse;
  if (isUpdate && cache.StageDownloaded(cachedPackage)) return StoreResult::StagedForRestart;
  return StoreResult::Failed;
}
}  // namespace

base::Path FrameworkFolder(const EventsController& framework) {
  return framework.Game().Folders.OpsResources() / "com.vardimont.events.core";
}

PackageStore::PackageStore(EventsController& framework)
    : _folder(FrameworkFolder(framework)),
      _cache({.Folder = _folder, .StagedName = StagedFileName}, ReadRegistry(_folder / RegistryFileName)) {
  _scope.Listen(_cache.Changed, [this] { SaveRegistry(); });
  _cache.ApplyUpdates();
  // All complete updates have been applied, so any files left in this folder come from interrupted downloads.
  std::error_code ignoredError;
  std::filesystem::remove_all(_folder / StagedFolderName, ignoredError);
  const PackagesDownloader::Cache cacheAccess{
      .GetDownloadPath =
          [this](const Package& package) { return _cache.StagedPathOf(ToCacheEntry(package)); },
      .StoreDownloaded = std::bind_front(&PackageStore::AcceptDownload, this)};
  _downloader = std::make_unique<PackagesDownloader>(framework, cacheAccess);
}

PackageStore::~PackageStore() = default;

void PackageStore::SaveRegistry() const {
  PackagesCachingControllerData savedRegistry;
  for (const auto& cachedPackage : _cache.Registry().Current)
    savedRegistry.Registry.push_back(ToRegistryEntry(cachedPackage));
  for (const auto& cachedPackage : _cache.Registry().Staged)
    savedRegistry.ToUpdate.push_back(ToRegistryEntry(cachedPackage));
  if (const auto bytes = serialization::Serialize(savedRegistry))
    base::WriteFileSafely(_folder / RegistryFileName, *bytes);
}

bool PackageStore::IsPackageDownloaded(const Package& package, bool withVersionCheck) const {
  const content::CachedPackage* cachedPackage = _cache.Find(ToCacheEntry(package).Name);
  return withVersionCheck ? HasVersionOf(cachedPackage, package) : cachedPackage != nullptr;
}

bool PackageStore::IsPackageUpdateDownloaded(const Package& package) const {
  return IsPackageDownloaded(package) || HasVersionOf(_cache.FindStaged(ToCacheEntry(package).Name), package);
}

// --- adding and removing

void PackageStore::RequestDownloadPackage(const Package& package, DownloadCallback onDone,
                                          const AnalyticsEventMeta& meta, DownloadOptions options) {
  if (!IsPackageDownloaded(package))
    _downloader->Download(package, meta, std::move(onDone), options);
  else if (onDone)
    onDone(PackageCallbackReason::Success);
}

bool PackageStore::AcceptDownload(const Package& package, const AnalyticsEventMeta& meta,
                                  analytics::Download download) {
  const content::CachedPackage cachedPackage = ToCacheEntry(package);
  const StoreResult result = StoreDownloadedFile(_cache, cachedPackage, download.IsUpdate);
  if (result == StoreResult::Failed) {
    analytics::GameHandledExceptionInternal(
        StagedFileName(cachedPackage), ExceptionReason::write_exception,
        base::Format("package_{0}_{1}", meta.EventId, cachedPackage.Notes.at("key")),
        "the file cannot be moved");
    return false;
  }
  download.IsUpdate = result == StoreResult::StagedForRestart;
  analytics::DownloadSuccess(meta, download);
  return true;
}

void PackageStore::AbortDownloadPackage(const Package& package) {
  _downloader->AbortDownload(package);
}

void PackageStore::RemovePackage(const Package& package) {
  if (IsPackageDownloaded(package)) _cache.Remove(ToCacheEntry(package).Name);
}

void PackageStore::RemovePackageUpdate(const Package& package) {
  const std::string name = ToCacheEntry(package).Name;
  if (HasVersionOf(_cache.FindStaged(name), package))
    _cache.RemoveStaged(name);
  else
    RemovePackage(package);
}

void PackageStore::AbortAndRemove(std::span<const Package> packages,
                                  std::span<const Package> packagesToKeep) {
  for (const Package& package : packages) {
    AbortDownloadPackage(package);
    if (std::ranges::none_of(packagesToKeep,
                             [&](const Package& kept) { return kept.IsSameVersion(package); }))
      RemovePackageUpdate(package);
  }
}

// --- reading

base::Path PackageStore::PathOf(const Package& package) const {
  return _cache.PathOf(ToCacheEntry(package).Name);
}

std::optional<base::Bytes> PackageStore::GetVdrResourceBytes(const Package& package,
                                                             std::uint32_t fileHash) const {
  const base::Path file = PathOf(package);
  if (!base::FileExists(file)) return std::nullopt;
  base::VDRPackageParser parser;
  if (parser.Initialize(file)) return parser.ResourceBytes(fileHash);
  analytics::GameHandledExceptionInternal(file.string(), ExceptionReason::read_exception,
                                          "package_" + file.filename().string(),
                                          "can't initialize vdr parser to path");
  return std::nullopt;
}

std::optional<base::Bytes> PackageStore::GetVdrResourceBytes(const Package& package,
                                                             std::string_view fileName) const {
  return GetVdrResourceBytes(package, base::HashValue(fileName));
}

std::string PackageStore::GetVdrResourceString(const Package& package, std::string_view fileName) const {
  return std::string(base::AsText(GetVdrResourceBytes(package, fileName).value_or(base::Bytes())));
}

}  // namespace events
