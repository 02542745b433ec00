// Reads a single resource from a package on the disk. Only use this for rarely needed data, because it opens
// the package each time.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/files.h"
#include "base/vdr/hash_value.h"

namespace content {

// If the resource is missing, these functions return std::nullopt or an empty string. If the package is
// missing or damaged, they also log an error.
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
