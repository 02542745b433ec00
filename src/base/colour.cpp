/*
 * Converts colours from text and to text or packed bytes. Parse treats text that starts with "#"
 * as hexadecimal digits and looks up other text in a fixed table of names. ToHex and ToRgba8 both
 * use ToByte, so they round and clamp in the same way.
 */
#include "base/colour.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <utility>

#include "base/geometry.h"

namespace base {

namespace {
// Names are compared exactly, so only these lower-case spellings are found.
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

std::optional<Colour> FindNamedColour(std::string_view requestedName) {
  for (const auto& [name, colour] : NamedColours)
    if (name == requestedName) return colour;
  return std::nullopt;
}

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
  const bool isHexColour = text[0] == '#';
  if (!isHexColour) return FindNamedColour(text);
  text.remove_prefix(1);
  const bool hasOneDigitPerChannel = text.size() == 3 || text.size() == 4;
  const bool hasTwoDigitsPerChannel = text.size() == 6 || text.size() == 8;
  if (!hasOneDigitPerChannel && !hasTwoDigitsPerChannel) return std::nullopt;
  // Alpha stays 1 if the text has only three channels.
  std::array<float, 4> channels{1, 1, 1, 1};
  const std::size_t digitsPerChannel = hasOneDigitPerChannel ? 1 : 2;
  for (std::size_t i = 0; i * digitsPerChannel < text.size(); ++i) {
    const std::string_view digits = text.substr(i * digitsPerChannel, digitsPerChannel);
    const int highDigit = ParseHexDigit(digits.front());
    // With one digit per channel, front() and back() are the same character, so the digit is
    // doubled: "8" gives 8 * 16 + 8 = 136, just like "88".
    const int lowDigit = ParseHexDigit(digits.back());
    if (highDigit < 0 || lowDigit < 0) return std::nullopt;
    channels[i] = static_cast<float>(highDigit * 16 + lowDigit) / 255.0f;
  }
  return Colour{channels[0], channels[1], channels[2], channels[3]};
}

std::string Colour::ToHex() const {
  // Holds "#", eight digits and the terminating zero. ToByte never returns more than 255, so two
  // digits per channel are enough.
  char text[10];
  std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", ToByte(r), ToByte(g), ToByte(b), ToByte(a));
  return text;
}

std::uint32_t Colour::ToRgba8() const {
  // Opaque red, for example, becomes 0xFF0000FF, with alpha in the highest byte and red in the
  // lowest.
  return static_cast<std::uint32_t>(ToByte(r)) | static_cast<std::uint32_t>(ToByte(g)) << 8 |
         static_cast<std::uint32_t>(ToByte(b)) << 16 | static_cast<std::uint32_t>(ToByte(a)) << 24;
}

}  // namespace base
