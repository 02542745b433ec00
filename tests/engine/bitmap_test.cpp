#include "engine/draw/bitmap.h"

#include <gmock/gmock.h>

#include <cmath>

#include "base/base64.h"
#include "base/programs.h"
#include "tests/core/temporary_folder.h"

namespace engine {
namespace {

// A JPEG file of 16 × 8 pixels: a red square on the left and a blue one on the right.
constexpr std::string_view TwoSquares =
    "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDABALDA4MChAODQ4SERATGCgaGBYWGDEjJR0oOjM9PDkzODdASFxOQERXRTc4UG1RV19i"
    "Z2hnPk1xeXBkeFxlZ2P/2wBDARESEhgVGC8aGi9jQjhCY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2Nj"
    "Y2NjY2NjY2P/wAARCAAIABADAREAAhEBAxEB/8QAFAABAAAAAAAAAAAAAAAAAAAABf/EABQQAQAAAAAAAAAAAAAAAAAAAAD/xAAW"
    "AQEBAQAAAAAAAAAAAAAAAAAHBQb/xAAUEQEAAAAAAAAAAAAAAAAAAAAA/9oADAMBAAIRAxEAPwAVLbwOUBy//9k=";

TEST(Jpeg, IsDecodedAsOpaquePixels) {
  using testing::Ge, testing::Le;
  const Bitmap bitmap = DecodeBitmap(base::FromBase64(TwoSquares).value()).value();
  ASSERT_EQ(std::pair(bitmap.width, bitmap.height), std::pair(16, 8));
  EXPECT_THAT(std::vector(bitmap.rgba.begin(), bitmap.rgba.begin() + 4),
              testing::ElementsAre(Ge(245), Le(10), Le(10), 255));
  EXPECT_THAT(std::vector(bitmap.rgba.end() - 4, bitmap.rgba.end()),
              testing::ElementsAre(Le(10), Le(10), Ge(245), 255));
}

TEST(Jpeg, IsRejectedIfItIsTruncatedAnywhere) {
  const base::Bytes file = base::FromBase64(TwoSquares).value();
  for (std::size_t size = 1; size < file.size(); ++size)
    EXPECT_FALSE(DecodeBitmap(std::span(file).first(size))) << size;
}

TEST(DrawnPicture, FillsItsLastRowAndColumnAtAnyScale) {
  const core::TemporaryFolder folder;
  const base::Path svg = folder.path / "ground.svg", png = folder.path / "ground.png";
  base::WriteFileSafely(
      svg,
      base::AsBytes(R"(<svg xmlns="http://www.w3.org/2000/svg" width="70" height="33" viewBox="0 0 70 33">
      <rect width="70" height="33"/> </svg>)"));
  base::RunProgram(base::ProgramFolder() / "draw-picture", {RSVG_CONVERT, svg, png, "10.1"});
  const Bitmap bitmap = DecodeBitmap(base::ReadFile(png).value()).value();
  const double pixelsPerUnit = 3, shownWidth = 10.1, shownHeight = shownWidth * 33 / 70;
  EXPECT_EQ(bitmap.width, std::ceil(shownWidth * pixelsPerUnit));
  EXPECT_EQ(bitmap.height, std::ceil(shownHeight * pixelsPerUnit));
  EXPECT_EQ(bitmap.rgba.back(), 255);
}

}  // namespace
}  // namespace engine
