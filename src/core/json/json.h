// Converts values to JSON and back. Enumerations are written as numbers, and dates as text such as
// "2026-01-31T10:05:00Z". For each record type, list the members once:
//
//   template <>
//   struct JsonRecord<Medal> {
//     static constexpr std::tuple Fields{JsonField{"id", &Medal::Id}, JsonField{"date", &Medal::Date}};
//   };
//
//   const std::string text = ToJson(medals);                             // [{"id":3,"date":"2026-…"}]
//   if (auto medals = FromJson<std::vector<Medal>>(text)) …
//
// Names are matched case-insensitively, and unknown members are ignored. A member that is missing keeps its
// default value, and so does a number or bool that is null. For JSON without a fixed structure, see
// json_value.h.
#pragma once

#include <limits>
#include <map>
#include <tuple>

#include "base/enum_names.h"
#include "base/time_utils.h"
#include "core/json/json_value.h"

namespace core {

template <class Owner, class Value>
struct JsonField {
  constexpr JsonField(std::string_view fieldName, Value Owner::*fieldMember)
      : name(fieldName), member(fieldMember) {}

  std::string_view name;
  Value Owner::*member;
};

template <class T>
struct JsonRecord;

template <class T>
Json ToJsonValue(const T& value);
// Reads `json` into `value`. Returns false if it doesn't fit the type. JSON null becomes a default value,
// T{}.
template <class T>
bool FromJsonValue(const Json& json, T& value);

// Defines how type T is converted to JSON and back. `Read` returns false if the JSON doesn't fit the type.
template <class T>
struct JsonConverter {
  static Json Write(const T& value) {
    Json::Object members;
    std::apply(
        [&](const auto&... field) {
          (members.emplace_back(field.name, ToJsonValue(value.*field.member)), ...);
        },
        JsonRecord<T>::Fields);
    return members;
  }
  static bool Read(const Json& json, T& value) {
    if (!json.IsObject()) return false;
    const auto readField = [&](const auto& field) {
      auto& target = value.*field.member;
      const Json* member = json.Find(field.name);
      const bool isPlain = std::is_arithmetic_v<std::remove_reference_t<decltype(target)>>;
      return !member || (isPlain && member->IsNull()) || FromJsonValue(*member, target);
    };
    return std::apply([&](const auto&... field) { return (readField(field) && ...); }, JsonRecord<T>::Fields);
  }
};

template <class T>
Json ToJsonValue(const T& value) {
  return JsonConverter<T>::Write(value);
}
template <class T>
bool FromJsonValue(const Json& json, T& value) {
  if (!json.IsNull()) return JsonConverter<T>::Read(json, value);
  value = T{};
  return true;
}

template <class T>
std::string ToJson(const T& value) {
  return ToJsonValue(value).ToText();
}
// Returns std::nullopt if the text isn't JSON or doesn't fit the type. `error` then contains the reason.
template <class T>
std::optional<T> FromJson(std::string_view text, std::string* error = nullptr) {
  const std::optional<Json> json = Json::Parse(text, error);
  if (!json) return std::nullopt;
  T value{};
  if (FromJsonValue(*json, value)) return value;
  if (error) *error = "the JSON does not have the expected form";
  return std::nullopt;
}

template <>
struct JsonConverter<Json> {
  static Json Write(const Json& value) { return value; }
  static bool Read(const Json& json, Json& value) {
    value = json;
    return true;
  }
};

template <>
struct JsonConverter<bool> {
  static Json Write(bool value) { return value; }
  static bool Read(const Json& json, bool& value) {
    const auto converted = json.AsBool();
    if (converted) value = *converted;
    return converted.has_value();
  }
};

template <class T>
requires std::is_integral_v<T>
struct JsonConverter<T> {
  static Json Write(T value) { return static_cast<std::int64_t>(value); }
  static bool Read(const Json& json, T& value) {
    const auto converted = json.AsInteger();
    if (!converted || !std::in_range<T>(*converted)) return false;
    value = static_cast<T>(*converted);
    return true;
  }
};

template <class T>
requires std::is_floating_point_v<T>
struct JsonConverter<T> {
  static Json Write(T value) { return Json::FromNumber(value); }
  static bool Read(const Json& json, T& value) {
    const auto converted = json.AsNumber();
    if (converted) value = static_cast<T>(*converted);
    return converted.has_value();
  }
};

template <class T>
requires std::is_enum_v<T>
struct JsonConverter<T> {
  static Json Write(T value) { return static_cast<std::int64_t>(value); }
  static bool Read(const Json& json, T& value) {
    if constexpr (base::NamedEnum<T>) {
      if (const auto named = base::ParseEnum<T>(json.AsText().value_or(""))) {
        value = *named;
        return true;
      }
    }
    std::underlying_type_t<T> number{};
    if (!FromJsonValue(json, number)) return false;
    value = static_cast<T>(number);
    return true;
  }
};

template <>
struct JsonConverter<std::string> {
  static Json Write(const std::string& value) { return value; }
  static bool Read(const Json& json, std::string& value) {
    auto converted = json.AsText();
    if (converted) value = *std::move(converted);
    return converted.has_value();
  }
};

template <>
struct JsonConverter<base::DateTime> {
  static Json Write(base::DateTime value) { return base::ToIsoText(value); }
  static bool Read(const Json& json, base::DateTime& value) {
    const auto converted = base::ParseIsoDate(json.AsText().value_or(""));
    if (converted) value = *converted;
    return converted.has_value();
  }
};

template <class T>
struct JsonConverter<std::optional<T>> {
  static Json Write(const std::optional<T>& value) { return value ? ToJsonValue(*value) : Json(); }
  static bool Read(const Json& json, std::optional<T>& value) { return FromJsonValue(json, value.emplace()); }
};

template <class T>
struct JsonConverter<std::vector<T>> {
  static Json Write(const std::vector<T>& value) {
    Json::List items;
    for (const T& item : value) items.push_back(ToJsonValue(item));
    return items;
  }
  static bool Read(const Json& json, std::vector<T>& value) {
    if (!json.IsList()) return false;
    value.clear();
    for (const Json& item : json.Items()) {
      T converted{};
      if (!FromJsonValue(item, converted)) return false;
      value.push_back(std::move(converted));
    }
    return true;
  }
};

// Writes a map as a JSON object. Its keys are converted to text, or to names if they are enumeration values.
template <class Key, class T>
struct JsonConverter<std::map<Key, T>> {
  static Json Write(const std::map<Key, T>& value) {
    Json::Object members;
    for (const auto& [key, item] : value) members.emplace_back(WriteKey(key), ToJsonValue(item));
    return members;
  }
  static bool Read(const Json& json, std::map<Key, T>& value) {
    if (!json.IsObject()) return false;
    value.clear();
    for (const auto& [name, member] : json.Members()) {
      Key key{};
      T item{};
      if (!FromJsonValue(Json(name), key) || !FromJsonValue(member, item)) return false;
      value.insert_or_assign(std::move(key), std::move(item));
    }
    return true;
  }

 private:
  static std::string WriteKey(const Key& key) {
    if constexpr (base::NamedEnum<Key>)
      return std::string(base::NameOf(key));
    else
      return ToJsonValue(key).AsText().value_or("");
  }
};

}  // namespace core
