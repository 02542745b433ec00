// Wraps text in the tags for colour and size that labels understand.
#pragma once

#include <string>
#include <string_view>

#include "base/colour.h"
#include "base/text.h"

namespace base {

// Takes the name of a colour, for example "red", "green", "yellow", "blue" or "magenta".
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
