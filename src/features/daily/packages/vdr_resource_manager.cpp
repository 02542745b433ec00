#include "features/daily/packages/vdr_resource_manager.h"

#include <stdexcept>

namespace daily {

std::optional<base::Bytes> VdrResourceManager::GetResourceBytes(const std::string& fileName,
                                                                AssetHash asset) {
  if (!_parsers.contains(fileName)) InitParser(fileName);
  return _parsers.at(fileName).ResourceBytes(asset.value);
}

std::string VdrResourceManager::GetResourceString(const std::string& fileName, AssetHash asset) {
  return std::string(base::AsText(GetResourceBytes(fileName, asset).value_or(base::Bytes())));
}

void VdrResourceManager::InitParser(const std::string& fileName) {
  const base::Path path = _cache.GetPath(fileName);
  base::VDRPackageParser parser;
  if (!parser.Initialize(path))
    throw std::runtime_error("[VDRResourceManager] Cant create parser for path: " + path.string());
  _parsers.insert_or_assign(fileName, std::move(parser));
}

}  // namespace daily
