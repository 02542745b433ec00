#include "base/colour.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <utility>

#include "base/geometry.h"

namespace base {

namespace {
constexpr std::array<std::pair<std::string_view, Colour>, 12> NamedColours{{
    {"white", {1, 1, 1, 1}},
    {"black", {0, 0, 0, 1}},
    {"red", {1, 0, 0, 1}},
    {"green", {0, 1, 0, 1}},
    {"blue", {0, 0, 1, 1}},
    {"yellow", {1, 0.92f, 0.016f, 1}},
    {"cyan", {0, 1, 1, 1}},
    {"magenta", {1, 0, 1, 1}},
    {"orange", {1, 0.5f, 0, 1}},
    {"grey", {0.5f, 0.5f, 0.5f, 1}},
    {"gray", {0.5f, 0.5f, 0.5f, 1}},
    {"clear", {0, 0, 0, 0}},
}};

int ParseHexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  return -1;
}

int ToByte(float channel) {
  return RoundToInt(std::clamp(channel, 0.0f, 1.0f) * 255.0f);
}
}  // namespace

std::optional<Colour> Colour::Parse(std::string_view text) {
  if (text.empty()) return std::nullopt;
  if (text[0] != '#') {
    for (const auto& [name, colour] : NamedColours)
      if (name == text) return colour;
    return std::nullopt;
  }
  text.remove_prefix(1);
  const bool isShort = text.size() == 3 || text.size() == 4;
  if (!isShort && text.size() != 6 && text.size() != 8) return std::nullopt;
  std::array<float, 4> channels{1, 1, 1, 1};
  const std::size_t digitsPerChannel = isShort ? 1 : 2;
  for (std::size_t i = 0; i * digitsPerChannel < text.size(); ++i) {
    const int high = ParseHexDigit(text[i * digitsPerChannel]);
    const int low = ParseHexDigit(text[i * digitsPerChannel + digitsPerChannel - 1]);
    if (high < 0 || low < 0) return std::nullopt;
    channels[i] = static_cast<float>(high * 16 + low) / 255.0f;
  }
  return Colour{channels[0], channels[1], channels[2], channels[3]};
}

std::string Colour::ToHex() const {
  char text[10];
  std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", ToByte(r), ToByte(g), ToByte(b), ToByte(a));
  return text;
}

std::uint32_t Colour::ToRgba8() const {
  return static_cast<std::uint32_t>(ToByte(r)) | static_cast<std::uint32_t>(ToByte(g)) << 8 |
         static_cast<std::uint32_t>(ToByte(b)) << 16 | static_cast<std::uint32_t>(ToByte(a)) << 24;
}

}  // namespace base
