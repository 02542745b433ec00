// Shrinks pictures for screens with fewer pixels. Picture files are made for the highest screen resolution.
// On other screens, the textures contain smaller versions, which saves up to three quarters of the memory. A
// reduction is the number by which a picture's width and height are divided: 2, 1.5 or 1.
#pragma once

#include "engine/draw/batches.h"
#include "engine/draw/bitmap.h"

namespace engine {

// Chooses how much a picture can be shrunk without looking blurred: returns the largest reduction after which
// it still has more than one texel per screen pixel, or 1. `texelsPerPixel` applies to the original picture.
float ChooseReduction(float texelsPerPixel);
// Returns the reduction for the texture of a batch, based on the triangle that shows it at the largest scale.
float ChooseTextureReduction(const Batches& batches, const Batch& batch);
// Returns false if the driver can draw the texture of a batch from its largest mipmap only.
bool NeedsMipmaps(const Batches& batches, const Batch& batch);

inline int ReducedSide(int side, float reduction) {
  return static_cast<int>(static_cast<float>(side) / reduction);
}

// Shrinks a picture. `reduction` must be above 1, and the picture's width and height must be at least 2.
Bitmap ShrinkBitmap(const Bitmap& bitmap, float reduction);

}  // namespace engine
