// Lets records contain enum fields, which are stored as their underlying integers. The reader doesn't check
// whether a number is a valid value of the enum.
#pragma once

#include <type_traits>

#include "serialization/record_codec.h"

namespace serialization {

template <class T>
concept StoredEnum = std::is_enum_v<T>;

template <StoredEnum T>
void DescribeType(Schema& schema, FieldRule rule) {
  DescribeType<std::underlying_type_t<T>>(schema, rule);
}

template <StoredEnum T>
void DescribeClasses(Schema&) {}

template <StoredEnum T>
void WriteValue(Writer& writer, const T& value) {
  writer.Add(static_cast<std::underlying_type_t<T>>(value));
}

template <StoredEnum T>
void ReadValue(Reader& reader, T& value) {
  value = static_cast<T>(reader.Get<std::underlying_type_t<T>>());
}

}  // namespace serialization
