/*
 * Translates between bytes and Base64 text by regrouping bits: three bytes of 8 bits correspond to
 * four digits of 6 bits. Both directions share one digit table, in which the position of a
 * character is its value.
 */
#include "base/base64.h"

namespace base {

namespace {
constexpr std::string_view Base64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
}

std::string ToBase64(std::span<const std::uint8_t> bytes) {
  std::string text;
  for (std::size_t first = 0; first < bytes.size(); first += 3) {
    const std::size_t byteCount = std::min<std::size_t>(3, bytes.size() - first);
    std::uint32_t bits = 0;
    // Missing bytes count as zero, so the digits always start at bit 18. The single byte 0x4D
    // becomes 0x4D0000, which gives "TQ==".
    for (std::size_t i = 0; i < 3; ++i) bits = bits << 8 | (i < byteCount ? bytes[first + i] : 0);
    const std::size_t digitCount = byteCount + 1;
    for (std::size_t i = 0; i < 4; ++i)
      text += i < digitCount ? Base64Digits[bits >> (18 - 6 * i) & 63] : '=';
  }
  return text;
}

std::optional<Bytes> FromBase64(std::string_view text) {
  std::string digits(text);
  std::erase_if(digits, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
  if (digits.size() % 4 != 0) return std::nullopt;
  constexpr int MaxPadding = 2;
  for (int i = 0; i < MaxPadding && digits.ends_with('='); ++i) digits.pop_back();

  Bytes bytes;
  std::uint32_t bits = 0;
  int unusedBitCount = 0;
  for (const char digit : digits) {
    const std::size_t digitValue = Base64Digits.find(digit);
    if (digitValue == std::string_view::npos) return std::nullopt;
    bits = bits << 6 | static_cast<std::uint32_t>(digitValue);
    unusedBitCount += 6;
    // A byte is complete once 8 bits are waiting. For "TQ", 12 bits yield the byte 0x4D, and the
    // last 4 are dropped.
    if (unusedBitCount < 8) continue;
    unusedBitCount -= 8;
    bytes.push_back(static_cast<std::uint8_t>(bits >> unusedBitCount));
  }
  return bytes;
}

}  // namespace base
