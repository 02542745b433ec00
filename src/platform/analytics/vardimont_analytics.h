// Creates and sends an analytics event with a name and parameters.
//
//   VardimontAnalytics::Create("g_hint_use").AddParam("levelId", 7).AddParam("type", "x_wing").Send();
//
// Numbers and booleans are sent without quotes, and all other values as strings, in which spaces replace
// quotes, backslashes and control characters. Without a native layer, nothing is sent.
#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>

#include "base/enum_names.h"
#include "core/json/json_value.h"

namespace platform {

class VardimontAnalytics {
 public:
  static VardimontAnalytics Create(std::string eventId) { return VardimontAnalytics(std::move(eventId)); }
  explicit VardimontAnalytics(std::string eventId) : _eventId(std::move(eventId)) {}
  explicit VardimontAnalytics(base::NamedEnum auto eventId) : _eventId(base::NameOf(eventId)) {}

  // Enum values are sent by name.
  template <class T>
  VardimontAnalytics& AddParam(std::string_view key, const T& value) {
    return Add(key, ToJson(value));
  }
  template <class T>
  VardimontAnalytics& AddParamIfNotNull(std::string_view key, const std::optional<T>& value) {
    return value ? AddParam(key, *value) : *this;
  }
  template <class T>
  VardimontAnalytics& AddOptionalParam(std::string_view key, bool isNeedToAdd, const T& value) {
    return isNeedToAdd ? AddParam(key, value) : *this;
  }
  template <class T, std::predicate<const T&> Predicate>
  VardimontAnalytics& AddOptionalParam(std::string_view key, Predicate predicate, const T& value) {
    return predicate(value) ? AddParam(key, value) : *this;
  }
  // Removes quotes, backslashes and control characters, which AddParam() would replace with spaces.
  VardimontAnalytics& AddParamWithValidation(std::string_view key, std::string_view text) {
    return AddParam(key, RemoveInvalidJsonFieldSymbols(text));
  }
  // Adds the JSON text as it is, or nothing if the text is empty.
  VardimontAnalytics& AddJson(std::string_view key, std::string_view json);

  void Send(bool withConsentParams = false);

  static void SendEvent(std::string_view eventId, const core::Json::Object& parameters);
  // These parameters are added to all later events.
  static void SetCommonParam(std::string_view key, std::string_view value);
  static void RemoveCommonParam(std::string_view key);
  // These two functions add a value or a message to later crash reports.
  static void SetFirebaseCustomValue(std::string_view key, std::string_view value);
  static void LogToFirebase(std::string_view log);

  static bool IsSpecialChar(char c);  // true for quotes, backslashes and control characters
  static std::string RemoveInvalidJsonFieldSymbols(std::string_view text);
  static std::string FormatValue(std::string_view key, const core::Json& value);  // returns `"key":value`
  // Returns std::nullopt if there are no parameters.
  static std::optional<std::string> DictionaryToJson(const core::Json::Object& parameters);

 private:
  VardimontAnalytics& Add(std::string_view key, const core::Json& value);

  template <class T>
  static core::Json ToJson(const T& value) {
    if constexpr (std::is_same_v<T, core::Json>)
      return value;
    else if constexpr (base::NamedEnum<T>)
      return std::string(base::NameOf(value));
    else if constexpr (std::is_same_v<T, bool>)
      return value;
    else if constexpr (std::is_integral_v<T>)
      return static_cast<std::int64_t>(value);
    else if constexpr (std::is_floating_point_v<T>)
      return core::Json::FromNumber(value);
    else
      return std::string(std::string_view(value));
  }

  std::string _eventId;
  std::string _parameters;
};

}  // namespace platform
