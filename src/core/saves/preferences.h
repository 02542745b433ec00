// The interface to the platform's preferences, which store text and whole numbers by key.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

namespace engine {
class Preferences;
}

namespace core {

// Reading a number has a getter here but writing one has no counterpart, so code that only has
// this interface can store text alone.
class IPreferences {
 public:
  virtual ~IPreferences() = default;
  virtual bool Has(std::string_view key) const = 0;
  virtual std::optional<std::string> GetText(std::string_view key) const = 0;
  virtual std::optional<int> GetNumber(std::string_view key) const = 0;
  virtual void SetText(std::string_view key, std::string value) = 0;
  virtual void Delete(std::string_view key) = 0;
  virtual void DeleteAll() = 0;
  virtual bool Flush() = 0;
};

// Makes the engine's preferences available through the IPreferences interface.
std::unique_ptr<IPreferences> MakePreferences(engine::Preferences& stored);

// Keeps all values in memory only.
class MemoryPreferences final : public IPreferences {
 public:
  // Each key holds either text or a number, not both. `std::less<>` lets the lookups below take a
  // `string_view` without building a `std::string` first.
  std::map<std::string, std::variant<std::string, int>, std::less<>> entries;

  bool Has(std::string_view key) const override { return entries.contains(key); }
  std::optional<std::string> GetText(std::string_view key) const override { return Get<std::string>(key); }
  std::optional<int> GetNumber(std::string_view key) const override { return Get<int>(key); }
  void SetText(std::string_view key, std::string value) override {
    // Replaces the old value whatever its type: after SetText("a", "5") on an entry that held the
    // number 5, GetNumber("a") returns nothing.
    entries.insert_or_assign(std::string(key), std::move(value));
  }
  void Delete(std::string_view key) override {
    if (const auto entry = entries.find(key); entry != entries.end()) entries.erase(entry);
  }
  void DeleteAll() override { entries.clear(); }
  bool Flush() override { return true; }

 private:
  // A missing key and a value of the other type both give `nullopt`; nothing is converted. Has()
  // can therefore be true while one of the getters returns nothing.
  template <class T>
  std::optional<T> Get(std::string_view key) const {
    const auto entry = entries.find(key);
    const T* value = entry == entries.end() ? nullptr : std::get_if<T>(&entry->second);
    return value ? std::optional(*value) : std::nullopt;
  }
};

}  // namespace core
