/*
 * Splits a link into scheme, target and parameters, and joins them again. Parse first checks
 * whether the text contains an app link, then cuts a lower-case copy at the first colon and the
 * first question mark. Comparisons are exact, so `allowedTargets` and the keys given to Find must
 * be in lower case.
 */
#include "core/device/deep_link.h"

#include <algorithm>

#include "base/text.h"

namespace core {

namespace {
constexpr std::string_view SchemeEnd = "://";
// A scheme that consists only of these letters isn't treated as an app scheme.
constexpr std::string_view LettersOfHttps = "htps";  // also all letters of "http"

bool IsLinkWordCharacter(char c) {
  // std::isalnum is undefined for negative values, which a plain char can have. Bytes from 0x80
  // belong to UTF-8 characters outside ASCII and count as part of a word.
  const auto byte = static_cast<unsigned char>(c);
  return std::isalnum(byte) || c == '_' || byte >= 0x80;
}

std::string_view GetLastWord(std::string_view text) {
  std::size_t start = text.size();
  while (start > 0 && IsLinkWordCharacter(text[start - 1])) --start;
  return text.substr(start);
}

// Returns true if the text contains an app link such as "sudoku://start". Web addresses don't count.
bool ContainsAppLink(std::string_view text) {
  std::size_t schemeEnd = text.find(SchemeEnd);
  while (schemeEnd != std::string_view::npos) {
    const std::string_view scheme = GetLastWord(text.substr(0, schemeEnd));
    const bool isAppScheme = scheme.find_first_not_of(LettersOfHttps) != std::string_view::npos;
    // A link that ends right after "://" has no target and doesn't count.
    const bool hasTarget = schemeEnd + SchemeEnd.size() < text.size();
    if (isAppScheme && hasTarget) return true;
    schemeEnd = text.find(SchemeEnd, schemeEnd + 1);
  }
  return false;
}

// For "a=1&b&=x&a=2", this adds a with the value 1 and b without a value. "=x" has no key, and the
// second a is a duplicate. "b=" is treated like "b".
void AddLinkParameters(DeepLink& link, std::string_view query) {
  if (query.empty()) return;
  for (const std::string& parameter : base::Split(query, '&')) {
    const std::size_t equalsSign = parameter.find('=');
    const std::string key = parameter.substr(0, equalsSign);
    const bool isDuplicate = link.Find(key) != nullptr;
    if (equalsSign == 0 || isDuplicate) continue;
    const std::string value = equalsSign == std::string::npos ? "" : parameter.substr(equalsSign + 1);
    link.Parameters.push_back({key, value.empty() ? std::nullopt : std::optional(value)});
  }
}
}  // namespace

std::optional<DeepLink> DeepLink::Parse(std::string_view text,
                                        std::initializer_list<std::string_view> allowedTargets) {
  if (!ContainsAppLink(text)) return std::nullopt;
  const std::string lower = base::ToLower(text);
  const std::size_t colon = lower.find(':');
  const std::size_t targetStart = colon + SchemeEnd.size();
  const std::size_t queryStart = lower.find('?');
  if (queryStart < targetStart) return std::nullopt;
  DeepLink link{.OriginalDeeplink = std::string(text),
                .UrlScheme = lower.substr(0, colon),
                .Target = lower.substr(targetStart, queryStart - targetStart)};
  const bool isAllowed = allowedTargets.size() == 0 || std::ranges::count(allowedTargets, link.Target) > 0;
  if (!isAllowed) return std::nullopt;
  if (queryStart != std::string::npos)
    AddLinkParameters(link, std::string_view(lower).substr(queryStart + 1));
  return link;
}

// The pointer refers to an element of Parameters and becomes invalid when that vector is changed.
const DeepLink::Parameter* DeepLink::Find(std::string_view key) const {
  const auto found = std::ranges::find(Parameters, key, &Parameter::Key);
  return found == Parameters.end() ? nullptr : &*found;
}

// Parameters without a value also get an equals sign, so "?new" becomes "?new=". Parsing treats
// both alike.
std::string DeepLink::ToString() const {
  std::string text = UrlScheme + std::string(SchemeEnd) + Target;
  char separator = '?';
  for (const Parameter& parameter : Parameters) {
    text += separator + parameter.Key + "=" + parameter.Value.value_or("");
    separator = '&';
  }
  return text;
}

}  // namespace core
