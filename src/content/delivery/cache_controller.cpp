#include "content/delivery/cache_controller.h"

#include "content/reports.h"
#include "engine/engine.h"

namespace content {

// The functions in this namespace may run on worker threads, so they return their failures. ReportFailures()
// reports these on the main thread.
namespace {
using Failures = std::vector<Failure>;

constexpr std::string_view MetaExtension = ".vdm";
constexpr std::string_view CdnListFileName = "coord";

void ReportFailures(const Failures& failures) {
  for (const Failure& failure : failures) ContentDeliveryErrors.Report(failure);
}

base::Path GetMetaPath(base::Path file) {
  return file += MetaExtension;
}

std::optional<CachedResourceMeta> ParseMeta(const std::string& text, const std::string& id,
                                            Failures& failures) {
  std::string error;
  auto meta = core::FromJson<CachedResourceMeta>(text, &error);
  if (!meta) failures.push_back({FailureReason::parse_error, id, error});
  return meta;
}

// Deletes the meta file if it is damaged, or if the resource itself is missing.
std::optional<CachedResourceMeta> ReadMetaOrDeleteInvalid(const base::Path& file, const std::string& id,
                                                          Failures& failures) {
  const base::Path metaFile = GetMetaPath(file);
  if (!base::FileExists(metaFile)) return std::nullopt;
  const bool isResourceMissing = !base::FileExists(file);
  if (isResourceMissing) {
    base::DeleteFile(metaFile);
    return std::nullopt;
  }
  const auto text = base::ReadText(metaFile);
  if (!text) failures.push_back({FailureReason::read_exception, id, "cannot read the meta file"});
  if (!text || text->empty()) return std::nullopt;
  auto meta = ParseMeta(*text, id, failures);
  if (!meta) base::DeleteFile(metaFile);
  return meta;
}

void WriteMeta(const base::Path& file, const std::string& id, const CachedResourceMeta& meta,
               Failures& failures) {
  if (!base::WriteFileSafely(GetMetaPath(file), core::ToJson(meta)))
    failures.push_back({FailureReason::write_exception, id, "cannot write the meta file"});
}

// Deletes expired files, but doesn't search subfolders.
Failures DeleteExpiredFiles(const base::Path& folder, base::DateTime now) {
  Failures failures;
  std::error_code error;
  for (std::filesystem::directory_iterator entry(folder, error), end; !error && entry != end;
       entry.increment(error)) {
    const base::Path& file = entry->path();
    const std::string id = file.filename().string();
    const bool isResource = !id.ends_with(CdnListFileName) && !id.ends_with(MetaExtension);
    if (!isResource || !base::FileExists(file)) continue;
    const auto meta = ReadMetaOrDeleteInvalid(file, id, failures);
    if (!meta || !meta->HasExpired(now)) continue;
    const bool isDeleted = base::DeleteFile(file) && base::DeleteFile(GetMetaPath(file));
    if (!isDeleted)
      failures.push_back({FailureReason::delete_exeption, file.string(), "cannot delete the file"});
  }
  return failures;
}

// A read operation with a time limit. Only its first result counts: the bytes, or null when time is up.
struct PendingRead {
  std::function<void(SharedBytes)> whenDone;
  engine::RoutineHandle timeout;

  void Finish(SharedBytes bytes) {
    timeout.Stop();
    if (whenDone) std::exchange(whenDone, nullptr)(std::move(bytes));
  }
};
}  // namespace

CacheController::CacheController(engine::Engine& engine, const base::Path& persistentFolder)
    : _engine(engine), _folder(persistentFolder / "vgas_cache") {
  _tasks.RunInBackground(
      [folder = _folder, now = engine.GetRuntime().clock->UtcNow()] {
        return DeleteExpiredFiles(folder, now);
      },
      ReportFailures);
}

std::string CacheController::FormatCurrentTime() const {
  return _engine.GetRuntime().clock->UtcNow().ToString("MM/dd/yyyy HH:mm:ss");
}

// --- queries

std::optional<base::Path> CacheController::GetPathForValidId(const std::string& id) const {
  const auto reject = [&](const char* message) {
    ContentDeliveryErrors.Report(FailureReason::invalid_value, id, message);
    return std::nullopt;
  };
  if (id.empty()) return reject("Validate resource id failed - resourceId is null or empty");
  if (id.ends_with(MetaExtension)) return reject("Resource can't have format .vdm");
  if (id == CdnListFileName) return reject("Resource id cant be equal to coords filename: coord");
  // Also reject paths such as "a/../coord", which lead to a reserved file.
  const auto path = base::JoinPathSafely(_folder, id);
  const bool hasFileName = path && path->has_filename() && id != ".";
  const bool hasPlainPath = path && path->string() == (_folder / id).string();
  if (!hasFileName || !hasPlainPath) return reject("Resource id is no path inside the cache");
  return path;
}

std::optional<base::Path> CacheController::ProvideResourcePath(const std::string& id) const {
  const auto path = GetPathForValidId(id);
  return path && base::FileExists(*path) && !MustDeleteAfterWrite(id) ? path : std::nullopt;
}

ResourcePaths CacheController::ProvideResourcePaths(const ResourceIds& ids, ResourceIds* failed) const {
  ResourcePaths paths;
  for (const std::string& id : ids) {
    if (const auto path = ProvideResourcePath(id))
      paths.emplace(id, *path);
    else if (failed)
      failed->push_back(id);
  }
  return paths;
}

std::optional<CachedResourceMeta> CacheController::GetCachedResourceMeta(const std::string& id) const {
  const auto file = GetPathForValidId(id);
  Failures failures;
  const bool mayRead = file && !MustDeleteAfterWrite(id);
  const auto meta = mayRead ? ReadMetaOrDeleteInvalid(*file, id, failures) : std::nullopt;
  ReportFailures(failures);
  return meta;
}

bool CacheController::MustDeleteAfterWrite(const std::string& id) const {
  return IsCachingResource(id) && _pendingWrites.at(id).wasCleared;
}

// --- reading

// Returns the path from which the resource can be read after all pending write operations. The file may not
// exist yet.
std::optional<base::Path> CacheController::FindPathAfterPendingWrites(const std::string& id) const {
  if (MustDeleteAfterWrite(id)) return std::nullopt;
  return IsCachingResource(id) ? GetPathForValidId(id) : ProvideResourcePath(id);
}

void CacheController::ProvideResourceAsBytesArray(const std::string& id, float timeoutSeconds,
                                                  std::function<void(SharedBytes)> whenDone) {
  const auto file = FindPathAfterPendingWrites(id);
  if (!file) return whenDone(nullptr);
  const auto pendingRead = std::make_shared<PendingRead>(std::move(whenDone));
  const auto readFile = [file] { return base::ReadFile(*file); };
  _tasks.RunInBackground(readFile, [this, id, pendingRead](std::optional<base::Bytes> bytes) {
    if (!bytes) {
      ContentDeliveryErrors.Report(FailureReason::write_exception, id, "cannot read the file");
      return pendingRead->Finish(nullptr);
    }
    UpdateLastAccessTime(id);
    pendingRead->Finish(std::make_shared<const base::Bytes>(*std::move(bytes)));
  });
  if (timeoutSeconds > 0)
    pendingRead->timeout = _tasks.CallAfter(timeoutSeconds, [pendingRead] { pendingRead->Finish(nullptr); });
}

void CacheController::ProvideResourcesAsDictionary(const ResourceIds& ids, float timeoutSeconds,
                                                   std::function<void(ResourceBytes)> whenDone) {
  if (ids.empty()) return whenDone({});
  const auto remainingReads = std::make_shared<std::size_t>(ids.size());
  const auto results = std::make_shared<ResourceBytes>();
  for (const std::string& id : ids)
    ProvideResourceAsBytesArray(id, timeoutSeconds, [=](SharedBytes bytes) {
      if (bytes) results->emplace(id, std::move(bytes));
      --*remainingReads;
      const bool haveAllFinished = *remainingReads == 0;
      if (haveAllFinished) whenDone(std::move(*results));
    });
}

// --- writing

// Writes the content before the version tag. If the game is killed in between, the old tag remains, and the
// resource is downloaded again.
void CacheController::CacheResource(const std::string& id, SharedBytes bytes, CachedResourceMeta meta) {
  const auto file = GetPathForValidId(id);
  if (!file || IsCachingResource(id)) return;
  _pendingWrites.emplace(id, PendingWrite());
  meta.LastAccessTimeUtc = FormatCurrentTime();
  const auto write = [file, id, bytes = std::move(bytes), meta = std::move(meta)] {
    Failures failures;
    if (base::WriteFileSafely(*file, *bytes))
      WriteMeta(*file, id, meta, failures);
    else
      failures.push_back({FailureReason::write_exception, id, "cannot write the file"});
    return failures;
  };
  _tasks.RunInBackground(write, [this, id](const Failures& failures) {
    const bool wasCleared = _pendingWrites.extract(id).mapped().wasCleared;
    if (wasCleared) ClearCachedResource(id);
    ReportFailures(failures);
  });
}

void CacheController::ChangeMeta(const std::string& id,
                                 std::function<bool(std::optional<CachedResourceMeta>&)> changeMeta) {
  const auto file = GetPathForValidId(id);
  if (!file) return;
  const auto updateFile = [file, id, changeMeta = std::move(changeMeta)] {
    Failures failures;
    auto meta = ReadMetaOrDeleteInvalid(*file, id, failures);
    if (!base::FileExists(*file)) return failures;
    const bool hasChanged = changeMeta(meta);
    if (hasChanged) WriteMeta(*file, id, *meta, failures);
    return failures;
  };
  _tasks.RunInBackground(updateFile, ReportFailures);
}

void CacheController::UpdateLastAccessTime(const std::string& id) {
  ChangeMeta(id, [now = FormatCurrentTime()](std::optional<CachedResourceMeta>& meta) {
    if (!meta) meta.emplace();
    meta->LastAccessTimeUtc = now;
    return true;
  });
}

void CacheController::UpdateResourceExpirationSeconds(const std::string& id, int seconds) {
  ChangeMeta(id, [seconds](std::optional<CachedResourceMeta>& meta) {
    if (!meta || meta->ExpirationSeconds == seconds) return false;
    meta->ExpirationSeconds = seconds;
    return true;
  });
}

// A download may turn out to be damaged while it is still being written. In that case, this function is
// called again when the file is complete.
void CacheController::ClearCachedResource(const std::string& id) {
  const auto file = GetPathForValidId(id);
  if (IsCachingResource(id)) _pendingWrites[id].wasCleared = true;
  if (file && !(base::DeleteFile(GetMetaPath(*file)) && base::DeleteFile(*file)))
    ContentDeliveryErrors.Report(FailureReason::delete_exeption, id, "cannot delete the file");
}

// --- the list of CDNs

void CacheController::CacheCoord(const std::string& text) {
  const base::Path file = _folder / CdnListFileName;
  if (!base::WriteFileSafely(file, text))
    ContentDeliveryErrors.Report(FailureReason::write_exception, file.string(), "cannot write the file");
}

std::optional<std::string> CacheController::GetCoordsContent() const {
  const base::Path file = _folder / CdnListFileName;
  const auto text = base::ReadText(file);
  if (!text && base::FileExists(file))
    ContentDeliveryErrors.Report(FailureReason::no_file, file.string(), "cannot read the file");
  return text;
}

void CacheController::ClearCoordsContent() {
  const base::Path file = _folder / CdnListFileName;
  if (!base::DeleteFile(file))
    ContentDeliveryErrors.Report(FailureReason::delete_exeption, file.string(), "cannot delete the file");
}

}  // namespace content
