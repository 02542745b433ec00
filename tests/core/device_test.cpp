#include <gtest/gtest.h>

#include "base/text.h"
#include "core/device/application_utils.h"
#include "core/device/screen_utils.h"

namespace core {
namespace {

TEST(ScreenUtils, TellsDevicesApartByShapeAndSize) {
  using enum TypeOfMobileDevice;
  struct Case {
    int width, height;
    float density;
    TypeOfMobileDevice type;
  };
  for (const auto& [width, height, density, type] :
       {Case{1080, 2400, 400, PhoneX}, Case{1080, 1920, 420, Phone5}, Case{1080, 2160, 400, PhoneX},
        Case{1080, 2000, 420, Phone}, Case{1200, 1920, 240, Tablet}, Case{1440, 1800, 600, Tablet},
        Case{1080, 2400, 0, Tablet}}) {
    EXPECT_EQ(GetDeviceType(width, height, density), type) << width << "x" << height;
    EXPECT_EQ(GetDeviceType(height, width, density), type) << height << "x" << width;
  }
  EXPECT_FLOAT_EQ(GetScaleForExpandMode({1080, 2160}, {375, 667}), 1080 / 375.0f);
  EXPECT_FLOAT_EQ(GetScaleForExpandMode({1536, 2048}, {375, 667}), 2048 / 667.0f);
}

TEST(ApplicationUtils, ComparesVersions) {
  struct Case {
    const char *first, *second;
    int answer;
  };
  for (const auto& [first, second, answer] :
       {Case{"5.8.0", "5.10", 1}, Case{"5.10", "5.8.0", -1}, Case{"3.0.0", "3.0", 0}, Case{"1.a", "1.2", 1},
        Case{"1.2", "1.a", -1}, Case{"1.a.1", "1.b.2", 0}, Case{"", "1", 1}, Case{"1", "", -1},
        Case{"", "", 0}})
    EXPECT_EQ(base::CompareVersions(first, second), answer) << first << " " << second;
  EXPECT_EQ(CalculateChecksum("abc"), 38);
  EXPECT_EQ(CalculateChecksum("€"), 0x20 + 0xAC);
}

}  // namespace
}  // namespace core
