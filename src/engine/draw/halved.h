// Pictures are drawn for the finest screen. On a coarser one the driver looks at little but their smaller
// copies, so a texture may begin with the first of these and save three quarters of its memory.
#pragma once

#include "engine/draw/batches.h"
#include "engine/draw/bitmap.h"

namespace engine {

// Of the whole picture. The halved one then still has more pixels than the screen gives it.
inline constexpr float LeastTexelsForAPixel = 2.2f;

// The first smaller copy, as the driver would make it. Both sides are two pixels at least.
Bitmap Halved(const Bitmap& bitmap);

// Whether any triangle of the batch shows its texture so large that the halved one would look softer.
bool NeedsEveryPixel(const Batches& batches, const Batch& batch);

}  // namespace engine
