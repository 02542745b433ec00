/*
 * Builds the JSON text of analytics events and passes it by method name to native modules. The
 * builder appends each parameter to one growing string of comma-separated members, and Send() puts
 * the outer braces around it. SendEvent() turns a whole object into text in one step. Both ways
 * format their values with FormatValue(), except for the ready-made text given to AddJson().
 */
#include "platform/analytics/vardimont_analytics.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "base/text.h"
#include "platform/native/android_invoker.h"

namespace platform {

namespace {
constexpr AndroidModule Analytics = AndroidModule::Analytics;
constexpr AndroidModule Crashlytics = AndroidModule::Crashlytics;

template <class... Arguments>
void CallIfPresent(AndroidModule module, std::string_view method, const Arguments&... arguments) {
  // Without this check, CallStatic() would throw a NativeError when no native layer is bound.
  if (AndroidInvoker::IsPresent()) AndroidInvoker::CallStatic(module, method, arguments...);
}

// Returns the text of a value that is sent without quotes. Returns std::nullopt if the value must be sent as
// a string.
std::optional<std::string> ToUnquotedText(const core::Json& value) {
  if (value.IsInteger() || value == core::Json(true) || value == core::Json(false)) return value.ToText();
  // JSON has no notation for NaN or infinity, so FormatValue() puts these in quotes.
  if (!value.IsNumber() || !std::isfinite(*value.AsNumber())) return std::nullopt;
  return base::ToText(*value.AsNumber());
}
}  // namespace

bool VardimontAnalytics::IsSpecialChar(char c) {
  // Where char is signed, the bytes of non-ASCII characters are negative. Without the cast, both
  // bytes of "é" (0xC3 0xA9) would count as control characters.
  return static_cast<unsigned char>(c) < ' ' || c == '"' || c == '\\';
}

std::optional<std::string> VardimontAnalytics::DictionaryToJson(const core::Json::Object& parameters) {
  if (parameters.empty()) return std::nullopt;
  std::string json;
  // The text is only empty before the first member, which therefore gets the brace: {"a":1 and
  // then ,"b":2.
  for (const auto& [key, value] : parameters) json += (json.empty() ? "{" : ",") + FormatValue(key, value);
  return json + "}";
}

std::string VardimontAnalytics::FormatValue(std::string_view key, const core::Json& value) {
  const std::string name = "\"" + std::string(key) + "\":";
  if (const auto unquoted = ToUnquotedText(value)) return name + *unquoted;
  // Repair invalid UTF-8. For example, a parser's error message may quote bytes of a damaged response.
  std::string text = base::ReplaceInvalidUtf8(value.AsText().value_or(""));
  // Each special character becomes one space, so a"b is sent as "a b" and the text needs no escape
  // sequences.
  std::ranges::replace_if(text, IsSpecialChar, ' ');
  return name + "\"" + text + "\"";
}

std::string VardimontAnalytics::RemoveInvalidJsonFieldSymbols(std::string_view text) {
  std::string valid(text);
  std::erase_if(valid, IsSpecialChar);
  return valid;
}

VardimontAnalytics& VardimontAnalytics::Add(std::string_view key, const core::Json& value) {
  // Throws before anything is appended, so the parameters added so far stay intact.
  if (key.empty()) throw std::invalid_argument("key");
  if (!_parameters.empty()) _parameters += ',';
  _parameters += FormatValue(key, value);
  return *this;
}

VardimontAnalytics& VardimontAnalytics::AddJson(std::string_view key, std::string_view json) {
  // An empty text would leave a key without a value and make the whole event invalid JSON.
  if (json.empty()) return *this;
  if (!_parameters.empty()) _parameters += ',';
  _parameters += "\"" + std::string(key) + "\":" + std::string(json);
  return *this;
}

// The parameters stay in the object, so a second call sends the same event again.
void VardimontAnalytics::Send(bool withConsentParams) {
  if (withConsentParams)
    CallIfPresent(AndroidModule::Consent, "SendEventWithConsentParams", _eventId);
  else
    CallIfPresent(Analytics, "AnalyticsSendEvent", _eventId, "{" + _parameters + "}");
}

void VardimontAnalytics::SendEvent(std::string_view eventId, const core::Json::Object& parameters) {
  // An event without parameters still carries an object, just as Send() produces "{}" if nothing
  // was added.
  CallIfPresent(Analytics, "AnalyticsSendEvent", eventId, DictionaryToJson(parameters).value_or("{}"));
}

void VardimontAnalytics::SetCommonParam(std::string_view key, std::string_view value) {
  CallIfPresent(Analytics, "AnalyticsSetProperty", key, value);
}
void VardimontAnalytics::RemoveCommonParam(std::string_view key) {
  CallIfPresent(Analytics, "AnalyticsRemoveProperty", key);
}
void VardimontAnalytics::SetFirebaseCustomValue(std::string_view key, std::string_view value) {
  CallIfPresent(Crashlytics, "SetFirebaseCustomValue", key, value);
}
void VardimontAnalytics::LogToFirebase(std::string_view log) {
  CallIfPresent(Crashlytics, "LogToFirebase", log);
}

}  // namespace platform
