// Tests large pictures, which are decoded on background threads.
#include <gtest/gtest.h>

#include "base/checksum.h"
#include "engine/content/assets.h"
#include "engine/draw/decoding.h"
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "tests/engine/screen.h"
#include "tests/support/log_watch.h"

namespace engine {
namespace {

base::Bytes EncodePlainPng(const Bitmap& bitmap) {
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
  return EncodePlainPng(bitmap);
}

std::unique_ptr<Picture> ShowLargePicture(Engine& engine, const base::Bytes& png) {
  Node& root = engine.GetScenes().PersistentRoot();
  root.Add<Camera>();
  Node& canvas = root.AddChild("canvas");
  canvas.Add<Canvas>();
  Node& node = canvas.AddChild("picture");
  node.SetSizeDelta({100, 100});
  std::unique_ptr<Picture> picture = DecodePicture(engine, png, "large", {.scale = 1});
  node.Add<Image>().SetPicture(picture.get());
  return picture;
}

bool IsScreenCentreRed(Engine& engine) {
  const Bitmap screen = engine.GetRenderer().ReadScreen().value();
  const std::uint8_t* pixel = &screen.rgba[(screen.height / 2 * screen.width + screen.width / 2) * 4];
  return pixel[0] == 255 && pixel[1] == 0;
}

TEST(LargePicture, IsCompleteWhenTheScreenStopsChanging) {
  Engine engine({.dataFolder = test::SharedTemporaryFolder(), .hasSimulatedClock = false});
  // Load the graphics driver before the picture is added. Otherwise, the background thread could finish
  // decoding the picture while the driver is loading.
  engine.Frame();
  const std::unique_ptr<Picture> picture = ShowLargePicture(engine, CreateLargeRedPng(2000));
  engine.Frame();
  bool hasScreenChanged = true;
  while (hasScreenChanged) hasScreenChanged = engine.GetRenderer().Draw();
  EXPECT_TRUE(IsScreenCentreRed(engine));
  EXPECT_FALSE(picture->GetTexture().IsOpaqueAt(0, 0)) << "the first pixel is transparent";
  EXPECT_TRUE(picture->GetTexture().IsOpaqueAt(1, 0)) << "all other pixels are opaque";
}

TEST(LargePicture, IsVisibleInTheNextFrameIfTheClockIsSimulated) {
  Engine engine({.dataFolder = test::SharedTemporaryFolder(), .hasSimulatedClock = true});
  engine.Frame();
  const std::unique_ptr<Picture> picture = ShowLargePicture(engine, CreateLargeRedPng(2000));
  engine.Frame();
  const bool hasScreenChanged = engine.GetRenderer().Draw();
  EXPECT_FALSE(hasScreenChanged) << "the frame must already have shown the complete picture";
  EXPECT_TRUE(IsScreenCentreRed(engine));
}

// Creates a picture whose colours change so slowly that it looks the same after its size is reduced.
Bitmap CreateSmoothPattern(int width, int height) {
  Bitmap pattern{width, height, {}};
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x)
      pattern.rgba.insert(pattern.rgba.end(),
                          {static_cast<std::uint8_t>(x / 2), static_cast<std::uint8_t>(y / 2), 0, 255});
  return pattern;
}

int GetLargestDifference(const base::Bytes& firstPixels, const base::Bytes& secondPixels) {
  int largestDifference = 0;
  for (std::size_t i = 0; i < firstPixels.size(); ++i)
    largestDifference = std::max(largestDifference, std::abs(firstPixels[i] - secondPixels[i]));
  return largestDifference;
}

TEST(LargePicture, IsOnlyReducedAsFarAsTheLargestSizeOnTheScreenAllows) {
  Screen screen;
  const base::Bytes png = EncodePlainPng(CreateSmoothPattern(401, 300));
  const auto reducedPicture = DecodePicture(screen.engine, png, "reduced", {.scale = 3});
  const auto originalPicture = DecodePicture(screen.engine, png, "original", {.scale = 1});
  Image& image = screen.AddBox(screen.canvas, {}, {}, Colour::White());
  const auto drawPicture = [&](Picture& picture) {
    image.SetPicture(&picture);
    screen.TakeScreenshot();
    return screen.screenshot.rgba;
  };
  for (const auto& [shownWidth, expectedReduction] :
       {std::pair{130.0f, 2.0f}, {200.0f, 1.5f}, {130.0f, 1.5f}, {300.0f, 1.0f}}) {
    SCOPED_TRACE(shownWidth);
    image.node().SetSizeDelta({shownWidth, shownWidth * 0.75f});
    const base::Bytes reducedPixels = drawPicture(*reducedPicture);
    const base::Bytes originalPixels = drawPicture(*originalPicture);
    EXPECT_LE(GetLargestDifference(reducedPixels, originalPixels), 2);
    EXPECT_EQ(reducedPicture->GetTexture().Reduction(), expectedReduction);
  }
}

// Creates a picture that is transparent except for a few black squares, for example in its corners.
Bitmap CreateSquares(int width, int height) {
  Bitmap bitmap{width, height, base::Bytes(std::size_t{4} * width * height)};
  constexpr int Size = 10;
  for (const auto& [left, top] : {std::pair{0, 0},
                                  {width - Size, height - Size},
                                  {width / 2, height / 3},
                                  {width / 4 - Size, height / 4 - Size}})
    for (int y = top; y < top + Size; ++y)
      for (int x = left; x < left + Size; ++x) bitmap.rgba[(std::size_t{4} * y * width) + 4 * x + 3] = 255;
  return bitmap;
}

TEST(LargePicture, LooksTheSameWhenItsTransparentPartsAreLeftOut) {
  const base::Bytes square = EncodePlainPng(CreateSquares(600, 600));
  const base::Bytes strip = EncodePlainPng(CreateSquares(1200, 80));
  for (const auto& [png, size] : {std::pair{square, Vec2{600, 600}},
                                  {square, {375, 200}},
                                  {square, {150, 150}},
                                  {square, {375, 12}},
                                  {square, {6, 667}},
                                  {strip, {100, 450}}}) {
    SCOPED_TRACE(testing::Message() << size.x << " × " << size.y);
    Screen screen;
    screen.AddBox(screen.canvas, {}, {700, 700}, Colour::White());
    const auto picture = DecodePicture(screen.engine, png, "squares", {.scale = 1});
    screen.AddBox(screen.canvas, {}, size, Colour::White()).SetPicture(picture.get());
    screen.TakeScreenshot();  // draws the whole picture, because it hasn't been decoded before
    const base::Bytes wholePicture = screen.screenshot.rgba;
    float visibleArea = 0;
    for (const Rect& part : picture->GetTexture().VisibleParts()) visibleArea += part.width * part.height;
    EXPECT_GT(visibleArea, 0);
    EXPECT_LT(visibleArea, 0.5f);
    screen.TakeScreenshot();
    EXPECT_LE(GetLargestDifference(screen.screenshot.rgba, wholePicture), 1);
  }
}

TEST(LargePicture, IsNotLoadedWhileItsNodeHasNoSize) {
  Screen screen;
  test::LogWatch log(screen.engine.GetRuntime());
  Image& image = screen.AddBox(screen.canvas, {}, {50, 0}, Colour::White());
  image.SetPicture("missing");
  screen.TakeScreenshot();  // fails the test if the game tries to load the picture
  log.Expect("asset not found: missing");
  image.node().SetSizeDelta({50, 50});
  screen.TakeScreenshot();
}

TEST(LargePicture, IsOnlyDecodedWhenItAppearsOnTheScreen) {
  Screen screen;
  const auto picture = DecodePicture(screen.engine, CreateLargeRedPng(200), "outside", {.scale = 1});
  Image& image = screen.AddBox(screen.canvas, {5000, 0}, {200, 200}, Colour::White());
  image.SetPicture(picture.get());
  screen.TakeScreenshot();
  EXPECT_GT(picture->GetTexture().Reduction(), 2);
  image.node().SetPosition({0, 0});
  screen.TakeScreenshot();
  EXPECT_EQ(picture->GetTexture().Reduction(), 1);
}

TEST(LargePicture, ReleasesItsMemoryAfterItWasHiddenAndIsSharpWhenItIsShownAgain) {
  Screen screen;
  const base::Bytes png = CreateLargeRedPng(2100);  // more than hidden pictures can keep in memory
  const auto picture = DecodePicture(screen.engine, png, "hidden", {.scale = 1});
  Image& image = screen.AddBox(screen.canvas, {}, {300, 300}, Colour::White());
  image.SetPicture(picture.get());
  screen.TakeScreenshot();
  const base::Bytes originalPixels = screen.screenshot.rgba;

  const auto hideForFrames = [&](int frameCount) {
    image.SetEnabled(false);
    while (frameCount-- > 0) screen.engine.Frame();
    screen.TakeScreenshot();
  };
  hideForFrames(30);
  EXPECT_EQ(picture->GetTexture().Reduction(), 1) << "the picture may only be hidden for a moment";
  hideForFrames(60);
  EXPECT_GT(picture->GetTexture().Reduction(), 2);

  image.SetEnabled(true);
  screen.TakeScreenshot();
  EXPECT_EQ(screen.screenshot.rgba, originalPixels);
  EXPECT_EQ(picture->GetTexture().Reduction(), 1);
}

void WriteBigEndian(base::Bytes& bytes, std::size_t position, std::uint32_t value) {
  for (const int shift : {24, 16, 8, 0}) bytes[position++] = static_cast<std::uint8_t>(value >> shift);
}

// Changes the height in the header of a PNG file, and the header's checksum.
void SetPngHeight(base::Bytes& png, std::uint32_t height) {
  constexpr std::size_t HeaderPosition = 12, HeightPosition = 20, ChecksumPosition = 29;
  WriteBigEndian(png, HeightPosition, height);
  const auto header = std::span(png).subspan(HeaderPosition, ChecksumPosition - HeaderPosition);
  WriteBigEndian(png, ChecksumPosition, base::Crc32(header));
}

TEST(LargePicture, StaysTransparentIfItHasFewerRowsThanItsHeaderSays) {
  constexpr int RealHeight = 200;
  base::Bytes png = CreateLargeRedPng(RealHeight);
  SetPngHeight(png, RealHeight + 1);
  Engine engine({.dataFolder = test::SharedTemporaryFolder()});
  test::LogWatch log;
  log.Attach(engine.GetRuntime());
  log.Expect("damaged picture: large");
  const std::unique_ptr<Picture> picture = ShowLargePicture(engine, png);
  EXPECT_FALSE(picture->GetTexture().IsOpaqueAt(5, 5));
  engine.Frame();
  EXPECT_FALSE(IsScreenCentreRed(engine));
}

}  // namespace
}  // namespace engine
