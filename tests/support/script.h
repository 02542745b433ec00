// Reads and merges configurations of the simulated device. See assets/config/native.json for their format.
#pragma once

#include "core/json/json_value.h"

namespace test {

// Parses a configuration. Lines that begin with `//`, after optional spaces, are ignored. An empty string
// results in an empty object. Throws std::runtime_error if the text isn't valid JSON.
core::Json ParseConfig(std::string_view text);
// Merges `changes` into `config`. Objects are merged member by member, and other values are replaced. If a
// value in `changes` is null, the result also contains null, because this removes the entry from the game's
// own configuration later.
core::Json MergeConfig(const core::Json& config, const core::Json& changes);

}  // namespace test
