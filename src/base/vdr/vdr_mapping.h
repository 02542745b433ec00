// A resource of a plain package where it lies in its file. Only the pages that are looked at take memory,
// which suits what is large and of which little is needed, such as a font.
#pragma once

#include <memory>

#include "base/files.h"

namespace base {

struct HeldBytes {
  static HeldBytes Of(Bytes bytes);
  // Of mapped ones: the pages take no memory until they are looked at again.
  void GivePagesBack() const;

  std::span<const std::uint8_t> bytes;
  std::shared_ptr<const void> holder;  // they last as long as it does
  std::span<std::uint8_t> mapping;     // whole pages; empty for bytes in memory
};

// None when the package is compressed, or hasn't all of it. The file may be replaced meanwhile, but not be
// cut.
std::optional<HeldBytes> MapVdrResource(const Path& package, std::string_view name);

}  // namespace base
