// The downloaded packages of months, a file for each. A newer version waits beside the one in use until the
// next download run applies it.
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

  // Moves the packages of an older version of the game here, once.
  DailyChallengeCacheManager(core::IDataProvider& store, const core::ApplicationFolders& folders,
                             DailyChallengeDataController& progress);

  CacheManagerData Data() const;
  base::Path GetPath(std::string_view name) const { return _cache.PathOf(name); }  // empty outside the folder
  bool IsFileExists(std::string_view name) const { return base::FileExists(GetPath(name)); }

  // By month key.
  bool IsPackContentExist(const std::string& key) const {
    return Data().DailyChallengeContents.contains(key);
  }
  bool IsPackExist(std::string_view key) const { return _cache.Has(key); }  // and its file too
  bool HasUpdate(const std::string& key) const { return Data().PacksToUpdates.contains(key); }
  std::optional<std::string> GetVersion(std::string_view key) const;

  // Failures are reported to analytics.
  bool SaveToCache(const DailyChallengeContent& content, std::span<const std::uint8_t> bytes);
  bool AddToUpdate(const DailyChallengeContent& content, std::span<const std::uint8_t> bytes);
  void ApplyPackagesUpdate() { _cache.ApplyUpdates(); }

  bool DeleteResourceFile(std::string_view key) const;  // its record stays
  void RemoveUnusedCache(const std::vector<std::string>& usedKeys);
  // Of what is stored; a living manager doesn't notice.
  static void RemoveAllCache(core::IDataProvider& store, const core::ApplicationFolders& folders);

 private:
  DailyChallengeCacheManager(core::IDataProvider& store, const core::ApplicationFolders& folders);

  content::PackageCache _cache;
  base::Scope _scope;
};

}  // namespace daily
