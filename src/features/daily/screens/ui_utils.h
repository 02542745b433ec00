// Passes the position of a node from one window to another.
#pragma once

#include <array>

#include "engine/scene/node.h"

namespace daily {

using Corners = std::array<base::Vec2, 2>;  // bottom left and top right, as fractions of the screen

struct DailyChallengeUiUtils {
  // `worldCorners` contains a node's corners in world coordinates. If `isArabic` is true, the result is
  // mirrored, because windows are mirrored in Arabic.
  static Corners ToViewport(const engine::Engine& engine, const std::array<base::Vec2, 4>& worldCorners,
                            bool isArabic);
  static Corners GetRectCorners(const engine::Node& node);  // mirrored if the current language is Arabic

  struct CanvasRect {
    base::Vec2 Centre;  // relative to the centre of the canvas
    base::Vec2 Size;
  };
  static CanvasRect SetRectByCorners(const Corners& corners, base::Vec2 canvasSize);
};

}  // namespace daily
