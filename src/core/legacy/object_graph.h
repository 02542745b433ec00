// The binary form (MS-NRBF) in which earlier versions saved whole objects, and in which some level packs
// still come. Only plain data is read from it: objects become JSON objects with their class under "$class",
// arrays, lists and stacks become JSON lists, members lose what a compiler wrapped around their names.
//
//   const std::optional<Json> level = ReadObjectGraph(blob);
//   if (level && FromJsonValue(*level, config)) …
#pragma once

#include <span>

#include "base/files.h"
#include "core/json/json_value.h"

namespace core {

inline constexpr std::string_view ClassMember = "$class";

// None for what is damaged, nested too deeply, cyclic or unreasonably large; `failure` then says why.
std::optional<Json> ReadObjectGraph(std::span<const std::uint8_t> bytes, std::string* failure = nullptr);

// Writes one. An object without a class gets an empty one.
base::Bytes WriteObjectGraph(const Json& root);

}  // namespace core
