// Reads numbers from texts, whatever the system's locale.
//
//   ParseNumber<int>(" +12 ")   12        ParseExactNumber<int>("ff", 16)   255
#pragma once

#include <charconv>
#include <optional>
#include <string_view>

namespace base {

inline std::string_view Trim(std::string_view text) {
  const std::size_t first = text.find_first_not_of(" \t\r\n");
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(" \t\r\n") + 1 - first);
}

// The number with which `text` begins; `text` moves behind it. `radix` is for whole numbers.
template <class T>
std::optional<T> TakeNumber(std::string_view& text, auto... radix) {
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, radix...);
  if (error != std::errc()) return std::nullopt;
  text.remove_prefix(static_cast<std::size_t>(end - text.data()));
  return value;
}

// None unless the text is a T and nothing else.
template <class T>
std::optional<T> ParseExactNumber(std::string_view text, auto... radix) {
  const std::optional<T> value = TakeNumber<T>(text, radix...);
  return text.empty() ? value : std::nullopt;
}

// For what others wrote: blanks around it and a plus before it are allowed.
template <class T>
std::optional<T> ParseNumber(std::string_view text) {
  text = Trim(text);
  if (text.starts_with('+')) text.remove_prefix(1);
  return ParseExactNumber<T>(text);
}

}  // namespace base
