// The version of the container format, and the ids of the types in a schema.
#pragma once

#include <cstdint>
#include <type_traits>

namespace serialization {

inline constexpr std::uint8_t FormatVersion = 1;

// Ids below 200 are the class ids of records.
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
concept StoredNumber = std::is_integral_v<T> || std::is_enum_v<T> || std::is_same_v<T, float>;

// Enums are stored as their underlying integers. The reader doesn't check whether a number is a valid value
// of the enum. The format has no signed byte type, so signed bytes are stored as unsigned ones: −1 becomes
// 255.
template <StoredNumber T>
consteval TypeId TypeOfNumber() {
  if constexpr (std::is_enum_v<T>) return TypeOfNumber<std::underlying_type_t<T>>();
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

}  // namespace serialization
