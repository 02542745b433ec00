#include "core/pvr_texture.h"

#include <gtest/gtest.h>

#include "core/texture_blocks.h"

namespace core {
namespace {

std::array<std::uint8_t, 8> Block(std::uint64_t bytes) {
  std::array<std::uint8_t, 8> block;
  for (int i = 7; i >= 0; --i, bytes >>= 8)
    block[static_cast<std::size_t>(i)] = static_cast<std::uint8_t>(bytes);
  return block;
}

// One block of each of the five modes, with two pixels as a graphics driver shows them.
TEST(TextureBlocks, LookAsOnTheGraphicsDevice) {
  struct Case {
    const char* mode;
    std::uint64_t bytes;
    Pixel second, last;
  };
  for (const auto& [mode, bytes, second, last] :
       {Case{"halves", 0x77A6E094AC5DA78E, {101, 152, 220}, {39, 22, 0}},
        Case{"differences", 0xFD93CA6BF9A98A95, {255, 190, 248}, {202, 144, 193}},
        Case{"T", 0x140898CE4C136489, {153, 136, 204}, {136, 0, 136}},
        Case{"H", 0xA004A8FE4836346E, {108, 40, 255}, {91, 23, 40}},
        Case{"planar", 0x6A98F983B8C80015, {162, 64, 107}, {0, 127, 85}}}) {
    const PixelBlock block = UnpackEtc2(Block(bytes).data(), false);
    EXPECT_EQ(block[1], second) << mode;
    EXPECT_EQ(block[15], last) << mode;
  }
  // Opacity 100 ± 2 · 3 in the first column, the first pixel with step 4 of the table.
  PixelBlock block;
  UnpackEacOpacity(Block(0x6420'8000'0000'0000).data(), block);
  EXPECT_EQ(block[0].a, 100 + 2 * 2);
  EXPECT_EQ(block[1].a, 100 - 2 * 3);
}

TEST(PVRImage, UnpacksOnlyWhatBelongsToThePicture) {
  const std::array<std::uint8_t, 16> blocks{0x88, 0x88, 0x88, 0, 0, 0, 0, 0, 0xFF, 0xFF, 0xFF, 0, 0, 0, 0, 0};
  PVRImage image{.format = TextureFormat::Etc1, .width = 5, .height = 1, .textureData = blocks};
  const auto bitmap = Unpack(image);
  ASSERT_TRUE(bitmap);
  EXPECT_EQ(bitmap->rgba.size(), 20u);
  EXPECT_EQ(bitmap->rgba[0], 0x88 + 2);
  EXPECT_EQ(bitmap->rgba[16], 255);
  image.format = TextureFormat::Astc4x4;
  EXPECT_FALSE(Unpack(image));
}

}  // namespace
}  // namespace core
