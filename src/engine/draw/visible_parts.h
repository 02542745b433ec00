// Finds the parts of a picture that aren't transparent. Many landscapes and patterns are mostly transparent,
// and drawing a transparent pixel takes as long as drawing a visible one.
#pragma once

#include <vector>

#include "base/geometry.h"
#include "engine/draw/bitmap.h"

namespace engine {

// How far the parts extend beyond the visible pixels, as a fraction of the picture's size. Rounding can make
// it one texel less. The parts end at the edge of the picture.
constexpr float VisiblePartMargin = 1.0f / 32;

// Returns rectangles that contain all visible pixels and don't overlap, as fractions of the picture's size.
// The origin is at the top left. The result is empty if the picture is too small to be divided, or completely
// transparent.
std::vector<base::Rect> FindVisibleParts(const Bitmap& bitmap);

}  // namespace engine
