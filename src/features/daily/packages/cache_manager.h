// Stores the daily challenge's downloaded packages, one file for each month. Updates are stored separately
// until ApplyPackagesUpdate() is called.
#pragma once

#include "base/scope.h"
#include "content/packages/package_cache.h"
#include "core/saves/application_folders.h"
#include "features/daily/rules/data_controller.h"
#include "features/daily/wire/content_data.h"

namespace daily {

class DailyChallengeCacheManager {
 public:
  static constexpr std::string_view DataKey = "DailyChallengeCacheManager.Data";

  // Also moves the packages from the folder used by earlier versions of the game.
  DailyChallengeCacheManager(core::IDataProvider& store, const core::ApplicationFolders& folders,
                             DailyChallengeDataController& progress);

  CacheManagerData Data() const;
  // Returns an empty path if the file would be outside the package folder.
  base::Path GetPath(std::string_view name) const { return _cache.PathOf(name); }
  bool IsFileExists(std::string_view name) const { return base::FileExists(GetPath(name)); }

  // `key` is a month such as "5_2024".
  bool IsPackExist(std::string_view key) const { return _cache.Has(key); }
  bool HasUpdate(std::string_view key) const;
  std::optional<std::string> GetVersion(std::string_view key) const;

  // SaveToCache() and AddToUpdate() return false and report an error to analytics if the package can't be
  // written.
  bool SaveToCache(const DailyChallengeContent& content, std::span<const std::uint8_t> bytes);
  bool AddToUpdate(const DailyChallengeContent& content, std::span<const std::uint8_t> bytes);
  void ApplyPackagesUpdate() { _cache.ApplyUpdates(); }

  void RemoveUnusedCache(const std::vector<std::string>& usedKeys);
  // Deletes all packages. Don't call this while a DailyChallengeCacheManager exists, because it would still
  // list the deleted packages.
  static void RemoveAllCache(core::IDataProvider& store, const core::ApplicationFolders& folders);

  // --- Currently unused
  bool IsPackContentExist(std::string_view key) const;  // also true if the package is listed without a file
  bool DeleteResourceFile(std::string_view key) const;  // keeps the package's entry in Data()

 private:
  DailyChallengeCacheManager(core::IDataProvider& store, const core::ApplicationFolders& folders);

  content::PackageCache _cache;
  base::Scope _scope;
};

}  // namespace daily
