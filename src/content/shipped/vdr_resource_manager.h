// Reads a single resource from a package on the disk. This is meant for data tables that are rarely needed.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/files.h"
#include "base/vdr/hash_value.h"

namespace content {

// If the package is missing or damaged, an error is logged. The result is then std::nullopt or an empty
// string, as for an unknown resource.
struct VdrResourceManager {
  static std::optional<base::Bytes> GetResourceBytes(const base::Path& path, std::uint32_t hash);
  static std::optional<base::Bytes> GetResourceBytes(const base::Path& path, std::string_view name) {
    return GetResourceBytes(path, base::HashValue(name));
  }
  static std::string GetResourceString(const base::Path& path, std::uint32_t hash);
  static std::string GetResourceString(const base::Path& path, std::string_view name) {
    return GetResourceString(path, base::HashValue(name));
  }
};

}  // namespace content
