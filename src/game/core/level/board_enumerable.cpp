#include "game/core/level/board_enumerable.h"

namespace game {

namespace {

// Returns the position right after the JSON object at the start of `text`, or npos if its closing bracket is
// missing.
std::size_t FindObjectEnd(std::string_view text) {
  int depth = 0;
  bool isInString = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char character = text[i];
    if (isInString && character == '\\') {
      ++i;
    } else if (character == '"') {
      isInString = !isInString;
    } else if (!isInString && character == '{') {
      ++depth;
    } else if (!isInString && character == '}') {
      --depth;
      if (depth == 0) return i + 1;
    }
  }
  return std::string_view::npos;
}

}  // namespace

std::optional<std::string_view> TakeNextObject(std::string_view& text) {
  // Only the opening bracket of the array, commas and white space can come before an object.
  const std::size_t objectStart = text.find_first_not_of("[, \t\r\n");
  if (objectStart == std::string_view::npos || text[objectStart] != '{') return std::nullopt;
  text.remove_prefix(objectStart);
  const std::size_t objectEnd = FindObjectEnd(text);
  if (objectEnd == std::string_view::npos) return std::nullopt;
  const std::string_view objectText = text.substr(0, objectEnd);
  text.remove_prefix(objectEnd);
  return objectText;
}

}  // namespace game
