#include "base/text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

#include "base/number_text.h"
#include "base/runtime.h"

namespace base {

namespace {
constexpr char32_t ReplacementCharacter = 0xFFFD;

// Decodes the code point at `position`, and moves `position` to the next one.
char32_t DecodeCodePoint(std::string_view text, std::size_t& position) {
  const auto first = static_cast<unsigned char>(text[position++]);
  if (first < 0x80) return first;
  const int extraBytes = first >= 0xF0 && first < 0xF5 ? 3 : first >= 0xE0 ? 2 : 1;
  if (first < 0xC2 || first >= 0xF5) return ReplacementCharacter;
  char32_t point = first & (0x3F >> extraBytes);
  for (int i = 0; i < extraBytes; ++i) {
    if (position >= text.size() || (static_cast<unsigned char>(text[position]) & 0xC0) != 0x80)
      return ReplacementCharacter;
    point = point << 6 | (static_cast<unsigned char>(text[position++]) & 0x3F);
  }
  static constexpr char32_t Smallest[] = {0, 0x80, 0x800, 0x10000};
  const bool isValid =
      point >= Smallest[extraBytes] && point <= 0x10FFFF && (point < 0xD800 || point > 0xDFFF);
  return isValid ? point : ReplacementCharacter;
}

void AppendUtf8(char32_t point, std::string& out) {
  if (point < 0x80) {
    out += static_cast<char>(point);
  } else if (point < 0x800) {
    out += static_cast<char>(0xC0 | point >> 6);
    out += static_cast<char>(0x80 | (point & 0x3F));
  } else if (point < 0x10000) {
    out += static_cast<char>(0xE0 | point >> 12);
    out += static_cast<char>(0x80 | (point >> 6 & 0x3F));
    out += static_cast<char>(0x80 | (point & 0x3F));
  } else {
    out += static_cast<char>(0xF0 | point >> 18);
    out += static_cast<char>(0x80 | (point >> 12 & 0x3F));
    out += static_cast<char>(0x80 | (point >> 6 & 0x3F));
    out += static_cast<char>(0x80 | (point & 0x3F));
  }
}
}  // namespace

std::u32string ToCodePoints(std::string_view utf8) {
  std::u32string points;
  points.reserve(utf8.size());
  AppendCodePoints(points, utf8);
  return points;
}

void AppendCodePoints(std::u32string& points, std::string_view utf8) {
  for (std::size_t position = 0; position < utf8.size();) points += DecodeCodePoint(utf8, position);
}

std::string ToUtf8(std::u32string_view codePoints) {
  std::string text;
  text.reserve(codePoints.size());
  for (const char32_t point : codePoints) AppendUtf8(point, text);
  return text;
}

std::u16string ToUtf16(std::string_view utf8) {
  std::u16string units;
  units.reserve(utf8.size());
  for (std::size_t position = 0; position < utf8.size();) {
    const char32_t point = DecodeCodePoint(utf8, position);
    if (point < 0x10000) {
      units += static_cast<char16_t>(point);
      continue;
    }
    units += static_cast<char16_t>(0xD800 + ((point - 0x10000) >> 10));
    units += static_cast<char16_t>(0xDC00 + ((point - 0x10000) & 0x3FF));
  }
  return units;
}

std::string ReplaceInvalidUtf8(std::string text) {
  const auto isAscii = [](char letter) { return static_cast<signed char>(letter) >= 0; };
  return std::ranges::all_of(text, isAscii) ? text : ToUtf8(ToCodePoints(text));
}

namespace {
// The number of digits that a format such as "#,0.##" produces. At least `wholeDigits` digits precede the
// decimal point, and at least `fixedDecimals` follow it. Further decimals, up to `mostDecimals` in total, are
// written only if they aren't trailing zeros.
struct NumberFormat {
  int wholeDigits = 1;
  int fixedDecimals = 0;
  int mostDecimals = 0;
  bool hasGroups = false;
};

std::string FormatNumber(double value, const NumberFormat& numberFormat) {
  char buffer[400];
  const auto end = std::to_chars(buffer, buffer + sizeof buffer, std::abs(value), std::chars_format::fixed,
                                 numberFormat.mostDecimals)
                       .ptr;
  std::string text(buffer, end);
  std::string decimals;
  if (const std::size_t point = text.find('.'); point != std::string::npos) {
    decimals = text.substr(point + 1);
    text.resize(point);
    while (static_cast<int>(decimals.size()) > numberFormat.fixedDecimals && decimals.back() == '0')
      decimals.pop_back();
  }
  if (text == "0" && numberFormat.wholeDigits == 0) text.clear();
  while (static_cast<int>(text.size()) < numberFormat.wholeDigits) text.insert(text.begin(), '0');
  if (numberFormat.hasGroups)
    for (int position = static_cast<int>(text.size()) - 3; position > 0; position -= 3)
      text.insert(static_cast<std::size_t>(position), ",");
  if (!decimals.empty()) text += "." + decimals;
  const bool isZero = text.find_first_not_of("0.,") == std::string::npos;
  return value < 0 && !isZero ? "-" + text : text;
}

std::optional<NumberFormat> ParseNumberFormat(std::string_view format) {
  NumberFormat numberFormat{.wholeDigits = 0};
  bool isDecimal = false;
  for (const char c : format) {
    if (c == '.' && !isDecimal)
      isDecimal = true;
    else if (c == ',' && !isDecimal)
      numberFormat.hasGroups = true;
    else if (c == '0' && isDecimal)
      numberFormat.fixedDecimals = ++numberFormat.mostDecimals;
    else if (c == '#' && isDecimal)
      ++numberFormat.mostDecimals;
    else if (c == '0')
      ++numberFormat.wholeDigits;
    else if (c != '#')
      return std::nullopt;
  }
  return numberFormat;
}

double AsNumber(const FormatValue& value) {
  if (const auto* integer = std::get_if<std::int64_t>(&value)) return static_cast<double>(*integer);
  return std::get<double>(value);
}

std::optional<std::string> FormatValueAs(const FormatValue& value, std::string_view format) {
  if (const auto* text = std::get_if<std::string>(&value)) return *text;
  if (format.empty()) {
    if (const auto* integer = std::get_if<std::int64_t>(&value)) return std::to_string(*integer);
    return ToText(std::get<double>(value));
  }
  const char letter = format[0];
  if (letter != 'D' && letter != 'X' && letter != 'N') {
    const auto numberFormat = ParseNumberFormat(format);
    return numberFormat ? std::optional(FormatNumber(AsNumber(value), *numberFormat)) : std::nullopt;
  }
  int digits = letter == 'N' ? 2 : 0;
  if (format.size() > 1) {
    digits = ParseExactNumber<int>(format.substr(1)).value_or(100);
    if (digits < 0 || digits > 99) return std::nullopt;
  }
  if (letter == 'N')
    return FormatNumber(AsNumber(value),
                        {.fixedDecimals = digits, .mostDecimals = digits, .hasGroups = true});
  const auto* integer = std::get_if<std::int64_t>(&value);
  if (!integer) return std::nullopt;
  if (letter == 'D') return FormatNumber(static_cast<double>(*integer), {.wholeDigits = std::max(digits, 1)});
  char hex[32];
  std::snprintf(hex, sizeof hex, "%0*llX", digits, static_cast<unsigned long long>(*integer));
  return std::string(hex);
}

// Formats a placeholder without its braces, such as "0" or "0:D2".
std::optional<std::string> FormatPlaceholder(std::string_view placeholder,
                                             std::span<const FormatValue> values) {
  const auto index = TakeNumber<std::size_t>(placeholder);
  if (!index || *index >= values.size()) return std::nullopt;
  if (placeholder.empty()) return FormatValueAs(values[*index], {});
  if (placeholder[0] != ':') return std::nullopt;
  return FormatValueAs(values[*index], placeholder.substr(1));
}

std::optional<std::string> TryFormat(std::string_view pattern, std::span<const FormatValue> values) {
  std::string text;
  for (std::size_t position = 0; position < pattern.size();) {
    const char c = pattern[position];
    if (c != '{' && c != '}') {
      text += c;
      ++position;
      continue;
    }
    if (position + 1 < pattern.size() && pattern[position + 1] == c) {
      text += c;
      position += 2;
      continue;
    }
    const std::size_t closingBrace = pattern.find('}', position);
    if (c == '}' || closingBrace == std::string_view::npos) return std::nullopt;
    const auto formatted =
        FormatPlaceholder(pattern.substr(position + 1, closingBrace - position - 1), values);
    if (!formatted) return std::nullopt;
    text += *formatted;
    position = closingBrace + 1;
  }
  return text;
}
}  // namespace

std::string FormatValues(std::string_view pattern, std::span<const FormatValue> values) {
  if (auto text = TryFormat(pattern, values)) return *std::move(text);
  LogWarning("Format", "invalid format string: " + std::string(pattern));
  return std::string(pattern);
}

std::string ToText(double value) {
  char buffer[32];
  return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr};
}

std::string ToText(float value) {
  char buffer[32];
  return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr};
}

std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  for (std::size_t position = 0;;) {
    const std::size_t end = text.find(separator, position);
    parts.emplace_back(text.substr(position, end - position));
    if (end == std::string_view::npos) return parts;
    position = end + 1;
  }
}

std::string Replace(std::string text, std::string_view searched, std::string_view replacement) {
  if (searched.empty()) return text;
  for (std::size_t position = 0; (position = text.find(searched, position)) != std::string::npos;
       position += replacement.size())
    text.replace(position, searched.size(), replacement);
  return text;
}

std::string ToLower(std::string_view ascii) {
  std::string text(ascii);
  for (char& c : text)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  return text;
}

int CompareVersions(std::string_view first, std::string_view second) {
  if (first.empty() || second.empty())
    return static_cast<int>(!second.empty()) - static_cast<int>(!first.empty());
  const auto firstParts = Split(first, '.'), secondParts = Split(second, '.');
  for (std::size_t i = 0; i < std::max(firstParts.size(), secondParts.size()); ++i) {
    const auto firstNumber = i < firstParts.size() ? ParseExactNumber<int>(firstParts[i]) : 0;
    const auto secondNumber = i < secondParts.size() ? ParseExactNumber<int>(secondParts[i]) : 0;
    if (!firstNumber && !secondNumber) return 0;
    // A part that isn't a number is std::nullopt, which is less than any number.
    if (firstNumber != secondNumber) return firstNumber < secondNumber ? 1 : -1;
  }
  return 0;
}

}  // namespace base
