// One resource out of a package on the disk, for tables that are looked at now and then.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/files.h"
#include "base/vdr/hash_value.h"

namespace content {

// A package that is missing or broken is logged; its resources, like unknown ones, are none or empty.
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
