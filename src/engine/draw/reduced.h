// Pictures are drawn for the finest screen. A coarser one can't show all their pixels, so there a texture
// holds a reduced copy, and saves up to three quarters of its memory. A reduction is what the sides are
// divided by: 2, 1.5 or 1.
#pragma once

#include "engine/draw/batches.h"
#include "engine/draw/bitmap.h"

namespace engine {

// The greatest that leaves more pixels than the screen gives the picture.
float ReductionFor(float texelsForAPixel);
// The same for the triangle of the batch that shows its texture largest.
float ReductionFor(const Batches& batches, const Batch& batch);

inline int ReducedSide(int side, float reduction) {
  return static_cast<int>(static_cast<float>(side) / reduction);
}

// For a reduction above 1, and sides of two pixels at least.
Bitmap Reduced(const Bitmap& bitmap, float reduction);

}  // namespace engine
