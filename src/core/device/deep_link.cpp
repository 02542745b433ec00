#include "core/device/deep_link.h"

#include <algorithm>

#include "base/text.h"

namespace core {

namespace {
constexpr std::string_view SchemeEnd = "://";

bool IsLinkWordCharacter(char c) {
  const auto byte = static_cast<unsigned char>(c);
  return std::isalnum(byte) || c == '_' || byte >= 0x80;
}

// Returns true if the text contains an app link such as "sudoku://start", and not just a web address. App
// links are recognised by their scheme, which must contain a character that doesn't occur in "https".
bool HasAppScheme(std::string_view text) {
  bool isInAppScheme = false;
  for (; !text.empty(); text.remove_prefix(1)) {
    if (isInAppScheme && text.starts_with(SchemeEnd) && text.size() > SchemeEnd.size()) return true;
    isInAppScheme = IsLinkWordCharacter(text[0]) &&
                    (isInAppScheme || std::string_view("htps").find(text[0]) == text.npos);
  }
  return false;
}

void AddLinkParameters(DeepLink& link, std::string_view query) {
  if (query.empty()) return;
  for (const std::string& parameter : base::Split(query, '&')) {
    const std::size_t equalsSign = parameter.find('=');
    const std::string key = parameter.substr(0, equalsSign);
    if (equalsSign == 0 || link.Find(key)) continue;
    const bool hasValue = equalsSign != std::string::npos && equalsSign + 1 < parameter.size();
    link.Parameters.push_back(
        {key, hasValue ? std::optional(parameter.substr(equalsSign + 1)) : std::nullopt});
  }
}
}  // namespace

std::optional<DeepLink> DeepLink::Parse(std::string_view text,
                                        std::initializer_list<std::string_view> targets) {
  if (!HasAppScheme(text)) return std::nullopt;
  const std::string lower = base::ToLower(text);
  const std::size_t colon = lower.find(':');
  const std::size_t targetStart = colon + SchemeEnd.size();
  const std::size_t queryStart = lower.find('?');
  if (queryStart < targetStart) return std::nullopt;
  DeepLink link{
      std::string(text), lower.substr(0, colon), lower.substr(targetStart, queryStart - targetStart), {}};
  if (targets.size() > 0 && std::ranges::count(targets, link.Target) == 0) return std::nullopt;
  if (queryStart != std::string::npos)
    AddLinkParameters(link, std::string_view(lower).substr(queryStart + 1));
  return link;
}

const DeepLink::Parameter* DeepLink::Find(std::string_view key) const {
  const auto found = std::ranges::find(Parameters, key, &Parameter::Key);
  return found == Parameters.end() ? nullptr : &*found;
}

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
