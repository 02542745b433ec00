// Small questions about the application and things that it asks of the system.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace core {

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
