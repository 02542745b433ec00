/*
 * Encodes small images with libpng and checks that `DecodePlainPng` restores the exact pixels,
 * always as RGBA. It must return nothing for a greyscale file, which `DecodeBitmap` can read, and
 * nothing for a damaged one.
 */
#include "engine/draw/plain_png.h"

#include <gtest/gtest.h>
#include <png.h>

#include <random>

namespace engine {
namespace {

constexpr int Width = 23, Height = 9;

// Returns random bytes with only a few different values, so that PNG filters often have to choose between
// equal predictions.
std::vector<std::uint8_t> CreateNoise(int channels) {
  // The fixed seed gives the same bytes in each run. They are multiples of 51 from 0 to 255.
  std::minstd_rand random(7);
  std::vector<std::uint8_t> bytes(static_cast<std::size_t>(Width * Height * channels));
  for (auto& byte : bytes) byte = static_cast<std::uint8_t>(random() % 6 * 51);
  return bytes;
}

std::vector<std::uint8_t> WritePng(const std::vector<std::uint8_t>& pixels, int colourType, int filter) {
  std::vector<std::uint8_t> file;
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
  png_infop info = png_create_info_struct(png);
  // libpng takes plain function pointers, so the lambda can't capture the vector and gets it
  // through the writer's I/O pointer instead.
  const auto append = [](png_structp writer, png_bytep bytes, std::size_t size) {
    auto& target = *static_cast<std::vector<std::uint8_t>*>(png_get_io_ptr(writer));
    target.insert(target.end(), bytes, bytes + size);
  };
  png_set_write_fn(png, &file, append, [](png_structp) {});
  png_set_compression_buffer_size(png, 64);  // splits the data into several chunks
  png_set_IHDR(png, info, Width, Height, 8, colourType, PNG_INTERLACE_NONE, 0, 0);
  // Without this call libpng could choose the filters itself, and the test wouldn't control which
  // ones the decoder meets.
  png_set_filter(png, 0, filter);
  png_write_info(png, info);
  // The step is the size of one row: 828 bytes of RGBA divided by 9 rows is 92, or 23 pixels of 4
  // bytes.
  for (std::size_t position = 0; position < pixels.size(); position += pixels.size() / Height)
    png_write_row(png, &pixels[position]);
  png_write_end(png, nullptr);
  png_destroy_write_struct(&png, &info);
  return file;
}

TEST(PlainPng, DecodesEveryFilterWithAndWithoutTransparency) {
  const auto rgba = CreateNoise(4), rgb = CreateNoise(3);
  std::vector<std::uint8_t> rgbWithOpacity;
  for (std::size_t i = 0; i < rgb.size(); i += 3)
    rgbWithOpacity.insert(rgbWithOpacity.end(), {rgb[i], rgb[i + 1], rgb[i + 2], 255});
  for (int filter : {PNG_FILTER_NONE, PNG_FILTER_SUB, PNG_FILTER_UP, PNG_FILTER_AVG, PNG_FILTER_PAETH}) {
    EXPECT_EQ(DecodePlainPng(WritePng(rgba, PNG_COLOR_TYPE_RGBA, filter)).value().rgba, rgba) << filter;
    EXPECT_EQ(DecodePlainPng(WritePng(rgb, PNG_COLOR_TYPE_RGB, filter)).value().rgba, rgbWithOpacity)
        << filter;
  }
}

TEST(PlainPng, LeavesOtherKindsOfFilesToTheGeneralDecoder) {
  const auto grey = WritePng(CreateNoise(1), PNG_COLOR_TYPE_GRAY, PNG_FILTER_NONE);
  EXPECT_FALSE(DecodePlainPng(grey));
  EXPECT_EQ(DecodeBitmap(grey).value().width, Width);
}

TEST(PlainPng, RejectsAFileThatIsTruncatedOrChangedAnywhere) {
  const auto file = WritePng(CreateNoise(4), PNG_COLOR_TYPE_RGBA, PNG_FILTER_PAETH);
  for (std::size_t position = 0; position < file.size(); ++position) {
    auto changed = file;
    changed[position] ^= 0x40;
    EXPECT_FALSE(DecodePlainPng(changed)) << position;
    // The prefixes range from no bytes at all to a file that lacks just its last byte, which is
    // part of the final chunk's checksum.
    EXPECT_FALSE(DecodePlainPng(std::span(file).first(position))) << position;
  }
}

}  // namespace
}  // namespace engine
