// Numbers as they are stored: little-endian on every machine, each type under an id of its own.
#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <type_traits>

namespace serialization {

// The ids that stand for types in a schema. Ids below 200 are classes of records.
enum TypeId : std::uint8_t {
  TypeBool = 200,
  TypeByte = 201,
  TypeShort = 202,
  TypeUShort = 203,
  TypeInt = 204,
  TypeUInt = 205,
  TypeLong = 206,
  TypeULong = 207,
  TypeString = 208,
  TypeArray = 209,
  TypeList = 210,
  TypeDictionary = 211,
  TypeFloat = 213
};

template <class T>
concept StoredNumber = std::is_integral_v<T> || std::is_same_v<T, float>;

// A signed byte is stored as a byte: 255 for -1.
template <StoredNumber T>
consteval TypeId TypeOfNumber() {
  if (std::is_same_v<T, bool>) return TypeBool;
  if (std::is_same_v<T, float>) return TypeFloat;
  switch (sizeof(T)) {
    case 1:
      return TypeByte;
    case 2:
      return std::is_signed_v<T> ? TypeShort : TypeUShort;
    case 4:
      return std::is_signed_v<T> ? TypeInt : TypeUInt;
    default:
      return std::is_signed_v<T> ? TypeLong : TypeULong;
  }
}

template <std::size_t Size>
using BitsOfSize =
    std::conditional_t<Size == 1, std::uint8_t,
                       std::conditional_t<Size == 2, std::uint16_t,
                                          std::conditional_t<Size == 4, std::uint32_t, std::uint64_t>>>;

template <StoredNumber T>
void StoreNumber(std::uint8_t* to, T value) {
  using Bits = BitsOfSize<sizeof(T)>;
  const auto bits = std::bit_cast<Bits>(value);
  for (std::size_t i = 0; i < sizeof(T); ++i) to[i] = static_cast<std::uint8_t>(bits >> (8 * i));
}

template <StoredNumber T>
T LoadNumber(const std::uint8_t* from) {
  if constexpr (std::is_same_v<T, bool>) {
    return *from == 1;
  } else {
    using Bits = BitsOfSize<sizeof(T)>;
    Bits bits = 0;
    for (std::size_t i = 0; i < sizeof(T); ++i) bits |= static_cast<Bits>(Bits{from[i]} << (8 * i));
    return std::bit_cast<T>(bits);
  }
}

}  // namespace serialization
