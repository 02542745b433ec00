#include "game/core/level/board_enumerable.h"

namespace game {

namespace {

// Returns the position right after the JSON object at the start of `text`, or npos if its closing bracket is
// missing.
std::size_t FindEnd(std::string_view text) {
  int depth = 0;
  bool isInString = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (isInString && c == '\\') {
      ++i;
    } else if (c == '"') {
      isInString = !isInString;
    } else if (!isInString && c == '{') {
      ++depth;
    } else if (!isInString && c == '}' && --depth == 0) {
      return i + 1;
    }
  }
  return std::string_view::npos;
}

}  // namespace

std::optional<std::string_view> TakeNextObject(std::string_view& text) {
  // Only the opening bracket of the array, commas and white space can come before an object.
  const std::size_t start = text.find_first_not_of("[, \t\r\n");
  if (start == std::string_view::npos || text[start] != '{') return std::nullopt;
  text.remove_prefix(start);
  const std::size_t end = FindEnd(text);
  if (end == std::string_view::npos) return std::nullopt;
  const std::string_view object = text.substr(0, end);
  text.remove_prefix(end);
  return object;
}

}  // namespace game
