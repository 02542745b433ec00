// One record in one file of the player's: read once, kept in memory, written whole after every change. The
// owner of a file has one of these and gives its fields names.
//
//   SaveFile<StyleData> style(saves.GetFilePath("style.dat"));
//   style.Change([&](StyleData& data) { data.StyleIndex = index; });
//
// When the file can't be read the record is a new one; base::PlayerFile keeps the file from harm.
#pragma once

#include "base/player_file.h"
#include "core/reports/error_handler.h"
#include "serialization/serializer.h"

namespace core {

template <class Record>
class SaveFile {
 public:
  explicit SaveFile(base::Path path) : _file(std::move(path)) {
    const auto bytes = _file.Read();
    if (!bytes) return;
    std::string failure = "no such record";
    auto record = serialization::TryDeserialize<Record>(*bytes, &failure);
    _wasRead = record.has_value();
    if (record)
      _record = *std::move(record);
    else
      _file.SetAside(failure);
  }

  // Whether the record came from the file: if not, the owner puts in what a new player begins with.
  bool WasRead() const { return _wasRead; }
  const Record& Get() const { return _record; }

  // Reports what cannot be written; the record keeps the change.
  template <class Function>
  void Change(Function change) {
    change(_record);
    Save();
  }
  // In memory only, until the next change.
  Record& Edit() { return _record; }
  void Save() {
    const auto bytes = serialization::Serialize(_record);
    if (bytes && _file.Write(*bytes)) return;
    ErrorHandler::Send({HandleError::ModuleType::game, HandleError::SourceType::gameLogic,
                        HandleError::ReasonType::write_exception, _file.GetPath().filename().string()});
  }

 private:
  base::PlayerFile _file;
  Record _record;
  bool _wasRead = false;
};

}  // namespace core
