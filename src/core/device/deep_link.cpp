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

// Returns whether the text contains an app link, such as "sudoku://start", and not just a web address. To
// tell them apart, the scheme must contain a character that doesn't occur in "https".
bool HasOwnScheme(std::string_view text) {
  bool isOwnWord = false;
  for (; !text.empty(); text.remove_prefix(1)) {
    if (isOwnWord && text.starts_with(SchemeEnd) && text.size() > SchemeEnd.size()) return true;
    isOwnWord =
        IsLinkWordCharacter(text[0]) && (isOwnWord || std::string_view("htps").find(text[0]) == text.npos);
  }
  return false;
}

void AddLinkParameters(DeepLink& link, std::string_view query) {
  if (query.empty()) return;
  for (const std::string& piece : base::Split(query, '&')) {
    const std::size_t sign = piece.find('=');
    const std::string key = piece.substr(0, sign);
    if (sign == 0 || link.Find(key)) continue;
    const bool hasValue = sign != std::string::npos && sign + 1 < piece.size();
    link.Parameters.push_back({key, hasValue ? std::optional(piece.substr(sign + 1)) : std::nullopt});
  }
}
}  // namespace

std::optional<DeepLink> DeepLink::Parse(std::string_view text,
                                        std::initializer_list<std::string_view> targets) {
  if (!HasOwnScheme(text)) return std::nullopt;
  const std::string lower = base::ToLower(text);
  const std::size_t colon = lower.find(':');
  const std::size_t target = colon + SchemeEnd.size();
  const std::size_t query = lower.find('?');
  if (query < target) return std::nullopt;
  DeepLink link{std::string(text), lower.substr(0, colon), lower.substr(target, query - target), {}};
  if (targets.size() > 0 && std::ranges::count(targets, link.Target) == 0) return std::nullopt;
  if (query != std::string::npos) AddLinkParameters(link, std::string_view(lower).substr(query + 1));
  return link;
}

const DeepLink::Parameter* DeepLink::Find(std::string_view key) const {
  const auto found = std::ranges::find(Parameters, key, &Parameter::Key);
  return found == Parameters.end() ? nullptr : &*found;
}

std::string DeepLink::ToString() const {
  std::string text = UrlScheme + std::string(SchemeEnd) + Target;
  for (const Parameter& each : Parameters)
    text += (&each == &Parameters.front() ? "?" : "&") + each.Key + "=" + each.Value.value_or("");
  return text;
}

}  // namespace core
