#include <GLES3/gl3.h>
// gl2ext.h extends gl3.h, so include it second.
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <array>

#include "engine/draw/texture.h"

namespace engine {

namespace {
struct DriverFormat {
  TextureFormat format;
  GLenum glFormat;
};
// This table must not contain sRGB formats, because the engine blends colours as they are stored. ETC1
// pictures are loaded as ETC2, which includes the older format.
constexpr auto DriverFormats = std::to_array<DriverFormat>({
    {TextureFormat::PvrtcRgb2, GL_COMPRESSED_RGB_PVRTC_2BPPV1_IMG},
    {TextureFormat::PvrtcRgba2, GL_COMPRESSED_RGBA_PVRTC_2BPPV1_IMG},
    {TextureFormat::PvrtcRgb4, GL_COMPRESSED_RGB_PVRTC_4BPPV1_IMG},
    {TextureFormat::PvrtcRgba4, GL_COMPRESSED_RGBA_PVRTC_4BPPV1_IMG},
    {TextureFormat::Etc1, GL_COMPRESSED_RGB8_ETC2},
    {TextureFormat::Dxt1, GL_COMPRESSED_RGBA_S3TC_DXT1_EXT},
    {TextureFormat::Dxt5, GL_COMPRESSED_RGBA_S3TC_DXT5_EXT},
    {TextureFormat::Bc4, GL_COMPRESSED_RED_RGTC1_EXT},
    {TextureFormat::Bc5, GL_COMPRESSED_RED_GREEN_RGTC2_EXT},
    {TextureFormat::Bc7, GL_COMPRESSED_RGBA_BPTC_UNORM_EXT},
    {TextureFormat::Etc2Rgb, GL_COMPRESSED_RGB8_ETC2},
    {TextureFormat::Etc2Rgba, GL_COMPRESSED_RGBA8_ETC2_EAC},
    {TextureFormat::Etc2RgbA1, GL_COMPRESSED_RGB8_PUNCHTHROUGH_ALPHA1_ETC2},
    {TextureFormat::Astc4x4, GL_COMPRESSED_RGBA_ASTC_4x4_KHR},
    {TextureFormat::Astc5x5, GL_COMPRESSED_RGBA_ASTC_5x5_KHR},
    {TextureFormat::Astc6x6, GL_COMPRESSED_RGBA_ASTC_6x6_KHR},
    {TextureFormat::Astc8x8, GL_COMPRESSED_RGBA_ASTC_8x8_KHR},
    {TextureFormat::Astc10x10, GL_COMPRESSED_RGBA_ASTC_10x10_KHR},
    {TextureFormat::Astc12x12, GL_COMPRESSED_RGBA_ASTC_12x12_KHR},
});

std::array<std::uint8_t, 4> ConvertYuvToRgba(std::uint8_t brightness, std::uint8_t blueDifference,
                                             std::uint8_t redDifference) {
  const int scaledBrightness = 298 * (brightness - 16) + 128;
  const int blue = blueDifference - 128;
  const int red = redDifference - 128;
  const auto toByte = [](int scaledChannel) {
    return static_cast<std::uint8_t>(std::clamp(scaledChannel / 256, 0, 255));
  };
  return {toByte(scaledBrightness + 409 * red), toByte(scaledBrightness - 100 * blue - 208 * red),
          toByte(scaledBrightness + 516 * blue), 255};
}

// YUY2 is a video format that stores two pixels in four bytes: one brightness value for each pixel, and two
// colour differences (blue and red) that both pixels share.
Bitmap UnpackYuy2(const PackedPicture& picture) {
  constexpr int BytesPerPair = 4;
  Bitmap bitmap{picture.width, picture.height, {}};
  const int pairsInRow = (picture.width + 1) / 2;
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x) {
      const int pairIndex = y * pairsInRow + x / 2;
      const auto pair =
          picture.levels[0].subspan(static_cast<std::size_t>(pairIndex) * BytesPerPair, BytesPerPair);
      const std::uint8_t brightness = x % 2 == 0 ? pair[0] : pair[2];
      const std::array<std::uint8_t, 4> rgba = ConvertYuvToRgba(brightness, pair[1], pair[3]);
      bitmap.rgba.insert(bitmap.rgba.end(), rgba.begin(), rgba.end());
    }
  return bitmap;
}
}  // namespace

std::shared_ptr<Texture> Texture::Make(std::weak_ptr<UnusedTextures> unusedTextures,
                                       const PackedPicture& picture, Filter filter) {
  // YUY2 is the only format that isn't passed to the driver.
  if (picture.format == TextureFormat::Yuy2)
    return std::make_shared<Texture>(std::move(unusedTextures), UnpackYuy2(picture), filter);

  auto texture = std::make_shared<Texture>(std::move(unusedTextures), picture.width, picture.height, filter);
  texture->_isPremultiplied = picture.isPreMultiplied;
  const GLenum glFormat = std::ranges::find(DriverFormats, picture.format, &DriverFormat::format)->glFormat;
  glGetError();  // clear earlier errors, so that the next check only finds new ones
  texture->CreateEmptyTexture();
  int level = 0;
  for (const auto compressedPixels : picture.levels) {
    const int width = std::max(picture.width >> level, 1);
    const int height = std::max(picture.height >> level, 1);
    constexpr int Border = 0;
    glCompressedTexImage2D(GL_TEXTURE_2D, level, glFormat, width, height, Border,
                           static_cast<int>(compressedPixels.size()), compressedPixels.data());
    ++level;
  }
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, level - 1);
  return glGetError() == GL_NO_ERROR ? texture : nullptr;
}

}  // namespace engine
