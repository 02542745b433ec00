/*
 * Opens the package with a new parser for each request and looks the resource up by its hash. The
 * text function builds on the one for bytes.
 */
#include "content/shipped/vdr_resource_manager.h"

#include "base/runtime.h"
#include "base/vdr/vdr_package_parser.h"

namespace content {

std::optional<base::Bytes> VdrResourceManager::GetResourceBytes(const base::Path& path, std::uint32_t hash) {
  constexpr std::string_view Tag = "[VDRResourceManager]";
  if (!base::FileExists(path)) {
    base::LogInfo(Tag, "File not exists: " + path.string());
    return std::nullopt;
  }
  base::VDRPackageParser package;
  if (package.Initialize(path)) return package.ResourceBytes(hash);
  base::LogWarning(Tag, "Cant create parser for path: " + path.string());
  return std::nullopt;
}

std::string VdrResourceManager::GetResourceString(const base::Path& path, std::uint32_t hash) {
  // An empty result can mean a missing resource or one without content. Callers who must
  // distinguish these need GetResourceBytes.
  const auto bytes = GetResourceBytes(path, hash);
  return bytes ? std::string(base::AsText(*bytes)) : std::string();
}

}  // namespace content
