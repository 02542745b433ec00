#include "features/awards/screens/picture_decoding.h"

#include "core/legacy/pvr_image.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"

namespace awards {

std::shared_ptr<engine::Texture> ToTexture(engine::Renderer& renderer, std::span<const std::uint8_t> bytes) {
  auto bitmap = engine::DecodeBitmap(bytes);
  return bitmap ? renderer.MakeTexture(*std::move(bitmap)) : nullptr;
}

engine::SharedPicture ToSprite(engine::Renderer& renderer, std::span<const std::uint8_t> bytes, bool isPvr,
                               int pixelsPerUnit) {
  auto texture = isPvr ? core::LoadPvrTexture(renderer, bytes) : ToTexture(renderer, bytes);
  if (!texture) return nullptr;
  return std::make_shared<engine::Picture>(std::move(texture), static_cast<float>(pixelsPerUnit));
}

}  // namespace awards
