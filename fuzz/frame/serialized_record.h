// Changes values in any serialized record. To do so, it converts the record to JSON and back.
#pragma once

#include <functional>
#include <optional>

#include "core/json/json_value.h"

namespace fuzz {

// Converts the container (a serialized record) to JSON, applies `change`, and converts the result back. If a
// changed value can't be converted to the type of its field, the field becomes 0, NaN or empty. Returns
// std::nullopt if the input isn't a container.
std::optional<std::string> ChangeSerializedRecord(std::string_view container,
                                                  const std::function<core::Json(const core::Json&)>& change);

}  // namespace fuzz
