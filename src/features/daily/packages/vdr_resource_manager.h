// Reads resources from packages that stay open until they are released. Currently unused.
#pragma once

#include <map>

#include "features/daily/packages/dc_vdr_resource_manager.h"

namespace daily {

// All functions except ReleaseResource throw std::runtime_error if a package can't be opened.
class VdrResourceManager {
 public:
  explicit VdrResourceManager(const DailyChallengeCacheManager& cache) : _cache(cache) {}

  std::optional<base::Bytes> GetResourceBytes(const std::string& fileName, AssetHash asset);
  std::string GetResourceString(const std::string& fileName, AssetHash asset);
  void InitParser(const std::string& fileName);
  void ReleaseResource(const std::string& fileName) { _parsers.erase(fileName); }

 private:
  const DailyChallengeCacheManager& _cache;
  std::map<std::string, base::VDRPackageParser> _parsers;
};

}  // namespace daily
