// Reads numbers from text, regardless of the system's locale.
//
//   ParseNumber<int>(" +12 ")   12        ParseExactNumber<int>("ff", 16)   255
#pragma once

#include <charconv>
#include <optional>
#include <string_view>

#include "base/text.h"

namespace base {

// Parses the number at the beginning of `text` and removes it from `text`. For integers, `radix` can specify
// a base other than 10.
template <class T>
std::optional<T> TakeNumber(std::string_view& text, auto... radix) {
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, radix...);
  if (error != std::errc()) return std::nullopt;
  text.remove_prefix(static_cast<std::size_t>(end - text.data()));
  return value;
}

// Returns std::nullopt unless the whole text is a number of type T.
template <class T>
std::optional<T> ParseExactNumber(std::string_view text, auto... radix) {
  const std::optional<T> value = TakeNumber<T>(text, radix...);
  return text.empty() ? value : std::nullopt;
}

// Like ParseExactNumber(), but allows white space around the number and a plus sign before it. Use this for
// text that comes from outside the game.
template <class T>
std::optional<T> ParseNumber(std::string_view text) {
  text = Trim(text);
  if (text.starts_with('+')) text.remove_prefix(1);
  return ParseExactNumber<T>(text);
}

}  // namespace base
