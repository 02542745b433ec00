#include "features/awards/screens/picture_decoding.h"

#include "core/legacy/pvr_image.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/renderer.h"

namespace awards {

std::shared_ptr<engine::Texture> ToTexture(engine::Renderer& renderer, std::span<const std::uint8_t> bytes) {
  auto bitmap = engine::DecodeBitmap(bytes);
  return bitmap ? renderer.MakeTexture(*std::move(bitmap)) : nullptr;
}

engine::SharedPicture ToSprite(engine::Renderer& renderer, std::span<const std::uint8_t> bytes, bool isPvr,
                               int pixelsPerUnit) {
  const auto texture = isPvr ? core::LoadPvrTexture(renderer, bytes) : ToTexture(renderer, bytes);
  if (!texture) return nullptr;
  const base::Rect whole{0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
  auto picture = std::make_shared<engine::Picture>(texture, whole);
  picture->pixelsPerUnit = static_cast<float>(pixelsPerUnit);
  return picture;
}

}  // namespace awards
