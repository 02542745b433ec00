/*
 * Turns JSON text into a tree of values, writes such a tree back as text, and converts or looks up
 * single values. The nlohmann library drives the parsing and reports what it finds to a builder,
 * which keeps a stack of open containers and puts a finished value into the innermost one. Writing
 * goes the other way: a visitor appends to one shared string and calls itself for nested values.
 * The accessors answer a value of the wrong type with an empty result, an empty list or a shared
 * null.
 */
#include "core/json/json_value.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "base/geometry.h"
#include "base/number_text.h"
#include "base/text.h"

namespace core {

namespace {
// The 65th container open at once makes the parse fail. This also bounds how deeply JsonWriter
// recurses for a parsed tree.
constexpr std::size_t MaxNesting = 64;
// Containers count as well, at the moment they close, so [1,2] makes three values.
constexpr int MaxValues = 500'000;

// Builds the tree of values while the JSON library parses the text.
class JsonTreeBuilder final : public nlohmann::json_sax<nlohmann::json> {
 public:
  Json root;
  std::string error;

  bool null() override { return Add({}); }
  bool boolean(bool value) override { return Add(value); }
  bool number_integer(number_integer_t value) override { return Add(std::int64_t{value}); }
  bool number_unsigned(number_unsigned_t value) override {
    // Json has no unsigned type. 9223372036854775807 still fits an integer, but
    // 9223372036854775808 becomes a double and can lose digits.
    if (value > static_cast<number_unsigned_t>(INT64_MAX)) return Add(static_cast<double>(value));
    return Add(static_cast<std::int64_t>(value));
  }
  bool number_float(number_float_t value, const string_t&) override { return Add(value); }
  bool string(string_t& value) override { return Add(std::move(value)); }
  bool binary(binary_t&) override { return false; }
  bool start_object(std::size_t) override { return Open({.isObject = true}); }
  bool start_array(std::size_t) override { return Open({.isObject = false}); }
  bool end_object() override { return Close(); }
  bool end_array() override { return Close(); }
  bool key(string_t& value) override {
    // The name arrives before its value and waits here. A nested container gets its own entry on
    // the stack, so the name is still there when that container closes.
    _openContainers.back().name = std::move(value);
    return true;
  }
  bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception& exception) override {
    error = exception.what();
    return false;
  }

 private:
  struct Container {
    bool isObject;
    std::string name;  // the name of the next member
    Json::Object members;
    Json::List items;
  };

  // Returning false makes the library stop parsing, so sax_parse() returns false too and `error`
  // keeps the reason.
  bool Fail(const char* reason) {
    error = reason;
    return false;
  }
  bool Add(Json value) {
    if (++_valueCount > MaxValues) return Fail("too many values");
    if (_openContainers.empty()) {
      root = std::move(value);
      return true;
    }
    Container& container = _openContainers.back();
    // A repeated name is appended as another member, not replaced.
    if (container.isObject)
      container.members.emplace_back(std::move(container.name), std::move(value));
    else
      container.items.push_back(std::move(value));
    return true;
  }
  bool Open(Container container) {
    if (_openContainers.size() == MaxNesting) return Fail("nested too deeply");
    _openContainers.push_back(std::move(container));
    return true;
  }
  bool Close() {
    // The container must leave the stack before Add() runs, so that it ends up in its parent. In
    // [[1]], the inner list goes into the outer one, which then finds the stack empty and becomes
    // the root.
    Container container = std::move(_openContainers.back());
    _openContainers.pop_back();
    return container.isObject ? Add(std::move(container.members)) : Add(std::move(container.items));
  }

  std::vector<Container> _openContainers;
  int _valueCount = 0;
};

void WriteQuoted(std::string_view text, std::string& out) {
  // Both strings must keep the same order. A line break has index 2 here, and index 2 below is
  // 'n'.
  static constexpr std::string_view EscapedCharacters = "\b\t\n\f\r\"\\";
  static constexpr std::string_view EscapeLetters = "btnfr\"\\";
  // The comparison needs unsigned bytes: where char is signed, the bytes of a UTF-8 character such
  // as "é" are negative and would be escaped one by one.
  constexpr unsigned char FirstPrintableCharacter = ' ';
  out += '"';
  for (const char c : text) {
    if (const std::size_t index = EscapedCharacters.find(c); index != std::string_view::npos) {
      out += '\\';
      out += EscapeLetters[index];
    } else if (static_cast<unsigned char>(c) < FirstPrintableCharacter) {
      out += base::Format("\\u{0:X4}", static_cast<int>(c));
    } else {
      out += c;
    }
  }
  out += '"';
}

void WriteNumber(double value, std::string& out) {
  // JSON has no notation for NaN and infinity.
  if (!std::isfinite(value)) {
    out += "null";
    return;
  }
  const std::string text = base::ToText(value);
  const bool looksLikeInteger = text.find_first_of(".e") == std::string::npos;
  out += text;
  // Keeps a double a double when the text is parsed again: "3" would come back as an integer.
  if (looksLikeInteger) out += ".0";
}

template <class List, class WriteItem>
void WriteList(const List& list, char open, char close, std::string& out, WriteItem writeItem) {
  out += open;
  for (std::size_t i = 0; i < list.size(); ++i) {
    if (i > 0) out += ',';
    writeItem(list[i]);
  }
  out += close;
}

// Has one overload for each type that a Json can store. Nested values are visited with the same
// writer, so they land in the same string.
struct JsonWriter {
  std::string& out;

  void operator()(std::monostate) const { out += "null"; }
  void operator()(bool value) const { out += value ? "true" : "false"; }
  void operator()(std::int64_t value) const { out += std::to_string(value); }
  void operator()(double value) const { WriteNumber(value, out); }
  void operator()(const std::string& value) const { WriteQuoted(value, out); }
  void operator()(const Json::List& value) const {
    WriteList(value, '[', ']', out, [&](const Json& item) { item.Visit(*this); });
  }
  void operator()(const Json::Object& value) const {
    WriteList(value, '{', '}', out, [&](const auto& member) {
      WriteQuoted(member.first, out);
      out += ':';
      member.second.Visit(*this);
    });
  }
};
}  // namespace

Json Json::FromNumber(float value) {
  // Widening 0.1f directly would keep its rounding error, while parsing its text gives the double
  // closest to 0.1. NaN and infinity skip this detour.
  return std::isfinite(value) ? base::ParseNumber<double>(base::ToText(value)).value_or(value) : value;
}

std::optional<Json> Json::Parse(std::string_view text, std::string* error) {
  JsonTreeBuilder builder;
  // `error` is left alone on success. On failure, the partly built tree is dropped with the
  // builder.
  if (nlohmann::json::sax_parse(text, &builder)) return std::move(builder.root);
  if (error) *error = std::move(builder.error);
  return std::nullopt;
}

std::string Json::ToText() const {
  std::string text;
  Visit(JsonWriter{text});
  return text;
}

std::optional<bool> Json::AsBool() const {
  if (const bool* value = std::get_if<bool>(&_value)) return *value;
  if (IsNumber()) return AsNumber() != 0.0;
  if (const std::string* text = std::get_if<std::string>(&_value)) {
    // Just these two words are accepted, so the text "1" has no result, although the number 1 is
    // true.
    const std::string word = base::ToLower(base::Trim(*text));
    if (word == "true" || word == "false") return word == "true";
  }
  return std::nullopt;
}

std::optional<std::int64_t> Json::AsInteger() const {
  if (const std::int64_t* value = std::get_if<std::int64_t>(&_value)) return *value;
  if (const bool* value = std::get_if<bool>(&_value)) return *value;
  if (const std::string* text = std::get_if<std::string>(&_value))
    return base::ParseNumber<std::int64_t>(*text);
  constexpr double IntegerLimit = 9.2e18;  // a little less than 2^63
  // Converting a double that is out of range is undefined behavior, so 1e19 gives no result. NaN
  // fails the comparison as well.
  if (const double* value = std::get_if<double>(&_value); value && std::abs(*value) < IntegerLimit)
    return base::RoundToInt64(*value);
  return std::nullopt;
}

std::optional<double> Json::AsNumber() const {
  // Must come before AsInteger(), which would round 2.5. Integers and booleans do go through it,
  // so true becomes 1.0.
  if (const double* value = std::get_if<double>(&_value)) return *value;
  if (const std::string* text = std::get_if<std::string>(&_value)) return base::ParseNumber<double>(*text);
  const auto integer = AsInteger();
  return integer ? std::optional(static_cast<double>(*integer)) : std::nullopt;
}

std::optional<std::string> Json::AsText() const {
  // Returns the bare text, without the quotes and escapes of ToText().
  if (const std::string* text = std::get_if<std::string>(&_value)) return *text;
  if (const bool* value = std::get_if<bool>(&_value)) return *value ? "True" : "False";
  if (IsNumber()) return ToText();
  return std::nullopt;
}

const Json::List& Json::Items() const {
  static const List Empty;
  const List* items = std::get_if<List>(&_value);
  return items ? *items : Empty;
}

const Json::Object& Json::Members() const {
  static const Object Empty;
  const Object* members = std::get_if<Object>(&_value);
  return members ? *members : Empty;
}

const Json* Json::Find(std::string_view name) const {
  const Json* caseInsensitiveMatch = nullptr;
  for (const auto& [memberName, member] : Members()) {
    if (memberName == name) return &member;
    // The search continues after a match that differs in case, because an exact one may follow: in
    // {"Lives":1,"lives":2}, "lives" finds the 2.
    if (caseInsensitiveMatch || memberName.size() != name.size()) continue;
    if (base::ToLower(memberName) == base::ToLower(name)) caseInsensitiveMatch = &member;
  }
  return caseInsensitiveMatch;
}

const Json& Json::Get(std::string_view name) const {
  // A null has no members, so Get("a").Get("b") also ends here if "a" is missing.
  static const Json Null;
  const Json* member = Find(name);
  return member ? *member : Null;
}

}  // namespace core
