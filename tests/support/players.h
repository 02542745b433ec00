// Sample players with different devices, languages and themes, to check that a screen looks right for all of
// them.
#pragma once

#include <ostream>

#include "engine/device/device.h"
#include "ui/themes/palette.h"

namespace test {

// A device, and the heights of the areas at its top and bottom where nothing important may be shown. The
// heights are in canvas units of two pixels.
struct Screen {
  engine::DeviceProfile profile;
  float top = 20;
  float bottom = 0;
  void ApplyTo(engine::Device& device) const {
    device.SetSafeInsets(
        {.top = 2 * top - static_cast<float>(device.StatusBarHeight()), .bottom = 2 * bottom});
  }
};
inline const Screen TallPhone{{"phone", 750, 1624, 326, false}, 44, 24};
inline const Screen ShortPhone{{"phone", 750, 1334, 326, false}};
inline const Screen Tablet{{"tablet", 1536, 2048, 264, true}, 20, 20};

struct Player {
  std::string name;
  Screen screen = TallPhone;
  bool isLandscape = false;
  ui::ThemeState theme = ui::ThemeState::White;
  std::string language = "en";
};
inline void PrintTo(const Player& player, std::ostream* out) {
  *out << player.name;
}

inline const std::vector<Player> Players{
    {.name = "phone"},
    {.name = "short", .screen = ShortPhone, .language = "de"},
    {.name = "sepia", .theme = ui::ThemeState::Sepia},
    {.name = "black", .theme = ui::ThemeState::Black, .language = "ru"},
    {.name = "color", .theme = ui::ThemeState::Color, .language = "ja"},
    {.name = "tablet", .screen = Tablet},
    {.name = "landscape", .screen = Tablet, .isLandscape = true, .language = "hi"},
    {.name = "arabic", .language = "ar"},
};

}  // namespace test
