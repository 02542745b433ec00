// Bytes as text in the standard Base64 alphabet, padded with "=".
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/files.h"

namespace base {

std::string ToBase64(std::span<const std::uint8_t> bytes);
// White space is skipped. None for any other foreign character, and for a text that is cut.
std::optional<Bytes> FromBase64(std::string_view text);

}  // namespace base
