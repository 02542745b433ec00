// Small questions about the application and things that it asks of the system.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace core {

// 1 when `second` is the newer version, -1 when `first` is, 0 for the same. What cannot be read is older than
// anything that can.
int CompareVersions(std::string_view first, std::string_view second);

// The sum of the bytes, modulo 256; a text's are those of its UTF-32 form.
std::uint8_t CalculateChecksum(std::span<const std::uint8_t> bytes);
std::uint8_t CalculateChecksum(std::string_view text);

struct ApplicationUtils {
  static bool IsInternetConnection();
  static void OpenURL(std::string address);
  static void GoToBackground();
  static void Quit();
};

}  // namespace core
