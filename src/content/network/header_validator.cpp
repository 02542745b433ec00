/*
 * Filters request headers by checking the key first and then the value, so that a pair reports at
 * most one error. ValidateHeaders applies this to the whole set and either drops the invalid
 * headers or gives up at the first of them. Valid headers are passed on unchanged.
 */
#include "content/network/header_validator.h"

#include <algorithm>

#include "base/runtime.h"
#include "base/text.h"

namespace content {

HeaderErrorType HeaderValidator::ValidateHeaderKey(Text key) {
  if (!key) return HeaderErrorType::NullKey;
  // This check is needed because all_of is true for an empty text, which would let an empty key
  // pass below.
  if (key->find_first_not_of(" \t\n\v\f\r") == std::string_view::npos) return HeaderErrorType::EmptyKey;
  return std::ranges::all_of(*key, engine::IsTokenCharacter) ? HeaderErrorType::None
                                                             : HeaderErrorType::IncorrectSymbolsKey;
}

HeaderErrorType HeaderValidator::ValidateHeaderValue(Text value) {
  if (!value) return HeaderErrorType::NullValue;
  const auto isAllowed = [](char c) {
    // The range excludes line breaks, other control characters and the bytes of non-ASCII
    // characters, whether char is signed or not. An empty value is allowed.
    return c >= ' ' && c <= '~' && std::string_view("\"()\\").find(c) == std::string_view::npos;
  };
  return std::ranges::all_of(*value, isAllowed) ? HeaderErrorType::None
                                                : HeaderErrorType::IncorrectSymbolsValue;
}

HeaderErrorType HeaderValidator::ValidateHeaderKeyValue(Text key, Text value) {
  const HeaderErrorType error = ValidateHeaderKey(key);
  return error != HeaderErrorType::None ? error : ValidateHeaderValue(value);
}

std::optional<engine::Headers> HeaderValidator::ValidateHeaders(const engine::Headers& headers,
                                                                std::string_view url, bool abortOnError) {
  engine::Headers valid;
  for (const auto& [key, value] : headers) {
    const HeaderErrorType error = ValidateHeaderKeyValue(key, value);
    if (error == HeaderErrorType::None) {
      valid.emplace(key, value);
      continue;
    }
    // Don't log the value, because it may be secret, for example an access token.
    base::LogError("HeaderValidator", base::Format("Invalid header. key: '{0}', error: {1}, url: '{2}'", key,
                                                   base::NameOf(error), url));
    // Later headers are then neither checked nor logged.
    if (abortOnError) return std::nullopt;
  }
  return valid;
}

std::string HeadersToString(const engine::Headers* headers) {
  if (!headers) return "null";
  std::string lines;
  for (const auto& [key, value] : *headers) lines += "|" + key + " : " + value + "| \n";
  return lines;
}

}  // namespace content
