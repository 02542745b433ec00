// Names for enum values, used to store or send them as text. Define a function called NamesOf next to the
// enum:
//
//   enum class Fruit { Apple, Pear };
//   constexpr auto NamesOf(Fruit) {
//     return EnumNames<Fruit>({{Fruit::Apple, "Apple"}, {Fruit::Pear, "Pear"}});
//   }
//
//   NameOf(Fruit::Pear)         "Pear"
//   ParseEnum<Fruit>("Apple")   Fruit::Apple
#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>

namespace base {

template <class E, std::size_t N>
constexpr std::array<std::pair<E, std::string_view>, N> EnumNames(
    const std::pair<E, std::string_view> (&names)[N]) {
  return std::to_array(names);
}

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) {
  NamesOf(value);
};

// Returns the name of `value`, or an empty string if NamesOf() doesn't list the value.
template <NamedEnum E>
constexpr std::string_view NameOf(E value) {
  for (const auto& [member, name] : NamesOf(E{}))
    if (member == value) return name;
  return {};
}

// Returns the value with exactly this name, or std::nullopt. The comparison is case-sensitive.
template <NamedEnum E>
constexpr std::optional<E> ParseEnum(std::string_view text) {
  for (const auto& [member, name] : NamesOf(E{}))
    if (name == text) return member;
  return std::nullopt;
}

// Returns all values of the enum in ascending order. Negative values come last, because they are compared as
// unsigned numbers.
template <NamedEnum E>
constexpr auto GetEnumValues() {
  constexpr auto names = NamesOf(E{});
  std::array<E, names.size()> values{};
  for (std::size_t i = 0; i < values.size(); ++i) values[i] = names[i].first;
  std::ranges::sort(values, {}, [](E value) {
    return static_cast<std::make_unsigned_t<std::underlying_type_t<E>>>(value);
  });
  return values;
}

}  // namespace base
