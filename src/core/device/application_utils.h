// Helper functions for checksums, internet access and system functions, such as opening a web page.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace core {

// Returns the sum of all bytes modulo 256. Text is converted to UTF-32 first.
std::uint8_t CalculateChecksum(std::span<const std::uint8_t> bytes);
std::uint8_t CalculateChecksum(std::string_view text);

struct ApplicationUtils {
  static bool IsInternetConnection();
  static void OpenURL(std::string address);
  static void GoToBackground();
  static void Quit();
};

}  // namespace core
