// Converts bytes to Base64 text and back, using the standard alphabet with "=" as padding.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/files.h"

namespace base {

std::string ToBase64(std::span<const std::uint8_t> bytes);
// Decodes Base64 text, ignoring white space. Returns std::nullopt if the text is incomplete or contains an
// invalid character.
std::optional<Bytes> FromBase64(std::string_view text);

}  // namespace base
