// Changes the values of any serialized record. To do so, it converts the record to a JSON tree, using the
// schema that is stored in front of the values. Records become objects, dictionaries lists of pairs, and
// arrays of bytes strings.
#pragma once

#include <functional>
#include <optional>

#include "core/json/json_value.h"

namespace fuzz {

// Returns the container after `change` was applied to its tree. Changes that the schema doesn't allow are
// left out. Returns std::nullopt if the input isn't a container.
std::optional<std::string> ChangeContainer(std::string_view container,
                                           const std::function<core::Json(const core::Json&)>& change);

}  // namespace fuzz
