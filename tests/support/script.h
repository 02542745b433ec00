// Configurations in the form of assets/config/native.json, as tests put them together.
#pragma once

#include "core/json/json_value.h"

namespace test {

// Without its remarks; an empty text is an empty object. Throws when it is no JSON.
core::Json ParseScript(std::string_view text);
// Objects member by member, anything else as a whole. A null stays, so that it still takes a shipped entry
// away.
core::Json LayOver(const core::Json& below, const core::Json& above);

}  // namespace test
