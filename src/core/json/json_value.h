// A JSON text as a tree of plain values, for texts of no fixed form: remote configuration, messages.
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
  using Object = std::vector<std::pair<std::string, Json>>;  // in the order of the text

  Json() = default;  // null
  Json(bool value) : _value(value) {}
  Json(int value) : _value(std::int64_t{value}) {}
  Json(std::int64_t value) : _value(value) {}
  Json(double value) : _value(value) {}
  Json(std::string value) : _value(std::move(value)) {}
  Json(const char* value) : _value(std::string(value)) {}
  Json(List value) : _value(std::move(value)) {}
  Json(Object value) : _value(std::move(value)) {}
  // The number that reads back as the same single float is written short: 0.1, not 0.10000000149.
  static Json FromNumber(float value);
  static Json FromNumber(double value) { return value; }

  // Texts come from outside: with more than 64 levels or 500,000 values they are refused.
  static std::optional<Json> Parse(std::string_view text, std::string* error = nullptr);
  std::string ToText() const;

  bool IsNull() const { return std::holds_alternative<std::monostate>(_value); }
  bool IsInteger() const { return std::holds_alternative<std::int64_t>(_value); }
  bool IsNumber() const { return IsInteger() || std::holds_alternative<double>(_value); }
  bool IsText() const { return std::holds_alternative<std::string>(_value); }
  bool IsList() const { return std::holds_alternative<List>(_value); }
  bool IsObject() const { return std::holds_alternative<Object>(_value); }

  // Numbers, booleans and texts turn into each other where the meaning is plain: "5" is 5, 1 is true.
  std::optional<bool> AsBool() const;
  std::optional<std::int64_t> AsInteger() const;  // fractions rounded, halves to even
  std::optional<double> AsNumber() const;
  std::optional<std::string> AsText() const;

  // Empty for what is no list or object.
  const List& Items() const;
  const Object& Members() const;
  // Exactly this name, or else one that differs in letter case only; none when there is neither.
  const Json* Find(std::string_view name) const;
  // The same, with null for none, so that calls chain.
  const Json& Get(std::string_view name) const;

  // Calls one of the visitor's functions, by what this is.
  template <class Visitor>
  void Visit(const Visitor& visitor) const {
    std::visit(visitor, _value);
  }

  friend bool operator==(const Json&, const Json&) = default;

 private:
  std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Object> _value;
};

}  // namespace core
