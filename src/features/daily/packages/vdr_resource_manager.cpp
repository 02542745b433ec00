#include "features/daily/packages/vdr_resource_manager.h"

#include <stdexcept>

namespace daily {

namespace {

std::optional<base::Bytes> ReadAsset(auto package, AssetHash asset) {
  base::VDRPackageParser parser;
  return parser.Initialize(std::move(package)) ? parser.ResourceBytes(asset.value) : std::nullopt;
}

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

std::optional<base::Bytes> VdrResourceManager::GetResourceBytes(const std::string& fileName,
                                                                AssetHash asset) {
  if (!_parsers.contains(fileName)) InitParser(fileName);
  return _parsers.at(fileName).ResourceBytes(asset.value);
}

std::string VdrResourceManager::GetResourceString(const std::string& fileName, AssetHash asset) {
  return TextOfAsset(GetResourceBytes(fileName, asset));
}

void VdrResourceManager::InitParser(const std::string& fileName) {
  const base::Path path = _cache.GetPath(fileName);
  base::VDRPackageParser parser;
  if (!parser.Initialize(path))
    throw std::runtime_error("[VDRResourceManager] Cant create parser for path: " + path.string());
  _parsers.insert_or_assign(fileName, std::move(parser));
}

}  // namespace daily
