// Wraps a text in the tags that labels and coloured logs understand.
#pragma once

#include <string>
#include <string_view>

#include "base/colour.h"
#include "base/text.h"

namespace base {

// By a name: "red", "green", "yellow", "blue", "magenta".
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
