// Reads and merges configurations of the simulated device. Their format is explained in
// assets/config/native.json.
#pragma once

#include "core/json/json_value.h"

namespace test {

// Parses a configuration and ignores lines that begin with `//`, with or without spaces before it. Returns an
// empty object for an empty text. Throws std::runtime_error if the text isn't valid JSON.
core::Json ParseScript(std::string_view text);
// Merges `above` into `below`. Objects are merged member by member, other values are replaced. A null in
// `above` is kept, because it removes the shipped entry later.
core::Json LayOver(const core::Json& below, const core::Json& above);

}  // namespace test
