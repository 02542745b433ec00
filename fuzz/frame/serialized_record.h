// Changes values in any serialized record. To do so, it converts the record to a JSON tree, using the
// description of the fields that is stored with the record. Records become JSON objects, dictionaries become
// lists of pairs, and arrays of bytes become strings.
#pragma once

#include <functional>
#include <optional>

#include "core/json/json_value.h"

namespace fuzz {

// Converts the container (a serialized record) to a JSON tree, applies `change` to the tree, and converts the
// result back. Leaves out changes that don't match the types of the record's fields. Returns std::nullopt if
// the input isn't a container.
std::optional<std::string> ChangeSerializedRecord(std::string_view container,
                                                  const std::function<core::Json(const core::Json&)>& change);

}  // namespace fuzz
