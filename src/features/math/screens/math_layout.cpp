#include "features/math/screens/math_places.h"

#include <algorithm>

namespace math {

namespace {
struct Bank {
  float side;
  base::Vec2 gap;
  int columns;

  float Height(int tiles) const {
    return static_cast<float>((tiles + columns - 1) / columns) * (side + gap.y) - gap.y;
  }
};
constexpr Bank PhoneBank{44, {6, 10}, 7};
constexpr Bank CrowdedPhoneBank{36, {3, 6}, 9};
constexpr Bank PortraitBank{64, {10, 14}, 9};
constexpr Bank LandscapeBank{64, {10, 14}, 4};
constexpr Bank CrowdedLandscapeBank{52, {10, 14}, 5};

// `topCentre` is the middle of the bank's upper edge. Each row of tiles is centred below it.
MathPlaces WithBank(base::Vec2 fieldCentre, float fieldSide, const Bank& bank, base::Vec2 topCentre,
                    int tiles) {
  MathPlaces places{fieldCentre, fieldSide, bank.side};
  const base::Vec2 pitch = bank.gap + base::Vec2{bank.side, bank.side};
  for (int tile = 0; tile < tiles; ++tile) {
    const int row = tile / bank.columns;
    const int inRow = std::min(bank.columns, tiles - row * bank.columns);
    const base::Vec2 steps{static_cast<float>(tile % bank.columns) - static_cast<float>(inRow - 1) / 2,
                           static_cast<float>(row)};
    places.Slots.push_back(topCentre + steps * pitch + base::Vec2{0, bank.side / 2});
  }
  return places;
}

MathPlaces OnPhone(const MathScreen& screen, int tiles) {
  constexpr float LeastGap = 8, MostGap = 60;
  const float middle = screen.SafeSize.x / 2;
  const float top = screen.IsShortPhone ? 48 : 84;
  const float availableHeight = screen.SafeSize.y - screen.BannerHeight - top;
  // On very short screens, shrink the grid so that the bank still fits below it.
  const float side =
      std::min(screen.SafeSize.x - 20, availableHeight - CrowdedPhoneBank.Height(tiles) - 2 * LeastGap);
  const Bank& bank =
      PhoneBank.Height(tiles) + 2 * LeastGap <= availableHeight - side ? PhoneBank : CrowdedPhoneBank;
  const float gap = std::min((availableHeight - side - bank.Height(tiles)) / 2, MostGap);
  return WithBank({middle, top + side / 2}, side, bank, {middle, top + side + gap}, tiles);
}

MathPlaces OnPortraitTablet(const MathScreen& screen, int tiles) {
  constexpr float Top = 72, Gap = 32;
  const base::Vec2 safe = screen.SafeSize;
  const float availableHeight = safe.y - screen.BannerHeight - Top - Gap - PortraitBank.Height(tiles);
  const float side = std::min({safe.y * 0.57f, 642.0f, availableHeight});
  return WithBank({safe.x / 2, Top + side / 2}, side, PortraitBank, {safe.x / 2, Top + side + Gap}, tiles);
}

MathPlaces OnLandscapeTablet(base::Vec2 safe, int tiles) {
  constexpr float Margin = 64, HeaderAndBanner = 44 + 95 + 5;
  const float side = std::min((safe.y - HeaderAndBanner) * 0.94f, 595.0f);
  const float middle = Margin + side / 2;
  const Bank& bank = tiles > 28 ? CrowdedLandscapeBank : LandscapeBank;
  return WithBank({middle, middle}, side, bank,
                  {(Margin + side + safe.x) / 2, middle - bank.Height(tiles) / 2}, tiles);
}
}  // namespace

MathPlaces PlaceFieldAndBank(const MathScreen& screen, int tiles) {
  if (!screen.IsTablet) return OnPhone(screen, tiles);
  const base::Vec2 safe = screen.SafeSize;
  return safe.x > safe.y ? OnLandscapeTablet(safe, tiles) : OnPortraitTablet(screen, tiles);
}

}  // namespace math
