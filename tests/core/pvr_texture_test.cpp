/*
 * Builds small PVR files in memory, loads them as textures and compares the colour of a drawn
 * pixel with a value worked out by hand. CreatePvrFile puts a header in front of the compressed
 * blocks, LoadPvrTexture turns the bytes into a texture, and the screen draws it over white, so
 * that opacity shows in the result. Two further tests expect no texture: one passes a file with
 * too few bytes, the other asks the renderer directly.
 */
#include "base/little_endian.h"
#include "core/legacy/pvr_image.h"
#include "engine/draw/picture.h"
#include "tests/engine/screen.h"

namespace core {
namespace {

using engine::PixelColour;

enum PvrFormat : std::uint32_t { Etc1 = 6, Dxt1 = 7, Yuy2 = 17, Etc2 = 23, Astc8x8 = 34 };
constexpr std::uint32_t PremultipliedFlag = 2;  // the colours were already multiplied by the opacity

// Creates a PVR texture file of 4 × 4 pixels.
base::Bytes CreatePvrFile(PvrFormat format, const base::Bytes& blocks, std::uint32_t flags = 0) {
  const std::uint32_t version = 0x03525650, height = 4, width = 4, depth = 1;
  const std::uint32_t formatEnd = 0, colourSpace = 0, channelType = 0, metadataSize = 0;
  const std::uint32_t surfaceCount = 1, faceCount = 1, levelCount = 1;
  base::Bytes file;
  // The order of this list is the layout of the file: 13 numbers of 4 bytes make a header of 52
  // bytes. Height comes before width.
  for (const std::uint32_t number :
       {version, flags, std::uint32_t{format}, formatEnd, colourSpace, channelType, height, width, depth,
        surfaceCount, faceCount, levelCount, metadataSize}) {
    file.resize(file.size() + 4);
    // The address is taken anew after every resize, because growing the vector can move its bytes.
    base::StoreNumber(&file[file.size() - 4], number);
  }
  file.insert(file.end(), blocks.begin(), blocks.end());
  return file;
}

// Each picture has a single colour and is drawn on a white background. Its bytes were worked out by hand from
// the specifications of the formats.
TEST(PvrTexture, EachFormatIsDrawnInItsColour) {
  // An ETC1 block with a red value of 0x88. The smallest modifier, 2, is added to each channel.
  const base::Bytes etcRed{0x88, 0, 0, 0, 0, 0, 0, 0};
  // The first 8 bytes hold the opacity, 128 of 255, and the last 8 the colour. Red is 0x66 + 2 =
  // 104, and the other channels are 2.
  const base::Bytes etcHalfTransparentRed{128, 0, 0, 0, 0, 0, 0, 0, 0x66, 0, 0, 0, 0, 0, 0, 0};
  const base::Bytes dxtBlue{0x1F, 0, 0, 0, 0, 0, 0, 0};
  // One block is enough, since its 8 × 8 pixels cover the whole picture.
  const base::Bytes astcGreen{0xFC, 0xFD, 255, 255, 255, 255, 255, 255, 0, 0, 255, 255, 0, 0, 255, 255};
  base::Bytes yuvRed;
  // Two neighbouring pixels share 4 bytes: brightness, U, brightness, V. Eight pairs fill the 4 ×
  // 4 pixels.
  for (int pixelPair = 0; pixelPair < 8; ++pixelPair) yuvRed.insert(yuvRed.end(), {81, 90, 81, 240});
  // The white that shows through an opacity of 128: 255 - 128 = 127. Red adds 104 × 128 / 255 = 52
  // to it, or the full 104 if the colours were already multiplied.
  const int halfWhite = 127;
  struct Case {
    const char* name;
    base::Bytes file;
    PixelColour colour;
  };
  engine::Screen screen;
  engine::Image& image = screen.AddBox(screen.canvas, {0, 0}, {100, 100}, base::Colour::White());
  for (const auto& [name, file, colour] : {
           Case{"ETC1", CreatePvrFile(Etc1, etcRed), {0x88 + 2, 2, 2}},
           Case{"ETC2, half clear",
                CreatePvrFile(Etc2, etcHalfTransparentRed),
                {halfWhite + 52, halfWhite + 1, halfWhite + 1}},
           Case{"ETC2, multiplied already",
                CreatePvrFile(Etc2, etcHalfTransparentRed, PremultipliedFlag),
                {halfWhite + 104, halfWhite + 2, halfWhite + 2}},
           Case{"DXT1", CreatePvrFile(Dxt1, dxtBlue), engine::BluePixel},
           Case{"ASTC", CreatePvrFile(Astc8x8, astcGreen), engine::GreenPixel},
           Case{"YUY2", CreatePvrFile(Yuy2, yuvRed), engine::RedPixel},
       }) {
    const auto texture = LoadPvrTexture(screen.engine.GetRenderer(), file);
    ASSERT_TRUE(texture) << name;
    // The image receives a pointer, so the picture has to exist until the screenshot is taken.
    engine::Picture picture(texture, {0, 0, 4, 4});
    image.SetPicture(&picture);
    screen.TakeScreenshot();
    EXPECT_EQ(screen.ColourAt(base::Vec2{0, 0}), colour) << name;
  }
}

TEST(PvrTexture, IsNotLoadedIfItsDataAreTooShort) {
  engine::Screen screen;
  // A block of this format has 16 bytes for 4 × 4 pixels, so 8 bytes can't fill the size that the
  // header announces.
  const base::Bytes halfAnEtc2Block(8);
  EXPECT_FALSE(LoadPvrTexture(screen.engine.GetRenderer(), CreatePvrFile(Etc2, halfAnEtc2Block)));
}

TEST(PvrTexture, IsNotCreatedIfTheDriverRefusesIt) {
  engine::Screen screen;
  // Calling the renderer without LoadPvrTexture leaves the refusal to MakeTexture, as no file is
  // checked first.
  const base::Bytes halfABlock(4);
  EXPECT_FALSE(screen.engine.GetRenderer().MakeTexture({.width = 4, .height = 4, .levels = {halfABlock}}));
}

}  // namespace
}  // namespace core
