// Stores small values permanently by key, such as settings, counters and dates.
//
//   store.SetValue("rate_us_shown", 3);
//   const int shown = store.GetValue("rate_us_shown", 0);
//
// Numbers, booleans and text are stored as plain text, everything else as JSON. Don't change this format,
// because players' devices already contain such values.
#pragma once

#include <algorithm>
#include <limits>

#include "base/number_text.h"
#include "core/json/json.h"
#include "core/saves/preferences.h"

namespace core {

template <class T>
concept SimpleValue = std::is_arithmetic_v<T> || std::is_same_v<T, std::string>;

std::string ToStoredText(bool value);    // "True"
std::string ToStoredText(char value);    // the character itself
std::string ToStoredText(float value);   // 7 significant digits, such as "0.3333333" or "1E-05"
std::string ToStoredText(double value);  // 15 significant digits

class IDataProvider {
 public:
  virtual ~IDataProvider() = default;

  template <class T>
  void SetValue(std::string_view key, const T& value) {
    if constexpr (std::is_convertible_v<T, std::string_view>)
      WriteText(key, std::string(value));
    else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool> && !std::is_same_v<T, char>)
      WriteText(key, std::to_string(value));
    else if constexpr (SimpleValue<T>)
      WriteText(key, ToStoredText(value));
    else
      WriteText(key, ToJson(value));
  }

  // Returns `byDefault` if the entry is missing, empty or can't be read as a T. In the last case, also logs
  // an error.
  template <class T>
  T GetValue(std::string_view key, T byDefault = {}) const {
    return TryGetValue<T>(key).value_or(std::move(byDefault));
  }
  // Reads a counter. The result is never negative, and can be increased by one without an overflow.
  int GetCount(std::string_view key, int byDefault = 0) const {
    return std::clamp(GetValue(key, byDefault), 0, std::numeric_limits<int>::max() - 1);
  }
  template <class T>
  std::optional<T> TryGetValue(std::string_view key) const {
    const std::optional<std::string> text = ReadText(key);
    if (!text || text->empty()) return std::nullopt;
    std::optional<T> value = FromStoredText<T>(*text);
    if (!value) ReportUnreadable(key);
    return value;
  }

  virtual void Delete(std::string_view key) = 0;
  virtual void DeleteAll() = 0;
  virtual bool HasKey(std::string_view key) const = 0;
  virtual void ForceSave() = 0;

 protected:
  virtual void WriteText(std::string_view key, std::string text) = 0;
  virtual std::optional<std::string> ReadText(std::string_view key) const = 0;

 private:
  static void ReportUnreadable(std::string_view key);

  template <class T>
  static std::optional<T> FromStoredText(const std::string& text) {
    if constexpr (std::is_same_v<T, char>) {
      return text.size() == 1 ? std::optional(text[0]) : std::nullopt;
    } else if constexpr (std::is_same_v<T, std::uint64_t>) {
      return base::ParseNumber<T>(text);  // core::Json can't store the largest values
    } else if constexpr (SimpleValue<T>) {
      T value{};
      return FromJsonValue(Json(text), value) ? std::optional(std::move(value)) : std::nullopt;
    } else {
      return FromJson<T>(text);
    }
  }
};

// Stores values in the platform's preferences.
class KeyValueDataProvider final : public IDataProvider {
 public:
  explicit KeyValueDataProvider(IPreferences& preferences) : _preferences(preferences) {}

  void Delete(std::string_view key) override { _preferences.Delete(key); }
  // Deletes all preferences, including those that other code has stored.
  void DeleteAll() override { _preferences.DeleteAll(); }
  bool HasKey(std::string_view key) const override { return _preferences.Has(key); }
  void ForceSave() override { _preferences.Flush(); }

 private:
  void WriteText(std::string_view key, std::string text) override {
    _preferences.SetText(key, std::move(text));
  }
  std::optional<std::string> ReadText(std::string_view key) const override {
    return _preferences.GetText(key);
  }

  IPreferences& _preferences;
};

}  // namespace core
