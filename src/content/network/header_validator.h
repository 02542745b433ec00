// Checks the headers of web requests. The rules are stricter than those of HTTP: for example, a value must
// not contain quotes, parentheses or backslashes.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/enum_names.h"
#include "engine/web/web.h"

namespace content {

enum class HeaderErrorType { None, NullKey, NullValue, EmptyKey, IncorrectSymbolsKey, IncorrectSymbolsValue };
constexpr auto NamesOf(HeaderErrorType) {
  using enum HeaderErrorType;
  return base::EnumNames<HeaderErrorType>({{None, "None"},
                                           {NullKey, "NullKey"},
                                           {NullValue, "NullValue"},
                                           {EmptyKey, "EmptyKey"},
                                           {IncorrectSymbolsKey, "IncorrectSymbolsKey"},
                                           {IncorrectSymbolsValue, "IncorrectSymbolsValue"}});
}

struct HeaderValidator {
  using Text = std::optional<std::string_view>;
  static HeaderErrorType ValidateHeaderKey(Text key);
  static HeaderErrorType ValidateHeaderValue(Text value);
  static HeaderErrorType ValidateHeaderKeyValue(Text key, Text value);

  // Returns the valid headers, and logs the keys of the invalid ones. If `abortOnError` is true and any
  // header is invalid, returns std::nullopt instead.
  static std::optional<engine::Headers> ValidateHeaders(const engine::Headers& headers, std::string_view url,
                                                        bool abortOnError);
};

// Returns text for the log: a line "|name : value| " for each header, or "null" for a null pointer.
std::string HeadersToString(const engine::Headers* headers);

}  // namespace content
