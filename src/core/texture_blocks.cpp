#include "core/texture_blocks.h"

#include <algorithm>

namespace core {

namespace {
struct Shade {
  int r = 0, g = 0, b = 0;
  Shade Plus(int by) const { return {r + by, g + by, b + by}; }
};

std::uint8_t Clamp(int value) {
  return static_cast<std::uint8_t>(std::clamp(value, 0, 255));
}
Pixel ToPixel(const Shade& shade) {
  return {Clamp(shade.r), Clamp(shade.g), Clamp(shade.b), 255};
}

// From few bits to eight, repeating the upper ones below.
int Widen(int value, int bits) {
  return bits < 4 ? 0 : (value << (8 - bits)) | (value >> (2 * bits - 8));
}
Shade Widen(const Shade& shade, int bits) {
  return {Widen(shade.r, bits), Widen(shade.g, bits), Widen(shade.b, bits)};
}

// The 64 bits of an ETC block, the first byte highest, as its description counts them.
struct EtcBits {
  std::uint64_t bits = 0;

  explicit EtcBits(const std::uint8_t* bytes) {
    for (int i = 0; i < 8; ++i) bits = bits << 8 | bytes[i];
  }
  int Get(int highest, int lowest) const {
    return static_cast<int>(bits >> lowest & ((std::uint64_t{2} << (highest - lowest)) - 1));
  }
  int GetSigned3(int highest) const { return (Get(highest, highest - 2) ^ 4) - 4; }
  // Which of four shades: pixels go down the columns.
  int Index(int x, int y) const {
    const int pixel = x * 4 + y;
    return Get(16 + pixel, 16 + pixel) << 1 | Get(pixel, pixel);
  }
};

PixelBlock Paint(const EtcBits& etc, const std::array<Shade, 4>& shades, bool isCutOut) {
  PixelBlock block;
  for (int i = 0; i < 16; ++i) {
    const int index = etc.Index(i % 4, i / 4);
    block[static_cast<std::size_t>(i)] =
        isCutOut && index == 2 ? Pixel{0, 0, 0, 0} : ToPixel(shades[static_cast<std::size_t>(index)]);
  }
  return block;
}

constexpr std::array Distances{3, 6, 11, 16, 23, 32, 41, 64};

// One shade alone and one with a darker and a lighter neighbour.
PixelBlock UnpackT(const EtcBits& etc, bool isCutOut) {
  const Shade first = Widen({etc.Get(60, 59) << 2 | etc.Get(57, 56), etc.Get(55, 52), etc.Get(51, 48)}, 4);
  const Shade second = Widen({etc.Get(47, 44), etc.Get(43, 40), etc.Get(39, 36)}, 4);
  const int distance = Distances[static_cast<std::size_t>(etc.Get(35, 34) << 1 | etc.Get(32, 32))];
  return Paint(etc, {first, second.Plus(distance), second, second.Plus(-distance)}, isCutOut);
}

// Two shades, each lighter and darker. Their order carries the last bit of the distance.
PixelBlock UnpackH(const EtcBits& etc, bool isCutOut) {
  const Shade a{etc.Get(62, 59), etc.Get(58, 56) << 1 | etc.Get(52, 52),
                etc.Get(51, 51) << 3 | etc.Get(49, 47)};
  const Shade b{etc.Get(46, 43), etc.Get(42, 39), etc.Get(38, 35)};
  const auto rank = [](const Shade& shade) { return shade.r << 8 | shade.g << 4 | shade.b; };
  const int index = etc.Get(34, 34) << 2 | etc.Get(32, 32) << 1 | (rank(a) >= rank(b) ? 1 : 0);
  const int distance = Distances[static_cast<std::size_t>(index)];
  const Shade first = Widen(a, 4);
  const Shade second = Widen(b, 4);
  return Paint(etc,
               {first.Plus(distance), first.Plus(-distance), second.Plus(distance), second.Plus(-distance)},
               isCutOut);
}

// A slope between three corners.
PixelBlock UnpackPlanar(const EtcBits& etc) {
  const auto widen = [](int r, int g, int b) { return Shade{Widen(r, 6), Widen(g, 7), Widen(b, 6)}; };
  const Shade origin = widen(etc.Get(62, 57), etc.Get(56, 56) << 6 | etc.Get(54, 49),
                             etc.Get(48, 48) << 5 | etc.Get(44, 43) << 3 | etc.Get(41, 39));
  const Shade right = widen(etc.Get(38, 34) << 1 | etc.Get(32, 32), etc.Get(31, 25), etc.Get(24, 19));
  const Shade below = widen(etc.Get(18, 13), etc.Get(12, 6), etc.Get(5, 0));
  PixelBlock block;
  for (int i = 0; i < 16; ++i) {
    const auto at = [x = i % 4, y = i / 4](int o, int h, int v) {
      return (x * (h - o) + y * (v - o) + 4 * o + 2) >> 2;
    };
    block[static_cast<std::size_t>(i)] = ToPixel(
        {at(origin.r, right.r, below.r), at(origin.g, right.g, below.g), at(origin.b, right.b, below.b)});
  }
  return block;
}

// Two halves, each of one colour in four brightnesses.
PixelBlock UnpackHalves(const EtcBits& etc, const std::array<Shade, 2>& colours, bool isCutOut) {
  static constexpr int Steps[8][2] = {{2, 8},   {5, 17},  {9, 29},   {13, 42},
                                      {18, 60}, {24, 80}, {33, 106}, {47, 183}};
  const bool isFlipped = etc.Get(32, 32) != 0;
  PixelBlock block;
  for (int i = 0; i < 16; ++i) {
    const int x = i % 4;
    const int y = i / 4;
    const std::size_t half = (isFlipped ? y : x) / 2;
    const auto& steps = Steps[half == 0 ? etc.Get(39, 37) : etc.Get(36, 34)];
    const int index = etc.Index(x, y);
    const int step = index & 1 ? steps[1] : isCutOut ? 0 : steps[0];
    block[static_cast<std::size_t>(i)] =
        isCutOut && index == 2 ? Pixel{0, 0, 0, 0} : ToPixel(colours[half].Plus(index & 2 ? -step : step));
  }
  return block;
}
}  // namespace

PixelBlock UnpackEtc2(const std::uint8_t* bytes, bool hasCutOut) {
  const EtcBits etc(bytes);
  // With a cut-out, this bit tells whether the block has one, and all blocks are of the second kind.
  const bool isDifferential = etc.Get(33, 33) != 0;
  const bool isCutOut = hasCutOut && !isDifferential;
  if (!isDifferential && !hasCutOut)
    return UnpackHalves(etc,
                        {Widen({etc.Get(63, 60), etc.Get(55, 52), etc.Get(47, 44)}, 4),
                         Widen({etc.Get(59, 56), etc.Get(51, 48), etc.Get(43, 40)}, 4)},
                        false);
  const Shade first{etc.Get(63, 59), etc.Get(55, 51), etc.Get(47, 43)};
  const Shade second{first.r + etc.GetSigned3(58), first.g + etc.GetSigned3(50),
                     first.b + etc.GetSigned3(42)};
  // A difference that leaves the range is no colour but the sign of another mode.
  const auto isOutside = [](int value) { return value < 0 || value > 31; };
  if (isOutside(second.r)) return UnpackT(etc, isCutOut);
  if (isOutside(second.g)) return UnpackH(etc, isCutOut);
  if (isOutside(second.b)) return UnpackPlanar(etc);
  return UnpackHalves(etc, {Widen(first, 5), Widen(second, 5)}, isCutOut);
}

void UnpackEacOpacity(const std::uint8_t* bytes, PixelBlock& block) {
  static constexpr int Steps[16][8] = {
      {-3, -6, -9, -15, 2, 5, 8, 14}, {-3, -7, -10, -13, 2, 6, 9, 12}, {-2, -5, -8, -13, 1, 4, 7, 12},
      {-2, -4, -6, -13, 1, 3, 5, 12}, {-3, -6, -8, -12, 2, 5, 7, 11},  {-3, -7, -9, -11, 2, 6, 8, 10},
      {-4, -7, -8, -11, 3, 6, 7, 10}, {-3, -5, -8, -11, 2, 4, 7, 10},  {-2, -6, -8, -10, 1, 5, 7, 9},
      {-2, -5, -8, -10, 1, 4, 7, 9},  {-2, -4, -8, -10, 1, 3, 7, 9},   {-2, -5, -7, -10, 1, 4, 6, 9},
      {-3, -4, -7, -10, 2, 3, 6, 9},  {-1, -2, -3, -10, 0, 1, 2, 9},   {-4, -6, -8, -9, 3, 5, 7, 8},
      {-3, -5, -7, -9, 2, 4, 6, 8}};
  const EtcBits eac(bytes);
  const auto& steps = Steps[eac.Get(51, 48)];
  for (int i = 0; i < 16; ++i) {
    const int lowest = 45 - 3 * (i % 4 * 4 + i / 4);
    const int step = steps[eac.Get(lowest + 2, lowest)];
    block[static_cast<std::size_t>(i)].a = Clamp(eac.Get(63, 56) + step * eac.Get(55, 52));
  }
}

PixelBlock UnpackDxt1(const std::uint8_t* bytes, bool mayCutOut) {
  const auto colour = [&](int at) { return bytes[at] | bytes[at + 1] << 8; };
  const auto shade = [](int value) {
    return Shade{Widen(value >> 11, 5), Widen(value >> 5 & 63, 6), Widen(value & 31, 5)};
  };
  const auto mix = [](const Shade& a, const Shade& b, int ofA, int ofB) {
    const int all = ofA + ofB;
    return Shade{(a.r * ofA + b.r * ofB) / all, (a.g * ofA + b.g * ofB) / all, (a.b * ofA + b.b * ofB) / all};
  };
  const Shade first = shade(colour(0));
  const Shade second = shade(colour(2));
  const bool isCutOut = mayCutOut && colour(0) <= colour(2);
  const std::array<Shade, 4> shades{first, second,
                                    isCutOut ? mix(first, second, 1, 1) : mix(first, second, 2, 1),
                                    isCutOut ? Shade{} : mix(first, second, 1, 2)};
  PixelBlock block;
  for (std::size_t i = 0; i < 16; ++i) {
    const std::size_t index = bytes[4 + i / 4] >> (i % 4 * 2) & 3;
    block[i] = ToPixel(shades[index]);
    if (isCutOut && index == 3) block[i].a = 0;
  }
  return block;
}

void UnpackDxt5Opacity(const std::uint8_t* bytes, PixelBlock& block) {
  const int first = bytes[0];
  const int second = bytes[1];
  std::uint64_t indices = 0;
  for (int i = 7; i >= 2; --i) indices = indices << 8 | bytes[i];
  const int steps = first > second ? 7 : 5;
  for (std::size_t i = 0; i < 16; ++i) {
    const int index = static_cast<int>(indices >> (3 * i) & 7);
    int opacity = index == 0 ? first : index == 1 ? second : 0;
    if (index > 1 && index <= steps) opacity = (first * (steps + 1 - index) + second * (index - 1)) / steps;
    if (index == 7 && steps == 5) opacity = 255;
    block[i].a = static_cast<std::uint8_t>(opacity);
  }
}

}  // namespace core
