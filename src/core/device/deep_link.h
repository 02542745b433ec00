// A link that opens a particular part of the game, such as "scheme://target?key=value&flag". Its parts are
// converted to lower case.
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

  // Returns std::nullopt if the text isn't a link or is a web address. If `allowedTargets` isn't empty, also
  // returns std::nullopt for all other targets.
  static std::optional<DeepLink> Parse(std::string_view text,
                                       std::initializer_list<std::string_view> allowedTargets = {});

  std::string OriginalDeeplink;  // the unchanged text
  std::string UrlScheme;
  std::string Target;
  std::vector<Parameter> Parameters;  // only the first value of each key

  const Parameter* Find(std::string_view key) const;
  // Returns std::nullopt if the value is missing, isn't a decimal number or doesn't fit into a T.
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
