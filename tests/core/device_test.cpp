#include <gtest/gtest.h>

#include "base/text.h"
#include "core/device/application_utils.h"
#include "core/device/screen_utils.h"

namespace core {
namespace {

TEST(ScreenUtils, DeterminesTheDeviceTypeFromResolutionAndDensity) {
  using enum TypeOfMobileDevice;
  struct Case {
    int width, height;
    float dotsPerInch;
    TypeOfMobileDevice type;
  };
  for (const auto& [width, height, dotsPerInch, type] :
       {Case{1080, 2400, 400, PhoneX}, Case{1080, 1920, 420, Phone5}, Case{1080, 2160, 400, PhoneX},
        Case{1080, 2000, 420, Phone}, Case{1200, 1920, 240, Tablet}, Case{1440, 1800, 600, Tablet},
        Case{1080, 2400, 0, Tablet}}) {
    EXPECT_EQ(GetDeviceType(width, height, dotsPerInch), type) << width << "x" << height;
    EXPECT_EQ(GetDeviceType(height, width, dotsPerInch), type) << height << "x" << width;
  }
}

TEST(ScreenUtils, ScalesACanvasToFitOnTheScreen) {
  const base::Vec2 canvas{375, 667}, tallScreen{1080, 2160}, wideScreen{1536, 2048};
  EXPECT_FLOAT_EQ(GetScaleForExpandMode(tallScreen, canvas), 1080 / 375.0f);
  EXPECT_FLOAT_EQ(GetScaleForExpandMode(wideScreen, canvas), 2048 / 667.0f);
}

TEST(ApplicationUtils, ComparesVersions) {
  constexpr int SecondIsNewer = 1, Equal = 0, FirstIsNewer = -1;
  struct Case {
    const char *first, *second;
    int result;
  };
  for (const auto& [first, second, result] :
       {Case{"5.8.0", "5.10", SecondIsNewer}, Case{"5.10", "5.8.0", FirstIsNewer},
        Case{"3.0.0", "3.0", Equal}, Case{"1.a", "1.2", SecondIsNewer}, Case{"1.2", "1.a", FirstIsNewer},
        Case{"", "1", SecondIsNewer}, Case{"1", "", FirstIsNewer}, Case{"", "", Equal}})
    EXPECT_EQ(base::CompareVersions(first, second), result) << first << " " << second;
  EXPECT_EQ(base::CompareVersions("1.a.1", "1.b.2"), Equal)
      << "the comparison ends at the second part, because neither version has a number there";
}

}  // namespace
}  // namespace core
