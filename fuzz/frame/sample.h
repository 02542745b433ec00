// Creates a valid example of any record type. All numbers are 1, and all lists have two items.
#pragma once

#include "core/json/json.h"
#include "serialization/record_codec.h"

namespace fuzz {

template <class T>
void FillWithSampleValues(T& value) {
  const auto fillFields = [&value](const auto&... field) {
    (FillWithSampleValues(value.*field.member), ...);
  };
  if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
    value = static_cast<T>(1);
  } else if constexpr (std::is_same_v<T, std::string>) {
    value = "3_2026";
  } else if constexpr (serialization::IsRecord<T>) {
    std::apply(fillFields, serialization::Record<T>::Fields);
  } else if constexpr (requires { core::JsonRecord<T>::Fields; }) {
    std::apply(fillFields, core::JsonRecord<T>::Fields);
  } else if constexpr (serialization::IsOptional<T>) {
    FillWithSampleValues(value.emplace());
  } else if constexpr (serialization::IsDictionary<T>) {
    typename T::key_type key{};
    FillWithSampleValues(key);
    FillWithSampleValues(value[key]);
  } else if constexpr (requires { typename T::value_type; }) {
    typename T::value_type item{};
    FillWithSampleValues(item);
    const std::size_t itemCount = 2;
    value.assign(itemCount, item);
  }
}

template <class T>
T CreateSample() {
  T value{};
  FillWithSampleValues(value);
  return value;
}

}  // namespace fuzz
