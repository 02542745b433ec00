/*
 * Reads single assets from a package, which is either a file in the cache or bytes in memory. Both
 * kinds go through ReadAsset(), and the string versions convert its result to text.
 */
#include "features/daily/packages/dc_vdr_resource_manager.h"

namespace daily {

namespace {

// `package` is a path or the bytes themselves. Each call creates a new parser, so reading several
// assets parses the package each time.
std::optional<base::Bytes> ReadAsset(auto package, AssetHash asset) {
  base::VDRPackageParser parser;
  return parser.Initialize(std::move(package)) ? parser.ResourceBytes(asset.value) : std::nullopt;
}

// Returns an empty string both for an asset that can't be read and for an empty one. Use
// GetResourceBytes() to tell them apart.
std::string TextOfAsset(const std::optional<base::Bytes>& bytes) {
  return bytes ? std::string(base::AsText(*bytes)) : std::string();
}

}  // namespace

std::optional<base::Bytes> DailyChallengeVdrResourceManager::GetResourceBytes(std::string_view fileName,
                                                                              AssetHash asset) const {
  return _cache.IsFileExists(fileName) ? ReadAsset(_cache.GetPath(fileName), asset) : std::nullopt;
}

std::string DailyChallengeVdrResourceManager::GetResourceString(std::string_view fileName,
                                                                AssetHash asset) const {
  return TextOfAsset(GetResourceBytes(fileName, asset));
}

std::optional<base::Bytes> DailyChallengeVdrResourceManager::GetResourceBytes(base::Bytes package,
                                                                              AssetHash asset) {
  return ReadAsset(std::move(package), asset);
}

std::string DailyChallengeVdrResourceManager::GetResourceString(base::Bytes package, AssetHash asset) {
  return TextOfAsset(ReadAsset(std::move(package), asset));
}

}  // namespace daily
