// Reads and writes the binary format MS-NRBF. Older versions of the game saved whole objects in this format,
// and some level packs still use it. Only plain data is read. An object becomes a JSON object, with its class
// name as "$class". Arrays, lists and stacks become JSON lists. Anything that a compiler has added to the
// names of members is removed: "<Id>k__BackingField" becomes "Id".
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
