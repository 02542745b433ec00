// Converts between JSON and MS-NRBF, the binary format in which older versions of the game saved objects.
// Some level packs still use it. The class name of an object becomes its member "$class".
//
//   const std::optional<Json> level = ReadObjectGraph(blob);
//   if (level && FromJsonValue(*level, config)) …
#pragma once

#include <span>

#include "base/files.h"
#include "core/json/json_value.h"

namespace core {

inline constexpr std::string_view ClassMember = "$class";

// Returns std::nullopt if the data is damaged, cyclic, nested too deeply or too large. `failure` then
// contains the reason.
std::optional<Json> ReadObjectGraph(std::span<const std::uint8_t> bytes, std::string* failure = nullptr);

// Converts JSON to the MS-NRBF format. An object without "$class" gets an empty class name.
base::Bytes WriteObjectGraph(const Json& root);

}  // namespace core
