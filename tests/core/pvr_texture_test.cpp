#include "base/little_endian.h"
#include "core/legacy/pvr_image.h"
#include "tests/engine/screen.h"

namespace core {
namespace {

using engine::Seen;

// Creates a PVR texture file of 4 × 4 pixels.
base::Bytes File(std::uint32_t format, const base::Bytes& blocks, std::uint32_t flags = 0) {
  base::Bytes file;
  for (const std::uint32_t word : {0x03525650u, flags, format, 0u, 0u, 0u, 4u, 4u, 1u, 1u, 1u, 1u, 0u}) {
    file.resize(file.size() + 4);
    base::StoreNumber(&file[file.size() - 4], word);
  }
  file.insert(file.end(), blocks.begin(), blocks.end());
  return file;
}

// Each picture has a single colour and is drawn on a white background. Its bytes were worked out by hand from
// the specifications of the formats.
TEST(PvrTexture, IsShownAsItsBlocksSay) {
  // An ETC1 block with a red value of 0x88. The smallest modifier, 2, is added to each channel.
  const base::Bytes etcRed{0x88, 0, 0, 0, 0, 0, 0, 0};
  const base::Bytes etcHalfRed{128, 0, 0, 0, 0, 0, 0, 0, 0x66, 0, 0, 0, 0, 0, 0, 0};
  base::Bytes television;
  for (int pair = 0; pair < 8; ++pair) television.insert(television.end(), {81, 90, 81, 240});
  struct Case {
    const char* name;
    base::Bytes file;
    Seen seen;
  };
  engine::Screen screen;
  engine::Image& image = screen.Box(screen.canvas, {0, 0}, {100, 100}, base::Colour::White());
  for (const auto& [name, file, seen] : {
           Case{"ETC1", File(6, etcRed), {138, 2, 2}},
           Case{"ETC2, half clear", File(23, etcHalfRed), {127 + 52, 127 + 1, 127 + 1}},
           Case{"ETC2, multiplied already", File(23, etcHalfRed, 2), {127 + 104, 127 + 2, 127 + 2}},
           Case{"DXT1", File(7, {0x1F, 0, 0, 0, 0, 0, 0, 0}), engine::SeenBlue},
           Case{"ASTC", File(34, {0xFC, 0xFD, 255, 255, 255, 255, 255, 255, 0, 0, 255, 255, 0, 0, 255, 255}),
                engine::SeenGreen},
           Case{"YUY2", File(17, television), engine::SeenRed},
       }) {
    const auto texture = LoadPvrTexture(screen.engine.GetRenderer(), file);
    ASSERT_TRUE(texture) << name;
    engine::Picture picture(texture, {0, 0, 4, 4});
    image.SetPicture(&picture);
    screen.Look();
    EXPECT_EQ(screen.At(base::Vec2{0, 0}), seen) << name;
  }
  EXPECT_FALSE(LoadPvrTexture(screen.engine.GetRenderer(), File(23, etcRed))) << "cut short";
}

TEST(PvrTexture, IsNoneWhenTheDriverRefusesIt) {
  engine::Screen screen;
  const base::Bytes halfABlock(4);
  EXPECT_FALSE(screen.engine.GetRenderer().MakeTexture({.width = 4, .height = 4, .levels = {halfABlock}}));
}

}  // namespace
}  // namespace core
