// A link into the game, "scheme://target?key=value&flag", taken apart and in lower case.
//
//   const auto link = DeepLink::Parse(text, {"liveops", "universal"});
//   if (link && link->Number<int>("eventid") == current) Open();
#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/number_text.h"

namespace core {

struct DeepLink {
  struct Parameter {
    std::string Key;
    std::optional<std::string> Value;
    friend bool operator==(const Parameter&, const Parameter&) = default;
  };

  // None for what is no link, for web addresses, and for a target other than those named, if any are.
  static std::optional<DeepLink> Parse(std::string_view text,
                                       std::initializer_list<std::string_view> targets = {});

  std::string OriginalDeeplink;  // as it came
  std::string UrlScheme;
  std::string Target;
  std::vector<Parameter> Parameters;  // of a key that comes twice, the first

  const Parameter* Find(std::string_view key) const;
  // None when the value is missing, no decimal number, or too large for a T.
  template <class T>
  std::optional<T> Number(std::string_view key) const;
  std::string ToString() const;
};

template <class T>
std::optional<T> DeepLink::Number(std::string_view key) const {
  const Parameter* parameter = Find(key);
  return parameter && parameter->Value ? base::ParseNumber<T>(*parameter->Value) : std::nullopt;
}

}  // namespace core
