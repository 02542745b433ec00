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
constexpr const char* UpdatesFolderName = "packages-update";

// The name in the cache is "packages-save/<type>_<id>".
content::CachedPackage EntryOf(const CachedPackageMeta& meta) {
  const std::string key = base::Format("{0}_{1}", meta.PackageType, meta.PackageId);
  return {"packages-save/" + key, std::to_string(meta.PackageVersion), {{"key", key}}};
}

content::CachedPackage EntryOf(const MasterConfigEventPackage& package) {
  return EntryOf(CachedPackageMeta{static_cast<std::uint32_t>(package.PackageType), package.PackageId,
                                   package.UpdatedAtUnix});
}

CachedPackageMeta MetaOf(const content::CachedPackage& entry) {
  const auto number = [](const std::string& text) {
    return base::ParseNumber<std::uint32_t>(text).value_or(0);
  };
  const auto typeAndId = base::Split(entry.Notes.at("key"), '_');
  return {number(typeAndId.at(0)), number(typeAndId.at(1)), number(entry.Version)};
}

std::string UpdateNameOf(const content::CachedPackage& entry) {
  return base::Format("{0}/{1}_{2}", UpdatesFolderName, entry.Notes.at("key"), entry.Version);
}

// Returns an empty registry if the file is missing or damaged. The packages are then downloaded again.
content::PackageRegistry ReadRegistry(const base::Path& file) {
  const auto content = base::ReadFile(file);
  const auto stored =
      content ? serialization::TryDeserialize<PackagesCachingControllerData>(*content) : std::nullopt;
  content::PackageRegistry registry;
  if (!stored) return registry;
  for (const CachedPackageMeta& each : stored->Registry) registry.Current.push_back(EntryOf(each));
  for (const CachedPackageMeta& each : stored->ToUpdate) registry.Staged.push_back(EntryOf(each));
  return registry;
}

bool IsVersionOf(const content::CachedPackage* found, const MasterConfigEventPackage& package) {
  return found && found->Version == std::to_string(package.UpdatedAtUnix);
}
}  // namespace

base::Path FrameworkFolder(const EventsController& framework) {
  return framework.Game().Folders.OpsResources() / "com.vardimont.events.core";
}

PackageStore::PackageStore(EventsController& framework)
    : _folder(FrameworkFolder(framework)),
      _cache({.Folder = _folder, .StagedName = UpdateNameOf}, ReadRegistry(_folder / RegistryFileName)) {
  _scope.Listen(_cache.Changed, [this] { SaveRegistry(); });
  _cache.ApplyUpdates();
  // All complete updates have been applied, so any files left in this folder come from interrupted downloads.
  std::error_code ignored;
  std::filesystem::remove_all(_folder / UpdatesFolderName, ignored);
  _downloader = std::make_unique<PackagesDownloader>(
      framework, PackagesDownloader::Cache{
                     [this](const Package& package) { return _cache.StagedPathOf(EntryOf(package)); },
                     std::bind_front(&PackageStore::TakeDownloaded, this)});
}

PackageStore::~PackageStore() = default;

void PackageStore::SaveRegistry() const {
  PackagesCachingControllerData data;
  for (const auto& entry : _cache.Registry().Current) data.Registry.push_back(MetaOf(entry));
  for (const auto& entry : _cache.Registry().Staged) data.ToUpdate.push_back(MetaOf(entry));
  if (const auto bytes = serialization::Serialize(data))
    base::WriteFileSafely(_folder / RegistryFileName, *bytes);
}

bool PackageStore::IsPackageDownloaded(const Package& package, bool withVersionCheck) const {
  const content::CachedPackage* found = _cache.Find(EntryOf(package).Name);
  return withVersionCheck ? IsVersionOf(found, package) : found != nullptr;
}

bool PackageStore::IsPackageUpdateDownloaded(const Package& package) const {
  return IsPackageDownloaded(package) || IsVersionOf(_cache.FindStaged(EntryOf(package).Name), package);
}

// --- adding and removing

void PackageStore::RequestDownloadPackage(const Package& package, DownloadCallback onDone,
                                          const AnalyticsEventMeta& meta, DownloadOptions options) {
  if (!IsPackageDownloaded(package))
    _downloader->Download(package, meta, std::move(onDone), options);
  else if (onDone)
    onDone(PackageCallbackReason::Success);
}

bool PackageStore::TakeDownloaded(const Package& package, const AnalyticsEventMeta& meta,
                                  analytics::Download download) {
  const content::CachedPackage entry = EntryOf(package);
  const bool mayWait = download.IsUpdate;
  const bool isInUse = !(mayWait && _cache.Has(entry.Name)) && _cache.SaveDownloaded(entry);
  if (!isInUse && !(mayWait && _cache.StageDownloaded(entry))) {
    analytics::GameHandledExceptionInternal(
        UpdateNameOf(entry), ExceptionReason::write_exception,
        base::Format("package_{0}_{1}", meta.EventId, entry.Notes.at("key")), "the file cannot be moved");
    return false;
  }
  download.IsUpdate = !isInUse;
  analytics::DownloadSuccess(meta, download);
  return true;
}

void PackageStore::AbortDownloadPackage(const Package& package) {
  _downloader->AbortDownload(package);
}

void PackageStore::RemovePackage(const Package& package) {
  if (IsPackageDownloaded(package)) _cache.Remove(EntryOf(package).Name);
}

void PackageStore::RemovePackageUpdate(const Package& package) {
  const std::string name = EntryOf(package).Name;
  if (IsVersionOf(_cache.FindStaged(name), package))
    _cache.RemoveStaged(name);
  else
    RemovePackage(package);
}

void PackageStore::Discard(std::span<const Package> packages, std::span<const Package> wanted) {
  for (const Package& package : packages) {
    AbortDownloadPackage(package);
    if (std::ranges::none_of(wanted, [&](const Package& each) { return each.IsSameVersion(package); }))
      RemovePackageUpdate(package);
  }
}

// --- reading

base::Path PackageStore::PathOf(const Package& package) const {
  return _cache.PathOf(EntryOf(package).Name);
}

std::optional<base::Bytes> PackageStore::GetVdrResourceBytes(const Package& package,
                                                             std::uint32_t hash) const {
  const base::Path file = PathOf(package);
  if (!base::FileExists(file)) return std::nullopt;
  base::VDRPackageParser parser;
  if (parser.Initialize(file)) return parser.ResourceBytes(hash);
  analytics::GameHandledExceptionInternal(file.string(), ExceptionReason::read_exception,
                                          "package_" + file.filename().string(),
                                          "can't initialize vdr parser to path");
  return std::nullopt;
}

std::optional<base::Bytes> PackageStore::GetVdrResourceBytes(const Package& package,
                                                             std::string_view name) const {
  return GetVdrResourceBytes(package, base::HashValue(name));
}

std::string PackageStore::GetVdrResourceString(const Package& package, std::string_view name) const {
  return std::string(base::AsText(GetVdrResourceBytes(package, name).value_or(base::Bytes())));
}

}  // namespace events
