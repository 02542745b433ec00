// Which headers the web-request provider sends. It is stricter than HTTP: a value holds no quotes,
// parentheses or backslashes.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/web/web.h"

namespace content {

enum class HeaderErrorType { None, NullKey, NullValue, EmptyKey, IncorrectSymbolsKey, IncorrectSymbolsValue };

struct HeaderValidator {
  using Text = std::optional<std::string_view>;
  static HeaderErrorType ValidateHeaderKey(Text key);
  static HeaderErrorType ValidateHeaderValue(Text value);
  static HeaderErrorType ValidateHeaderKeyValue(Text key, Text value);

  // The valid ones; each other is logged. With `abortOnError` there is nothing as soon as one is invalid.
  static std::optional<engine::Headers> ValidateHeaders(const engine::Headers& headers, std::string_view url,
                                                        bool abortOnError);
};

// For logs: a line "|name : value| " each; "null" for none.
std::string HeadersToString(const engine::Headers* headers);

}  // namespace content
