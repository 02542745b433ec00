// Places that one window hands to another, and dates as the screens write them.
#pragma once

#include <array>
#include <string>

#include "base/date_time.h"
#include "engine/scene/node.h"

namespace daily {

using Corners = std::array<base::Vec2, 2>;  // bottom left and top right, as fractions of the screen

struct DailyChallengeUiUtils {
  // With `isArabic` as they are seen from inside a mirrored window.
  static Corners ToViewport(const engine::Engine& engine, const std::array<base::Vec2, 4>& world,
                            bool isArabic);
  static Corners GetRectCorners(const engine::Node& node);  // for use in a window of the present language

  struct Place {
    base::Vec2 Centre;  // from the middle of the canvas
    base::Vec2 Size;
  };
  static Place SetRectByCorners(const Corners& corners, base::Vec2 canvasSize);
};

// Not yet shaped, for they go into sentences.
std::string DayText(base::DateTime date);    // "August 26"
std::string MonthText(base::DateTime date);  // "August 2026"
std::string MonthInSentenceText(base::DateTime date);

}  // namespace daily
