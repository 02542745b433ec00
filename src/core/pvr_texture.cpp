#include "core/pvr_texture.h"

#include <cstring>

#include "base/runtime.h"
#include "core/texture_blocks.h"

namespace core {

namespace {
// Opacity comes first where it has a half of its own.
std::optional<PixelBlock> UnpackBlock(TextureFormat format, const std::uint8_t* bytes) {
  switch (format) {
    case TextureFormat::Etc1:
    case TextureFormat::Etc2Rgb:
      return UnpackEtc2(bytes, false);
    case TextureFormat::Etc2RgbA1:
      return UnpackEtc2(bytes, true);
    case TextureFormat::Dxt1:
      return UnpackDxt1(bytes, true);
    case TextureFormat::Etc2Rgba: {
      PixelBlock block = UnpackEtc2(bytes + 8, false);
      UnpackEacOpacity(bytes, block);
      return block;
    }
    case TextureFormat::Dxt5: {
      PixelBlock block = UnpackDxt1(bytes + 8, false);
      UnpackDxt5Opacity(bytes, block);
      return block;
    }
    default:
      return std::nullopt;
  }
}

// The renderer multiplies again.
void DivideByOpacity(Pixel& pixel) {
  if (pixel.a == 0) return;
  for (std::uint8_t* channel : {&pixel.r, &pixel.g, &pixel.b})
    *channel = static_cast<std::uint8_t>(std::min(*channel * 255 / pixel.a, 255));
}
}  // namespace

std::optional<engine::Bitmap> Unpack(const PVRImage& image) {
  const bool isLong = image.format == TextureFormat::Etc2Rgba || image.format == TextureFormat::Dxt5;
  const std::uint8_t* bytes = image.textureData.data();
  engine::Bitmap bitmap{image.width, image.height, {}};
  bitmap.rgba.resize(static_cast<std::size_t>(image.width) * static_cast<std::size_t>(image.height) * 4);
  for (int top = 0; top < image.height; top += 4) {
    for (int left = 0; left < image.width; left += 4, bytes += isLong ? 16 : 8) {
      auto block = UnpackBlock(image.format, bytes);
      if (!block) return std::nullopt;
      for (int i = 0; i < 16; ++i) {
        const int x = left + i % 4;
        const int y = top + i / 4;
        if (x >= image.width || y >= image.height) continue;
        Pixel& pixel = (*block)[static_cast<std::size_t>(i)];
        if (image.isPreMultiplied) DivideByOpacity(pixel);
        std::memcpy(&bitmap.rgba[static_cast<std::size_t>(y * image.width + x) * 4], &pixel, 4);
      }
    }
  }
  return bitmap;
}

std::shared_ptr<engine::Texture> LoadPvrTexture(engine::Renderer& renderer,
                                                std::span<const std::uint8_t> file,
                                                engine::Texture::Filter filter) {
  std::string failure = "format cannot be shown here";
  const auto image = PVRImage::Read(file, &failure);
  auto bitmap = image ? Unpack(*image) : std::nullopt;
  if (bitmap) return renderer.MakeTexture(*std::move(bitmap), filter);
  base::LogWarning("LoadPvrTexture", failure);
  return nullptr;
}

}  // namespace core
