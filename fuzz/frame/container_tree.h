// Changes values in any serialized record. To do so, it converts the record to a JSON tree, using the schema
// that is stored in front of the values. Records become JSON objects, dictionaries become lists of pairs, and
// arrays of bytes become strings.
#pragma once

#include <functional>
#include <optional>

#include "core/json/json_value.h"

namespace fuzz {

// Converts the container to a tree, applies `change` to it, and converts the result back. Leaves out changes
// that the schema doesn't allow. Returns std::nullopt if the input isn't a container.
std::optional<std::string> ChangeContainer(std::string_view container,
                                           const std::function<core::Json(const core::Json&)>& change);

}  // namespace fuzz
