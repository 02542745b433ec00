// Any container of records as a tree, by the schema that it carries: a record is an object of its fields, a
// dictionary a list of pairs, an array of bytes a text.
#pragma once

#include <functional>
#include <optional>

#include "core/json/json_value.h"

namespace fuzz {

// The container with its changed tree, as far as the schema has room for that. None when it is no container.
std::optional<std::string> ChangeContainer(std::string_view container,
                                           const std::function<core::Json(const core::Json&)>& change);

}  // namespace fuzz
