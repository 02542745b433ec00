// Changes values in any serialized record. To do so, it converts the record to JSON and back.
#pragma once

#include <functional>
#include <optional>

#include "core/json/json_value.h"

namespace fuzz {

// Converts the container (a serialized record) to JSON, applies `change`, and converts the result back.
// Ignores changes that don't match the types of the fields. Returns std::nullopt if the input isn't a
// container.
std::optional<std::string> ChangeSerializedRecord(std::string_view container,
                                                  const std::function<core::Json(const core::Json&)>& change);

}  // namespace fuzz
