// The values of fields as a designer writes them. None for what does not parse to its last letter.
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
// Numbers apart by blanks; how many were read. None also for more of them than there is room.
std::optional<std::size_t> ParseFloats(std::string_view text, std::span<float> numbers);
std::optional<Vec2> ParseVec2(std::string_view text);      // "3 4"; "3" is the same on both axes
std::optional<Insets> ParseInsets(std::string_view text);  // left, right, top, bottom; or one for all
std::optional<base::Curve> ParseCurve(std::string_view text);
// "fill", "top left", "bottom fill", "center"; or the four numbers of min and max.
std::optional<Anchors> ParseAnchors(std::string_view text);

}  // namespace engine
