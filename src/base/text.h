// Functions for UTF-8 text, including Format(), which inserts values into a pattern. Numbers have the same
// format in every locale.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace base {

// These functions replace invalid UTF-8 with U+FFFD.
std::u32string ToCodePoints(std::string_view utf8);
void AppendCodePoints(std::u32string& points, std::string_view utf8);
std::string ToUtf8(std::u32string_view codePoints);
std::u16string ToUtf16(std::string_view utf8);
std::string ReplaceInvalidUtf8(std::string text);

// Replaces placeholders with values. Examples of placeholders are "{0}", "{0:00}", "{0:D2}", "{0:X2}",
// "{0:0.##}", "{0:#,0}" and "{0:N0}". "{{" stands for one brace. An invalid pattern is logged and returned
// unchanged.
using FormatValue = std::variant<std::string, std::int64_t, double>;
std::string FormatValues(std::string_view pattern, std::span<const FormatValue> values);

template <class T>
FormatValue ToFormatValue(const T& value) {
  if constexpr (std::is_same_v<T, bool>)
    return std::string(value ? "True" : "False");
  else if constexpr (std::is_integral_v<T>)
    return static_cast<std::int64_t>(value);
  else if constexpr (std::is_floating_point_v<T>)
    return static_cast<double>(value);
  else
    return std::string(value);
}
template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
  const std::vector<FormatValue> values{ToFormatValue(args)...};
  return FormatValues(pattern, values);
}

// Returns the shortest text that can be parsed back to exactly the same number. The decimal separator is
// always a period.
std::string ToText(double value);
std::string ToText(float value);

std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(std::span<const std::string> texts, std::string_view separator);
// Removes white space from both ends.
std::string_view Trim(std::string_view text);
// Removes the first word and the white space before it from `text`, and returns the word. Returns an empty
// string if there is no word left.
std::string_view TakeWord(std::string_view& text);
std::string Replace(std::string text, std::string_view searched, std::string_view replacement);
std::string ToLower(std::string_view ascii);

// Compares version numbers such as "5.8.0", part by part. Returns 1 if `second` is newer, −1 if `first` is
// newer, and 0 if they are equal. An empty version, or a part that isn't a number, counts as older.
int CompareVersions(std::string_view first, std::string_view second);

}  // namespace base
