// Reads resources from the daily challenge's monthly packages.
#pragma once

#include "base/vdr/vdr_package_parser.h"
#include "features/daily/packages/cache_manager.h"

namespace daily {

// Identifies a resource by its name or by the hash of its name.
struct AssetHash {
  AssetHash(std::uint32_t hash) : value(hash) {}
  AssetHash(std::string_view name) : value(base::HashValue(name)) {}
  AssetHash(const char* name) : value(base::HashValue(name)) {}
  std::uint32_t value;
};

// Opens the package for each call. Returns std::nullopt or an empty string if the package can't be read or
// doesn't contain the resource.
class DailyChallengeVdrResourceManager {
 public:
  explicit DailyChallengeVdrResourceManager(const DailyChallengeCacheManager& cache) : _cache(cache) {}

  std::optional<base::Bytes> GetResourceBytes(std::string_view fileName, AssetHash asset) const;
  std::string GetResourceString(std::string_view fileName, AssetHash asset) const;
  static std::optional<base::Bytes> GetResourceBytes(base::Bytes package, AssetHash asset);
  static std::string GetResourceString(base::Bytes package, AssetHash asset);

 private:
  const DailyChallengeCacheManager& _cache;
};

}  // namespace daily
