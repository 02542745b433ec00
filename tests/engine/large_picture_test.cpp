// Tests large pictures, which are decoded on background threads.
#include <gtest/gtest.h>

#include "base/gzip.h"
#include "engine/content/assets.h"
#include "engine/content/package_file.h"
#include "engine/draw/gpu.h"
#include "tests/engine/screen.h"
#include "tests/support/log_watch.h"

namespace engine {
namespace {

base::Bytes EncodeForBackgroundThread(const Bitmap& bitmap) {
  base::Bytes png = EncodePng(bitmap);
  // Remove the sRGB chunk, because only PNG files without it are decoded on background threads.
  const auto chunk = png.begin() + static_cast<std::ptrdiff_t>(base::AsText(png).find("sRGB")) - 4;
  png.erase(chunk, chunk + 13);
  return png;
}

// Creates a red picture whose first pixel is transparent.
base::Bytes CreateLargeRedPng(int side) {
  Bitmap bitmap{side, side, base::Bytes(4)};
  for (int pixel = 1; pixel < side * side; ++pixel) bitmap.rgba.insert(bitmap.rgba.end(), {255, 0, 0, 255});
  return EncodeForBackgroundThread(bitmap);
}

Picture& ShowLargePicture(Engine& engine, const base::Bytes& png) {
  Node& root = engine.GetScenes().PersistentRoot();
  root.Add<Camera>();
  Node& canvas = root.AddChild("canvas");
  canvas.Add<Canvas>();
  Node& node = canvas.AddChild("picture");
  node.SetSizeDelta({100, 100});
  Picture* picture = engine.GetAssets().AddPicture("large", png);
  node.Add<Image>().SetPicture(picture);
  return *picture;
}

bool IsScreenCentreRed(Engine& engine) {
  const Bitmap screen = engine.GetRenderer().ReadScreen().value();
  const std::uint8_t* pixel = &screen.rgba[(screen.height / 2 * screen.width + screen.width / 2) * 4];
  return pixel[0] == 255 && pixel[1] == 0;
}

TEST(LargePicture, IsVisibleWhenTheScreenStopsChanging) {
  const base::Bytes png = CreateLargeRedPng(2000);
  for (const bool hasSimulatedClock : {true, false}) {
    Engine engine({.dataFolder = test::SharedTemporaryFolder(), .hasSimulatedClock = hasSimulatedClock});
    // Load the graphics driver before the picture is added. Otherwise, the background thread could finish
    // decoding the picture while the driver is loading.
    engine.Frame();
    Picture& picture = ShowLargePicture(engine, png);
    engine.Frame();
    while (engine.GetRenderer().Draw()) EXPECT_FALSE(hasSimulatedClock);
    EXPECT_TRUE(IsScreenCentreRed(engine)) << hasSimulatedClock;
    EXPECT_EQ(picture.GetTexture().AlphaAt(0, 0), 0);
    EXPECT_EQ(picture.GetTexture().AlphaAt(1, 0), 1);
  }
}

TEST(LargePicture, IsOnlyReducedAsFarAsTheLargestSizeOnTheScreenAllows) {
  Bitmap pattern{401, 300, {}};
  for (int y = 0; y < pattern.height; ++y)
    for (int x = 0; x < pattern.width; ++x)
      pattern.rgba.insert(pattern.rgba.end(),
                          {static_cast<std::uint8_t>(x / 2), static_cast<std::uint8_t>(y / 2), 0, 255});
  Screen screen;
  const base::Bytes png = EncodeForBackgroundThread(pattern);
  const auto reducedPicture = DecodePicture(screen.engine, png, "fine", {.scale = 3});
  const auto originalPicture = DecodePicture(screen.engine, png, "whole", {.scale = 1});
  Image& image = screen.AddBox(screen.canvas, {}, {}, Colour::White());
  const auto drawPicture = [&](Picture& picture) {
    image.SetPicture(&picture);
    screen.TakeScreenshot();
    return screen.screenshot.rgba;
  };
  for (const auto& [width, reduction] :
       {std::pair{130.0f, 2.0f}, {200.0f, 1.5f}, {130.0f, 1.5f}, {300.0f, 1.0f}}) {
    image.node().SetSizeDelta({width, width * 0.75f});
    const base::Bytes reducedPixels = drawPicture(*reducedPicture);
    const base::Bytes originalPixels = drawPicture(*originalPicture);
    int largestDifference = 0;
    for (std::size_t i = 0; i < reducedPixels.size(); ++i)
      largestDifference = std::max(largestDifference, std::abs(reducedPixels[i] - originalPixels[i]));
    EXPECT_LE(largestDifference, 2) << width;
    EXPECT_EQ(static_cast<GpuTexture&>(reducedPicture->GetTexture()).Reduction(), reduction) << width;
  }
}

TEST(LargePicture, StaysTransparentIfItHasFewerRowsThanItsHeaderSays) {
  constexpr int RealHeight = 200;
  base::Bytes png = CreateLargeRedPng(RealHeight);
  constexpr std::size_t Header = 12, HeaderSize = 17, LowByteOfHeight = 23;
  png[LowByteOfHeight] = RealHeight + 1;
  const std::uint32_t checksum = base::Crc32(std::span(png).subspan(Header, HeaderSize));
  for (int i = 0; i < 4; ++i)
    png[Header + HeaderSize + i] = static_cast<std::uint8_t>(checksum >> (24 - 8 * i));

  Engine engine({.dataFolder = test::SharedTemporaryFolder()});
  test::LogWatch log;
  log.Attach(engine.GetRuntime());
  log.Expect("damaged picture: large");
  EXPECT_EQ(ShowLargePicture(engine, png).GetTexture().AlphaAt(5, 5), 0);
  engine.Frame();
  EXPECT_FALSE(IsScreenCentreRed(engine));
}

}  // namespace
}  // namespace engine
