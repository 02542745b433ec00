// Reads and writes numbers in little-endian byte order, regardless of the machine's own byte order.
#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <cstring>
#include <type_traits>

namespace base {

template <class T>
void StoreNumber(std::uint8_t* destination, T value) {
  auto bytes = std::bit_cast<std::array<std::uint8_t, sizeof(T)>>(value);
  if constexpr (std::endian::native == std::endian::big) std::ranges::reverse(bytes);
  std::memcpy(destination, bytes.data(), sizeof(T));
}

// Reads a number from the bytes at `source`. A bool is true only if its byte is 1.
template <class T>
T LoadNumber(const std::uint8_t* source) {
  if constexpr (std::is_same_v<T, bool>) return *source == 1;
  std::array<std::uint8_t, sizeof(T)> bytes;
  std::memcpy(bytes.data(), source, sizeof(T));
  if constexpr (std::endian::native == std::endian::big) std::ranges::reverse(bytes);
  return std::bit_cast<T>(bytes);
}

}  // namespace base
