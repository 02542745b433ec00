#include "features/awards/screens/picture_decoding.h"

#include "core/legacy/pvr_image.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/renderer.h"
#include "engine/draw/whole_picture.h"

namespace awards {

std::shared_ptr<engine::Texture> ToTexture(engine::Renderer& renderer, std::span<const std::uint8_t> bytes) {
  auto bitmap = engine::DecodeBitmap(bytes);
  return bitmap ? renderer.MakeTexture(*std::move(bitmap)) : nullptr;
}

engine::SharedPicture ToSprite(engine::Renderer& renderer, std::span<const std::uint8_t> bytes, bool isPvr,
                               int pixelsPerUnit) {
  return engine::WholePicture(isPvr ? core::LoadPvrTexture(renderer, bytes) : ToTexture(renderer, bytes),
                              static_cast<float>(pixelsPerUnit));
}

}  // namespace awards
