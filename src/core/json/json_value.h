// A tree of JSON values, for JSON without a fixed structure, such as the remote configuration.
//
//   const std::optional<Json> json = Json::Parse(text);
//   const int lives = json ? json->Get("lives").AsInteger().value_or(3) : 3;
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace core {

class Json {
 public:
  using List = std::vector<Json>;
  using Object = std::vector<std::pair<std::string, Json>>;  // in the same order as in the text

  Json() = default;  // null
  Json(bool value) : _value(value) {}
  Json(int value) : _value(std::int64_t{value}) {}
  Json(std::int64_t value) : _value(value) {}
  Json(double value) : _value(value) {}
  Json(std::string value) : _value(std::move(value)) {}
  Json(const char* value) : _value(std::string(value)) {}
  Json(List value) : _value(std::move(value)) {}
  Json(Object value) : _value(std::move(value)) {}
  // Creates a number that is written with as few digits as a float needs: 0.1 instead of 0.10000000149.
  static Json FromNumber(float value);
  static Json FromNumber(double value) { return value; }

  // Returns std::nullopt if the text isn't valid JSON, or has more than 64 levels of nesting or 500,000
  // values.
  static std::optional<Json> Parse(std::string_view text, std::string* error = nullptr);
  std::string ToText() const;

  bool IsNull() const { return std::holds_alternative<std::monostate>(_value); }
  bool IsInteger() const { return std::holds_alternative<std::int64_t>(_value); }
  bool IsNumber() const { return IsInteger() || std::holds_alternative<double>(_value); }
  bool IsText() const { return std::holds_alternative<std::string>(_value); }
  bool IsList() const { return std::holds_alternative<List>(_value); }
  bool IsObject() const { return std::holds_alternative<Object>(_value); }

  // The As...() functions convert between numbers, booleans and text where the meaning is clear: "5" becomes
  // 5, and 1 becomes true.
  std::optional<bool> AsBool() const;
  std::optional<std::int64_t> AsInteger() const;  // rounds fractions: 2.5 becomes 2, and 3.5 becomes 4
  std::optional<double> AsNumber() const;
  std::optional<std::string> AsText() const;

  // Items() and Members() return an empty list if the value has another type.
  const List& Items() const;
  const Object& Members() const;
  // Finds a member by its name. Prefers an exact match, but otherwise ignores case. Returns null if there is
  // no such member.
  const Json* Find(std::string_view name) const;
  // Like Find(), but returns a JSON null instead of a null pointer, so that calls can be chained.
  const Json& Get(std::string_view name) const;

  // Calls `visitor` with the stored value, like std::visit().
  template <class Visitor>
  void Visit(const Visitor& visitor) const {
    std::visit(visitor, _value);
  }

  friend bool operator==(const Json&, const Json&) = default;

 private:
  std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Object> _value;
};

}  // namespace core
