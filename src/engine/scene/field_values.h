// Parses the values of fields in layouts and settings files. All functions return std::nullopt if any part of
// the text is invalid.
#pragma once

#include <optional>
#include <span>
#include <string_view>

#include "base/geometry.h"
#include "engine/scene/node.h"

namespace engine {

std::optional<bool> ParseBool(std::string_view text);  // "true", "false"
std::optional<int> ParseInt(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
// Parses numbers separated by spaces, stores them in `numbers` and returns their count. Returns std::nullopt
// if there are more of them than `numbers` has room for.
std::optional<std::size_t> ParseFloats(std::string_view text, std::span<float> numbers);
std::optional<Vec2> ParseVec2(std::string_view text);  // "3 4"; a single number is used for both axes
// Parses the left, right, top and bottom insets. A single number is used for all sides.
std::optional<Insets> ParseInsets(std::string_view text);
std::optional<base::Curve> ParseCurve(std::string_view text);
// Parses words such as "fill", "top left", "bottom fill" or "center", or four numbers: x and y of `min`, then
// x and y of `max`.
std::optional<Anchors> ParseAnchors(std::string_view text);

}  // namespace engine
