/*
 * Keeps the downloaded month packages in a PackageCache and its registry in the saved data. The
 * constructor turns the saved CacheManagerData into a registry for the cache, and whenever the
 * cache signals a change, Data() converts the registry back and the result is saved. ToPackage()
 * and ToContent() translate between months and generic packages, so they have to stay in step.
 * Failures of the cache are sent to analytics with a code for the step that failed.
 */
#include "features/daily/packages/cache_manager.h"

#include <algorithm>

#include "base/number_text.h"
#include "features/daily/rules/analytics.h"

namespace daily {

namespace {

using content::CachedPackage;
using content::PackageCache;

// The constructor and MoveOrDeleteLegacyCache() both use this folder name. They must agree, or the
// moved packages wouldn't be found.
constexpr const char* PackageId = "com.vardimont.dailychallenge";
constexpr const char* LegacyDataFolder = "Vardimont/com.vardimont.dailychallenge";

// The month key becomes the package name and updated_at its version. The other fields are stored
// as text notes, under the names that ToContent() reads; an award_id of 42 becomes "42".
CachedPackage ToPackage(const DailyChallengeContent& month) {
  return {month.date,
          month.updated_at,
          {{"dc_path", month.dc_path}, {"award_id", std::to_string(month.award_id)}}};
}

// An award_id that isn't a number becomes 0, which the cup code treats as a month without a cup.
DailyChallengeContent ToContent(const CachedPackage& package) {
  return {.date = package.Name,
          .dc_path = package.Notes.at("dc_path"),
          .updated_at = package.Version,
          .award_id = base::ParseNumber<std::uint32_t>(package.Notes.at("award_id")).value_or(0)};
}

// The opposite of Data(). The date comes from the map key, not from the stored month. The two
// paths in PacksToUpdates aren't read, because Data() derives them again from the package.
content::PackageRegistry ToRegistry(const CacheManagerData& data) {
  content::PackageRegistry registry;
  for (const auto& [key, month] : data.DailyChallengeContents)
    registry.Current.push_back(ToPackage(
        {.date = key, .dc_path = month.dc_path, .updated_at = month.updated_at, .award_id = month.award_id}));
  for (const auto& [key, package] : data.PacksToUpdates)
    registry.Staged.push_back(ToPackage({.date = key,
                                         .dc_path = package.DcPath,
                                         .updated_at = package.UpdatedAt,
                                         .award_id = package.AwardId}));
  return registry;
}

// Steps other than Apply and Delete, including Stage, count as write errors.
ErrorCode ErrorCodeOf(PackageCache::Step failedStep) {
  if (failedStep == PackageCache::Step::Apply) return ErrorCode::ApplyUpdates;
  if (failedStep == PackageCache::Step::Delete) return ErrorCode::DeleteFile;
  return ErrorCode::WriteToFile;
}

void ReportCacheFailure(PackageCache::Step failedStep, const CachedPackage&, const base::Path& file) {
  using enum PackageCache::Step;
  // A failed Stage or Delete is reported as the file path followed by "::IOException", other steps
  // as "IOException" alone.
  const bool containsPath = failedStep == Stage || failedStep == Delete;
  const std::string context = containsPath ? file.string() + "::" : "";
  DailyChallengeAnalytics::DailyChallengeError(ErrorCodeOf(failedStep), context + "IOException",
                                               ErrorType::os);
}

// Moves the packages from the folder used by earlier versions of the game. Deletes them if that fails; they
// can be downloaded again.
void MoveOrDeleteLegacyCache(const core::ApplicationFolders& folders) {
  const base::Path oldCache = folders.PersistentDirectory() / LegacyDataFolder;
  const base::Path newCache = folders.OpsResources() / PackageId;
  // The overloads that take an error code don't throw, so a file system error can't stop the game
  // from constructing the manager.
  std::error_code error;
  if (!std::filesystem::exists(oldCache, error)) return;
  // A folder can't be renamed to one that exists and isn't empty, so the target is removed first.
  // Its parent has to exist, which the next line ensures.
  std::filesystem::remove_all(newCache, error);
  base::MakeFolder(folders.OpsResources());
  std::filesystem::rename(oldCache, newCache, error);
  // `error` holds the result of the rename here, because each file system call overwrites it.
  if (error) std::filesystem::remove_all(oldCache, error);
}

}  // namespace

DailyChallengeCacheManager::DailyChallengeCacheManager(core::IDataProvider& store,
                                                       const core::ApplicationFolders& folders)
    : _cache({.Folder = folders.OpsResources() / PackageId},
             ToRegistry(store.GetValue<CacheManagerData>(DataKey))) {
  // The listener keeps a reference to `store`, so the store must outlive this manager.
  _scope.Listen(_cache.Changed, [this, &store] { store.SetValue(DataKey, Data()); });
  _scope.Listen(_cache.Failed, ReportCacheFailure);
}

DailyChallengeCacheManager::DailyChallengeCacheManager(core::IDataProvider& store,
                                                       const core::ApplicationFolders& folders,
                                                       DailyChallengeDataController& progress)
    : DailyChallengeCacheManager(store, folders) {
  // The private constructor has already loaded the registry at this point. Moving the folder
  // changes only files, not the list of packages.
  if (progress.Data().IsCompletedFileMigrationFor270) return;
  progress.CompleteMigrationFor270();  // set this first, so that moving is tried only once
  MoveOrDeleteLegacyCache(folders);
}

// Builds a new copy from the registry on each call; changing the result doesn't affect the cache.
CacheManagerData DailyChallengeCacheManager::Data() const {
  CacheManagerData data;
  for (const CachedPackage& package : _cache.Registry().Current)
    data.DailyChallengeContents[package.Name] = ToContent(package);
  for (const CachedPackage& package : _cache.Registry().Staged) {
    const DailyChallengeContent update = ToContent(package);
    data.PacksToUpdates[package.Name] = {.OriginalPackPath = package.Name,
                                         .CurrentPackPath = content::DefaultStagedName(package),
                                         .UpdatedAt = update.updated_at,
                                         .DcPath = update.dc_path,
                                         .AwardId = update.award_id};
  }
  return data;
}

bool DailyChallengeCacheManager::IsPackContentExist(std::string_view key) const {
  return std::ranges::count(_cache.Registry().Current, key, &CachedPackage::Name) > 0;
}

// Looks only at the list of staged packages and doesn't check that the file exists.
bool DailyChallengeCacheManager::HasUpdate(std::string_view key) const {
  return std::ranges::count(_cache.Registry().Staged, key, &CachedPackage::Name) > 0;
}

// The version is the month's updated_at, as stored by ToPackage().
std::optional<std::string> DailyChallengeCacheManager::GetVersion(std::string_view key) const {
  const CachedPackage* package = _cache.Find(key);
  return package ? std::optional(package->Version) : std::nullopt;
}

bool DailyChallengeCacheManager::SaveToCache(const DailyChallengeContent& content,
                                             std::span<const std::uint8_t> bytes) {
  return _cache.Save(ToPackage(content), bytes);
}

bool DailyChallengeCacheManager::AddToUpdate(const DailyChallengeContent& content,
                                             std::span<const std::uint8_t> bytes) {
  return _cache.Stage(ToPackage(content), bytes);
}

// Returns true without deleting anything if the package doesn't exist, so false means that the
// deletion failed.
bool DailyChallengeCacheManager::DeleteResourceFile(std::string_view key) const {
  return !IsPackExist(key) || base::DeleteFile(GetPath(key));
}

// With an empty `usedKeys`, the condition holds for every package. RemoveAllCache() relies on
// this.
void DailyChallengeCacheManager::RemoveUnusedCache(const std::vector<std::string>& usedKeys) {
  _cache.RemoveIf(
      [&](const CachedPackage& package) { return std::ranges::count(usedKeys, package.Name) == 0; });
}

// Uses a temporary manager, which learns from the saved data which packages there are. The private
// constructor needs no progress data and doesn't move the old folder.
void DailyChallengeCacheManager::RemoveAllCache(core::IDataProvider& store,
                                                const core::ApplicationFolders& folders) {
  DailyChallengeCacheManager(store, folders).RemoveUnusedCache({});
}

}  // namespace daily
