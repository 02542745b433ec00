// Reads one Android preferences file, "shared_prefs/NAME.xml". A file that can't be read counts as empty.
#pragma once

#include <map>
#include <string>

#include "base/files.h"

namespace migration {

class PrefUtils {
 public:
  static constexpr std::string_view PreferencesFileName = "com.vardimont.sudoku_preferences";
  static constexpr std::string_view PreferenceDataFileName = "com.vardimont.sudoku_game_data";

  PrefUtils(const base::Path& folder, std::string_view name);
  bool PrefsFileExists() const { return _exists; }
  bool GetBoolean(const std::string& key, bool defaultValue) const;
  int GetInt(const std::string& key, int defaultValue) const;
  std::int64_t GetLong(const std::string& key, std::int64_t defaultValue) const;
  std::string GetString(const std::string& key, std::string defaultValue = {}) const;

 private:
  std::map<std::string, std::string> _entries;
  bool _exists = false;
};

}  // namespace migration
