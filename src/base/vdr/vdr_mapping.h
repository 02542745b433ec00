// Memory-maps a resource of an uncompressed package, so that only the parts that are accessed take up memory.
// This suits large resources that are only partly needed, such as fonts.
#pragma once

#include <memory>

#include "base/files.h"

namespace base {

struct OwnedBytes {
  static OwnedBytes FromBytes(Bytes bytes);
  // Releases the memory of mapped bytes until they are accessed again.
  void ReleasePages() const;

  std::span<const std::uint8_t> bytes;
  std::shared_ptr<const void> owner;  // keeps the bytes valid
  std::span<std::uint8_t> mapping;    // whole pages; empty if the bytes aren't mapped
};

// Returns std::nullopt if the package is invalid or compressed, or if the resource is missing or incomplete.
// While the returned object exists, the package may be replaced by another file, but must not be truncated.
std::optional<OwnedBytes> MapVdrResource(const Path& package, std::string_view name);

}  // namespace base
