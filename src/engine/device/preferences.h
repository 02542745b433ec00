// Stores strings and integers by key in a JSON file. All entries are kept in memory. Changes are written at
// the end of a frame, at most once a second, and when the game loses focus, pauses or quits. A damaged file
// is renamed, not deleted, and an error is logged.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "base/player_file.h"

namespace engine {

class Preferences {
 public:
  explicit Preferences(base::Path file);

  bool Has(std::string_view key) const;
  std::optional<std::string> GetText(std::string_view key) const;
  std::optional<int> GetNumber(std::string_view key) const;
  void SetText(std::string_view key, std::string value);  // an empty string is also stored
  void SetNumber(std::string_view key, int value);
  void Delete(std::string_view key);
  void DeleteAll();
  bool Flush();

  void EndFrame(double monotonicSeconds);

 private:
  using Entry = std::variant<std::string, int>;
  void Read();
  bool ReadObject(std::string_view object);
  bool TryStoreEntry(std::string_view entry);
  void RecoverEntries(std::string_view line);
  void Set(std::string_view key, Entry value);

  base::PlayerFile _file;
  std::map<std::string, Entry, std::less<>> _entries;
  bool _hasChanges = false;
  bool _hasFailed = false;  // an error has been logged, and no write has succeeded since then
  double _lastWrite = -1;
};

}  // namespace engine
