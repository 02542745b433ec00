// Helpers for passing positions from one window to another, and for formatting dates.
#pragma once

#include <array>
#include <string>

#include "base/date_time.h"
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

// To show these strings in an engine::Text, pass them to ui::ToDisplayText(). If a date is part of a
// sentence, pass the whole sentence.
std::string FormatDay(base::DateTime date);  // "August 26"
std::string MonthText(base::DateTime date);  // "August 2026"
std::string MonthInSentenceText(base::DateTime date);

}  // namespace daily
