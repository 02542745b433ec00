// Text and integer entries by key, kept in memory and written whole: at flush, focus loss, pause and quit,
// and at the end of a frame with changes at most once a second. An unreadable file is kept and reported.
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
  void SetText(std::string_view key, std::string value);  // an empty text is an entry
  void SetNumber(std::string_view key, int value);
  void Delete(std::string_view key);
  void DeleteAll();
  bool Flush();

  void EndFrame(double monotonicSeconds);

 private:
  using Entry = std::variant<std::string, int>;
  void Read();
  bool Take(std::string_view object);
  bool TakeEntry(std::string_view entry);
  void TakeLine(std::string_view line);
  void Set(std::string_view key, Entry value);

  base::PlayerFile _file;
  std::map<std::string, Entry, std::less<>> _entries;
  bool _hasChanges = false;
  bool _hasFailed = false;  // said once, until a write succeeds
  double _lastWrite = -1;
};

}  // namespace engine
