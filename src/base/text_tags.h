// Wraps text in tags that change its colour or size on the screen.
#pragma once

#include <string>
#include <string_view>

#include "base/colour.h"
#include "base/text.h"

namespace base {

// Accepts the name of a colour, such as "red", "green", "yellow", "blue" or "magenta".
inline std::string ToStringColorize(std::string_view text, std::string_view colour) {
  return Format("<color={0}>{1}</color>", colour, text);
}
inline std::string ToStringColorize(std::string_view text, Colour colour) {
  return ToStringColorize(text, colour.ToHex());
}
inline std::string ToStringSized(std::string_view text, float size) {
  return Format("<size={0}>{1}</size>", ToText(size), text);
}

}  // namespace base
