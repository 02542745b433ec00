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
constexpr std::string_view WhiteSpace = " \t\r\n";

bool IsContinuationByte(char byte) {
  return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

int CountContinuationBytes(unsigned char firstByte) {
  if (firstByte >= 0xF0) return 3;
  if (firstByte >= 0xE0) return 2;
  return 1;
}

// Decodes the code point at `position`, and moves `position` to the next one.
char32_t DecodeCodePoint(std::string_view text, std::size_t& position) {
  const auto firstByte = static_cast<unsigned char>(text[position++]);
  if (firstByte < 0x80) return firstByte;
  const bool isValidStart = firstByte >= 0xC2 && firstByte < 0xF5;
  if (!isValidStart) return ReplacementCharacter;
  const int continuationBytes = CountContinuationBytes(firstByte);
  char32_t codePoint = firstByte & (0x3F >> continuationBytes);
  for (int i = 0; i < continuationBytes; ++i) {
    if (position >= text.size() || !IsContinuationByte(text[position])) return ReplacementCharacter;
    codePoint = codePoint << 6 | (static_cast<unsigned char>(text[position++]) & 0x3F);
  }
  static constexpr char32_t SmallestCodePoints[] = {0, 0x80, 0x800, 0x10000};
  const bool isTooLong = codePoint < SmallestCodePoints[continuationBytes];
  const bool isSurrogate = codePoint >= 0xD800 && codePoint <= 0xDFFF;
  return isTooLong || isSurrogate || codePoint > 0x10FFFF ? ReplacementCharacter : codePoint;
}

void AppendUtf8(char32_t codePoint, std::string& text) {
  const auto appendContinuationByte = [&](int shift) {
    text += static_cast<char>(0x80 | (codePoint >> shift & 0x3F));
  };
  if (codePoint < 0x80) {
    text += static_cast<char>(codePoint);
  } else if (codePoint < 0x800) {
    text += static_cast<char>(0xC0 | codePoint >> 6);
    appendContinuationByte(0);
  } else if (codePoint < 0x10000) {
    text += static_cast<char>(0xE0 | codePoint >> 12);
    appendContinuationByte(6);
    appendContinuationByte(0);
  } else {
    text += static_cast<char>(0xF0 | codePoint >> 18);
    appendContinuationByte(12);
    appendContinuationByte(6);
    appendContinuationByte(0);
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
  std::u16string utf16;
  utf16.reserve(utf8.size());
  for (std::size_t position = 0; position < utf8.size();) {
    const char32_t codePoint = DecodeCodePoint(utf8, position);
    if (codePoint < 0x10000) {
      utf16 += static_cast<char16_t>(codePoint);
      continue;
    }
    const char32_t surrogateBits = codePoint - 0x10000;
    utf16 += static_cast<char16_t>(0xD800 + (surrogateBits >> 10));
    utf16 += static_cast<char16_t>(0xDC00 + (surrogateBits & 0x3FF));
  }
  return utf16;
}

std::string ReplaceInvalidUtf8(std::string text) {
  const auto isAscii = [](char letter) { return static_cast<signed char>(letter) >= 0; };
  return std::ranges::all_of(text, isAscii) ? text : ToUtf8(ToCodePoints(text));
}

namespace {
// The number of digits that a format such as "#,0.##" produces. At least `minWholeDigits` digits precede the
// decimal point, and at least `minDecimals` follow it. Further decimals, up to `maxDecimals` in total, are
// written only if they aren't trailing zeros.
struct NumberFormat {
  int minWholeDigits = 1;
  int minDecimals = 0;
  int maxDecimals = 0;
  bool hasThousandsSeparators = false;
};

void InsertThousandsSeparators(std::string& digits) {
  for (int position = static_cast<int>(digits.size()) - 3; position > 0; position -= 3)
    digits.insert(static_cast<std::size_t>(position), ",");
}

std::string FormatWholeDigits(std::string digits, const NumberFormat& numberFormat) {
  if (digits == "0" && numberFormat.minWholeDigits == 0) return "";
  while (static_cast<int>(digits.size()) < numberFormat.minWholeDigits) digits.insert(digits.begin(), '0');
  if (numberFormat.hasThousandsSeparators) InsertThousandsSeparators(digits);
  return digits;
}

void RemoveTrailingZeros(std::string& decimals, int minDecimals) {
  while (static_cast<int>(decimals.size()) > minDecimals && decimals.back() == '0') decimals.pop_back();
}

std::string FormatNumber(double value, const NumberFormat& numberFormat) {
  char buffer[400];
  const auto end = std::to_chars(buffer, buffer + sizeof buffer, std::abs(value), std::chars_format::fixed,
                                 numberFormat.maxDecimals)
                       .ptr;
  const std::string digits(buffer, end);
  const std::size_t point = digits.find('.');
  std::string decimals = point == std::string::npos ? "" : digits.substr(point + 1);
  RemoveTrailingZeros(decimals, numberFormat.minDecimals);
  const std::string wholeDigits = FormatWholeDigits(digits.substr(0, point), numberFormat);
  const std::string text = decimals.empty() ? wholeDigits : wholeDigits + "." + decimals;
  const bool isZero = text.find_first_not_of("0.,") == std::string::npos;
  return value < 0 && !isZero ? "-" + text : text;
}

std::optional<NumberFormat> ParseNumberFormat(std::string_view format) {
  NumberFormat numberFormat{.minWholeDigits = 0};
  bool isAfterPoint = false;
  for (const char symbol : format) {
    if (symbol == '.' && !isAfterPoint)
      isAfterPoint = true;
    else if (symbol == ',' && !isAfterPoint)
      numberFormat.hasThousandsSeparators = true;
    else if (symbol == '0' && isAfterPoint)
      numberFormat.minDecimals = ++numberFormat.maxDecimals;
    else if (symbol == '#' && isAfterPoint)
      ++numberFormat.maxDecimals;
    else if (symbol == '0')
      ++numberFormat.minWholeDigits;
    else if (symbol != '#')
      return std::nullopt;
  }
  return numberFormat;
}

double AsNumber(const FormatValue& value) {
  if (const auto* integer = std::get_if<std::int64_t>(&value)) return static_cast<double>(*integer);
  return std::get<double>(value);
}

std::optional<int> ParseDigitCount(std::string_view text, int defaultCount) {
  if (text.empty()) return defaultCount;
  const std::optional<int> digitCount = ParseExactNumber<int>(text);
  const bool isValid = digitCount && *digitCount >= 0 && *digitCount <= 99;
  return isValid ? digitCount : std::nullopt;
}

std::string FormatAsHexNumber(std::int64_t value, int minDigits) {
  char hexDigits[32];
  std::snprintf(hexDigits, sizeof hexDigits, "%0*llX", minDigits, static_cast<unsigned long long>(value));
  return hexDigits;
}

// Formats a number with a specifier such as "D2", "X8" or "N0": a letter and a number of digits. Only N
// accepts numbers that aren't integers.
std::optional<std::string> FormatByLetter(const FormatValue& value, char letter,
                                          std::string_view digitCountText) {
  const bool hasDecimals = letter == 'N';
  const std::optional<int> digitCount = ParseDigitCount(digitCountText, hasDecimals ? 2 : 0);
  if (!digitCount) return std::nullopt;
  if (hasDecimals)
    return FormatNumber(
        AsNumber(value),
        {.minDecimals = *digitCount, .maxDecimals = *digitCount, .hasThousandsSeparators = true});
  const auto* integer = std::get_if<std::int64_t>(&value);
  if (!integer) return std::nullopt;
  const bool isHexNumber = letter == 'X';
  if (isHexNumber) return FormatAsHexNumber(*integer, *digitCount);
  return FormatNumber(static_cast<double>(*integer), {.minWholeDigits = std::max(*digitCount, 1)});
}

std::optional<std::string> FormatValueAs(const FormatValue& value, std::string_view format) {
  if (const auto* text = std::get_if<std::string>(&value)) return *text;
  if (format.empty()) {
    if (const auto* integer = std::get_if<std::int64_t>(&value)) return std::to_string(*integer);
    return ToText(std::get<double>(value));
  }
  const bool isStandardFormat = format[0] == 'D' || format[0] == 'X' || format[0] == 'N';
  if (isStandardFormat) return FormatByLetter(value, format[0], format.substr(1));
  const auto numberFormat = ParseNumberFormat(format);
  return numberFormat ? std::optional(FormatNumber(AsNumber(value), *numberFormat)) : std::nullopt;
}

// Formats the text between the braces of a placeholder, such as "0" or "0:D2".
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
    const char character = pattern[position];
    const bool isBrace = character == '{' || character == '}';
    if (!isBrace) {
      text += character;
      ++position;
      continue;
    }
    const bool isDoubleBrace = position + 1 < pattern.size() && pattern[position + 1] == character;
    if (isDoubleBrace) {
      text += character;
      position += 2;
      continue;
    }
    const std::size_t closingBrace = pattern.find('}', position);
    if (character == '}' || closingBrace == std::string_view::npos) return std::nullopt;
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
  std::size_t partStart = 0;
  while (true) {
    const std::size_t partEnd = text.find(separator, partStart);
    parts.emplace_back(text.substr(partStart, partEnd - partStart));
    if (partEnd == std::string_view::npos) return parts;
    partStart = partEnd + 1;
  }
}

std::string Join(std::span<const std::string> texts, std::string_view separator) {
  std::string joined;
  for (const std::string& text : texts) joined.append(&text == texts.data() ? "" : separator).append(text);
  return joined;
}

std::string_view Trim(std::string_view text) {
  const std::size_t first = text.find_first_not_of(WhiteSpace);
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(WhiteSpace) + 1 - first);
}

std::string_view TakeWord(std::string_view& text) {
  text.remove_prefix(std::min(text.find_first_not_of(WhiteSpace), text.size()));
  const std::string_view word = text.substr(0, text.find_first_of(WhiteSpace));
  text.remove_prefix(word.size());
  return word;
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
  constexpr int IsSecondNewer = 1;
  constexpr int IsFirstNewer = -1;
  constexpr int AreEqual = 0;
  if (first.empty() && second.empty()) return AreEqual;
  if (first.empty()) return IsSecondNewer;
  if (second.empty()) return IsFirstNewer;
  const auto firstParts = Split(first, '.'), secondParts = Split(second, '.');
  for (std::size_t i = 0; i < std::max(firstParts.size(), secondParts.size()); ++i) {
    const auto firstNumber = i < firstParts.size() ? ParseExactNumber<int>(firstParts[i]) : 0;
    const auto secondNumber = i < secondParts.size() ? ParseExactNumber<int>(secondParts[i]) : 0;
    if (!firstNumber && !secondNumber) return AreEqual;
    // A part that isn't a number is std::nullopt, which is less than any number.
    if (firstNumber != secondNumber) return firstNumber < secondNumber ? IsSecondNewer : IsFirstNewer;
  }
  return AreEqual;
}

}  // namespace base
