#include "engine/device/preferences.h"

#include <limits>
#include <nlohmann/json.hpp>

#include "base/runtime.h"
#include "base/text.h"

namespace engine {

namespace {
constexpr double SecondsBetweenWrites = 1;

std::optional<std::variant<std::string, int>> ToEntry(const nlohmann::json& value) {
  if (value.is_string()) return value.get<std::string>();
  if (!value.is_number_integer()) return std::nullopt;
  const auto number = value.get<std::int64_t>();
  if (number < std::numeric_limits<int>::min() || number > std::numeric_limits<int>::max())
    return std::nullopt;
  return static_cast<int>(number);
}
}  // namespace

Preferences::Preferences(base::Path file) : _file(std::move(file)) {
  Read();
}

// If the file is damaged, reads the entries that are still valid, and keeps the damaged file under another
// name.
void Preferences::Read() {
  const auto content = _file.Read();
  if (!content) return;
  const std::string_view text = base::AsText(*content);
  const bool isValid = ReadObject(text);
  if (isValid) return;
  for (const std::string& line : base::Split(text, '\n')) RecoverEntries(line);
  _file.RenameAsDamaged("damaged preferences");
  _hasChanges = true;
}

bool Preferences::ReadObject(std::string_view object) {
  const auto document = nlohmann::json::parse(object, nullptr, false);
  if (!document.is_object()) return false;
  bool isValid = true;
  for (const auto& [key, value] : document.items()) {
    if (auto entry = ToEntry(value))
      _entries.insert_or_assign(key, std::move(*entry));
    else
      isValid = false;
  }
  return isValid;
}

bool Preferences::TryStoreEntry(std::string_view entry) {
  const auto read = [this](std::string_view text) { return ReadObject("{" + std::string(text) + "}"); };
  return read(entry) || read(entry.substr(0, entry.size() - 1));  // without the trailing comma
}

// Each line of the file contains one entry. If the line break after an entry is damaged, the next entry
// follows on the same line.
void Preferences::RecoverEntries(std::string_view line) {
  line.remove_prefix(std::min(line.find('"'), line.size()));
  if (TryStoreEntry(line)) return;
  constexpr std::string_view StartOfEntry = " \"";
  std::size_t secondEntry = line.find(StartOfEntry);
  while (secondEntry != std::string_view::npos) {
    const bool isEntry = TryStoreEntry(line.substr(secondEntry));
    if (isEntry) {
      const std::size_t damagedLineBreak = secondEntry - 1;
      TryStoreEntry(line.substr(0, damagedLineBreak));
      return;
    }
    secondEntry = line.find(StartOfEntry, secondEntry + 1);
  }
}

bool Preferences::Has(std::string_view key) const {
  return _entries.find(key) != _entries.end();
}

std::optional<std::string> Preferences::GetText(std::string_view key) const {
  const auto found = _entries.find(key);
  const auto* text = found == _entries.end() ? nullptr : std::get_if<std::string>(&found->second);
  return text ? std::optional(*text) : std::nullopt;
}

std::optional<int> Preferences::GetNumber(std::string_view key) const {
  const auto found = _entries.find(key);
  const int* number = found == _entries.end() ? nullptr : std::get_if<int>(&found->second);
  return number ? std::optional(*number) : std::nullopt;
}

void Preferences::Set(std::string_view key, Entry value) {
  const auto [existing, isNew] = _entries.try_emplace(std::string(key));
  if (!isNew && existing->second == value) return;
  existing->second = std::move(value);
  _hasChanges = true;
}

void Preferences::SetText(std::string_view key, std::string value) {
  Set(key, std::move(value));
}

void Preferences::SetNumber(std::string_view key, int value) {
  Set(key, value);
}

void Preferences::Delete(std::string_view key) {
  const auto found = _entries.find(key);
  if (found == _entries.end()) return;
  _entries.erase(found);
  _hasChanges = true;
}

void Preferences::DeleteAll() {
  _hasChanges = _hasChanges || !_entries.empty();
  _entries.clear();
}

bool Preferences::Flush() {
  if (!_hasChanges) return true;
  nlohmann::json document = nlohmann::json::object();
  for (const auto& [key, entry] : _entries) {
    nlohmann::json& member = document[key];
    std::visit([&member](const auto& value) { member = value; }, entry);
  }
  constexpr int Indentation = 1;
  constexpr bool EscapesNonAscii = false;
  const std::string text =
      document.dump(Indentation, ' ', EscapesNonAscii, nlohmann::json::error_handler_t::replace);
  const bool isWritten = _file.Write(base::AsBytes(text));
  if (!isWritten && !_hasFailed)
    base::LogError("Preferences.Flush", "cannot write " + _file.GetPath().filename().string());
  _hasFailed = !isWritten;
  _hasChanges = !isWritten;
  return isWritten;
}

void Preferences::EndFrame(double monotonicSeconds) {
  if (!_hasChanges || (_lastWrite >= 0 && monotonicSeconds - _lastWrite < SecondsBetweenWrites)) return;
  _lastWrite = monotonicSeconds;
  Flush();
}

}  // namespace engine
