// Reads a single resource from a package, for example one level out of thousands.
#pragma once

#include "base/vdr/hash_value.h"
#include "base/vdr/vdr_format.h"

namespace base {

class SingleResourceVdrPackageParser {
 public:
  // Returns false if the package is invalid or has no resources, or if the requested resource is empty or
  // can't be decompressed. If a valid package doesn't contain the resource, returns true, and
  // TryGetResourceBytes() returns std::nullopt.
  bool Initialize(const Path& path, std::uint32_t resourceHash);
  bool Initialize(const Path& path, std::string_view resourceName) {
    return Initialize(path, HashValue(resourceName));
  }
  bool Initialize(std::span<const std::uint8_t> content, std::string_view resourceName) {
    return Initialize(OpenPackageBytes(content), HashValue(resourceName));
  }

  const std::optional<Bytes>& TryGetResourceBytes() const { return _resourceData; }
  std::optional<std::string> TryGetResourceString() const;

 private:
  bool Initialize(const PackageSource& source, std::uint32_t resourceHash);

  std::optional<Bytes> _resourceData;
};

}  // namespace base
